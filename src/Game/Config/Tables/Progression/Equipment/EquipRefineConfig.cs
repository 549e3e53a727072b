namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>Refining of a slot: attributes (EquipAttrConfig) by the kind of piece.</summary>
public sealed class EquipRefineConfig
{
    [RefersTo(typeof(EquipType))] public int equipType;
    public int level;
    public Weapon[]? weapons;
    public Armor[]? armors;
    [RefersTo(typeof(EquipAttrConfig))] public int shipinRefineAttr; // ornaments
    [RefersTo(typeof(EquipAttrConfig))] public int sqRefineAttr; // pyx
    [RefersTo(typeof(EquipAttrConfig))] public int fsRefineAttr; // stone
    [RefersTo(typeof(EquipAttrConfig))] public int mdRefineAttr; // secret

    /// <summary>For a weaponType.</summary>
    public sealed class Weapon
    {
        public int type;
        [RefersTo(typeof(EquipAttrConfig))] public int attribute;
    }

    /// <summary>For an equipNail.</summary>
    public sealed class Armor
    {
        public int type;
        [RefersTo(typeof(EquipAttrConfig))] public int attribute;
    }
}

public sealed class EquipRefinesConfig : ListTable<EquipRefineConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["equipType", "level"];

    public EquipRefineConfig? GetData(int equipType, int level) => Find(equipType, level);
}
