using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a region.</summary>
public struct BattleRegionSyncData : ISnapshotRecord
{
    public FVector3 pos;
    public FVector3 rot;
    public FVector3 scale;
    public FVector2 ts;
    public FVector2 rad;
    public bool iat;
    public LevelSceneRegionTriggerType triT;
    public int tc;
    public int tt;
    public int dur;
    public bool ccct;
    public bool ia;
    public bool ca;
    public int ad;
    public int rw;
    public bool irw;
    public bool nc;
    public bool ip;

    public readonly void WriteTo(SnapshotWriter to)
    {
        to.Add("pos"u8, pos);
        to.Add("rot"u8, rot);
        to.Add("scale"u8, scale);
        to.Add("ts"u8, ts);
        to.Add("rad"u8, rad);
        to.Add("iat"u8, iat);
        to.AddName("triT"u8, triT);
        to.Add("tc"u8, tc);
        to.Add("tt"u8, tt);
        to.Add("dur"u8, dur);
        to.Add("ccct"u8, ccct);
        to.Add("ia"u8, ia);
        to.Add("ca"u8, ca);
        to.Add("ad"u8, ad);
        to.Add("rw"u8, rw);
        to.Add("irw"u8, irw);
        to.Add("nc"u8, nc);
        to.Add("ip"u8, ip);
    }
}
