namespace Frameward.Engine;

/// <summary>
/// Place and size of an interface object, in units of its <see cref="Canvas"/>, y up. The place and rotation of the
/// object itself come on top: tweens and clips move it from where it belongs.
/// </summary>
[Scripted]
public sealed class Box : Component
{
    /// <summary>As a part of <see cref="Size"/>: as large as what is in it.</summary>
    public const float Auto = float.NaN;

    private static readonly Vec2 _half = new(0.5f, 0.5f);

    private Vec2? _own;

    /// <summary>The point of the parent that holds it: (0, 0) bottom left, (1, 1) top right.</summary>
    public Vec2 Pin { get; set; } = _half;

    /// <summary>Its own point that sits there, and around which it turns. Without a choice the same.</summary>
    public Vec2 Own
    {
        get => _own ?? (Fill == null ? Pin : _half);
        set => _own = value;
    }

    public Vec2 Offset { get; set; }

    public Vec2 Size { get; set; } = new(Auto, Auto);

    /// <summary>Distances to the parent's edges. A side without one is free, then <see cref="Size"/> decides.</summary>
    public Edges? Fill { get; set; }

    /// <summary>The upright rectangle that it covers, in pixels of the screen.</summary>
    public Rect Area => Locate().Around(Low, Extent);

    /// <summary>Its corners in the world: bottom left, top left, top right, bottom right.</summary>
    public void Corners(Span<Vec3> four)
    {
        Plane plane = Locate();
        Canvas? canvas = Canvas.Of(Object);
        Vec2 low = Low, high = low + Extent;
        ReadOnlySpan<Vec2> corners = [low, new(low.X, high.Y), high, new(high.X, low.Y)];
        for (int i = 0; i < 4; i++)
        {
            Vec2 p = plane.Out(corners[i]);
            four[i] = canvas?.ToWorld(p) ?? new Vec3(p.X, p.Y, 0);
        }
    }

    public override void CopyFrom(Component source)
    {
        var box = (Box)source;
        (Pin, _own, Offset, Size, Fill) = (box.Pin, box._own, box.Offset, box.Size, box.Fill);
    }

    protected override void WhenEnabled() => Since = Clock.RealNow;

    /// <summary>When its object was last switched on, as <see cref="Clock.RealNow"/> counts.</summary>
    internal double Since { get; private set; }

    internal List<Piece> Pieces { get; } = [];

    internal Stack? Stack { get; set; }
    internal FollowPoint? Follow { get; set; }
    internal GivesWay? Yield { get; set; }

    /// <summary>The size that the last layout gave it.</summary>
    internal Vec2 Extent { get; set; }

    /// <summary>Where its own point lies, as its parent sees it.</summary>
    internal Vec2 Rest { get; set; }

    /// <summary>Its bottom left corner, seen from its own point.</summary>
    internal Vec2 Low => new(-Own.X * Extent.X, -Own.Y * Extent.Y);

    /// <summary>Takes its place in a rectangle of its parent.</summary>
    internal void Fit(Vec2 low, Vec2 room)
    {
        Vec2 own = Own, wish = Wish(Fill is { Left: { } l, Right: { } r } ? room.X - l - r : Size.X);
        (float width, float x) = Along(Fill?.Left, Fill?.Right, room.X, wish.X, Pin.X, own.X);
        (float height, float y) = Along(Fill?.Bottom, Fill?.Top, room.Y, wish.Y, Pin.Y, own.Y);
        Extent = new(width, height);
        Rest = new(low.X + x + Offset.X, low.Y + y + Offset.Y);
    }

    /// <summary>The size that it asks for: its own numbers, or what its content needs.</summary>
    internal Vec2 Wish(float width)
    {
        if (!float.IsNaN(Size.X) && !float.IsNaN(Size.Y))
            return Size;
        Vec2 content = Vec2.Zero;
        foreach (Piece piece in Pieces)
        {
            Vec2 one = piece.Content(width);
            content = new(MathF.Max(content.X, one.X), MathF.Max(content.Y, one.Y));
        }
        return new(float.IsNaN(Size.X) ? content.X : Size.X, float.IsNaN(Size.Y) ? content.Y : Size.Y);
    }

    /// <summary>Gives all children their places.</summary>
    internal void Arrange()
    {
        if (Stack is { Running: true } stack)
        {
            stack.Arrange(Low, Extent);
            return;
        }
        IReadOnlyList<SceneObject> children = Object.Children;
        for (int i = 0; i < children.Count; i++)
            children[i].Get<Box>()?.Fit(Low, Extent);
    }

    /// <summary>Its plane within the one around it.</summary>
    internal Plane Within(in Plane above)
    {
        Follow?.Lead(above);
        Yield?.Yield(above);
        Object.Rest = new Vec3(Rest.X, Rest.Y, 0);
        return above.Of(new(Rest.X + Object.At.X, Rest.Y + Object.At.Y), Object.Turn, Object.Scale);
    }

    /// <summary>Lays out whatever decides about this box, and answers its plane on the screen.</summary>
    internal Plane Locate() => Locate(Object);

    private static Plane Locate(SceneObject o)
    {
        Box? box = o.Get<Box>();
        if (o.Get<Canvas>() is { } canvas)
            return canvas.Fit();
        Plane above = o.Parent == null ? Plane.Whole : Locate(o.Parent);
        if (box == null)
            return above.Of(new(o.At.X, o.At.Y), o.Turn, o.Scale);
        if (o.Parent?.Get<Box>() is not { } parent)
            box.Fit(Vec2.Zero, Vec2.Zero);
        else if (parent.Stack is { Running: true })
            parent.Arrange();
        else
            box.Fit(parent.Low, parent.Extent);
        return box.Within(above);
    }

    /// <summary>Length and own point along one axis, from the near edge of the parent.</summary>
    private static (float Length, float At) Along(float? near, float? far, float room, float wish, float pin, float own) => (near, far) switch
    {
        ({ } a, { } b) => (MathF.Max(0, room - a - b), a + own * MathF.Max(0, room - a - b)),
        ({ } a, null) => (wish, a + own * wish),
        (null, { } b) => (wish, room - b - wish + own * wish),
        _ => (wish, pin * room),
    };
}
