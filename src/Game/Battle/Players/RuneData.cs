using Frameward.Game.Config.Tables.Progression.Items;
using Netprotocol;

namespace Frameward.Game.Battle.Players;

/// <summary>A player's rune with its rolled affixes.</summary>
public sealed class RuneData
{
    /// <summary>Id of the <see cref="RuneItemConfig"/>.</summary>
    public int runeItemId;

    public List<ItemSecretAttr> DynamicRandList = [];
}
