namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>What enough soul links add together. Rows run from weak to strong.</summary>
public sealed class SoulLinkResonanceConfig
{
    public int id;
    public Condition? condition;
    public int[]? baseAttrs; // EquipAttrConfig
    public int[]? randAttrs; // EquipRandConfig

    /// <summary>The links that are needed.</summary>
    public sealed class Condition
    {
        public int type; // 1 = links, 2 = links of a level
        public int level;
        public int count;
    }
}

public partial class SoulLinkResonancesConfig : ConfigContainer
{
}
