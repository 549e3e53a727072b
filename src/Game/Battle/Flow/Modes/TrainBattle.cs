namespace Frameward.Game.Battle.Flow.Modes;

public partial class TrainBattle : BaseBattle
{
    /// <summary>No hit misses.</summary>
    public bool IsMustHit { get; private set; }

    /// <summary>Every hit counts as breaking a skill.</summary>
    public bool IsBreakHurt { get; private set; }

    /// <summary>Whether the trainer has struck this monster down, which leaves its death out.</summary>
    public bool IsSuperKillMonster(BattleMonster monster) => false;
}

public enum TrainType
{
    Normal = 0,
    Limit = 1,
    Count = 2,
    Hits = 3,
}
