namespace Frameward.Game.Config.Tables.Levels;

/// <summary>The greed that players gain at a given depth of an endless level. Greed is the score that determines the reward.</summary>
public sealed class GreedCountConfigConfig
{
    [Consecutive] public int id; // depth in the endless level
    public int fixedGreed;
}

public sealed class GreedCountConfigsConfig : KeyedTable<GreedCountConfigConfig>;
