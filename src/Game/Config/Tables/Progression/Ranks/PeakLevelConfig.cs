using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

public sealed class PeakLevelConfig
{
    public int peakId;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? basicss;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? extras;
    public Entry[]? entrys;

    /// <summary>A percentage bonus to the attributes of one equipment slot. The type selects the affected attributes.</summary>
    public sealed class Entry
    {
        [RefersTo(typeof(PeakLevelSpecialEquipAttrType))] public int type;
        [RefersTo(typeof(EquipType))] public int equipType;
        public int value;
    }
}

public sealed class PeakLevelsConfig : KeyedTable<PeakLevelConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["peakId"];
}
