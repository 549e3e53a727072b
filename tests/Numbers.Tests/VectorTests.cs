/*
 * Checks the integer vectors FVector2 and FVector3 and the geometry functions of FMath that use
 * them. The integers have no fixed unit: depending on the function, a length of 1.0 is 10000 or
 * 1000, and positions are plain numbers. The expected values therefore also document which scale
 * and which rounding each function uses.
 */
using Frameward.Numbers;

namespace Frameward.Numbers.Tests;

public class VectorTests
{
    /// <summary>
    /// The last corner connects back to the first one, which is not repeated.
    /// </summary>
    private static readonly FVector2[] Square = [new(0, 0), new(10, 0), new(10, 10), new(0, 10)];

    /// <summary>
    /// Float arguments are multiplied by 10000, while integer arguments are stored as they are. One
    /// float argument is enough to select the scaling constructor.
    /// </summary>
    [Fact]
    public void FloatsConvertToTenThousandths()
    {
        var v = new FVector3(1f, 0.5f, -0.25f);
        Assert.Equal(new FVector3(10000, 5000, -2500), v);
        Assert.Equal(new Vec3(1, 0.5f, -0.25f), v.vector3);
    }

    /// <summary>
    /// Normalized of FVector3 has length 10000, but normalized of FVector2 only 1000; NormalizeTo
    /// takes the length. The zero vector stays zero, and a vector exactly at the limit is not
    /// changed by clamping.
    /// </summary>
    [Fact]
    public void VectorsAreNormalizedAndClamped()
    {
        Assert.Equal(5, new FVector3(3, 4, 0).magnitude);
        Assert.Equal(FVector3.zero, FVector3.zero.Normalized);
        Assert.Equal(new FVector3(6000, 0, -8000), new FVector3(30, 0, -40).Normalized);
        Assert.Equal(new FVector2(600, 800), new FVector2(3, 4).normalized);
        Assert.Equal(new FVector2(6000, 8000), new FVector2(3, 4).NormalizeTo(10000));
        Assert.Equal(new FVector2(3000, 4000), FVector2.ClampMagnitude(new FVector2(30000, 40000), 5000));
        Assert.Equal(new FVector2(30000, 40000), FVector2.ClampMagnitude(new FVector2(30000, 40000), 50000));
    }

    [Fact]
    public void DotOverflowsButDotLongDoesNot()
    {
        var v = new FVector3(100000, 0, 0);
        Assert.Equal(10_000_000_000, FVector3.DotLong(v, v));
        // 10^10 does not fit into an int and wraps to 1410065408.
        Assert.Equal(unchecked((int)10_000_000_000), FVector3.Dot(v, v));
        // The cross product is divided by 10000, so that two axes of length 10000 give a third one
        // of the same length.
        Assert.Equal(new FVector3(0, 0, 10000), FVector3.Cross(FVector3.right, FVector3.up));
        Assert.Equal(new FVector3(0, 0, -10000), FVector3.Cross(-FVector3.right, FVector3.up));
    }

    /// <summary>
    /// The operators round 5000.5 to 5001 and -1.5 to -2, and a factor of 500 means 0.5. DivBy2
    /// rounds down instead: -3 becomes -2, but 3 becomes 1.
    /// </summary>
    [Fact]
    public void ScaledVectorsAreRounded()
    {
        Assert.Equal(new FVector3(5001, 0, -2), new FVector3(10001, 0, -3) * 0.5f);
        Assert.Equal(new FVector3(2, -2, 1), FVector3.Lerp(FVector3.zero, new FVector3(3, -3, 1), new FFactor(500)));
        Assert.Equal(new FVector3(-2, 1, 0), new FVector3(-3, 3, 1).DivBy2());
    }

