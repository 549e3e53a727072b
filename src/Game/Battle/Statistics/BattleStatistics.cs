namespace Frameward.Game.Battle.Statistics;

public partial class BattleStatistics
{
}
