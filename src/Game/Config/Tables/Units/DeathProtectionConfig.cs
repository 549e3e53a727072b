namespace Frameward.Game.Config.Tables.Units;

/// <summary>Prevents a unit from dying.</summary>
public sealed class DeathProtectionConfig
{
    public int id;
    [Thousandths] public int heal; // HP that the unit keeps, in thousandths of the maximum HP
    public int priority; // the protection with the highest priority above 0 is active
}

public sealed class DeathProtectionsConfig : KeyedTable<DeathProtectionConfig>;
