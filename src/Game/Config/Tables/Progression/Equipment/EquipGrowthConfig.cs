namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>A growth level of equipment.</summary>
public sealed class EquipGrowthConfig : EquipLevel
{
    public RandomAttr[]? randomAttrs;

    /// <summary>The EquipAttrConfig id for pieces of a growth type.</summary>
    public sealed class RandomAttr
    {
        public int type;
        [RefersTo(typeof(EquipAttrConfig))] public int attr;
    }
}

public sealed class EquipGrowthsConfig : ListTable<EquipGrowthConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level", "equipLv", "quality"];

    public EquipGrowthConfig? GetData(int level, int equipLv, int quality) => Find(level, equipLv, quality);
}
