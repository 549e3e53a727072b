namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>What enough pieces of a growth level add together. Rows run from weak to strong.</summary>
public sealed class EquipGrowthResonanceConfig
{
    public int id;
    public Condition? condition;
    public int[]? baseAttrs; // EquipAttrConfig
    public int[]? randAttrs; // EquipRandConfig

    /// <summary>Growth level and number of pieces that reach it.</summary>
    public sealed class Condition
    {
        public int level;
        public int count;
    }
}

public partial class EquipGrowthResonancesConfig : ConfigContainer
{
}
