using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

/// <summary>The attribute definitions from the configuration, stored in arrays that are indexed by <see cref="AttributeSlots"/>.</summary>
public sealed class AttributeDefinitions
{
    private static AttributeDefinitions? _current;

    private readonly AttributeListingsConfig _configTable;

    /// <summary>The configuration of each attribute, or null if it is not defined.</summary>
    public readonly AttributeListingConfig?[] ConfigsBySlot = new AttributeListingConfig?[AttributeSlots.Count];

    /// <summary>The bonus that each attribute gets from another attribute, or null if there is none.</summary>
    public readonly PropertyFieldLink?[] BonusLinksBySlot = new PropertyFieldLink?[AttributeSlots.Count];

    /// <summary>The slots to recalculate when an attribute changes: its own slot and those of all dependent attributes.</summary>
    public readonly int[][] SlotsToRecalculate = new int[AttributeSlots.Count][];

    private AttributeDefinitions(AttributeListingsConfig configTable)
    {
        _configTable = configTable;
        var links = configTable.GetLinkProperty();
        for (int slot = 0; slot < AttributeSlots.Count; slot++)
        {
            var key = AttributeSlots.GetKey(slot);
            ConfigsBySlot[slot] = configTable.GetData(key.mainType, key.subType);
            BonusLinksBySlot[slot] = links.GetValueOrDefault(key);
        }
        var affectedSlots = Enumerable.Range(0, AttributeSlots.Count).Select(slot => new List<int> { slot }).ToArray();
        for (int slot = 0; slot < AttributeSlots.Count; slot++)
            for (var link = BonusLinksBySlot[slot]; link != null
                && AttributeSlots.GetSlot(link.link) is >= 0 and var source; link = BonusLinksBySlot[source])
                affectedSlots[source].Add(slot);
        for (int slot = 0; slot < AttributeSlots.Count; slot++)
            SlotsToRecalculate[slot] = [.. affectedSlots[slot]];
    }

    /// <summary>The definitions for the currently loaded configuration.</summary>
    public static AttributeDefinitions Current
    {
        get
        {
            var configTable = DataManager.GetContainer<AttributeListingsConfig>();
            return _current?._configTable == configTable ? _current : _current = new AttributeDefinitions(configTable);
        }
    }
}
