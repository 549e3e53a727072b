/*
 * Turns polygons, outlines and sprites into triangles, transformed and coloured on the CPU, and
 * hands them to an IUiRenderer in batches. A frame starts with Begin and finishes with End; in
 * between, SetDrawState supplies the transform and opacity that later shapes use. Shapes collect
 * in one vertex array for as long as sprite and clip area stay the same. Flush sends the batch
 * before either changes and before text is drawn, which keeps the drawing order.
 */
namespace Frameward.Engine;

/// <summary>Converts UI shapes to triangles on the screen. The edges of shapes without a sprite are anti-aliased.</summary>
internal sealed class ShapeRenderer
{
    /// <summary>The maximum number of vertices of a shape, which limits the smoothness of large circles.</summary>
    public const int MaxVertices = 64;

    private IUiRenderer _renderer = null!;
    /// <summary>
    /// Grows on demand and is reused after each flush; only the first _vertexCount entries are
    /// pending.
    /// </summary>
    private UiVertex[] _vertices = new UiVertex[1024];
    private int _vertexCount;
    /// <summary>
    /// The sprite of the pending vertices, or null if they are untextured.
    /// </summary>
    private Sprite? _sprite;
    private Rect? _clip;

    public LayoutBox Box { get; private set; } = null!;
    public Transform2D Transform { get; private set; }
    public float Alpha { get; private set; }

    /// <summary>
    /// Resets the remembered clip area without telling the renderer, so the renderer must start
    /// without one. End restores that state.
    /// </summary>
    public void Begin(IUiRenderer renderer)
    {
        _renderer = renderer;
        (_vertexCount, _sprite, _clip) = (0, null, null);
    }

    /// <summary>Sets the transform, opacity and clip area for subsequent shapes.</summary>
    public void SetDrawState(in UiDrawState state)
    {
        (Box, Transform, Alpha) = (state.Box, state.Transform, state.Alpha);
        // Box, transform and opacity are applied when vertices are created, so only a new clip
        // area ends the batch.
        if (state.Clip == _clip)
            return;
        // The pending triangles belong to the old clip area and must be sent before it is
        // replaced.
        Flush();
        _clip = state.Clip;
        _renderer.SetClipArea(_clip);
    }

    public void End()
    {
        Flush();
        if (_clip != null)
            _renderer.SetClipArea(null);
    }

    /// <summary>
    /// Text bypasses the vertex array, so earlier shapes are flushed first to stay beneath it.
    /// </summary>
    public void DrawText(in TextDrawCall drawCall)
    {
        Flush();
        _renderer.DrawText(drawCall);
    }

    /// <summary>
    /// Fills a polygon with a vertical gradient. The polygon is drawn as a triangle fan, so its whole outline must be visible from the given centre.
    /// </summary>
    public void DrawPolygon(ReadOnlySpan<Vec2> outline, Vec2 center, Color topColor, Color bottomColor)
    {
        SetSprite(null);
        // These buffers are on the stack, so callers must keep outlines within MaxVertices.
        Span<Vec2> points = stackalloc Vec2[outline.Length], outward = stackalloc Vec2[outline.Length];
        Span<Color> colors = stackalloc Color[outline.Length];
        TransformOutline(outline, points, outward);
        (float bottom, float top) = GetVerticalRange(outline);
        for (int i = 0; i < outline.Length; i++)
            colors[i] = GetColor(outline[i].Y, bottom, top, topColor, bottomColor);
        var centerVertex = new UiVertex(Transform.LocalToParent(center), GetColor(center.Y, bottom, top, topColor, bottomColor));
        for (int i = 0; i < outline.Length; i++)
        {
            int next = i + 1 == outline.Length ? 0 : i + 1;
            // The opaque fan stops half a pixel inside the edge. The quad below fades to
            // transparent half a pixel outside it, keeping the RGB values.
            UiVertex a = new(points[i] - outward[i] * 0.5f, colors[i]), b = new(points[next] - outward[next] * 0.5f, colors[next]);
            AddTriangle(centerVertex, a, b);
            AddQuad(a, b, new(points[i] + outward[i] * 0.5f, colors[i] with { A = 0 }), new(points[next] + outward[next] * 0.5f, colors[next] with { A = 0 }));
        }
    }

    /// <summary>Draws the outline of a polygon. The line runs along the inside of the edges.</summary>
    public void DrawOutline(ReadOnlySpan<Vec2> outline, float width, Color topColor, Color bottomColor)
    {
        SetSprite(null);
        Span<Vec2> points = stackalloc Vec2[outline.Length], outward = stackalloc Vec2[outline.Length];
        TransformOutline(outline, points, outward);
        (float bottom, float top) = GetVerticalRange(outline);
        // Lines thinner than a pixel are widened to one.
        float pixels = MathF.Max(width * Transform.Scale, 1);
        // Offsets along the outward direction, which bound an outer fade, a solid band and an
        // inner fade. A 3-pixel line gives 0.5, -0.5, -2.5 and -3.5; at 1 pixel the solid band is
        // empty.
        ReadOnlySpan<float> steps = [0.5f, -0.5f, 0.5f - pixels, -0.5f - pixels];
        for (int i = 0; i < outline.Length; i++)
        {
            int next = i + 1 == outline.Length ? 0 : i + 1;
            Color here = GetColor(outline[i].Y, bottom, top, topColor, bottomColor), there = GetColor(outline[next].Y, bottom, top, topColor, bottomColor);
            for (int s = 0; s < 3; s++)
            {
                Color from = s == 0 ? here with { A = 0 } : here, fromNext = s == 0 ? there with { A = 0 } : there;
                Color to = s == 2 ? here with { A = 0 } : here, toNext = s == 2 ? there with { A = 0 } : there;
                AddQuad(new(points[i] + outward[i] * steps[s], from), new(points[next] + outward[next] * steps[s], fromNext),
                    new(points[i] + outward[i] * steps[s + 1], to), new(points[next] + outward[next] * steps[s + 1], toNext));
            }
        }
    }

