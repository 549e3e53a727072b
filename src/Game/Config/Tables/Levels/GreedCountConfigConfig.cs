namespace Frameward.Game.Config.Tables.Levels;

/// <summary>A fixed amount of greed.</summary>
public sealed class GreedCountConfigConfig
{
    [Consecutive] public int id; // the depth
    public int fixedGreed;
}

public sealed class GreedCountConfigsConfig : KeyedTable<GreedCountConfigConfig>;
