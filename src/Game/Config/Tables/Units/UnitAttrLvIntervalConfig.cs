namespace Frameward.Game.Config.Tables.Units;

/// <summary>A growth curve, with the attributes gained per level in each level range.</summary>
public sealed class UnitAttrLvIntervalConfig
{
    public int id;
    [Ascending(nameof(Interval.maxLv))] public Interval[]? intervals; // levels above the last range add nothing

    /// <summary>The levels from the end of the previous range up to <c>maxLv</c>.</summary>
    public sealed class Interval
    {
        public int maxLv;
        [RefersTo(typeof(UnitAttrLvConfig))] public int lvId;
    }
}

public sealed class UnitAttrLvIntervalsConfig : KeyedTable<UnitAttrLvIntervalConfig>;
