namespace Frameward.Engine;

/// <summary>A line that starts at a point and never ends.</summary>
[Scripted]
public readonly record struct Ray(Vec3 From, Vec3 Direction);

/// <summary>An eye in the scene. It looks along the z axis of its object and works without a window.</summary>
[Scripted]
public sealed class Camera : Component
{
    /// <summary>Degrees from the bottom to the top of the picture.</summary>
    public float FieldOfView { get; set; } = 28;

    /// <summary>Above 0 nothing gets smaller with distance, and half the picture is so many metres high.</summary>
    public float Flat { get; set; }

    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 100;

    /// <summary>Cameras with a higher order draw over the others.</summary>
    public int Order { get; set; }

    /// <summary>The layers that it draws, one bit each.</summary>
    public uint Sees { get; set; } = uint.MaxValue;

    /// <summary>Sky, backdrop and floor give way to black, or to the picture <see cref="Behind"/>.</summary>
    public bool Blackout { get; set; }

    public Sprite? Behind { get; set; }

    /// <summary>Where a point of the world is in the picture: 0 to 1 across and up, and its distance, below 0 behind the camera.</summary>
    public Vec3 ToView(Vec3 world)
    {
        Vec3 way = world - Object.WorldAt;
        float ahead = Vec3.Dot(way, Object.Ahead);
        float half = Flat > 0 ? Flat : HalfAtOne * MathF.Max(MathF.Abs(ahead), 1e-6f);
        return new Vec3(
            0.5f + Vec3.Dot(way, Object.Right) / (2 * half * Aspect),
            0.5f + Vec3.Dot(way, Object.Up) / (2 * half),
            ahead);
    }

    /// <summary>The same in pixels of the screen.</summary>
    public Vec3 ToScreen(Vec3 world)
    {
        Vec3 view = ToView(world);
        return new Vec3(view.X * Screen.Width, view.Y * Screen.Height, view.Z);
    }

    /// <summary>What lies under a point of the screen, in pixels.</summary>
    public Ray Ray(Vec2 screen)
    {
        float half = Flat > 0 ? Flat : HalfAtOne;
        Vec3 aside = Object.Right * ((2 * screen.X / Screen.Width - 1) * half * Aspect) + Object.Up * ((2 * screen.Y / Screen.Height - 1) * half);
        return Flat > 0 ? new Ray(Object.WorldAt + aside, Object.Ahead) : new Ray(Object.WorldAt, (Object.Ahead + aside).Unit);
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
        (FieldOfView, Flat, Near, Far, Order, Sees) = (other.FieldOfView, other.Flat, other.Near, other.Far, other.Order, other.Sees);
        (Blackout, Behind) = (other.Blackout, other.Behind);
    }

    protected override void WhenEnabled() => Shown.Add(this);

    protected override void WhenDisabled() => Shown.Remove(this);
}
