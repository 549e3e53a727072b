/*
 * Checks the float angle functions, which work in degrees, against the math library, against each
 * other and at exact quarter turns. Angles are swept in steps of 0.37, so that the samples fall
 * between round values.
 */
using Frameward.Numbers;

namespace Frameward.Numbers.Tests.Floats;

public class AnglesTests
{
    [Fact]
    public void SinCosMatchesMathLibrary()
    {
        for (float degrees = -1000; degrees < 1000; degrees += 0.37f)
        {
            var (sin, cos) = Angles.SinCos(degrees);
            Assert.Equal(Math.Sin(degrees * Math.PI / 180), sin, 1e-7);
            Assert.Equal(Math.Cos(degrees * Math.PI / 180), cos, 1e-7);
        }
        // Quarter turns must be exact, without the tiny remainder that a sine of a rounded π
        // leaves.
        Assert.Equal((1f, 0f), Angles.SinCos(-270));
        Assert.Equal((0f, -1f), Angles.SinCos(540));
    }

    [Fact]
    public void Atan2DegreesInvertsSinCos()
    {
        for (float degrees = 0; degrees < 360; degrees += 0.37f)
        {
            var (sin, cos) = Angles.SinCos(degrees);
            // The factor 7 shows that the length of the vector does not matter.
            Assert.Equal(degrees, Angles.Atan2Degrees(sin * 7, cos * 7), 0.0001f);
        }
    }

    /// <summary>
    /// Yaw is 0 along +z and grows toward +x. The height of 5 must be ignored, and a vector without
    /// horizontal part gives 0.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0, 1, 0)]
    [InlineData(1, 0, 90)]
    [InlineData(0, -1, 180)]
    [InlineData(-1, 0, 270)]
    [InlineData(-1e-20f, 1, 0)] // slightly below 360, which is rounded up to 360 and returned as 0
    public void YawAlongAxesIsExact(float x, float z, float yaw) => Assert.Equal(yaw, Angles.Yaw(new Vec3(x, 5, z)));

    [Fact]
    public void AngleBetweenIsUnsigned()
    {
        Assert.Equal(90, Angles.GetAngleBetween(new Vec2(1, 0), new Vec2(0, -3)));
        Assert.Equal(180, Angles.GetAngleBetween(new Vec2(0, 2), new Vec2(0, -1)));
    }
}
