namespace Frameward.Game.Battle.States;

/// <summary>A blow has thrown the actor into the air.</summary>
public sealed class FloatActionState() : ActorActionState(ACTION_STATE.Float, ACTION_STATE_TAG.Controlled | ACTION_STATE_TAG.Busy)
{
    public override bool CanRepeated() => true;
}

public enum FloatPhase
{
    None = 0,
    Up = 1,
    Top = 2,
    Down = 3,
}
