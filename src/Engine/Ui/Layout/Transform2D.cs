namespace Frameward.Engine;

/// <summary>The transform from a 2D space to its parent space, defined by its origin and its two axes.</summary>
internal readonly record struct Transform2D(Vec2 Origin, Vec2 Right, Vec2 Up)
{
    public static Transform2D Identity => new(Vec2.Zero, new(1, 0), new(0, 1));

    /// <summary>The average scale factor, for sizes that do not depend on direction, such as line widths.</summary>
    public float Scale => MathF.Sqrt(MathF.Abs(Right.X * Up.Y - Right.Y * Up.X));

    /// <summary>Converts a point from local space to parent space.</summary>
    public Vec2 LocalToParent(Vec2 p) => new(Origin.X + Right.X * p.X + Up.X * p.Y, Origin.Y + Right.Y * p.X + Up.Y * p.Y);

    /// <summary>Converts a point from parent space to local space.</summary>
    public Vec2 ParentToLocal(Vec2 p)
    {
        float area = Right.X * Up.Y - Right.Y * Up.X;
        if (area == 0)
            return new(float.PositiveInfinity, float.PositiveInfinity);
        Vec2 d = p - Origin;
        return new((d.X * Up.Y - d.Y * Up.X) / area, (d.Y * Right.X - d.X * Right.Y) / area);
    }

    /// <summary>Combines this transform with the local transform of a child object. 3D rotations are projected onto the 2D plane.</summary>
    public Transform2D GetChildTransform(Vec2 at, Quat turn, Vec3 scale)
    {
        Vec2 origin = LocalToParent(at);
        if (turn == Quat.Identity)
            return new(origin, Right * scale.X, Up * scale.Y);
        Vec3 right = turn.Rotate(Vec3.Right), up = turn.Rotate(Vec3.Up);
        return new(origin, (Right * right.X + Up * right.Y) * scale.X, (Right * up.X + Up * up.Y) * scale.Y);
    }

    /// <summary>Returns this transform scaled by the given factor around a point in local coordinates.</summary>
    public Transform2D ScaleAround(Vec2 around, float factor) => new(LocalToParent(around * (1 - factor)), Right * factor, Up * factor);

    /// <summary>Transforms a rectangle into the parent's coordinate space and returns its axis-aligned bounding box.</summary>
    public Rect TransformBounds(Vec2 low, Vec2 size)
    {
        Vec2 a = LocalToParent(low), b = LocalToParent(new(low.X + size.X, low.Y)), c = LocalToParent(low + size),
            d = LocalToParent(new(low.X, low.Y + size.Y));
        float x = MathF.Min(MathF.Min(a.X, b.X), MathF.Min(c.X, d.X)), y = MathF.Min(MathF.Min(a.Y, b.Y), MathF.Min(c.Y, d.Y));
        return new(x, y, MathF.Max(MathF.Max(a.X, b.X), MathF.Max(c.X, d.X)) - x, MathF.Max(MathF.Max(a.Y, b.Y), MathF.Max(c.Y, d.Y)) - y);
    }
}
