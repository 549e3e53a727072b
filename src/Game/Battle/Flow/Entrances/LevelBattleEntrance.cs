namespace Frameward.Game.Battle.Flow.Entrances;

public partial class LevelBattleEntrance : BattleEntrance
{
}
