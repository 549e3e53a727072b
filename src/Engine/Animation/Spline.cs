using System.Numerics;

namespace Frameward.Engine;

/// <summary>Interpolates smoothly between points. Only used for graphics and animations, not for battle logic.</summary>
public static class Spline
{
    /// <summary>
    /// Returns a point on the Catmull-Rom spline between b (<paramref name="t"/> = 0) and c (<paramref name="t"/> = 1). The neighbouring control points a and d
    /// shape the curve.
    /// </summary>
    public static Vector4 CatmullRom(Vector4 a, Vector4 b, Vector4 c, Vector4 d, float t) =>
        0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);

    /// <inheritdoc cref="CatmullRom(Vector4, Vector4, Vector4, Vector4, float)"/>
    public static Vector3 CatmullRom(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        CatmullRom(a.AsVector4(), b.AsVector4(), c.AsVector4(), d.AsVector4(), t).AsVector3();
}
