namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The bonuses that an equipment slot grants at a refine level.</summary>
public sealed class EquipRefineConfig
{
    [RefersTo(typeof(EquipType))] public int equipType;
    public int level;
    public Weapon[]? weapons;
    public Armor[]? armors;
    [RefersTo(typeof(EquipAttrConfig))] public int shipinRefineAttr; // for ornament slots
    [RefersTo(typeof(EquipAttrConfig))] public int sqRefineAttr; // for the pyx slot
    [RefersTo(typeof(EquipAttrConfig))] public int fsRefineAttr; // for the stone slot
    [RefersTo(typeof(EquipAttrConfig))] public int mdRefineAttr; // for the secret slot

    /// <summary>The attribute set (EquipAttrConfig id) for a weapon type.</summary>
    public sealed class Weapon
    {
        public int type;
        [RefersTo(typeof(EquipAttrConfig))] public int attribute;
    }

    /// <summary>The attribute set (EquipAttrConfig id) for an armour type.</summary>
    public sealed class Armor
    {
        public int type;
        [RefersTo(typeof(EquipAttrConfig))] public int attribute;
    }
}

public sealed class EquipRefinesConfig : MultiKeyTable<EquipRefineConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["equipType", "level"];

    public EquipRefineConfig? GetData(int equipType, int level) => Find(equipType, level);
}
