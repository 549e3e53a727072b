namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>Attributes that can be extracted from equipment.</summary>
public sealed class EquipAttrMainAttrConfig
{
    public int id;
    public int equipMainAttrMax; // per cent; 0 = nothing
    public EquipExtraction[]? equipExtractions; // chosen by EntryAttr.index, from 1

    /// <summary>An attribute and what is added to it.</summary>
    public sealed class EquipExtraction
    {
        public int numType; // ATTR_OVERLAY_TYPE
        public int mainType; // BATTLE_ATTR_TYPE
        public int subType;
        public float value; // in the unit of the attribute; 0.15 = +15 % for rates
    }
}

public sealed class EquipAttrMainAttrsConfig : KeyedTable<EquipAttrMainAttrConfig>;
