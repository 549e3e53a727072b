namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>Attributes that can be extracted from equipment.</summary>
public sealed class EquipAttrMainAttrConfig
{
    public int id;
    public int equipMainAttrMax; // per cent; 0 = nothing
    public AttrEntry[]? equipExtractions; // chosen by EntryAttr.index, from 1
}

public sealed class EquipAttrMainAttrsConfig : KeyedTable<EquipAttrMainAttrConfig>;
