namespace Frameward.Game.Config.Tables.Levels;

/// <summary>Assigns a reward tier (<c>id</c>) to a range of greed values. The greed value rises during an endless battle.</summary>
public sealed class GreedWindingConfig
{
    [Consecutive] public int id;
    [Consecutive(nameof(maxGreed))] public int minGreed;
    public int maxGreed;
}

/// <summary>The greed ranges in ascending order.</summary>
public sealed class GreedWindingsConfig : MultiKeyTable<GreedWindingConfig>
{
    protected override bool IsAlwaysFullyLoaded => true;

    /// <summary>Returns the range that contains the given greed value, or null. The last range has no upper limit.</summary>
    public GreedWindingConfig? GetData(int value)
    {
        if (m_Datas.Count > 0 && value >= m_Datas[^1].maxGreed)
            return m_Datas[^1];
        foreach (var range in m_Datas)
            if (range.minGreed <= value && value <= range.maxGreed)
                return range;
        return null;
    }

    public GreedWindingConfig? GetDataById(int id) => Find(id);
}
