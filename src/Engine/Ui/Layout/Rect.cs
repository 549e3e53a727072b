namespace Frameward.Engine;

/// <summary>An upright rectangle, y up.</summary>
[Scripted]
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Top => Y + Height;
    public Vec2 Center => new(X + Width / 2, Y + Height / 2);
    public Vec2 Size => new(Width, Height);

    public bool Contains(Vec2 p) => p.X >= X && p.X < Right && p.Y >= Y && p.Y < Top;

    /// <summary>What both cover; without size when they do not meet.</summary>
    public static Rect Intersect(Rect a, Rect b)
    {
        float x = MathF.Max(a.X, b.X), y = MathF.Max(a.Y, b.Y);
        return new(x, y, MathF.Max(0, MathF.Min(a.Right, b.Right) - x), MathF.Max(0, MathF.Min(a.Top, b.Top) - y));
    }
}

/// <summary>Distances to the four edges of a parent; an edge without a number is free.</summary>
[Scripted]
public readonly record struct Insets(float? Left, float? Bottom, float? Right, float? Top)
{
    /// <summary>The same distance on all sides.</summary>
    public Insets(float all) : this(all, all, all, all) { }
}
