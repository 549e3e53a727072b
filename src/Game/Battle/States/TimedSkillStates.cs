using Frameward.Game.Battle.Skills;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>The actor is in a timed step of a cast. Whatever takes it out of the state before the step is over breaks the skill.</summary>
/// <remarks>The skill knows whether its step is over. The actor then only waits to go on to another state.</remarks>
public abstract class TimedSkillActionState(ACTION_STATE stateId) : ActorActionState(stateId)
{
    /// <summary>The skill whose step runs.</summary>
    internal BattleSkill? RunningSkill => Owner.SkillController.m_CurFreeSkill is { IsInTimedStep: true } skill ? skill : null;

    public sealed override bool CanRepeated() => true;

    /// <param name="data">For a sing or charge: whether the skill lets its caster move.</param>
    public sealed override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        if (ShouldStopCaster(data))
            Owner.ClearMoveSpeed();
        if (Owner.SkillController.m_CurFreeSkill is { } skill && !IsInterruptedByMovement(skill))
            m_Control.SetCurStateTag(ACTION_STATE_TAG.Busy, true);
    }

    public sealed override void OnUpdate(int delta)
    {
        if (RunningSkill is not { } skill)
            Owner.UpdateMoveCmd(true);
        else if (IsPhaseFinished(skill))
            Finish(skill);
    }

    protected sealed override void OnDoExit(ACTION_STATE toState)
    {
        Tages.ClearMask((int)ACTION_STATE_TAG.Busy);
        // Who goes on to another skill has ended the step before, and may have begun the next.
        if (!SkillControl.IsSkillState(toState) && RunningSkill != null)
            Owner.SkillController.ForceBreak();
    }

    protected virtual bool ShouldStopCaster(ReadOnlySpan<EventArg> data) => data is not [{ Bool: true }, ..];

    protected virtual bool IsInterruptedByMovement(BattleSkill skill) => skill.CanBreak(SKILL_BREAK_CONDITION.Move);

    protected abstract bool IsPhaseFinished(BattleSkill skill);

    protected abstract void Finish(BattleSkill skill);
}

/// <summary>The actor keeps a skill going.</summary>
public sealed class GuideSpellSkillActionState() : TimedSkillActionState(ACTION_STATE.GuideSpellSkill)
{
    protected override bool IsPhaseFinished(BattleSkill skill) => skill.IsGuideSpellTimeOut();

    protected override void Finish(BattleSkill skill)
    {
        skill.FinishGuideSpell();
        // The end may have set off the next cast.
        if (m_Control.GetCurState() != this || RunningSkill != null)
            return;
        Owner.ReapplyMoveCommand();
    }
}

/// <summary>The actor prepares a skill.</summary>
public sealed class SingSkillActionState() : TimedSkillActionState(ACTION_STATE.SingSkill)
{
    protected override bool IsInterruptedByMovement(BattleSkill skill) => skill.CanBreakSing(SKILL_BREAK_CONDITION.Move);

    protected override bool IsPhaseFinished(BattleSkill skill) => skill.IsSingTimeOut();

    protected override void Finish(BattleSkill skill) => skill.FinishSingSkill();
}

/// <summary>The actor charges a skill as long as its button is held.</summary>
public sealed class ChargeSkillActionState() : TimedSkillActionState(ACTION_STATE.ChargeSkill)
{
    protected override bool IsPhaseFinished(BattleSkill skill) => skill.IsChargeTimeOut() || !skill.IsCharging();

    protected override void Finish(BattleSkill skill) => skill.FinishChargeSkill();
}

/// <summary>The actor aims a skill.</summary>
public sealed class JoystickSkillActionState() : TimedSkillActionState(ACTION_STATE.JoystickSkill)
{
    protected override bool ShouldStopCaster(ReadOnlySpan<EventArg> data) => false;

    protected override bool IsPhaseFinished(BattleSkill skill) => Owner.SkillController.CurFreeComboSkill is { IsPressing: false };

    protected override void Finish(BattleSkill skill) => skill.FinishJoystickSkill();
}
