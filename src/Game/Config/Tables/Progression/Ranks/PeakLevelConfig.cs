using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A peak level.</summary>
public sealed class PeakLevelConfig
{
    public int peakId;
    [Names(typeof(EquipAttrConfig))] public int[]? basicss;
    [Names(typeof(EquipAttrConfig))] public int[]? extras;
    public Entry[]? entrys;

    /// <summary>Per cent added to one kind of equipment attributes on one slot.</summary>
    public sealed class Entry
    {
        [Names(typeof(PeakLevelSpecialEquipAttrType))] public int type;
        [Names(typeof(EquipType))] public int equipType;
        public int value;
    }
}

public sealed class PeakLevelsConfig : KeyedTable<PeakLevelConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["peakId"];
}
