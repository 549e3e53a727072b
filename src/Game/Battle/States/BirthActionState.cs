namespace Frameward.Game.Battle.States;

public partial class BirthActionState : ActorActionState
{
}
