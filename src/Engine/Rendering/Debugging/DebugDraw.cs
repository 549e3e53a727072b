/*
 * Collects coloured lines in one static list, which Lines exposes and Clear empties. Boxes and
 * spheres are broken down into single lines, so the window check in Line covers them too, and
 * without a window the list stays empty.
 */
namespace Frameward.Engine;

public readonly record struct DebugLine(Vec3 From, Vec3 To, Color Color);

/// <summary>Draws debug lines in world space for one frame. Does nothing in headless mode.</summary>
[ScriptAccessible]
public static class DebugDraw
{
    private const int SphereSegments = 24;

    private static readonly List<DebugLine> _lines = [];

    internal static IReadOnlyList<DebugLine> Lines => _lines;

    public static void Line(Vec3 a, Vec3 b, Color color)
    {
        if (MainLoop.Window != null)
            _lines.Add(new DebugLine(a, b, color));
    }

    public static void Box(Vec3 centre, Vec3 size, Color color)
    {
        Vec3 half = size / 2;
        // Each pass adds one edge along x, y and z, 12 in all. The signs a and b pick one of four
        // parallel edges: for size (2, 4, 6) and i = 1 they are -1 and 1, so the x edge runs from
        // -1 to 1 at y = -2, z = 3 from the centre.
        for (int i = 0; i < 4; i++)
        {
            float a = i < 2 ? -1 : 1, b = i % 2 == 0 ? -1 : 1;
            Line(centre + new Vec3(-half.X, a * half.Y, b * half.Z), centre + new Vec3(half.X, a * half.Y, b * half.Z), color);
            Line(centre + new Vec3(a * half.X, -half.Y, b * half.Z), centre + new Vec3(a * half.X, half.Y, b * half.Z), color);
            Line(centre + new Vec3(a * half.X, b * half.Y, -half.Z), centre + new Vec3(a * half.X, b * half.Y, half.Z), color);
        }
    }

    public static void Sphere(Vec3 centre, float radius, Color color)
    {
        // Three circles around z, y and x, in steps of 15 degrees. The last step ends at 360 and
        // closes them.
        for (int i = 0; i < SphereSegments; i++)
        {
            (float s0, float c0) = Angles.SinCos(i * 360f / SphereSegments);
            (float s1, float c1) = Angles.SinCos((i + 1) * 360f / SphereSegments);
            Line(centre + new Vec3(c0, s0, 0) * radius, centre + new Vec3(c1, s1, 0) * radius, color);
            Line(centre + new Vec3(c0, 0, s0) * radius, centre + new Vec3(c1, 0, s1) * radius, color);
            Line(centre + new Vec3(0, c0, s0) * radius, centre + new Vec3(0, c1, s1) * radius, color);
        }
    }

    internal static void Clear() => _lines.Clear();
}
