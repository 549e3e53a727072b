/*
 * Checks that the camera's conversions agree with each other. One test projects a point to the
 * screen and sends a ray back through that spot, with Flat at 0 and at 4. The other checks the
 * view's centre, directions and the sign of the distance.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Show;

public sealed class CameraTests : EngineTest
{
    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    public void WhatLiesUnderAPointOfTheScreenIsSeenThere(float flat)
    {
        var camera = new SceneObject("Eye") { At = new Vec3(1, 5, -12), Euler = new Vec3(15, 10, 0) }.Add<Camera>();
        (camera.FieldOfView, camera.Flat) = (40, flat);
        var point = new Vec3(2, 1, 3);

        Vec3 seen = camera.ToScreen(point);
        Ray ray = camera.Ray(new Vec2(seen.X, seen.Y));
        Vec3 way = point - ray.From;
        // The cross product is zero only if the point lies on the ray's line.
        Assert.Equal(0, Vec3.Cross(way, ray.Direction).Length, 0.001f);
        Assert.InRange(seen.Z, 14, 17);
    }

    [Fact]
    public void RightIsRightUpIsUpAndWhatLiesBehindHasNoDistance()
    {
        var camera = new SceneObject("Eye").Add<Camera>();
        Assert.Equal(new Vec3(0.5f, 0.5f, 10), camera.ToView(new Vec3(0, 0, 10)));
        Vec3 aside = camera.ToView(new Vec3(1, 1, 10));
        // Equal offsets cover a larger share of the height, as the view is wider than high.
        Assert.True(aside.X > 0.5f && aside.Y > aside.X);
        Assert.True(camera.ToView(new Vec3(0, 0, -1)).Z < 0);
    }
}
