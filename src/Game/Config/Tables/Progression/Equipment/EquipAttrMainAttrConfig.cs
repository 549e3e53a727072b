namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>Attributes that can be extracted from equipment. The player selects one of them, and the hero gains a percentage of its value.</summary>
public sealed class EquipAttrMainAttrConfig
{
    public int id;
    public int equipMainAttrMax; // percent; 0 = nothing can be extracted
    public AttrEntry[]? equipExtractions; // selected by EntryAttr.index, starting at 1
}

public sealed class EquipAttrMainAttrsConfig : KeyedTable<EquipAttrMainAttrConfig>;
