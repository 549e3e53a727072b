namespace Frameward.Game.Battle.States;

public partial class HurtActionState : ActorActionState
{
}

public enum HardType
{
    None = 0,
    Normal = 1,
    Stop = 2,
}
