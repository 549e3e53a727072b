namespace Frameward.Engine;

/// <summary>
/// Place and size of an interface object, in units of its <see cref="Canvas"/>, y up. The place and rotation of the
/// object itself come on top: tweens and clips move it from where it belongs.
/// </summary>
[Scripted]
public sealed class LayoutBox : Component
{
    /// <summary>As a part of <see cref="Size"/>: as large as what is in it.</summary>
    public const float Auto = float.NaN;

    private static readonly Vec2 _half = new(0.5f, 0.5f);

    private Vec2? _pivot;

    /// <summary>The point of the parent that holds it: (0, 0) bottom left, (1, 1) top right.</summary>
    public Vec2 Anchor { get; set; } = _half;

    /// <summary>Its own point that sits there, and around which it turns. Without a choice the same.</summary>
    public Vec2 Pivot
    {
        get => _pivot ?? (Insets == null ? Anchor : _half);
        set => _pivot = value;
    }

    public Vec2 Offset { get; set; }

    public Vec2 Size { get; set; } = new(Auto, Auto);

    /// <summary>Distances to the parent's edges. A side without one is free, then <see cref="Size"/> decides.</summary>
    public Insets? Insets { get; set; }

    /// <summary>The upright rectangle that it covers, in pixels of the screen.</summary>
    public Rect ScreenRect => UpdateLayout().GetBounds(BottomLeft, ActualSize);

    /// <summary>Its corners in the world: bottom left, top left, top right, bottom right.</summary>
    public void GetWorldCorners(Span<Vec3> four)
    {
        Transform2D plane = UpdateLayout();
        Canvas? canvas = Canvas.FindFor(Object);
        Vec2 low = BottomLeft, high = low + ActualSize;
        ReadOnlySpan<Vec2> corners = [low, new(low.X, high.Y), high, new(high.X, low.Y)];
        for (int i = 0; i < 4; i++)
        {
            Vec2 p = plane.ToParent(corners[i]);
            four[i] = canvas?.ToWorld(p) ?? new Vec3(p.X, p.Y, 0);
        }
    }

    public override void CopyFrom(Component source)
    {
        var box = (LayoutBox)source;
        (Anchor, _pivot, Offset, Size, Insets) = (box.Anchor, box._pivot, box.Offset, box.Size, box.Insets);
    }

    protected override void OnEnable() => EnabledTime = Clock.RealNow;

    /// <summary>When its object was last switched on, as <see cref="Clock.RealNow"/> counts.</summary>
    internal double EnabledTime { get; private set; }

    internal List<UiComponent> Components { get; } = [];

    internal StackLayout? Stack { get; set; }
    internal FollowTarget? Follow { get; set; }
    internal AvoidPanels? Avoider { get; set; }

    /// <summary>The size that the last layout gave it.</summary>
    internal Vec2 ActualSize { get; set; }

    /// <summary>Where its own point lies, as its parent sees it.</summary>
    internal Vec2 PivotPosition { get; set; }

    /// <summary>Its bottom left corner, seen from its own point.</summary>
    internal Vec2 BottomLeft => new(-Pivot.X * ActualSize.X, -Pivot.Y * ActualSize.Y);

    /// <summary>Takes its place in a rectangle of its parent.</summary>
    internal void PlaceIn(Vec2 low, Vec2 room)
    {
        Vec2 own = Pivot, wish = GetDesiredSize(Insets is { Left: { } l, Right: { } r } ? room.X - l - r : Size.X);
        (float width, float x) = ArrangeAxis(Insets?.Left, Insets?.Right, room.X, wish.X, Anchor.X, own.X);
        (float height, float y) = ArrangeAxis(Insets?.Bottom, Insets?.Top, room.Y, wish.Y, Anchor.Y, own.Y);
        ActualSize = new(width, height);
        PivotPosition = new(low.X + x + Offset.X, low.Y + y + Offset.Y);
    }

    /// <summary>The size that it asks for: its own numbers, or what its content needs.</summary>
    internal Vec2 GetDesiredSize(float width)
    {
        if (!float.IsNaN(Size.X) && !float.IsNaN(Size.Y))
            return Size;
        Vec2 content = Vec2.Zero;
        foreach (UiComponent piece in Components)
        {
            Vec2 one = piece.MeasureContent(width);
            content = new(MathF.Max(content.X, one.X), MathF.Max(content.Y, one.Y));
        }
        return new(float.IsNaN(Size.X) ? content.X : Size.X, float.IsNaN(Size.Y) ? content.Y : Size.Y);
    }

    /// <summary>Gives all children their places.</summary>
    internal void Arrange()
    {
        if (Stack is { EnabledInScene: true } stack)
        {
            stack.Arrange(BottomLeft, ActualSize);
            return;
        }
        IReadOnlyList<SceneObject> children = Object.Children;
        for (int i = 0; i < children.Count; i++)
            children[i].Get<LayoutBox>()?.PlaceIn(BottomLeft, ActualSize);
    }

    /// <summary>Its plane within the one around it.</summary>
    internal Transform2D GetTransform(in Transform2D above)
    {
        Follow?.UpdatePosition(above);
        Avoider?.UpdatePosition(above);
        Object.LayoutPosition = new Vec3(PivotPosition.X, PivotPosition.Y, 0);
        return above.GetChild(new(PivotPosition.X + Object.Position.X, PivotPosition.Y + Object.Position.Y), Object.Rotation, Object.Scale);
    }

    /// <summary>Lays out whatever decides about this box, and answers its plane on the screen.</summary>
    internal Transform2D UpdateLayout() => UpdateLayout(Object);

    private static Transform2D UpdateLayout(SceneObject o)
    {
        LayoutBox? box = o.Get<LayoutBox>();
        if (o.Get<Canvas>() is { } canvas)
            return canvas.UpdateTransform();
        Transform2D above = o.Parent == null ? Transform2D.Identity : UpdateLayout(o.Parent);
        if (box == null)
            return above.GetChild(new(o.Position.X, o.Position.Y), o.Rotation, o.Scale);
        if (o.Parent?.Get<LayoutBox>() is not { } parent)
            box.PlaceIn(Vec2.Zero, Vec2.Zero);
        else if (parent.Stack is { EnabledInScene: true })
            parent.Arrange();
        else
            box.PlaceIn(parent.BottomLeft, parent.ActualSize);
        return box.GetTransform(above);
    }

    /// <summary>Length and own point along one axis, from the near edge of the parent.</summary>
    private static (float Length, float At) ArrangeAxis(float? near, float? far, float room, float wish, float pin, float own) => (near, far) switch
    {
        ({ } a, { } b) => (MathF.Max(0, room - a - b), a + own * MathF.Max(0, room - a - b)),
        ({ } a, null) => (wish, a + own * wish),
        (null, { } b) => (wish, room - b - wish + own * wish),
        _ => (wish, pin * room),
    };
}
