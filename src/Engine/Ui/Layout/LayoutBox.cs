namespace Frameward.Engine;

/// <summary>
/// The position and size of a UI object in canvas units, with the y axis pointing up. The object's own transform is applied on top, so that animations can move
/// the object.
/// </summary>
[ScriptAccessible]
public sealed class LayoutBox : Component
{
    /// <summary>A value for <see cref="Size"/> that fits the width or height to the content.</summary>
    public const float Auto = float.NaN;

    private static readonly Vec2 _center = new(0.5f, 0.5f);

    private Vec2? _pivot;

    /// <summary>The point of the parent to which the box is attached: (0, 0) is bottom left, (1, 1) is top right.</summary>
    public Vec2 Anchor { get; set; } = _center;

    /// <summary>
    /// The point of the box that is placed at the anchor: (0, 0) is bottom left, (1, 1) is top right. The box also rotates around this point.
    /// </summary>
    public Vec2 Pivot
    {
        get => _pivot ?? (Insets == null ? Anchor : _center);
        set => _pivot = value;
    }

    public Vec2 Offset { get; set; }

    public Vec2 Size { get; set; } = new(Auto, Auto);

    /// <summary>
    /// The distances to the edges of the parent. Left and right together override the width in <see cref="Size"/>, and top and bottom together override the
    /// height.
    /// </summary>
    public Insets? Insets { get; set; }

    /// <summary>The axis-aligned bounds of the box in screen pixels.</summary>
    public Rect ScreenRect => UpdateLayout().TransformBounds(BottomLeft, ActualSize);

    /// <summary>Gets the corners of the box in world space: bottom left, top left, top right, bottom right.</summary>
    public void GetWorldCorners(Span<Vec3> worldCorners)
    {
        Transform2D transform = UpdateLayout();
        Canvas? canvas = Canvas.FindInParents(SceneObject);
        Vec2 low = BottomLeft, high = low + ActualSize;
        ReadOnlySpan<Vec2> corners = [low, new(low.X, high.Y), high, new(high.X, low.Y)];
        for (int i = 0; i < 4; i++)
        {
            Vec2 p = transform.LocalToParent(corners[i]);
            worldCorners[i] = canvas?.ScreenToWorld(p) ?? new Vec3(p.X, p.Y, 0);
        }
    }

    public override void CopyFrom(Component source)
    {
        var box = (LayoutBox)source;
        (Anchor, _pivot, Offset, Size, Insets) = (box.Anchor, box._pivot, box.Offset, box.Size, box.Insets);
    }

    protected override void OnEnable() => InputDelayStart = Clock.RealTime;

    /// <summary>The value of <see cref="Clock.RealTime"/> when the object was last activated, or when <see cref="Ui.DelayInput"/> was called.</summary>
    internal double InputDelayStart { get; set; }

    internal List<UiComponent> Components { get; } = [];

    internal StackLayout? Stack { get; set; }
    internal FollowTarget? Follow { get; set; }
    internal ObstacleAvoider? ObstacleAvoider { get; set; }

    /// <summary>The size computed by the last layout update.</summary>
    internal Vec2 ActualSize { get; set; }

    /// <summary>The position of the pivot in the parent's space.</summary>
    internal Vec2 PivotPosition { get; set; }

    /// <summary>The bottom left corner relative to the pivot.</summary>
    internal Vec2 BottomLeft => new(-Pivot.X * ActualSize.X, -Pivot.Y * ActualSize.Y);

    /// <summary>Computes the size and position of the box within an area of its parent.</summary>
    internal void ArrangeWithin(Vec2 low, Vec2 available)
    {
        Vec2 pivot = Pivot, desired = GetDesiredSizeWithin(available.X);
        (float width, float x) = GetLengthAndPivotPosition(Insets?.Left, Insets?.Right, available.X, desired.X, Anchor.X, pivot.X);
        (float height, float y) = GetLengthAndPivotPosition(Insets?.Bottom, Insets?.Top, available.Y, desired.Y, Anchor.Y, pivot.Y);
        ActualSize = new(width, height);
        PivotPosition = new(low.X + x + Offset.X, low.Y + y + Offset.Y);
    }

