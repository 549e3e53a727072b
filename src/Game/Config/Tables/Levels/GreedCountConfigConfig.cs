namespace Frameward.Game.Config.Tables.Levels;

/// <summary>The fixed greed value at a certain depth of an endless level. Greed values determine the rewards.</summary>
public sealed class GreedCountConfigConfig
{
    [Consecutive] public int id; // depth in the endless level
    public int fixedGreed;
}

public sealed class GreedCountConfigsConfig : KeyedTable<GreedCountConfigConfig>;
