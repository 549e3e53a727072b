using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

/// <summary>The attribute definitions as the sheets read them: by slot, and with what a change of each attribute reaches.</summary>
public sealed class AttributeRules
{
    private static AttributeRules? _current;

    private readonly AttributeListingsConfig _table;

    /// <summary>The definition of each attribute, or null.</summary>
    public readonly AttributeListingConfig?[] Listings = new AttributeListingConfig?[AttributeSlots.Count];

    /// <summary>What each attribute takes from another one, or null.</summary>
    public readonly PropertyFieldLink?[] Links = new PropertyFieldLink?[AttributeSlots.Count];

    /// <summary>Each attribute itself, and the ones that take a part of it, directly or through others.</summary>
    public readonly int[][] Reached = new int[AttributeSlots.Count][];

    private AttributeRules(AttributeListingsConfig table)
    {
        _table = table;
        var links = table.GetLinkProperty();
        for (int slot = 0; slot < AttributeSlots.Count; slot++)
        {
            var key = AttributeSlots.Key(slot);
            Listings[slot] = table.GetData(key.mainType, key.subType);
            Links[slot] = links.GetValueOrDefault(key);
        }
        var reached = Enumerable.Range(0, AttributeSlots.Count).Select(slot => new List<int> { slot }).ToArray();
        for (int slot = 0; slot < AttributeSlots.Count; slot++)
            for (var link = Links[slot]; link != null && AttributeSlots.Of(link.link) is >= 0 and var source; link = Links[source])
                reached[source].Add(slot);
        for (int slot = 0; slot < AttributeSlots.Count; slot++)
            Reached[slot] = [.. reached[slot]];
    }

    /// <summary>The rules of the loaded configuration.</summary>
    public static AttributeRules Current
    {
        get
        {
            var table = DataManager.GetContainer<AttributeListingsConfig>();
            return _current?._table == table ? _current : _current = new AttributeRules(table);
        }
    }
}
