namespace Frameward.Game.Battle.States;

/// <summary>Somebody holds the actor.</summary>
public sealed class BeGrabbedActionState() : ActorActionState(ACTION_STATE.BeGrabbed, ACTION_STATE_TAG.Controlled)
{
    public override bool CanRepeated() => true;
}
