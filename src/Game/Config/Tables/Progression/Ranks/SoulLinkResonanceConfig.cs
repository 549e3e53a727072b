using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>What enough soul links add together. Rows run from weak to strong.</summary>
public sealed class SoulLinkResonanceConfig
{
    public int id;
    public Condition? condition;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? baseAttrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;

    /// <summary>The links that are needed.</summary>
    public sealed class Condition
    {
        public int type; // 1 = links, 2 = links of a level
        public int level;
        public int count;
    }
}

/// <summary>The resonances of soul links, from weak to strong.</summary>
public sealed class SoulLinkResonancesConfig : ListTable<SoulLinkResonanceConfig>
{
    protected override bool IsAlwaysFullyLoaded => true;

    /// <summary>The strongest resonance of a number of links that have reached a level.</summary>
    public SoulLinkResonanceConfig? GetDataByLv(int level, int count) =>
        m_Datas.FindLast(row => row.condition is { type: 2 } needed && needed.level <= level && needed.count <= count);

    /// <summary>The strongest resonance of a number of links.</summary>
    public SoulLinkResonanceConfig? GetDataByNum(int num) => m_Datas.FindLast(row => row.condition is { type: 1 } needed && needed.count <= num);
}
