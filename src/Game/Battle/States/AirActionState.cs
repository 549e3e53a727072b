namespace Frameward.Game.Battle.States;

public partial class AirActionState : ActorActionState
{
}

public partial struct AirStateParam
{
}

public enum AIR_DIR_STATE
{
    Disable = 0,
    Enable = 1,
}

public enum AIR_MOVEABLE
{
    Disable = 0,
    Enable = 1,
}

public enum AirPhase
{
    None = 0,
    Up = 1,
    Top = 2,
    Down = 3,
}
