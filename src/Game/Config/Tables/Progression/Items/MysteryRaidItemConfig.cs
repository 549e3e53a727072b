namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>A power stone or a core.</summary>
public sealed class MysteryRaidItemConfig
{
    public int id;
    public PowerAttr? powerAttr;
    public int needQuality; // minimum equipment quality for a core
    public int[]? effectives; // game modes in which the item has an effect; empty = all

    /// <summary>
    /// An attribute bonus (EquipAttrConfig id) that the item grants once per <c>value</c> points of its power. In some game modes, the item grants the bonus
    /// only once, regardless of its power.
    /// </summary>
    public sealed class PowerAttr
    {
        public int value;
        public int attr;
    }
}

public sealed class MysteryRaidItemsConfig : KeyedTable<MysteryRaidItemConfig>;
