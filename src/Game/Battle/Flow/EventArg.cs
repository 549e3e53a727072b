namespace Frameward.Game.Battle.Flow;

public partial struct EventArg
{
}
