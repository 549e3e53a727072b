using Frameward.Game.Battle.Skills;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>Base class for the states of an actor during the timed phases of a cast, such as charging or channelling.</summary>
public abstract class TimedSkillActionState(ACTION_STATE stateId) : ActorActionState(stateId)
{
    /// <summary>The actor's current skill if it is in a timed phase: cast time, charging, aiming or channelling. Otherwise, null.</summary>
    internal BattleSkill? SkillInTimedPhase => Owner.SkillController.m_CurFreeSkill is { IsInTimedCastPhase: true } skill ? skill : null;

    public sealed override bool CanRepeated() => true;

    /// <param name="data">An optional bool: whether the caster may move while it is in this state. Not used by the aiming state, which never stops a moving
    /// caster.</param>
    public sealed override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        if (ShouldStopMovement(data))
            Owner.ClearMoveSpeed();
        if (Owner.SkillController.m_CurFreeSkill is { } skill && !IsInterruptedByMovement(skill))
            m_Control.SetCurStateTag(ACTION_STATE_TAG.Busy, true);
    }

    public sealed override void OnUpdate(int delta)
    {
        if (SkillInTimedPhase is not { } skill)
            Owner.UpdateMoveCmd(true);
        else if (IsPhaseFinished(skill))
            Finish(skill);
    }

    protected sealed override void OnDoExit(ACTION_STATE toState)
    {
        Tages.ClearMask((int)ACTION_STATE_TAG.Busy);
        // Entering another skill state does not interrupt the skill, because the new state may be the next phase of the same cast.
        if (!SkillControl.IsSkillState(toState) && SkillInTimedPhase != null)
            Owner.SkillController.ForceBreak();
        ResetAnimationSpeed(toState);
    }

    protected virtual bool ShouldStopMovement(ReadOnlySpan<EventArg> data) => data is not [{ Bool: true }, ..];

    protected virtual bool IsInterruptedByMovement(BattleSkill skill) => skill.CanBreak(SKILL_BREAK_CONDITION.Move);

    protected abstract bool IsPhaseFinished(BattleSkill skill);

    /// <summary>Ends the current phase of the skill, and starts the next phase if there is one.</summary>
    protected abstract void Finish(BattleSkill skill);
}

/// <summary>State of an actor that channels a skill.</summary>
public sealed class GuideSpellSkillActionState() : TimedSkillActionState(ACTION_STATE.GuideSpellSkill)
{
    protected override bool IsPhaseFinished(BattleSkill skill) => skill.IsGuideSpellTimeOut();

    protected override void Finish(BattleSkill skill)
    {
        skill.FinishGuideSpell();
        // If another skill was started when channelling ended, do not resume the actor's movement.
        if (m_Control.GetCurState() != this || SkillInTimedPhase != null)
            return;
        Owner.ReapplyMoveCommand();
    }
}

/// <summary>State of an actor during the cast time of a skill.</summary>
public sealed class SingSkillActionState() : TimedSkillActionState(ACTION_STATE.SingSkill)
{
    protected override bool IsInterruptedByMovement(BattleSkill skill) => skill.CanBreakSing(SKILL_BREAK_CONDITION.Move);

    protected override bool IsPhaseFinished(BattleSkill skill) => skill.IsSingTimeOut();

    protected override void Finish(BattleSkill skill) => skill.FinishSingSkill();
}

/// <summary>State of an actor that is charging a skill while the skill button is held.</summary>
public sealed class ChargeSkillActionState() : TimedSkillActionState(ACTION_STATE.ChargeSkill)
{
    protected override bool IsPhaseFinished(BattleSkill skill) => skill.IsChargeTimeOut() || !skill.IsCharging();

    protected override void Finish(BattleSkill skill) => skill.FinishChargeSkill();
}

/// <summary>Unused, because no skill has a separate aiming phase.</summary>
public sealed class JoystickSkillActionState() : TimedSkillActionState(ACTION_STATE.JoystickSkill)
{
    protected override bool ShouldStopMovement(ReadOnlySpan<EventArg> data) => false;

    protected override bool IsPhaseFinished(BattleSkill skill) => Owner.SkillController.CurFreeComboSkill is { IsPressing: false };

    protected override void Finish(BattleSkill skill) => skill.FinishJoystickSkill();
}
