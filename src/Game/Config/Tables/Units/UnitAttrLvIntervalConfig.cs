namespace Frameward.Game.Config.Tables.Units;

/// <summary>A growth curve: which gains the levels of each interval add.</summary>
public sealed class UnitAttrLvIntervalConfig
{
    public int id;
    [Ascending(nameof(Interval.maxLv))] public Interval[]? intervals; // levels above the last one add nothing

    /// <summary>The levels above the previous interval up to <c>maxLv</c>.</summary>
    public sealed class Interval
    {
        public int maxLv;
        [RefersTo(typeof(UnitAttrLvConfig))] public int lvId;
    }
}

public sealed class UnitAttrLvIntervalsConfig : KeyedTable<UnitAttrLvIntervalConfig>;
