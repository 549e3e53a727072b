namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A link between soul partners.</summary>
public sealed class SoulLinkConfig
{
    public int id;
    public int soulId; // order of the link effects
    public bool isShow; // for show only: adds nothing
    public int skill; // skill of the partner monster, at `level`
    public int level;
    public string? qualityEffect; // link effect
    public int[]? attrs; // EquipAttrConfig, as mainAttrs
    public int[]? mainAttrs;
    public int[]? randAttrs; // EquipRandConfig
    public RoleAttr[]? roleAttrs;

    /// <summary>A share of a hero's attribute, in thousandths.</summary>
    public sealed class RoleAttr
    {
        public int id;
        public int subId;
        public int rate;
    }
}

public sealed class SoulLinksConfig : KeyedTable<SoulLinkConfig>;
