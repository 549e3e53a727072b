namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The bonuses that a hero receives if the total score of its temporary equipment is high enough.</summary>
public sealed class TempEquitAttrConfig
{
    public int score; // minimum score for this row
    [RefersTo(typeof(EquipAttrConfig))] public int[]? bases;
    [RefersTo(typeof(EquipRandConfig))] public int[]? entrys;
}

/// <summary>The table of bonuses for temporary equipment. Players receive the bonuses of every row whose minimum score they have reached.</summary>
public sealed class TempEquitAttrsConfig : MultiKeyTable<TempEquitAttrConfig>
{
    protected override bool IsAlwaysFullyLoaded => true;

    public override void SetDbHeaders() => DbHeaders = ["score"];

    /// <summary>Returns the attribute sets (EquipAttrConfig ids) of all rows up to the given score.</summary>
    public List<int> GetAttr(int score) => GetRowsUpToScore(score).SelectMany(row => row.bases ?? []).ToList();

    /// <summary>Returns the bonus effects (EquipRandConfig ids) of all rows up to the given score.</summary>
    public List<int> GetRandAttr(int score) => GetRowsUpToScore(score).SelectMany(row => row.entrys ?? []).ToList();

    private IEnumerable<TempEquitAttrConfig> GetRowsUpToScore(int score) => m_Datas.Where(row => row.score <= score);
}
