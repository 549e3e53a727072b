using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>The bonus for having several soul links. Rows are sorted from weakest to strongest.</summary>
public sealed class SoulLinkResonanceConfig
{
    public int id;
    public Condition? condition;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? baseAttrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;

    /// <summary>The required soul links.</summary>
    public sealed class Condition
    {
        public int type; // 1 = number of links, 2 = number of links with a minimum level
        public int level;
        public int count;
    }
}

/// <summary>The table of bonuses for having several soul links, sorted from weakest to strongest.</summary>
public sealed class SoulLinkResonancesConfig : MultiKeyTable<SoulLinkResonanceConfig>
{
    protected override bool IsAlwaysFullyLoaded => true;

    /// <summary>Returns the strongest bonus for <paramref name="count"/> soul links that have all reached the given level, or null.</summary>
    public SoulLinkResonanceConfig? GetDataByLv(int level, int count) =>
        m_Datas.FindLast(row => row.condition is { type: 2 } needed && needed.level <= level && needed.count <= count);

    /// <summary>Returns the strongest bonus for the given number of soul links, or null.</summary>
    public SoulLinkResonanceConfig? GetDataByNum(int num) => m_Datas.FindLast(row => row.condition is { type: 1 } needed && needed.count <= num);
}