    /// <summary>
    /// The result for a zero vector depends on the function: 0 for FVector3.AngleInt, a quarter
    /// turn for FVector2.AngleInt and a half turn for Angle. The 3-4-5 case is about 9273, with a
    /// margin for the table lookup.
    /// </summary>
    [Fact]
    public void AngleIsUnsignedAndDefinedForZeroVectors()
    {
        Assert.Equal(15708, FVector3.AngleInt(FVector3.right, FVector3.up).nom);
        Assert.Equal(15708, FVector3.AngleInt(FVector3.up, FVector3.right).nom);
        Assert.Equal(0, FVector3.AngleInt(FVector3.right, FVector3.zero).nom);
        Assert.InRange(FVector3.AngleInt(new FVector3(5f, 0, 0), new FVector3(3f, 4, 0)).nom, 9260, 9285);
        Assert.Equal(15708, FVector2.AngleInt(FVector2.right, FVector2.zero).nom);
        Assert.Equal(MathF.PI / 4, FVector3.Angle(new FVector3(100, 0, 0), new FVector3(100, 100, 0)), 0.003f);
        Assert.Equal(MathF.PI, FVector3.Angle(FVector3.zero, FVector3.zero));
    }

    /// <summary>
    /// One turn maps (x, y) to (y, -x), which is clockwise with y up.
    /// </summary>
    [Theory]
    [InlineData(1, 5, -2)]
    [InlineData(2, -2, -5)]
    [InlineData(3, -5, 2)]
    public void RotateUsesQuarterTurns(int turns, int x, int y) =>
        Assert.Equal(new FVector2(x, y), FVector2.Rotate(new FVector2(2, 5), turns));

    [Fact]
    public void TransformConvertsLocalPointToWorld()
    {
        // The components of direction vectors are fixed-point numbers, where 1000 represents 1.0. For an object that faces +x, forward is +x and right is -z.
        var point = new FVector3(2, 3, 5);
        var trans = new FVector3(100, 200, 300);
        // The local point contributes 2 * x, 3 * y and 5 * z, which is (5, 3, -2) after division
        // by 1000.
        FVector3 x = new(0, 0, -1000), y = new(0, 1000, 0), z = new(1000, 0, 0);
        Assert.Equal(new FVector3(105, 203, 298), FMath.Transform(point, x, y, z, trans));
        // Only the x component of the scale counts, and it applies to all axes: the offset doubles
        // to (10, 6, -4).
        Assert.Equal(new FVector3(110, 206, 296), FMath.Transform(point, x, y, z, trans, new FVector3(2000, 0, 0)));
    }

    /// <summary>
    /// Points on the left edge are inside and points on the right edge are outside.
    /// </summary>
    [Theory]
    [InlineData(5, 5, true)]
    [InlineData(10, 5, false)]
    [InlineData(0, 5, true)]
    [InlineData(5, 11, false)]
    public void PointInPolygonIncludesLeftEdge(int x, int y, bool inside) => Assert.Equal(inside, FMath.PointInPolygon(new FVector2(x, y), Square));

    /// <summary>
    /// Each segment is a start point and a direction, not two end points. If the segments miss each
    /// other, the point where their lines cross is still returned, here (11, 0). Parallel segments
    /// have no such point.
    /// </summary>
    [Fact]
    public void IntersectSegmentReturnsIntersectionPoint()
    {
        var along = new FVector2(10, 0);
        var up = new FVector2(0, 10);
        Assert.True(FMath.IntersectSegment(FVector2.zero, along, new FVector2(5, -5), up, out FVector2 point));
        Assert.Equal(new FVector2(5, 0), point);
        Assert.False(FMath.IntersectSegment(FVector2.zero, along, new FVector2(11, -5), up, out point));
        Assert.Equal(new FVector2(11, 0), point);
        Assert.False(FMath.IntersectSegment(FVector2.zero, along, FVector2.up, along, out _));
    }

    [Fact]
    public void SegmentPolygonIntersectionUsesNearestEdge()
    {
        // The second argument is again a direction: the segment ends at (15, 6). It crosses the
        // left edge at (0, 3) and the right edge at (10, 5), and the nearer point must be chosen.
        Assert.True(FMath.SegIntersectPlg(new FVector2(-5, 2), new FVector2(20, 4), Square, out FVector2 near, out FVector2 slide));
        Assert.Equal(new FVector2(0, 3), near);
        Assert.Equal(new FVector2(0, 3), slide);
    }
}
