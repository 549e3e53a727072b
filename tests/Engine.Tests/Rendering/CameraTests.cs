/*
 * Checks that a camera's conversions between world, screen and viewport agree with each other, by
 * projecting known points and comparing the results with rays, depths and the viewport centre.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Rendering;

public sealed class CameraTests : EngineTest
{
    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    public void ScreenToRayPassesThroughProjectedPoint(float flat)
    {
        var camera = new SceneObject("Eye") { Position = new Vec3(1, 5, -12), EulerAngles = new Vec3(15, 10, 0) }.Add<Camera>();
        (camera.FieldOfView, camera.OrthographicSize) = (40, flat);
        var point = new Vec3(2, 1, 3);

        Vec3 seen = camera.WorldToScreen(point);
        Ray ray = camera.ScreenToRay(new Vec2(seen.X, seen.Y));
        Vec3 way = point - ray.Origin;
        // The cross product of parallel vectors is zero, so the point lies on the line of the ray.
        Assert.Equal(0, Vec3.Cross(way, ray.Direction).Length, 0.001f);
        // The point is offset from the eye by (1, -4, 15), a distance of about 15.6, and lies
        // close to the view direction.
        Assert.InRange(seen.Z, 14, 17);
    }

    [Fact]
    public void WorldToViewportReturnsPositionAndDepth()
    {
        var camera = new SceneObject("Eye").Add<Camera>();
        Assert.Equal(new Vec3(0.5f, 0.5f, 10), camera.WorldToViewport(new Vec3(0, 0, 10)));
        Vec3 aside = camera.WorldToViewport(new Vec3(1, 1, 10));
        // The viewport is wider than tall, so the same offset covers a larger share of its height.
        Assert.True(aside.X > 0.5f && aside.Y > aside.X);
        Assert.True(camera.WorldToViewport(new Vec3(0, 0, -1)).Z < 0);
    }
}
