using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a projectile that flies along a line.</summary>
public struct FlyTrajectSyncData : ISnapshotRecord
{
    public FVector3 pos;
    public FVector3 rot;
    public FVector3 scale;
    public FVector3 dir;
    public FVector3 ve;
    public FVector3 alr;
    public FInt range;
    public FInt fm;
    public FInt fs;
    public FVector3 fa;
    public FVector3 fp;
    public bool isc;

    public readonly void WriteTo(SnapshotWriter to)
    {
        to.Add("pos"u8, pos);
        to.Add("rot"u8, rot);
        to.Add("scale"u8, scale);
        to.Add("dir"u8, dir);
        to.Add("ve"u8, ve);
        to.Add("alr"u8, alr);
        to.AddFixed("range"u8, range);
        to.AddFixed("fm"u8, fm);
        to.AddFixed("fs"u8, fs);
        to.Add("fa"u8, fa);
        to.Add("fp"u8, fp);
        to.Add("isc"u8, isc);
    }
}

/// <summary>The state of a projectile that circles.</summary>
public struct RotateTrajectSyncData : ISnapshotRecord
{
    public FVector3 pos;
    public FVector3 rot;
    public FVector3 scale;
    public FVector3 cc;
    public FVector3 co;
    public FVector3 ra;
    public FVector3 cv;
    public FVector3 db;
    public FFactor rpm;
    public FInt rad;
    public FFactor cr;
    public TRAJECTORY_ROTATE_TYPE rt;
    public bool ic;

    public readonly void WriteTo(SnapshotWriter to)
    {
        to.Add("pos"u8, pos);
        to.Add("rot"u8, rot);
        to.Add("scale"u8, scale);
        to.Add("cc"u8, cc);
        to.Add("co"u8, co);
        to.Add("ra"u8, ra);
        to.Add("cv"u8, cv);
        to.Add("db"u8, db);
        to.AddRatio("rpm"u8, rpm);
        to.AddFixed("rad"u8, rad);
        to.AddRatio("cr"u8, cr);
        to.AddName("rt"u8, rt);
        to.Add("ic"u8, ic);
    }
}

/// <summary>The state of a projectile that is thrown.</summary>
public struct GrenadeTrajectSyncData : ISnapshotRecord
{
    public FVector3 pos;
    public FVector3 rot;
    public FVector3 scale;
    public FVector3 vel;
    public FVector3 al;
    public FVector3 dir;
    public FInt fm;
    public FInt fs;
    public FVector3 fa;
    public int bY;
    public bool ih;

    public readonly void WriteTo(SnapshotWriter to)
    {
        to.Add("pos"u8, pos);
        to.Add("rot"u8, rot);
        to.Add("scale"u8, scale);
        to.Add("vel"u8, vel);
        to.Add("al"u8, al);
        to.Add("dir"u8, dir);
        to.AddFixed("fm"u8, fm);
        to.AddFixed("fs"u8, fs);
        to.Add("fa"u8, fa);
        to.Add("bY"u8, bY);
        to.Add("ih"u8, ih);
    }
}
