namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a projectile that flies along a line.</summary>
public sealed class FlyTrajectSyncData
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
}

/// <summary>The state of a projectile that circles.</summary>
public sealed class RotateTrajectSyncData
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
}

/// <summary>The state of a projectile that is thrown.</summary>
public sealed class GrenadeTrajectSyncData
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
}
