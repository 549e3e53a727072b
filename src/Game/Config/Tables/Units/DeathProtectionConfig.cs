namespace Frameward.Game.Config.Tables.Units;

/// <summary>Saves a unit from death.</summary>
public sealed class DeathProtectionConfig
{
    public int id;
    [Thousandths] public int heal; // thousandths of max HP it is left with
    public int priority; // the highest above 0 is the active one
}

public sealed class DeathProtectionsConfig : KeyedTable<DeathProtectionConfig>;
