namespace Frameward.Engine;

/// <summary>A ray with an origin and a direction.</summary>
[ScriptAccessible]
public readonly record struct Ray(Vec3 Origin, Vec3 Direction);

/// <summary>A camera that looks along the z axis of its object. It also works in headless mode.</summary>
[ScriptAccessible]
public sealed class Camera : Component
{
    /// <summary>The vertical field of view in degrees.</summary>
    public float FieldOfView { get; set; } = 28;

    /// <summary>Half the height of the view in metres for an orthographic camera, or 0 for a perspective camera.</summary>
    public float OrthographicSize { get; set; }

    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 100;

    /// <summary>Cameras with a higher order are drawn over the others.</summary>
    public int SortOrder { get; set; }

    /// <summary>A bit mask of the layers that are visible to the camera.</summary>
    public uint CullingMask { get; set; } = uint.MaxValue;

    /// <summary>Whether to replace the sky, backdrop and floor with solid black, or with <see cref="BackgroundImage"/> if it is set.</summary>
    public bool ReplaceBackground { get; set; }

    public Sprite? BackgroundImage { get; set; }

    /// <summary>
    /// Converts a world position to viewport coordinates: (0, 0) is bottom left, (1, 1) is top right. z is the distance from the camera, and is negative for
    /// points behind it.
    /// </summary>
    public Vec3 WorldToViewport(Vec3 world)
    {
        Vec3 way = world - SceneObject.WorldPosition;
        float depth = Vec3.Dot(way, SceneObject.Forward);
        float halfHeight = OrthographicSize > 0 ? OrthographicSize : HalfHeightAtUnitDistance * MathF.Max(MathF.Abs(depth), 1e-6f);
        return new Vec3(
            0.5f + Vec3.Dot(way, SceneObject.Right) / (2 * halfHeight * AspectRatio),
            0.5f + Vec3.Dot(way, SceneObject.Up) / (2 * halfHeight),
            depth);
    }

    /// <summary>Converts a world position to screen pixels. z is the distance from the camera.</summary>
    public Vec3 WorldToScreen(Vec3 world)
    {
        Vec3 view = WorldToViewport(world);
        return new Vec3(view.X * Screen.Width, view.Y * Screen.Height, view.Z);
    }

    /// <summary>Returns the ray from the camera through a screen position in pixels.</summary>
    public Ray ScreenToRay(Vec2 screen)
    {
        float halfHeight = OrthographicSize > 0 ? OrthographicSize : HalfHeightAtUnitDistance;
        Vec3 offset = SceneObject.Right * ((2 * screen.X / Screen.Width - 1) * halfHeight * AspectRatio)
            + SceneObject.Up * ((2 * screen.Y / Screen.Height - 1) * halfHeight);
        return OrthographicSize > 0 ? new Ray(SceneObject.WorldPosition + offset, SceneObject.Forward)
            : new Ray(SceneObject.WorldPosition, (SceneObject.Forward + offset).Normalized);
    }

    /// <summary>Half the height of the view at a distance of 1 metre.</summary>
    private float HalfHeightAtUnitDistance
    {
        get
        {
            (float sin, float cos) = Angles.SinCos(Math.Clamp(FieldOfView, 1, 179) / 2);
            return sin / cos;
        }
    }

    private static float AspectRatio => Screen.Width / (float)Screen.Height;

    public override void CopyFrom(Component source)
    {
        var other = (Camera)source;
        (FieldOfView, OrthographicSize, Near, Far, SortOrder, CullingMask) =
            (other.FieldOfView, other.OrthographicSize, other.Near, other.Far, other.SortOrder, other.CullingMask);
        (ReplaceBackground, BackgroundImage) = (other.ReplaceBackground, other.BackgroundImage);
    }

    protected override void OnEnable() => RenderRegistry.Add(this);

    protected override void OnDisable() => RenderRegistry.Remove(this);
}
