using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a region.</summary>
public struct BattleRegionSyncData : ISnapshotRecord
{
    public FVector3 pos;
    public FVector3 rot;
    public FVector3 scale;
    public FVector2 ts;
    /// <summary>The current radius of a circular region. Both components have the same value.</summary>
    public FVector2 rad;
    /// <summary>Whether the trigger interval is tracked separately for each unit.</summary>
    public bool iat;
    public LevelSceneRegionTriggerType triT;
    /// <summary>How many more times the region can trigger, if there is a limit.</summary>
    public int tc;
    /// <summary>The elapsed time of the current trigger interval, in ms.</summary>
    public int tt;
    /// <summary>The remaining lifetime of the region, in ms.</summary>
    public int dur;
    /// <summary>Whether the region can be triggered now. Only used if all units share the same cooldown.</summary>
    public bool ccct;
    public bool ia;
    /// <summary>Whether the region can be activated. False once its lifetime or its active period has expired.</summary>
    public bool ca;
    /// <summary>The remaining active time of the region, in ms.</summary>
    public int ad;
    /// <summary>The remaining time until the empty region becomes inactive, in ms.</summary>
    public int rw;
    /// <summary>Whether the region is empty and about to be deactivated.</summary>
    public bool irw;
    /// <summary>Whether the region has been activated at least once. The lifetime of some regions only starts then.</summary>
    public bool nc;
    /// <summary>Whether the region's script is running.</summary>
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
