namespace Frameward.Game.Battle.States;

public partial class FloatActionState : ActorActionState
{
}

public enum FloatPhase
{
    None = 0,
    Up = 1,
    Top = 2,
    Down = 3,
}
