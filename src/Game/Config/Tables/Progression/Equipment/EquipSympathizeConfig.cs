namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>What a resonating piece adds at a level.</summary>
public sealed class EquipSympathizeConfig
{
    public int resonatorId;
    public int level;
    public int[]? attrs; // EquipAttrConfig
    public int[]? randAttrs; // EquipRandConfig
}

public sealed class EquipSympathizesConfig : ListTable<EquipSympathizeConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["resonatorId", "level"];

    public EquipSympathizeConfig? GetData(int resonatorId, int level) => Find(resonatorId, level);
}
