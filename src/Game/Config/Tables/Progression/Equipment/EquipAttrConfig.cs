namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>A pack of attributes that everything with an attribute id points to.</summary>
public sealed class EquipAttrConfig
{
    public int id;
    public AttrProperty[]? attrPropertys;

    /// <summary>An attribute and what is added to it.</summary>
    public sealed class AttrProperty
    {
        public int numType; // ATTR_OVERLAY_TYPE
        public int mainType; // BATTLE_ATTR_TYPE
        public int subType;
        public float value; // in the unit of the attribute; 0.15 = +15 % for rates
    }
}

public sealed class EquipAttrsConfig : KeyedTable<EquipAttrConfig>;
