namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The buffs of an actor.</summary>
public sealed class BuffControlSyncData : BaseSyncData
{
    public List<BuffSyncData> buffList = [];

    public override void WriteTo(SnapshotWriter to)
    {
        to.Add("buffList"u8, buffList);
    }
}

/// <summary>The state of a buff. Times are in ms.</summary>
public sealed class BuffSyncData : BaseSyncData
{
    public string? cbs;
    public string? bt;
    public int st;
    public int cId;
    public int idx;
    public int dur;
    public int rt;
    public int hi;
    public bool ih;
    public int tl;
    public int sId;

    public override void WriteTo(SnapshotWriter to)
    {
        to.Add("cbs"u8, cbs);
        to.Add("bt"u8, bt);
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
