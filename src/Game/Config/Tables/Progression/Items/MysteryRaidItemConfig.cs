namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>A power stone or a core.</summary>
public sealed class MysteryRaidItemConfig
{
    public int id;
    public PowerAttr? powerAttr;
    public int needQuality; // minimum equipment quality for a core
    public int[]? effectives; // game modes in which the item has an effect; empty = all

    /// <summary>
    /// The attribute bonus <c>attr</c> (an EquipAttrConfig id), which the item grants once for every <c>value</c> points of its power. Some game modes grant
    /// the bonus only once, regardless of the power.
    /// </summary>
    public sealed class PowerAttr
    {
        public int value;
        public int attr;
    }
}

public sealed class MysteryRaidItemsConfig : KeyedTable<MysteryRaidItemConfig>;
