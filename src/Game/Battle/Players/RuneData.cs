using Frameward.Game.Config.Tables.Progression.Items;
using Netprotocol;

namespace Frameward.Game.Battle.Players;

/// <summary>A rune that a player owns, with the affixes that it has rolled.</summary>
public sealed class RuneData
{
    /// <summary>Its <see cref="RuneItemConfig"/>.</summary>
    public int runeItemId;

    public List<ItemSecretAttr> DynamicRandList = [];
}
