namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>A level to which equipment can be raised: attributes (EquipAttrConfig) and score by the kind of piece.</summary>
public abstract class EquipLevel
{
    public int level;
    public int equipLv;
    public int quality; // of the piece itself, not of its row
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty; // weapon
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty2; // armour
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty3; // wing, necklace, bracelet
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty4; // secret
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty5; // stone
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty6; // pyx
    public int weaponScore;
    public int armorScore;
    public int ornamentsScore;
    public int supportScore;

    public int GetAttrId(EquipType type) => type switch
    {
        EquipType.Weapon => attrProperty,
        EquipType.Wing or EquipType.Necklace or EquipType.Bracelet => attrProperty3,
        EquipType.Secret => attrProperty4,
        EquipType.Stone => attrProperty5,
        EquipType.Pyx => attrProperty6,
        _ => attrProperty2,
    };

    public int GetScore(EquipPositionType position) => position switch
    {
        EquipPositionType.Weapon => weaponScore,
        EquipPositionType.Armor => armorScore,
        EquipPositionType.Ornament => ornamentsScore,
        EquipPositionType.Support => supportScore,
        _ => 0,
    };
}

/// <summary>A level of strengthening.</summary>
public sealed class EquipUpgradeConfig : EquipLevel;

public sealed class EquipUpgradesConfig : ListTable<EquipUpgradeConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level", "equipLv", "quality"];

    public EquipUpgradeConfig? GetData(int level, int equipLv, int quality) => Find(level, equipLv, quality);
}
