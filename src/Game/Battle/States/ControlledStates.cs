using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>State of a stunned actor. Ends when the stun buff ends or the actor is hit.</summary>
public sealed class StunActionState() : ActorActionState(ACTION_STATE.Stun, ACTION_STATE_TAG.Controlled)
{
    public override bool CanRepeated() => true;

    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        if (Owner.IsDead())
            return;
        Ani.PlayAnim("action_stun");
        Owner.StateController.SetState(UNIT_S_STATE.FloatUp | UNIT_S_STATE.Jump | UNIT_S_STATE.StandUp, clear: true);
        Owner.ClearMoveSpeed();
    }
}

/// <summary>State of a sleeping actor. Ends when the sleep buff ends or the actor is hit.</summary>
public sealed class SleepActionState() : ActorActionState(ACTION_STATE.Sleep, ACTION_STATE_TAG.Controlled)
{
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data) => Ani.PlayAnim("action_sleep");

    // Wakes the actor if its sleep buff was dispelled or replaced. In all other cases, SleepBuff wakes the actor.
    public override void OnUpdate(int delta)
    {
        if (!Owner.BuffController.HasBuff((int)BUFF_TYPE.Sleep))
            m_Control.EnterState(ACTION_STATE.Lying, [], true);
    }
}
