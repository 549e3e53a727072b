using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>A pack of attributes that everything with an attribute id points to.</summary>
public sealed class EquipAttrConfig
{
    public int id;
    public AttrEntry[]? attrPropertys;
}

/// <summary>An attribute and what is added to it.</summary>
public sealed class AttrEntry
{
    [RefersTo(typeof(ATTR_OVERLAY_TYPE))] public int numType;
    public int mainType; // BATTLE_ATTR_TYPE
    [RefersTo(typeof(AttributeListingConfig), "{mainType}")] public int subType;
    public float value; // in the unit of the attribute; 0.15 = +15 % for rates

    /// <summary>The value, kept to thousandths.</summary>
    public FFactor GetAmount() => FFactor.NewVFactorF1000(value);
}

public sealed class EquipAttrsConfig : KeyedTable<EquipAttrConfig>
{
    /// <summary>The entries of a pack; none for 0 and for a pack without a row.</summary>
    public static AttrEntry[] GetEntries(int id) => id == 0 ? [] : DataManager.GetContainer<EquipAttrsConfig>().GetData(id)?.attrPropertys ?? [];
}
