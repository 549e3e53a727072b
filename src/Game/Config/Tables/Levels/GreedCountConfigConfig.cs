namespace Frameward.Game.Config.Tables.Levels;

/// <summary>The greed that a certain depth of an endless level adds to the total. The total greed determines the reward.</summary>
public sealed class GreedCountConfigConfig
{
    [Consecutive] public int id; // depth in the endless level
    public int fixedGreed;
}

public sealed class GreedCountConfigsConfig : KeyedTable<GreedCountConfigConfig>;
