namespace Frameward.Game.Battle.Flow.Entrances;

public static partial class BattleFactory
{
}
