namespace Frameward.Game.Config.Tables.Units;

/// <summary>A growth curve, which defines the attributes that a hero gains with each level. The gains can differ between ranges of levels.</summary>
public sealed class UnitAttrLvIntervalConfig
{
    public int id;
    [Ascending(nameof(Interval.maxLv))] public Interval[]? intervals; // levels above the last range add nothing

    /// <summary>A level range. It starts after the previous range's <c>maxLv</c> and ends at its own <c>maxLv</c> (inclusive).</summary>
    public sealed class Interval
    {
        public int maxLv;
        [RefersTo(typeof(UnitAttrLvConfig))] public int lvId;
    }
}

public sealed class UnitAttrLvIntervalsConfig : KeyedTable<UnitAttrLvIntervalConfig>;
