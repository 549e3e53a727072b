namespace Frameward.Game.Battle.Skills;

public partial class SkillControl : ActorControl
{
    public SkillControl(BattleActor actor) : base(actor)
    {
    }

    /// <summary>The actor moves as the playing skill wants it.</summary>
    public bool IsComboSkillAction => false;

    public bool IsResponseDirJoystick => false;

    /// <summary>Directions that the playing skill allows: 1 in depth, 2 forward, 4 backward.</summary>
    public FMask DirJoyMask { get; } = new(0);

    /// <summary>The skill being cast.</summary>
    public BattleSkill? m_CurFreeSkill => null;

    public int GetDeltaFrameTime() => 33;
    public bool IsInSkillAction() => false;

    public void UpdateLogic(int delta)
    {
    }

    public void PlaySkillAction(SkillActionData data)
    {
    }

    public void ActiveBreak(bool stopNow)
    {
    }

    public void ForceBreak()
    {
    }

    public void ResetState()
    {
    }

    public void PauseActions()
    {
    }

    public void ResumeActions()
    {
    }

    public void SetSingChargeMoveAni(bool isMove)
    {
    }
}

public enum SKILL_STEP
{
    None = 0,
    Sing = 1,
    Charge = 2,
    Free = 3,
    Joystick = 4,
}
