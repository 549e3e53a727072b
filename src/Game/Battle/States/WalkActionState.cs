namespace Frameward.Game.Battle.States;

public partial class WalkActionState : ActorActionState
{
}
