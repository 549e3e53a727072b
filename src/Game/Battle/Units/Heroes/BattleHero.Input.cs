using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.States;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units.Heroes;

// Movement and AI commands of a hero. All clients execute them in the same logic step.
public partial class BattleHero
{
    private const string AutoEnableAI = "AutoEnableAI";
    private const int AiEnableDelayMs = 3000;

    private JoyVec m_SkillJoyMoveDir;
    private TimerDelegate? _enableAiCallback;

    /// <summary>The direction of the aiming stick on a skill button, or zero if it is released. It moves the aiming cursor, not the hero.</summary>
    public JoyVec SkillJoyMoveDir => m_SkillJoyMoveDir;

    /// <summary>Moves the hero, except during a countdown. A command can still arrive after the countdown has started.</summary>
    public override void Move(FFactor angle, bool isRun, bool isEscape)
    {
        if (BattleMain.Instance.Battle is not { IsCountingDown: true })
            base.Move(angle, isRun, isEscape);
    }

    /// <summary>
    /// Moves the hero in the given direction (in thousandths of a degree). If the AI agent is active, the player's own client also sends a command to disable
    /// it.
    /// </summary>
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
        // Start the timer that returns control to the AI agent if there is no player input.
        if (AIToggle)
            ResetAutoOpenAI();
    }

    public override void SetAIToggle(bool isToggle)
    {
        AIToggle = AIEnable = isToggle;
        if (!isToggle && Agent is { } agent)
            agent.Target = null; // otherwise, summons that follow the hero would keep this target
    }

    /// <summary>Stops the aiming cursor of a skill. Does not stop the hero.</summary>
    public void StopSkillJoyMove() => m_SkillJoyMoveDir = JoyVec.zero;

    private void OnHeroMove(int degree, bool isRun)
    {
        if (AIToggle)
            TimerController.Destroy(AutoEnableAI);
        bool isMovingInSkill = !TryCancelSkillByMoving() && CanMoveDuringSkill();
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
        // An idle hero must start moving, even if the command is the same as the last one.
        if (GetCurActionStateId() == ACTION_STATE.Idle)
            m_MoveStateDirty = true;
        if (isMovingInSkill)
            UpdateMoveCmd(true);
    }

    /// <summary>Cancels the current skill if movement can interrupt it. Returns whether the skill was cancelled.</summary>
    private bool TryCancelSkillByMoving()
    {
        if (!SkillController.IsInSkillAction() || SkillController.m_CurFreeSkill?.CanBreak(SKILL_BREAK_CONDITION.Move) != true)
            return false;
        SkillController.ActiveBreak(false);
        return true;
    }

    private bool CanMoveDuringSkill() =>
        SkillController.m_CurFreeSkill is { } skill && SkillController.IsInSkillAction() && skill.CanMoveInSkill() && SkillController.IsResponseDirJoystick;

    /// <summary>Restricts a movement angle to the directions that the current skill allows. Returns StopAngle if the hero cannot move that way.</summary>
    private int FilterSkillMoveDirAngle(int degree)
    {
        var allowedDirections = SkillController.DirJoyMask;
        bool forward = allowedDirections.HasMask(2), backward = allowedDirections.HasMask(4);
        if (allowedDirections.HasMask(1) || !forward && !backward || !SkillController.IsComboSkillAction)
            return degree;

        int forwardDegree = GetFaceDirection() * 90000;
        int direction = MoveAngleDefine.GetHorizontalDirection(degree);
        if (direction == 0)
            return forward ? forwardDegree : -forwardDegree;
        int requestedDegree = direction * 90000;
        return (requestedDegree == forwardDegree ? forward : backward) ? requestedDegree : MoveAngleDefine.StopAngle;
    }

    /// <summary>Starts or restarts the timer that returns control to the AI agent if there is no player input.</summary>
    private void ResetAutoOpenAI()
    {
        if (TimerController.GetTimer(AutoEnableAI) is { IsDestroy: false } timer)
            timer.ResetTime(AiEnableDelayMs);
        else
            TimerController.AddTimer(AutoEnableAI, AiEnableDelayMs, _enableAiCallback ??= _ => EnableAiIfNotMoving());
    }

    private void EnableAiIfNotMoving()
    {
        if (!m_IsMove && CanAction()) // between the rounds of a team battle, heroes must not act
            SetAiEnable(true);
    }
}
