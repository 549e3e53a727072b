namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The buffs of an actor.</summary>
public sealed class BuffControlSyncData : BaseSyncData
{
    public List<BuffSyncData> buffList = [];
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
}
