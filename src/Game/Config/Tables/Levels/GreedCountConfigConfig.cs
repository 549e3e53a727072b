namespace Frameward.Game.Config.Tables.Levels;

/// <summary>The fixed greed value of a depth in an endless level.</summary>
public sealed class GreedCountConfigConfig
{
    [Consecutive] public int id; // depth in the endless level
    public int fixedGreed;
}

public sealed class GreedCountConfigsConfig : KeyedTable<GreedCountConfigConfig>;
