namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The bonus for wearing several items that have reached a certain growth level.</summary>
public sealed class EquipGrowthResonanceConfig
{
    public int id;
    public Condition? condition;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? baseAttrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;

    /// <summary>The bonus requires at least <c>count</c> equipped items whose growth level is <c>level</c> or higher.</summary>
    public sealed class Condition
    {
        public int level;
        public int count;
    }
}

/// <summary>The bonuses for wearing several items that have reached a given growth level, sorted from weakest to strongest.</summary>
public sealed class EquipGrowthResonancesConfig : MultiKeyTable<EquipGrowthResonanceConfig>
{
    /// <summary>The minimum number of equipped items that grants a bonus.</summary>
    public int m_iMinEquipCount = int.MaxValue;
    private (int min, int max) _growthLevelRange;

    protected override bool IsAlwaysFullyLoaded => true;

    public override void Load()
    {
        base.Load();
        var conditions = m_Datas.Select(row => row.condition).OfType<EquipGrowthResonanceConfig.Condition>().ToList();
        if (conditions.Count == 0)
            return;
        m_iMinEquipCount = conditions.Min(condition => condition.count);
        _growthLevelRange = (conditions.Min(condition => condition.level), conditions.Max(condition => condition.level));
    }

    /// <summary>Returns the lowest and highest growth levels that any bonus requires.</summary>
    public (int min, int max) GetMinMaxGrowthLv() => _growthLevelRange;

    /// <summary>Returns the strongest bonus for the given number of pieces and growth level, or null if there is none.</summary>
    public EquipGrowthResonanceConfig? GetData(int count, int level) =>
        m_Datas.FindLast(row => row.condition is { } needed && needed.level <= level && needed.count <= count);
}
