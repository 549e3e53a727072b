namespace Frameward.Game.Battle.Skills;

public partial class SkillControl : ActorControl
{
    public SkillControl(BattleActor actor) : base(actor)
    {
    }

    /// <summary>The actor moves as the playing skill wants it.</summary>
    public bool IsComboSkillAction => false;

    public bool IsResponseDirJoystick => false;
    public int GetDeltaFrameTime() => 33;
    public bool IsInSkillAction() => false;

    /// <summary>The share of its speed at which the current skill lets the actor walk.</summary>
    public FFactor GetWalkSpeedRate() => FFactor.one;

    public void UpdateLogic(int delta)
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
