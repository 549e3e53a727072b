namespace Frameward.Game.Battle.Statistics;

public partial struct HitStatistics
{
}
