namespace Frameward.Game.Battle.States;

/// <summary>The actor is stunned.</summary>
public sealed class StunActionState() : ActorActionState(ACTION_STATE.Stun, ACTION_STATE_TAG.Controlled)
{
    public override bool CanRepeated() => true;
}

/// <summary>The actor sleeps.</summary>
public sealed class SleepActionState() : ActorActionState(ACTION_STATE.Sleep, ACTION_STATE_TAG.Controlled);
