namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>Refining of a slot: attributes (EquipAttrConfig) by the kind of piece.</summary>
public sealed class EquipRefineConfig
{
    public int equipType; // EquipType
    public int level;
    public Weapon[]? weapons;
    public Armor[]? armors;
    public int shipinRefineAttr; // ornaments
    public int sqRefineAttr; // pyx
    public int fsRefineAttr; // stone
    public int mdRefineAttr; // secret

    /// <summary>For a weaponType.</summary>
    public sealed class Weapon
    {
        public int type;
        public int attribute;
    }

    /// <summary>For an equipNail.</summary>
    public sealed class Armor
    {
        public int type;
        public int attribute;
    }
}

public sealed class EquipRefinesConfig : ListTable<EquipRefineConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["equipType", "level"];

    public EquipRefineConfig? GetData(int equipType, int level) => Find(equipType, level);
}
