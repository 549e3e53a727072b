using Frameward.Game.Battle.States;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units.Heroes;

// What a hero does when a command of its stick or of its agent's switch fires, on every client in the same step.
public partial class BattleHero
{
    private const string AutoEnableAI = "AutoEnableAI";
    private const int AutoEnableDelayMs = 3000;

    private JoyVec m_SkillJoyMoveDir;
    private TimerDelegate? _enableAI;

    public JoyVec SkillJoyMoveDir => m_SkillJoyMoveDir;

    /// <summary>A fired move command; degree is in thousandths.</summary>
    public void OnMoveCommand(int degree, bool isRun)
    {
        AIOperationCheck();
        OnHeroMove(degree, isRun);
    }

    public void OnStopCommand()
    {
        if (AIToggle)
            ResetAutoOpenAI();
        StopMove();
    }

    public void OnAIToggleCommand(bool isToggle)
    {
        SetAIToggle(isToggle);
        TimerController.Destroy(AutoEnableAI);
        if (!AIEnable)
            StopMove();
    }

    public void OnAiEnableCommand(bool isEnable)
    {
        SetAiEnable(isEnable);
        if (isEnable)
            return;
        StopMove();
        // The wait for its return began with the player's own order. Since then the agent has gone on, or AUTO was pressed, and that ends it.
        if (AIToggle)
            ResetAutoOpenAI();
    }

    public override void SetAIToggle(bool isToggle) => AIToggle = AIEnable = isToggle;

    public void StopSkillJoyMove() => m_SkillJoyMoveDir = JoyVec.zero;

    private void OnHeroMove(int degree, bool isRun)
    {
        if (AIToggle)
            TimerController.Destroy(AutoEnableAI);
        bool isMovingInSkill = TryMoveInSkill();
        if (isMovingInSkill)
        {
            m_IsMove = true;
            degree = FilterSkillMoveDirAngle(degree);
        }
        if (degree == MoveAngleDefine.StopAngle)
        {
            StopMove();
            return;
        }
        Move(new FFactor(degree, 1000), isRun, false);
        // An order that came while the hero could not run has set nothing going, so the same one has to count again.
        if (GetCurActionStateId() == ACTION_STATE.Idle)
            m_MoveStateDirty = true;
        if (isMovingInSkill)
            UpdateMoveCmd(true);
    }

    /// <summary>A move ends the playing skill, if the skill lets it; others let the hero walk meanwhile.</summary>
    private bool TryMoveInSkill()
    {
        if (SkillController.m_CurFreeSkill is not { } skill || !SkillController.IsInSkillAction())
            return false;
        if (!skill.CanBreak(SKILL_BREAK_CONDITION.Move))
            return skill.CanMoveInSkill() && SkillController.IsResponseDirJoystick;
        SkillController.ActiveBreak(false);
        return false;
    }

    /// <summary>
    /// What a skill that allows only some directions makes of a move: forward, backward or none at all. One that plays on behind a free hero allows all.
    /// </summary>
    private int FilterSkillMoveDirAngle(int degree)
    {
        var allowedDirections = SkillController.DirJoyMask;
        bool forward = allowedDirections.HasMask(2), backward = allowedDirections.HasMask(4);
        if (allowedDirections.HasMask(1) || !forward && !backward || !SkillController.IsComboSkillAction)
            return degree;

        int forwardDegree = GetFaceDirection() * 90000;
        if (degree is 0 or 180000)
            return forward ? forwardDegree : -forwardDegree;
        int requestedDegree = degree > 0 ? 90000 : -90000;
        return (requestedDegree == forwardDegree ? forward : backward) ? requestedDegree : MoveAngleDefine.StopAngle;
    }

    /// <summary>Gives the hero back to its agent when the player has done nothing for a while.</summary>
    private void ResetAutoOpenAI()
    {
        if (TimerController.GetTimer(AutoEnableAI) is { IsDestroy: false } timer)
            timer.ResetTime(AutoEnableDelayMs);
        else
            TimerController.AddTimer(AutoEnableAI, AutoEnableDelayMs, _enableAI ??= _ => OnAutoOpenAI());
    }

    private void OnAutoOpenAI()
    {
        if (!m_IsMove)
            SetAiEnable(true);
    }
}
