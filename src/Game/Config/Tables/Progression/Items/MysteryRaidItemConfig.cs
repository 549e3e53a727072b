namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>A power stone or a core.</summary>
public sealed class MysteryRaidItemConfig
{
    public int id;
    public PowerAttr? powerAttr;
    public int needQuality; // lowest quality of the equipment that a core works in
    public int[]? effectives; // situations in which it works; empty = always

    /// <summary>An EquipAttrConfig, once for every <c>value</c> of power.</summary>
    public sealed class PowerAttr
    {
        public int value;
        public int attr;
    }
}

public sealed class MysteryRaidItemsConfig : KeyedTable<MysteryRaidItemConfig>;
