namespace Frameward.Game.Battle.States;

/// <summary>A blow makes the actor flinch.</summary>
public sealed class HurtActionState() : ActorActionState(ACTION_STATE.Hurt, ACTION_STATE_TAG.Busy)
{
    public override bool CanRepeated() => true;
}

public enum HardType
{
    None = 0,
    Normal = 1,
    Stop = 2,
}
