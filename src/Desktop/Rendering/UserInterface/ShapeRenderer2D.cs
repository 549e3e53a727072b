/*
 * Breaks every shape down into triangles with one colour per corner, and the GPU blends the
 * colours across each triangle to form the gradients. Boxes pass through DrawQuad and polygons go
 * straight to DrawTriangle. Discs and glows are built from DrawRing, which uses either of the two.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.UserInterface;

/// <summary>Draws 2D shapes with colour gradients. The y axis points down. Backface culling must be disabled.</summary>
internal static class ShapeRenderer2D
{
    public static void DrawTriangle(Vector2 a, Vector2 b, Vector2 c, Color ca, Color cb, Color cc)
    {
        PrimitiveDrawing.Begin(DrawMode.Triangles);
        // The colour is set before each position, because rlgl stores the current colour with the
        // vertex.
        AddVertex(a, ca);
        AddVertex(b, cb);
        AddVertex(c, cc);
        Rlgl.End();

        static void AddVertex(Vector2 position, Color color)
        {
            Rlgl.Color4ub(color.R, color.G, color.B, color.A);
            Rlgl.Vertex2f(position.X, position.Y);
        }
    }

    /// <summary>
    /// The corners must follow each other around the outline, because the quad is split along the
    /// diagonal from a to c.
    /// </summary>
    public static void DrawQuad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Color ca, Color cb, Color cc, Color cd)
    {
        DrawTriangle(a, b, c, ca, cb, cc);
        DrawTriangle(a, c, d, ca, cc, cd);
    }

    /// <summary>Draws a rectangle with a vertical gradient.</summary>
    public static void DrawBox(float x, float y, float width, float height, Color top, Color bottom) =>
        DrawQuad(new(x, y), new(x, y + height), new(x + width, y + height), new(x + width, y), top, bottom, bottom, top);

    /// <summary>Draws a convex polygon with a vertical gradient.</summary>
    public static void DrawPolygon(ReadOnlySpan<Vector2> outline, Color top, Color bottom)
    {
        // The gradient spans the polygon's own height, so its extent must be known before the
        // first triangle is drawn.
        float low = float.MaxValue, high = float.MinValue;
        foreach (Vector2 p in outline)
            (low, high) = (MathF.Min(low, p.Y), MathF.Max(high, p.Y));
        Color GetColor(Vector2 p) => ColorHelper.Lerp(top, bottom, (p.Y - low) / (high - low));
        // The triangles fan out from the first point, which only covers the shape correctly if it
        // is convex. Five points give three triangles, and fewer than three points draw nothing.
        for (int i = 1; i + 1 < outline.Length; i++)
            DrawTriangle(outline[0], outline[i], outline[i + 1], GetColor(outline[0]), GetColor(outline[i]), GetColor(outline[i + 1]));
    }

    public static void DrawDisc(Vector2 center, float radius, Color innerColor, Color outerColor) => DrawRing(center, 0, radius, innerColor, outerColor);

    public static void DrawRing(Vector2 center, float innerRadius, float outerRadius, Color innerColor, Color outerColor)
    {
        // Larger circles get more segments: a radius of 20 gives 32, while radii up to 10 stay at
        // 16 and those from 45 at 72.
        int steps = (int)Math.Clamp(outerRadius * 1.6f, 16, 72);
        // The walk starts at the top and runs clockwise on screen. The last step reaches a full
        // turn, which closes the ring.
        Vector2 previous = new(0, -1);
        for (int i = 1; i <= steps; i++)
        {
            float angle = MathF.Tau * i / steps;
            Vector2 next = new(MathF.Sin(angle), -MathF.Cos(angle)), a = center + previous * outerRadius, b = center + next * outerRadius;
            // Without a hole, the inner edge shrinks to the centre, so one triangle per segment is
            // enough.
            if (innerRadius <= 0)
                DrawTriangle(center, a, b, innerColor, outerColor, outerColor);
            else
                DrawQuad(center + previous * innerRadius, a, b, center + next * innerRadius, innerColor, outerColor, outerColor, innerColor);
            previous = next;
        }
    }

    /// <summary>Draws a circular glow that fades towards its edge.</summary>
    public static void DrawGlow(Vector2 center, float radius, Color color)
    {
        // The alpha factor falls from 1 to 0.38, 0.10 and 0 at 0, 30, 60 and 100 % of the radius,
        // which is steeper near the centre than a single linear gradient. Adjoining bands share
        // the colour at their border, so no step shows.
        Color half = color.MultiplyAlpha(0.38f), low = color.MultiplyAlpha(0.10f);
        DrawDisc(center, radius * 0.3f, color, half);
        DrawRing(center, radius * 0.3f, radius * 0.6f, half, low);
        DrawRing(center, radius * 0.6f, radius, low, color.MultiplyAlpha(0));
    }
}
