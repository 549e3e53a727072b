namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The attributes and gear score of a piece of equipment at a given growth level.</summary>
public sealed class EquipGrowthConfig : EquipLevelConfig
{
    public RandomAttr[]? randomAttrs;

    /// <summary>Additional attributes for items whose GrowthAttrType equals <c>type</c>.</summary>
    public sealed class RandomAttr
    {
        public int type;
        [RefersTo(typeof(EquipAttrConfig))] public int attr;
    }
}

public sealed class EquipGrowthsConfig : MultiKeyTable<EquipGrowthConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level", "equipLv", "quality"];

    public EquipGrowthConfig? GetData(int level, int equipLv, int quality) => Find(level, equipLv, quality);
}
