namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>A power stone or a core.</summary>
public sealed class MysteryRaidItemConfig
{
    public int id;
    public PowerAttr? powerAttr;
    public int needQuality; // minimum equipment quality for a core
    public int[]? effectives; // game modes in which the item has an effect; empty = all

    /// <summary>
    /// Grants the attribute bonus <c>attr</c> (an EquipAttrConfig id) for every <c>value</c> points of power. In some game modes, the bonus is granted exactly
    /// once if the power is not 0.
    /// </summary>
    public sealed class PowerAttr
    {
        public int value;
        public int attr;
    }
}

public sealed class MysteryRaidItemsConfig : KeyedTable<MysteryRaidItemConfig>;
