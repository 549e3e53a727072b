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

    public readonly void WriteTo(SnapshotWriter writer)
    {
        writer.Add("pos"u8, pos);
        writer.Add("rot"u8, rot);
        writer.Add("scale"u8, scale);
        writer.Add("ts"u8, ts);
        writer.Add("rad"u8, rad);
        writer.Add("iat"u8, iat);
        writer.AddEnumName("triT"u8, triT);
        writer.Add("tc"u8, tc);
        writer.Add("tt"u8, tt);
        writer.Add("dur"u8, dur);
        writer.Add("ccct"u8, ccct);
        writer.Add("ia"u8, ia);
        writer.Add("ca"u8, ca);
        writer.Add("ad"u8, ad);
        writer.Add("rw"u8, rw);
        writer.Add("irw"u8, irw);
        writer.Add("nc"u8, nc);
        writer.Add("ip"u8, ip);
    }
}
