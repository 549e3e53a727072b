namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The attributes and gear scores of equipment at a given upgrade or growth level.</summary>
public abstract class EquipLevelConfig
{
    public int level;
    public int equipLv;
    public int quality; // quality of the individual item, which can differ from its table row
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty; // for the weapon slot
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty2; // for armour slots
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty3; // for the wing, necklace and bracelet slots
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty4; // for the secret slot
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty5; // for the stone slot
    [RefersTo(typeof(EquipAttrConfig))] public int attrProperty6; // for the pyx slot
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

/// <summary>The attributes and gear score of a piece of equipment at a given upgrade level.</summary>
public sealed class EquipUpgradeConfig : EquipLevelConfig;

public sealed class EquipUpgradesConfig : MultiKeyTable<EquipUpgradeConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level", "equipLv", "quality"];

    public EquipUpgradeConfig? GetData(int level, int equipLv, int quality) => Find(level, equipLv, quality);
}
