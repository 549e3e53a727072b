using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a projectile that flies in a straight line or towards a target.</summary>
public struct FlyTrajectSyncData : ISnapshotRecord
{
    public FVector3 pos;
    public FVector3 rot;
    public FVector3 scale;
    public FVector3 dir;
    /// <summary>The base velocity, excluding any speed gained through acceleration.</summary>
    public FVector3 ve;
    /// <summary>The current acceleration. Equal to the configured acceleration (fa) unless the projectile is homing.</summary>
    public FVector3 alr;
    /// <summary>The maximum flight distance.</summary>
    public FInt range;
    /// <summary>The distance moved in the last update.</summary>
    public FInt fm;
    /// <summary>The configured speed.</summary>
    public FInt fs;
    /// <summary>The configured acceleration.</summary>
    public FVector3 fa;
    /// <summary>The position that the projectile steers towards, or zero if there is none.</summary>
    public FVector3 fp;
    /// <summary>Whether the projectile is homing, either on a target or on a fixed point.</summary>
    public bool isc;

    public readonly void WriteTo(SnapshotWriter writer)
    {
        writer.Add("pos"u8, pos);
        writer.Add("rot"u8, rot);
        writer.Add("scale"u8, scale);
        writer.Add("dir"u8, dir);
        writer.Add("ve"u8, ve);
        writer.Add("alr"u8, alr);
        writer.AddFixedPoint("range"u8, range);
        writer.AddFixedPoint("fm"u8, fm);
        writer.AddFixedPoint("fs"u8, fs);
        writer.Add("fa"u8, fa);
        writer.Add("fp"u8, fp);
        writer.Add("isc"u8, isc);
    }
}

/// <summary>The state of a projectile that moves in a circle.</summary>
public struct RotateTrajectSyncData : ISnapshotRecord
{
    public FVector3 pos;
    public FVector3 rot;
    public FVector3 scale;
    public FVector3 cc;
    public FVector3 co;
    public FVector3 ra;
    /// <summary>The forward vector (+z), which is the same for all projectiles.</summary>
    public FVector3 cv;
    /// <summary>The direction from the centre of the projectile's orbit to the point at angle 0.</summary>
    public FVector3 db;
    /// <summary>The angular speed in radians per millisecond.</summary>
    public FFactor rpm;
    public FInt rad;
    public FFactor cr;
    public TRAJECTORY_ROTATE_TYPE rt;
    public bool ic;

    public readonly void WriteTo(SnapshotWriter writer)
    {
        writer.Add("pos"u8, pos);
        writer.Add("rot"u8, rot);
        writer.Add("scale"u8, scale);
        writer.Add("cc"u8, cc);
        writer.Add("co"u8, co);
        writer.Add("ra"u8, ra);
        writer.Add("cv"u8, cv);
        writer.Add("db"u8, db);
        writer.AddFraction("rpm"u8, rpm);
        writer.AddFixedPoint("rad"u8, rad);
        writer.AddFraction("cr"u8, cr);
        writer.AddEnumName("rt"u8, rt);
        writer.Add("ic"u8, ic);
    }
}

/// <summary>The state of a thrown projectile.</summary>
public struct GrenadeTrajectSyncData : ISnapshotRecord
{
    public FVector3 pos;
    public FVector3 rot;
    public FVector3 scale;
    /// <summary>The launch velocity, which does not change during the flight.</summary>
    public FVector3 vel;
    /// <summary>The acceleration, which is always equal to fa.</summary>
    public FVector3 al;
    /// <summary>The launch direction, which does not change during the flight.</summary>
    public FVector3 dir;
    /// <summary>The distance moved in the last update.</summary>
    public FInt fm;
    /// <summary>The configured speed.</summary>
    public FInt fs;
    /// <summary>The configured acceleration.</summary>
    public FVector3 fa;
    /// <summary>The height of the ground, which is always 0.</summary>
    public int bY;
    /// <summary>Whether the projectile has touched a unit.</summary>
    public bool ih;

    public readonly void WriteTo(SnapshotWriter writer)
    {
        writer.Add("pos"u8, pos);
        writer.Add("rot"u8, rot);
        writer.Add("scale"u8, scale);
        writer.Add("vel"u8, vel);
        writer.Add("al"u8, al);
        writer.Add("dir"u8, dir);
        writer.AddFixedPoint("fm"u8, fm);
        writer.AddFixedPoint("fs"u8, fs);
        writer.Add("fa"u8, fa);
        writer.Add("bY"u8, bY);
        writer.Add("ih"u8, ih);
    }
}
