namespace Frameward.Engine;

/// <summary>An axis-aligned rectangle, with y up.</summary>
[ScriptAccessible]
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Top => Y + Height;
    public Vec2 Center => new(X + Width / 2, Y + Height / 2);
    public Vec2 Size => new(Width, Height);

    public bool Contains(Vec2 p) => p.X >= X && p.X < Right && p.Y >= Y && p.Y < Top;

    /// <summary>Returns the overlap of two rectangles. If they do not overlap, the result has a width or height of 0.</summary>
    public static Rect Intersect(Rect a, Rect b)
    {
        float x = MathF.Max(a.X, b.X), y = MathF.Max(a.Y, b.Y);
        return new(x, y, MathF.Max(0, MathF.Min(a.Right, b.Right) - x), MathF.Max(0, MathF.Min(a.Top, b.Top) - y));
    }
}

/// <summary>The distances from a box to the edges of its parent. Null means that the box is not attached to that edge.</summary>
[ScriptAccessible]
public readonly record struct Insets(float? Left, float? Bottom, float? Right, float? Top)
{
    /// <summary>Creates equal insets on all sides.</summary>
    public Insets(float all) : this(all, all, all, all) { }
}
