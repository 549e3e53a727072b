namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>Attributes that a player can extract from equipment. The hero gains a percentage of the selected attribute.</summary>
public sealed class EquipAttrMainAttrConfig
{
    public int id;
    public int equipMainAttrMax; // percent; 0 = nothing can be extracted
    public AttrEntry[]? equipExtractions; // selected by EntryAttr.index, starting at 1
}

public sealed class EquipAttrMainAttrsConfig : KeyedTable<EquipAttrMainAttrConfig>;
