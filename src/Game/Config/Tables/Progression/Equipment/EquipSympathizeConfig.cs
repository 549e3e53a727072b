namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>What a resonating piece adds at a level.</summary>
public sealed class EquipSympathizeConfig
{
    public int resonatorId;
    public int level;
    public int[]? attrs; // EquipAttrConfig
    public int[]? randAttrs; // EquipRandConfig
}

public partial class EquipSympathizesConfig : ConfigContainer
{
}
