namespace Frameward.Game.Battle.States;

public partial class DeadActionState : ActorActionState
{
}
