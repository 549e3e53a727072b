namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>Growth of equipment: attributes (EquipAttrConfig) and score by the kind of piece.</summary>
public sealed class EquipGrowthConfig
{
    public int level;
    public int equipLv;
    public int quality; // of the piece itself, not of its row
    public int attrProperty; // weapon
    public int attrProperty2; // armour
    public int attrProperty3; // wing, necklace, bracelet
    public int attrProperty4; // secret
    public int attrProperty5; // stone
    public int attrProperty6; // pyx
    public int weaponScore;
    public int armorScore;
    public int ornamentsScore;
    public int supportScore;
    public RandomAttr[]? randomAttrs;

    /// <summary>The EquipAttrConfig for pieces of one growth type.</summary>
    public sealed class RandomAttr
    {
        public int type;
        public int attr;
    }
}

public sealed class EquipGrowthsConfig : ListTable<EquipGrowthConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level", "equipLv", "quality"];

    public EquipGrowthConfig? GetData(int level, int equipLv, int quality) => Find(level, equipLv, quality);
}
