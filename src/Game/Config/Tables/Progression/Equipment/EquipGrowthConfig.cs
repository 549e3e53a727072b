namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The attributes and scores of equipment at a growth level.</summary>
public sealed class EquipGrowthConfig : EquipLevel
{
    public RandomAttr[]? randomAttrs;

    /// <summary>The attribute set (EquipAttrConfig id) for equipment of a growth type.</summary>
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
