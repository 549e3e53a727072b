/*
 * Checks the rotation conventions of Quat by rotating vectors and comparing the results, since
 * different component values can describe the same rotation. The conventions are linked: the axis
 * directions, the order of the Euler angles and their recovery from a quaternion must all agree.
 */
using Frameward.Numbers;

namespace Frameward.Numbers.Tests.Floats;

public class QuatTests
{
    /// <summary>
    /// A NaN distance fails too, because the comparison is then false.
    /// </summary>
    private static void AssertNear(Vec3 expected, Vec3 actual) => Assert.True(Vec3.Distance(expected, actual) < 1e-4f, $"{expected} != {actual}");

    [Fact]
    public void EulerAnglesFollowLeftHandRule()
    {
        AssertNear(Vec3.Right, Quat.FromEuler(new Vec3(0, 90, 0)).Rotate(Vec3.Forward));
        AssertNear(-Vec3.Up, Quat.FromEuler(new Vec3(90, 0, 0)).Rotate(Vec3.Forward));
        AssertNear(Vec3.Up, Quat.FromEuler(new Vec3(0, 0, 90)).Rotate(Vec3.Right));
    }

    /// <summary>
    /// Z is applied first, then X, then Y. Three different nonzero angles are needed, as a wrong
    /// order would go unnoticed with fewer rotations.
    /// </summary>
    [Fact]
    public void EulerOrderIsZXY()
    {
        var all = Quat.FromEuler(new Vec3(20, 30, 40));
        var v = new Vec3(1, 2, 3);
        Vec3 steps = Quat.FromEuler(new Vec3(0, 0, 40)).Rotate(v);
        steps = Quat.FromEuler(new Vec3(20, 0, 0)).Rotate(steps);
        steps = Quat.FromEuler(new Vec3(0, 30, 0)).Rotate(steps);
        AssertNear(steps, all.Rotate(v));
    }

    /// <summary>
    /// At x = 90 or 270, the y and z rotations share an axis and only their combination can be
    /// recovered. The expected result puts all of it in y and leaves z at 0. Angles come back in
    /// the range from 0 to 360.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(10, 200, 350)]
    [InlineData(300, 5, 180)]
    [InlineData(90, 123, 0)]
    [InlineData(270, 45, 0)]
    public void EulerAnglesRoundTrip(float x, float y, float z)
    {
        Vec3 euler = Quat.FromEuler(new Vec3(x, y, z)).EulerAngles;
        Assert.Equal(x, euler.X, 0.001f);
        Assert.Equal(y, euler.Y, 0.001f);
        Assert.Equal(z, euler.Z, 0.001f);
    }

    /// <summary>
    /// The direction need not have unit length, and may point straight up. Only the forward axis is
    /// checked, not the roll around it.
    /// </summary>
    [Theory]
    [InlineData(1, 2, 3)]
    [InlineData(-1, -0.5f, -2)]
    [InlineData(0, 1, 0)]
    public void LookRotationPointsForwardAlongDirection(float x, float y, float z)
    {
        var direction = new Vec3(x, y, z);
        AssertNear(direction.Normalized, Quat.LookRotation(direction).Rotate(Vec3.Forward));
    }

    /// <summary>
    /// Halfway from 350 to 10 degrees must be 0. The long way round would end at 180, facing
    /// backward.
    /// </summary>
    [Fact]
    public void LerpTakesShortestPath()
    {
        var a = Quat.FromEuler(new Vec3(0, 350, 0));
        var b = Quat.FromEuler(new Vec3(0, 10, 0));
        AssertNear(Vec3.Forward, Quat.Lerp(a, b, 0.5f).Rotate(Vec3.Forward));
    }
}
