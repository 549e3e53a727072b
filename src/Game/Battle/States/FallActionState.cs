namespace Frameward.Game.Battle.States;

public partial class FallActionState : ActorActionState
{
}

public enum FallStateParam
{
    Normal = 0,
    EnterLyingStand = 1,
}
