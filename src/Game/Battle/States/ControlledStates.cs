using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.States;

/// <summary>The actor stands dazed until its buff or a hit takes it out of this state.</summary>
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

/// <summary>The actor sleeps as long as a buff makes it, or until a hit.</summary>
public sealed class SleepActionState() : ActorActionState(ACTION_STATE.Sleep, ACTION_STATE_TAG.Controlled)
{
    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data) => Ani.PlayAnim("action_sleep");

    // Time and hits wake it by themselves, but a sleep can also be healed, or give way to another buff.
    public override void OnUpdate(int delta)
    {
        if (!Owner.BuffController.HasBuff((int)BUFF_TYPE.Sleep))
            m_Control.EnterState(ACTION_STATE.Lying, [], true);
    }
}
