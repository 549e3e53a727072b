using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>A set of attributes that other tables refer to by its id.</summary>
public sealed class EquipAttrConfig
{
    public int id;
    public AttrEntry[]? attrPropertys;
}

/// <summary>An attribute and the amount by which it is increased.</summary>
public sealed class AttrEntry
{
    [RefersTo(typeof(ATTR_OVERLAY_TYPE))] public int numType;
    public int mainType; // BATTLE_ATTR_TYPE
    [RefersTo(typeof(AttributeListingConfig), "{mainType}")] public int subType;
    public float value; // in the unit of the attribute; 0.15 = +15 % for rates

    /// <summary>Converts the value to a fixed-point number in thousandths: 0.15 becomes 150 / 1000.</summary>
    public FFactor GetFixedPointValue() => FFactor.NewVFactorF1000(value);
}

public sealed class EquipAttrsConfig : KeyedTable<EquipAttrConfig>
{
    /// <summary>Returns the entries of an attribute set, or an empty array if there is no set with this id.</summary>
    public static AttrEntry[] GetEntries(int id) => id == 0 ? [] : DataManager.GetContainer<EquipAttrsConfig>().GetData(id)?.attrPropertys ?? [];
}
