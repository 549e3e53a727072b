using Frameward.Game.Battle.Buffs;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of all buffs on an actor.</summary>
public readonly record struct BuffControlSyncData(List<BuffSyncData> buffList) : ISnapshotRecord
{
    public void WriteTo(SnapshotWriter writer) => writer.AddRecords("buffList"u8, buffList);
}

/// <summary>The state of a buff. Times are in ms.</summary>
public struct BuffSyncData : ISnapshotRecord
{
    public BUFF_STATE_TYPE cbs;
    public BUFF_TYPE bt;
    /// <summary>The subType of the buff's BuffConfig row.</summary>
    public int st;
    public int cId;
    /// <summary>Unused. Always 0.</summary>
    public int idx;
    public int dur;
    /// <summary>The elapsed part of the duration.</summary>
    public int rt;
    /// <summary>The time until the next heartbeat.</summary>
    public int hi;
    public bool ih;
    /// <summary>The remaining part of the duration.</summary>
    public int tl;
    /// <summary>The skillId of the buff's BuffConfig row, or 0 if the row is not specific to a skill.</summary>
    public int sId;

    public readonly void WriteTo(SnapshotWriter writer)
    {
        writer.AddEnumName("cbs"u8, cbs);
        writer.AddEnumName("bt"u8, bt);
        writer.Add("st"u8, st);
        writer.Add("cId"u8, cId);
        writer.Add("idx"u8, idx);
        writer.Add("dur"u8, dur);
        writer.Add("rt"u8, rt);
        writer.Add("hi"u8, hi);
        writer.Add("ih"u8, ih);
        writer.Add("tl"u8, tl);
        writer.Add("sId"u8, sId);
    }
}
