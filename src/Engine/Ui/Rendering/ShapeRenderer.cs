namespace Frameward.Engine;

/// <summary>Converts UI shapes to triangles on the screen. Shapes without a sprite are anti-aliased with soft edges of one pixel.</summary>
internal sealed class ShapeRenderer
{
    /// <summary>The maximum number of vertices of a shape. Large circles are drawn with this number.</summary>
    public const int MaxCorners = 64;

    private IUiRenderer _painter = null!;
    private UiVertex[] _corners = new UiVertex[1024];
    private int _count;
    private Sprite? _picture;
    private Rect? _clip;

    public LayoutBox Box { get; private set; } = null!;
    public Transform2D Transform { get; private set; }
    public float Alpha { get; private set; }

    public void Begin(IUiRenderer painter)
    {
        _painter = painter;
        (_count, _picture, _clip) = (0, null, null);
    }

    /// <summary>Sets the transform, opacity and clip area for the following shapes.</summary>
    public void BeginObject(in Appearance one)
    {
        (Box, Transform, Alpha) = (one.Box, one.Transform, one.Alpha);
        if (one.Clip == _clip)
            return;
        Flush();
        _clip = one.Clip;
        _painter.SetClip(_clip);
    }

    public void End()
    {
        Flush();
        if (_clip != null)
            _painter.SetClip(null);
    }

    public void DrawText(in TextDrawCall writing)
    {
        Flush();
        _painter.DrawText(writing);
    }

    /// <summary>Draws a filled polygon with a vertical gradient. All vertices must be visible from its centre.</summary>
    public void DrawPolygon(ReadOnlySpan<Vec2> outline, Vec2 middle, Color high, Color low)
    {
        Use(null);
        Span<Vec2> points = stackalloc Vec2[outline.Length], outward = stackalloc Vec2[outline.Length];
        Span<Color> colors = stackalloc Color[outline.Length];
        ToScreen(outline, points, outward);
        (float bottom, float top) = Heights(outline);
        for (int i = 0; i < outline.Length; i++)
            colors[i] = Shade(outline[i].Y, bottom, top, high, low);
        var centre = new UiVertex(Transform.ToParent(middle), Shade(middle.Y, bottom, top, high, low));
        for (int i = 0; i < outline.Length; i++)
        {
            int next = i + 1 == outline.Length ? 0 : i + 1;
            UiVertex a = new(points[i] - outward[i] * 0.5f, colors[i]), b = new(points[next] - outward[next] * 0.5f, colors[next]);
            Triangle(centre, a, b);
            Band(a, b, new(points[i] + outward[i] * 0.5f, colors[i] with { A = 0 }), new(points[next] + outward[next] * 0.5f, colors[next] with { A = 0 }));
        }
    }

    /// <summary>Draws a line along the inside of a polygon's edge.</summary>
    public void DrawOutline(ReadOnlySpan<Vec2> outline, float width, Color high, Color low)
    {
        Use(null);
        Span<Vec2> points = stackalloc Vec2[outline.Length], outward = stackalloc Vec2[outline.Length];
        ToScreen(outline, points, outward);
        (float bottom, float top) = Heights(outline);
        float pixels = MathF.Max(width * Transform.Scale, 1);
        ReadOnlySpan<float> steps = [0.5f, -0.5f, 0.5f - pixels, -0.5f - pixels];
        for (int i = 0; i < outline.Length; i++)
        {
            int next = i + 1 == outline.Length ? 0 : i + 1;
            Color here = Shade(outline[i].Y, bottom, top, high, low), there = Shade(outline[next].Y, bottom, top, high, low);
            for (int s = 0; s < 3; s++)
            {
                Color from = s == 0 ? here with { A = 0 } : here, fromNext = s == 0 ? there with { A = 0 } : there;
                Color to = s == 2 ? here with { A = 0 } : here, toNext = s == 2 ? there with { A = 0 } : there;
                Band(new(points[i] + outward[i] * steps[s], from), new(points[next] + outward[next] * steps[s], fromNext),
                    new(points[i] + outward[i] * steps[s + 1], to), new(points[next] + outward[next] * steps[s + 1], toNext));
            }
        }
    }

    /// <summary>
    /// Draws a part of a sprite. <paramref name="outline"/> contains the positions of the vertices,
    /// and <paramref name="inside"/> contains their texture coordinates.
    /// </summary>
    public void DrawSprite(Sprite sprite, ReadOnlySpan<Vec2> outline, ReadOnlySpan<Vec2> inside, Color high, Color low, float bottom, float top)
    {
        Use(sprite);
        Span<UiVertex> all = stackalloc UiVertex[outline.Length];
        for (int i = 0; i < all.Length; i++)
            all[i] = new(Transform.ToParent(outline[i]), Shade(outline[i].Y, bottom, top, high, low), inside[i]);
        for (int i = 2; i < all.Length; i++)
            Triangle(all[0], all[i - 1], all[i]);
    }

    private void Use(Sprite? next)
    {
        if (_picture == next)
            return;
        Flush();
        _picture = next;
    }

    private void Flush()
    {
        if (_count > 0)
            _painter.DrawTriangles(_picture, _corners.AsSpan(0, _count));
        _count = 0;
    }

    private void Triangle(in UiVertex a, in UiVertex b, in UiVertex c)
    {
        if (_count + 3 > _corners.Length)
            Array.Resize(ref _corners, _corners.Length * 2);
        _corners[_count++] = a;
        _corners[_count++] = b;
        _corners[_count++] = c;
    }

    private void Band(in UiVertex a, in UiVertex b, in UiVertex outerA, in UiVertex outerB)
    {
        Triangle(a, outerA, outerB);
        Triangle(a, outerB, b);
    }

    private Color Shade(float y, float bottom, float top, Color high, Color low)
    {
        Color tint = high == low ? high : Color.Lerp(low, high, top > bottom ? (y - bottom) / (top - bottom) : 1);
        return tint with { A = tint.A * Alpha };
    }

    private static (float Bottom, float Top) Heights(ReadOnlySpan<Vec2> outline)
    {
        float bottom = float.MaxValue, top = float.MinValue;
        foreach (Vec2 p in outline)
            (bottom, top) = (MathF.Min(bottom, p.Y), MathF.Max(top, p.Y));
        return (bottom, top);
    }

    /// <summary>Converts the vertices of an outline to screen positions. Also returns the offsets that expand the outline by one pixel.</summary>
    private void ToScreen(ReadOnlySpan<Vec2> outline, Span<Vec2> points, Span<Vec2> outward)
    {
        float area = 0;
        for (int i = 0; i < outline.Length; i++)
            points[i] = Transform.ToParent(outline[i]);
        Vec2 last = points[^1];
        foreach (Vec2 p in points)
        {
            area += last.X * p.Y - last.Y * p.X;
            last = p;
        }
        float side = area >= 0 ? 1 : -1;
        Vec2 before = Normal(points[^1], points[0], side);
        for (int i = 0; i < points.Length; i++)
        {
            Vec2 after = Normal(points[i], points[i + 1 == points.Length ? 0 : i + 1], side);
            Vec2 sum = before + after;
            outward[i] = sum / MathF.Max(Vec2.Dot(sum, sum) / 2, 0.5f);
            before = after;
        }
    }

    private static Vec2 Normal(Vec2 a, Vec2 b, float side)
    {
        Vec2 along = (b - a).Normalized;
        return new(along.Y * side, -along.X * side);
    }
}
