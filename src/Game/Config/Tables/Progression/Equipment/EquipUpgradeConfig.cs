namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>Strengthening of equipment: attributes (EquipAttrConfig) and score by the kind of piece.</summary>
public sealed class EquipUpgradeConfig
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
}

public sealed class EquipUpgradesConfig : ListTable<EquipUpgradeConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level", "equipLv", "quality"];

    public EquipUpgradeConfig? GetData(int level, int equipLv, int quality) => Find(level, equipLv, quality);
}
