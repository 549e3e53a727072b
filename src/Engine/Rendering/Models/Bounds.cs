/*
 * Tests points against a box by comparing doubled distances with the full size; points on a face
 * count as inside.
 */
namespace Frameward.Engine;

/// <summary>An axis-aligned box in world space.</summary>
[ScriptAccessible]
public readonly record struct Bounds(Vec3 Center, Vec3 Size)
{
    public bool Contains(Vec3 p) =>
        MathF.Abs(p.X - Center.X) * 2 <= Size.X && MathF.Abs(p.Y - Center.Y) * 2 <= Size.Y && MathF.Abs(p.Z - Center.Z) * 2 <= Size.Z;
}