    /// <summary>Draws a polygon textured with part of a sprite, as a triangle fan around the first vertex.</summary>
    public void DrawSprite(Sprite sprite, ReadOnlySpan<Vec2> outline, ReadOnlySpan<Vec2> textureCoordinates, Color topColor, Color bottomColor, float bottom,
        float top)
    {
        // The gradient range comes from the caller, so several pieces can share one gradient.
        SetSprite(sprite);
        Span<UiVertex> vertices = stackalloc UiVertex[outline.Length];
        for (int i = 0; i < vertices.Length; i++)
            vertices[i] = new(Transform.LocalToParent(outline[i]), GetColor(outline[i].Y, bottom, top, topColor, bottomColor), textureCoordinates[i]);
        for (int i = 2; i < vertices.Length; i++)
            AddTriangle(vertices[0], vertices[i - 1], vertices[i]);
    }

    private void SetSprite(Sprite? next)
    {
        if (_sprite == next)
            return;
        // Flush draws with _sprite, so it must run before the assignment.
        Flush();
        _sprite = next;
    }

    private void Flush()
    {
        if (_vertexCount > 0)
            _renderer.DrawTriangles(_sprite, _vertices.AsSpan(0, _vertexCount));
        _vertexCount = 0;
    }

    private void AddTriangle(in UiVertex a, in UiVertex b, in UiVertex c)
    {
        if (_vertexCount + 3 > _vertices.Length)
            Array.Resize(ref _vertices, _vertices.Length * 2);
        _vertices[_vertexCount++] = a;
        _vertices[_vertexCount++] = b;
        _vertices[_vertexCount++] = c;
    }

    private void AddQuad(in UiVertex a, in UiVertex b, in UiVertex outerA, in UiVertex outerB)
    {
        AddTriangle(a, outerA, outerB);
        AddTriangle(a, outerB, b);
    }

    private Color GetColor(float y, float bottom, float top, Color topColor, Color bottomColor)
    {
        // A shape without height takes the top colour, which avoids dividing by zero. With bottom
        // 0 and top 10, y = 2.5 gives a quarter of the way from bottom to top colour.
        Color color = topColor == bottomColor ? topColor : Color.Lerp(bottomColor, topColor, top > bottom ? (y - bottom) / (top - bottom) : 1);
        return color with { A = color.A * Alpha };
    }

    private static (float Bottom, float Top) GetVerticalRange(ReadOnlySpan<Vec2> outline)
    {
        float bottom = float.MaxValue, top = float.MinValue;
        foreach (Vec2 p in outline)
            (bottom, top) = (MathF.Min(bottom, p.Y), MathF.Max(top, p.Y));
        return (bottom, top);
    }

    /// <summary>Converts the vertices of an outline to screen positions. Also returns the offsets that expand the outline by one pixel.</summary>
    private void TransformOutline(ReadOnlySpan<Vec2> outline, Span<Vec2> points, Span<Vec2> outward)
    {
        float area = 0;
        // Transforming first makes the outward offsets screen pixels, whatever the scale.
        for (int i = 0; i < outline.Length; i++)
            points[i] = Transform.LocalToParent(outline[i]);
        Vec2 last = points[^1];
        foreach (Vec2 p in points)
        {
            // Sums to twice the signed area, whose sign reveals the winding direction. The square
            // (0,0), (2,0), (2,2), (0,2) gives 8.
            area += last.X * p.Y - last.Y * p.X;
            last = p;
        }
        float side = area >= 0 ? 1 : -1;
        // Starts with the edge that closes the outline, since it leads into vertex 0.
        Vec2 before = GetNormal(points[^1], points[0], side);
        for (int i = 0; i < points.Length; i++)
        {
            Vec2 after = GetNormal(points[i], points[i + 1 == points.Length ? 0 : i + 1], side);
            Vec2 sum = before + after;
            // Scales the sum so that both adjacent edges move by one pixel: normals (1,0) and
            // (0,1) give (1,1), parallel ones give the normal itself. The lower limit of 0.5 keeps
            // spikes at sharp corners to 2 pixels and prevents division by zero when the normals
            // cancel out.
            outward[i] = sum / MathF.Max(Vec2.Dot(sum, sum) / 2, 0.5f);
            before = after;
        }
    }

    /// <summary>
    /// Rotates the edge direction by 90 degrees; side flips it so that it points outward for either
    /// winding.
    /// </summary>
    private static Vec2 GetNormal(Vec2 a, Vec2 b, float side)
    {
        Vec2 along = (b - a).Normalized;
        return new(along.Y * side, -along.X * side);
    }
}
