namespace Frameward.Engine;

[Scripted]
public enum StackKind { Row, Column, Grid }

/// <summary>Puts the active children of its object one behind the other: from the left, from the top, or line by line.</summary>
[Scripted]
public sealed class Stack : Piece
{
    public StackKind Kind { get; set; }
    public float Gap { get; set; }

    /// <summary>What stays free along the edges.</summary>
    public Edges Inside { get; set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Box.Stack = this;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (Box.Stack == this)
            Box.Stack = null;
    }

    public override void CopyFrom(Component source)
    {
        var stack = (Stack)source;
        (Kind, Gap, Inside) = (stack.Kind, stack.Gap, stack.Inside);
    }

    internal override Vec2 Content(float width)
    {
        Vec2 size = Walk(Vec2.Zero, new(width, 0), place: false), around = Around;
        return size + around;
    }

    internal void Arrange(Vec2 low, Vec2 room)
    {
        Vec2 inner = room - Around;
        Walk(new(low.X + (Inside.Left ?? 0), low.Y + (Inside.Bottom ?? 0)), inner, place: true);
    }

    private Vec2 Around => new((Inside.Left ?? 0) + (Inside.Right ?? 0), (Inside.Bottom ?? 0) + (Inside.Top ?? 0));

    /// <summary>Goes through the children in order and answers the size that they take. Across the row or column each keeps its own place.</summary>
    private Vec2 Walk(Vec2 low, Vec2 room, bool place)
    {
        float x = 0, y = 0, line = 0, widest = 0;
        IReadOnlyList<SceneObject> children = Object.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (!children[i].Active || children[i].Get<Box>() is not { } box)
                continue;
            Vec2 size = box.Wish(box.Size.X);
            if (Kind == StackKind.Grid && x > 0 && x + size.X > room.X + 0.01f)
                (x, y, line) = (0, y + line + Gap, 0);
            if (place)
            {
                box.Fit(low, room);
                Vec2 own = box.Own, rest = box.Rest;
                box.Rest = new(
                    Kind == StackKind.Column ? rest.X : low.X + x + own.X * box.Extent.X + box.Offset.X,
                    Kind == StackKind.Row ? rest.Y : low.Y + room.Y - y - (1 - own.Y) * box.Extent.Y + box.Offset.Y);
            }
            widest = MathF.Max(widest, x + size.X);
            line = MathF.Max(line, size.Y);
            if (Kind == StackKind.Column)
                (y, line) = (y + size.Y + Gap, 0);
            else
                x += size.X + Gap;
        }
        return new(widest, Kind == StackKind.Column ? MathF.Max(0, y - Gap) : y + line);
    }
}
