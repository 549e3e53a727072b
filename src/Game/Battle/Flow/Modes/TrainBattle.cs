namespace Frameward.Game.Battle.Flow.Modes;

public partial class TrainBattle : BaseBattle
{
}

public enum TrainType
{
    Normal = 0,
    Limit = 1,
    Count = 2,
    Hits = 3,
}
