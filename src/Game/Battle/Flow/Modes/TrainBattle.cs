namespace Frameward.Game.Battle.Flow.Modes;

public partial class TrainBattle : BaseBattle
{
    /// <summary>No hit misses.</summary>
    public bool IsMustHit { get; private set; }
}

public enum TrainType
{
    Normal = 0,
    Limit = 1,
    Count = 2,
    Hits = 3,
}
