namespace Frameward.Game.Config.Tables.Levels;

/// <summary>The fixed greed value for a room depth in endless levels. Greed values determine the rewards.</summary>
public sealed class GreedCountConfigConfig
{
    [Consecutive] public int id; // depth in the endless level
    public int fixedGreed;
}

public sealed class GreedCountConfigsConfig : KeyedTable<GreedCountConfigConfig>;
