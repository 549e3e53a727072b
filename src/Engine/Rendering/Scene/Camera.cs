namespace Frameward.Engine;

/// <summary>A line that starts at a point and never ends.</summary>
[Scripted]
public readonly record struct Ray(Vec3 Origin, Vec3 Direction);

/// <summary>An eye in the scene. It looks along the z axis of its object and works without a window.</summary>
[Scripted]
public sealed class Camera : Component
{
    /// <summary>Degrees from the bottom to the top of the picture.</summary>
    public float FieldOfView { get; set; } = 28;

    /// <summary>Above 0 nothing gets smaller with distance, and half the picture is so many metres high.</summary>
    public float OrthographicSize { get; set; }

    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 100;

    /// <summary>Cameras with a higher order draw over the others.</summary>
    public int SortOrder { get; set; }

    /// <summary>The layers that it draws, one bit each.</summary>
    public uint CullingMask { get; set; } = uint.MaxValue;

    /// <summary>Sky, backdrop and floor give way to black, or to the picture <see cref="BackgroundImage"/>.</summary>
    public bool HidesBackground { get; set; }

    public Sprite? BackgroundImage { get; set; }

    /// <summary>Where a point of the world is in the picture: 0 to 1 across and up, and its distance, below 0 behind the camera.</summary>
    public Vec3 WorldToViewport(Vec3 world)
    {
        Vec3 way = world - Object.WorldPosition;
        float ahead = Vec3.Dot(way, Object.Forward);
        float half = OrthographicSize > 0 ? OrthographicSize : HalfAtOne * MathF.Max(MathF.Abs(ahead), 1e-6f);
        return new Vec3(
            0.5f + Vec3.Dot(way, Object.Right) / (2 * half * Aspect),
            0.5f + Vec3.Dot(way, Object.Up) / (2 * half),
            ahead);
    }

    /// <summary>The same in pixels of the screen.</summary>
    public Vec3 WorldToScreen(Vec3 world)
    {
        Vec3 view = WorldToViewport(world);
        return new Vec3(view.X * Screen.Width, view.Y * Screen.Height, view.Z);
    }

    /// <summary>What lies under a point of the screen, in pixels.</summary>
    public Ray ScreenToRay(Vec2 screen)
    {
        float half = OrthographicSize > 0 ? OrthographicSize : HalfAtOne;
        Vec3 aside = Object.Right * ((2 * screen.X / Screen.Width - 1) * half * Aspect) + Object.Up * ((2 * screen.Y / Screen.Height - 1) * half);
        return OrthographicSize > 0 ? new Ray(Object.WorldPosition + aside, Object.Forward)
            : new Ray(Object.WorldPosition, (Object.Forward + aside).Normalized);
    }

    /// <summary>Half the height of the picture at a distance of 1.</summary>
    private float HalfAtOne
    {
        get
        {
            (float sin, float cos) = Angles.SinCos(Math.Clamp(FieldOfView, 1, 179) / 2);
            return sin / cos;
        }
    }

    private static float Aspect => Screen.Width / (float)Screen.Height;

    public override void CopyFrom(Component source)
    {
        var other = (Camera)source;
        (FieldOfView, OrthographicSize, Near, Far, SortOrder, CullingMask) =
            (other.FieldOfView, other.OrthographicSize, other.Near, other.Far, other.SortOrder, other.CullingMask);
        (HidesBackground, BackgroundImage) = (other.HidesBackground, other.BackgroundImage);
    }

    protected override void OnEnable() => RenderList.Add(this);

    protected override void OnDisable() => RenderList.Remove(this);
}
