namespace Frameward.Game.Battle.States;

public partial class StunActionState : ActorActionState
{
}

public partial class SleepActionState : ActorActionState
{
}
