namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>What enough pieces of a growth level add together. Rows run from weak to strong.</summary>
public sealed class EquipGrowthResonanceConfig
{
    public int id;
    public Condition? condition;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? baseAttrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;

    /// <summary>Growth level and number of pieces that reach it.</summary>
    public sealed class Condition
    {
        public int level;
        public int count;
    }
}

/// <summary>The resonances of growth, from weak to strong.</summary>
public sealed class EquipGrowthResonancesConfig : ListTable<EquipGrowthResonanceConfig>
{
    /// <summary>Fewer pieces than this resonate nowhere.</summary>
    public int m_iMinEquipCount = int.MaxValue;
    private (int min, int max) _growthLevels;

    protected override bool IsAlwaysFullyLoaded => true;

    public override void Load()
    {
        base.Load();
        var conditions = m_Datas.Select(row => row.condition).OfType<EquipGrowthResonanceConfig.Condition>().ToList();
        if (conditions.Count == 0)
            return;
        m_iMinEquipCount = conditions.Min(condition => condition.count);
        _growthLevels = (conditions.Min(condition => condition.level), conditions.Max(condition => condition.level));
    }

    /// <summary>The lowest and the highest growth level that a resonance asks for.</summary>
    public (int min, int max) GetMinMaxGrowthLv() => _growthLevels;

    /// <summary>The strongest resonance of a number of pieces that have grown to a level.</summary>
    public EquipGrowthResonanceConfig? GetData(int count, int level) =>
        m_Datas.FindLast(row => row.condition is { } needed && needed.level <= level && needed.count <= count);
}
