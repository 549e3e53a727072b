using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>An effect and its attachment point.</summary>
public sealed class AttachedEffect
{
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? eff;
    public string? bind;
}

/// <summary>A clip for the low-detail model.</summary>
public sealed class LowDetailModelClip
{
    public string? path;
    public string? name;
}

/// <summary>The offset or rotation of an effect on a weapon.</summary>
public sealed class WeaponEffectVector
{
    public float x, y, z;

    public Vec3 ToVec3() => new(x, y, z);
}
