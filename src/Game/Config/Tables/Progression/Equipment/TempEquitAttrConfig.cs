namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>What the temporary equipment of a score adds.</summary>
public sealed class TempEquitAttrConfig
{
    public int score; // the row counts from here on
    [RefersTo(typeof(EquipAttrConfig))] public int[]? bases;
    [RefersTo(typeof(EquipRandConfig))] public int[]? entrys;
}

/// <summary>What temporary equipment adds. Every row that a score has reached counts.</summary>
public sealed class TempEquitAttrsConfig : ListTable<TempEquitAttrConfig>
{
    protected override bool IsAlwaysFullyLoaded => true;

    public override void SetDbHeaders() => DbHeaders = ["score"];

    /// <summary>The EquipAttrConfig ids of a score.</summary>
    public List<int> GetAttr(int score) => GetRowsUpToScore(score).SelectMany(row => row.bases ?? []).ToList();

    /// <summary>The EquipRandConfig ids of a score.</summary>
    public List<int> GetRandAttr(int score) => GetRowsUpToScore(score).SelectMany(row => row.entrys ?? []).ToList();

    private IEnumerable<TempEquitAttrConfig> GetRowsUpToScore(int score) => m_Datas.Where(row => row.score <= score);
}
