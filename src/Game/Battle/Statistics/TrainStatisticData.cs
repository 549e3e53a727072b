namespace Frameward.Game.Battle.Statistics;

public partial class TrainStatisticData
{
}

public partial class TrainPlayerStatistics
{
}

public partial class TrainHurtStatistics
{
}
