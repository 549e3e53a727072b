namespace Frameward.Engine;

[Scripted]
public enum StackDirection { Row, Column, Grid }

/// <summary>Arranges the active children of its object in a row from the left, in a column from the top, or line by line in a grid.</summary>
[Scripted]
public sealed class StackLayout : UiComponent
{
    public StackDirection Direction { get; set; }
    public float Spacing { get; set; }

    /// <summary>The space between the edges of the box and the children.</summary>
    public Insets Padding { get; set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        Box.Stack = this;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (Box.Stack == this)
            Box.Stack = null;
    }

    public override void CopyFrom(Component source)
    {
        var stack = (StackLayout)source;
        (Direction, Spacing, Padding) = (stack.Direction, stack.Spacing, stack.Padding);
    }

    internal override Vec2 MeasureContent(float width)
    {
        Vec2 size = ArrangeChildren(Vec2.Zero, new(width, 0), place: false), around = TotalPadding;
        return size + around;
    }

    internal void Arrange(Vec2 low, Vec2 room)
    {
        Vec2 inner = room - TotalPadding;
        ArrangeChildren(new(low.X + (Padding.Left ?? 0), low.Y + (Padding.Bottom ?? 0)), inner, place: true);
    }

    private Vec2 TotalPadding => new((Padding.Left ?? 0) + (Padding.Right ?? 0), (Padding.Bottom ?? 0) + (Padding.Top ?? 0));

    /// <summary>
    /// Computes the size that the children need, and also positions them if <paramref name="place"/> is true.
    /// In rows and columns, children keep their own alignment along the other axis.
    /// </summary>
    private Vec2 ArrangeChildren(Vec2 low, Vec2 room, bool place)
    {
        float x = 0, y = 0, line = 0, widest = 0;
        IReadOnlyList<SceneObject> children = Object.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (!children[i].Active || children[i].Get<LayoutBox>() is not { } box)
                continue;
            Vec2 size = box.GetDesiredSize(box.Size.X);
            if (Direction == StackDirection.Grid && x > 0 && x + size.X > room.X + 0.01f)
                (x, y, line) = (0, y + line + Spacing, 0);
            if (place)
            {
                box.PlaceIn(low, room);
                Vec2 own = box.Pivot, rest = box.PivotPosition;
                box.PivotPosition = new(
                    Direction == StackDirection.Column ? rest.X : low.X + x + own.X * box.ActualSize.X + box.Offset.X,
                    Direction == StackDirection.Row ? rest.Y : low.Y + room.Y - y - (1 - own.Y) * box.ActualSize.Y + box.Offset.Y);
            }
            widest = MathF.Max(widest, x + size.X);
            line = MathF.Max(line, size.Y);
            if (Direction == StackDirection.Column)
                (y, line) = (y + size.Y + Spacing, 0);
            else
                x += size.X + Spacing;
        }
        return new(widest, Direction == StackDirection.Column ? MathF.Max(0, y - Spacing) : y + line);
    }
}
