using Frameward.Game.Battle.Buffs;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The buffs of an actor.</summary>
public readonly record struct BuffControlSyncData(List<BuffSyncData> buffList) : ISnapshotRecord
{
    public void WriteTo(SnapshotWriter to) => to.AddRecords("buffList"u8, buffList);
}

/// <summary>The state of a buff. Times are in ms.</summary>
public struct BuffSyncData : ISnapshotRecord
{
    public BUFF_STATE_TYPE cbs;
    public BUFF_TYPE bt;
    public int st;
    public int cId;
    public int idx;
    public int dur;
    public int rt;
    public int hi;
    public bool ih;
    public int tl;
    public int sId;

    public readonly void WriteTo(SnapshotWriter to)
    {
        to.AddName("cbs"u8, cbs);
        to.AddName("bt"u8, bt);
        to.Add("st"u8, st);
        to.Add("cId"u8, cId);
        to.Add("idx"u8, idx);
        to.Add("dur"u8, dur);
        to.Add("rt"u8, rt);
        to.Add("hi"u8, hi);
        to.Add("ih"u8, ih);
        to.Add("tl"u8, tl);
        to.Add("sId"u8, sId);
    }
}
