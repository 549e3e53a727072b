namespace Frameward.Game.Battle.States;

public partial class BeGrabbedActionState : ActorActionState
{
}
