namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a projectile that flies along a line.</summary>
public sealed class FlyTrajectSyncData : ISnapshotRecord
{
    public string? pos;
    public string? rot;
    public string? scale;
    public string? dir;
    public string? ve;
    public string? alr;
    public string? range;
    public string? fm;
    public string? fs;
    public string? fa;
    public string? fp;
    public bool isc;

    public void WriteTo(SnapshotWriter to)
    {
        to.Add("pos"u8, pos);
        to.Add("rot"u8, rot);
        to.Add("scale"u8, scale);
        to.Add("dir"u8, dir);
        to.Add("ve"u8, ve);
        to.Add("alr"u8, alr);
        to.Add("range"u8, range);
        to.Add("fm"u8, fm);
        to.Add("fs"u8, fs);
        to.Add("fa"u8, fa);
        to.Add("fp"u8, fp);
        to.Add("isc"u8, isc);
    }
}

/// <summary>The state of a projectile that circles.</summary>
public sealed class RotateTrajectSyncData : ISnapshotRecord
{
    public string? pos;
    public string? rot;
    public string? scale;
    public string? cc;
    public string? co;
    public string? ra;
    public string? cv;
    public string? db;
    public string? rpm;
    public string? rad;
    public string? cr;
    public string? rt;
    public bool ic;

    public void WriteTo(SnapshotWriter to)
    {
        to.Add("pos"u8, pos);
        to.Add("rot"u8, rot);
        to.Add("scale"u8, scale);
        to.Add("cc"u8, cc);
        to.Add("co"u8, co);
        to.Add("ra"u8, ra);
        to.Add("cv"u8, cv);
        to.Add("db"u8, db);
        to.Add("rpm"u8, rpm);
        to.Add("rad"u8, rad);
        to.Add("cr"u8, cr);
        to.Add("rt"u8, rt);
        to.Add("ic"u8, ic);
    }
}

/// <summary>The state of a projectile that is thrown.</summary>
public sealed class GrenadeTrajectSyncData : ISnapshotRecord
{
    public string? pos;
    public string? rot;
    public string? scale;
    public string? vel;
    public string? al;
    public string? dir;
    public string? fm;
    public string? fs;
    public string? fa;
    public int bY;
    public bool ih;

    public void WriteTo(SnapshotWriter to)
    {
        to.Add("pos"u8, pos);
        to.Add("rot"u8, rot);
        to.Add("scale"u8, scale);
        to.Add("vel"u8, vel);
        to.Add("al"u8, al);
        to.Add("dir"u8, dir);
        to.Add("fm"u8, fm);
        to.Add("fs"u8, fs);
        to.Add("fa"u8, fa);
        to.Add("bY"u8, bY);
        to.Add("ih"u8, ih);
    }
}
