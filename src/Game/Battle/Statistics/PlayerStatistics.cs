namespace Frameward.Game.Battle.Statistics;

public partial class PlayerStatistics
{
}

public partial class GameStatistics
{
}