    /// <summary>Returns the desired size of the box in a parent of the given width. The width matters if it determines where text is wrapped.</summary>
    internal Vec2 GetDesiredSizeWithin(float availableWidth) =>
        GetDesiredSize(Insets is { Left: { } left, Right: { } right } ? availableWidth - left - right : Size.X);

    /// <summary>Returns <see cref="Size"/>, with <see cref="Auto"/> replaced by the size of the content.</summary>
    internal Vec2 GetDesiredSize(float width)
    {
        if (!float.IsNaN(Size.X) && !float.IsNaN(Size.Y))
            return Size;
        Vec2 content = Vec2.Zero;
        foreach (UiComponent component in Components)
        {
            Vec2 componentSize = component.MeasureContent(width);
            content = new(MathF.Max(content.X, componentSize.X), MathF.Max(content.Y, componentSize.Y));
        }
        return new(float.IsNaN(Size.X) ? content.X : Size.X, float.IsNaN(Size.Y) ? content.Y : Size.Y);
    }

    /// <summary>Arranges all children.</summary>
    internal void ArrangeChildren()
    {
        if (Stack is { EnabledInScene: true } stack)
        {
            stack.Arrange(BottomLeft, ActualSize);
            return;
        }
        IReadOnlyList<SceneObject> children = SceneObject.Children;
        for (int i = 0; i < children.Count; i++)
            children[i].Get<LayoutBox>()?.ArrangeWithin(BottomLeft, ActualSize);
    }

    /// <summary>Returns the transform from the box's local space to screen space, based on the transform of its parent.</summary>
    internal Transform2D UpdatePositionAndGetTransform(in Transform2D parentTransform)
    {
        Follow?.UpdatePosition(parentTransform);
        ObstacleAvoider?.UpdatePosition(parentTransform);
        SceneObject.LayoutPosition = new Vec3(PivotPosition.X, PivotPosition.Y, 0);
        return parentTransform.GetChildTransform(new(PivotPosition.X + SceneObject.Position.X, PivotPosition.Y + SceneObject.Position.Y), SceneObject.Rotation,
            SceneObject.Scale);
    }

    /// <summary>Updates the layout of this box and its ancestors. Returns the transform from the box's local space to screen space.</summary>
    internal Transform2D UpdateLayout() => UpdateLayout(SceneObject);

    private static Transform2D UpdateLayout(SceneObject o)
    {
        LayoutBox? box = o.Get<LayoutBox>();
        if (o.Get<Canvas>() is { } canvas)
            return canvas.FitToScreen();
        Transform2D parentTransform = o.Parent == null ? Transform2D.Identity : UpdateLayout(o.Parent);
        if (box == null)
            return parentTransform.GetChildTransform(new(o.Position.X, o.Position.Y), o.Rotation, o.Scale);
        if (o.Parent?.Get<LayoutBox>() is not { } parent)
            box.ArrangeWithin(Vec2.Zero, Vec2.Zero);
        else if (parent.Stack is { EnabledInScene: true })
            parent.ArrangeChildren();
        else
            box.ArrangeWithin(parent.BottomLeft, parent.ActualSize);
        return box.UpdatePositionAndGetTransform(parentTransform);
    }

    /// <summary>Returns the length and pivot position of the box along one axis. The position is relative to the left or bottom edge of the parent.</summary>
    private static (float Length, float At) GetLengthAndPivotPosition(float? near, float? far, float available, float desired, float anchor, float pivot) =>
        (near, far) switch
        {
            ({ } a, { } b) => (MathF.Max(0, available - a - b), a + pivot * MathF.Max(0, available - a - b)),
            ({ } a, null) => (desired, a + pivot * desired),
            (null, { } b) => (desired, available - b - desired + pivot * desired),
            _ => (desired, anchor * available),
        };
}
