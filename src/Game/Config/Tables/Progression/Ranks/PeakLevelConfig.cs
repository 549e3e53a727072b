namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A peak level.</summary>
public sealed class PeakLevelConfig
{
    public int peakId;
    public int[]? basicss; // EquipAttrConfig, as extras
    public int[]? extras;
    public Entry[]? entrys;

    /// <summary>Per cent added to one kind of equipment attributes on one slot.</summary>
    public sealed class Entry
    {
        public int type; // PeakLevelSpecialEquipAttrType
        public int equipType; // EquipType
        public int value;
    }
}

public sealed class PeakLevelsConfig : KeyedTable<PeakLevelConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["peakId"];
}
