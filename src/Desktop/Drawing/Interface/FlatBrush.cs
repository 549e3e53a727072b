/*
 * Paints gradient triangles, boxes, convex outlines, rings and soft lights in two dimensions
 * through rlgl. The shapes end in Triangle, which sends three coloured corners and leaves the
 * gradient between them to the graphics card. It keeps no state and sets no culling, and the
 * shapes don't share one winding, which is why the caller has to have back faces drawn.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Interface;

/// <summary>Flat shapes with colour gradients, y down, for pictures that are painted once. Needs back faces drawn.</summary>
internal static class FlatBrush
{
    public static void Triangle(Vector2 a, Vector2 b, Vector2 c, Color ca, Color cb, Color cc)
    {
        Batch.Begin(DrawMode.Triangles);
        Put(a, ca);
        Put(b, cb);
        Put(c, cc);
        Rlgl.End();

        static void Put(Vector2 at, Color color)
        {
            Rlgl.Color4ub(color.R, color.G, color.B, color.A);
            Rlgl.Vertex2f(at.X, at.Y);
        }
    }

    /// <summary>
    /// Corners go round the outline, since the cut runs from a to c.
    /// </summary>
    public static void Quad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Color ca, Color cb, Color cc, Color cd)
    {
        Triangle(a, b, c, ca, cb, cc);
        Triangle(a, c, d, ca, cc, cd);
    }

    /// <summary>An upright box whose colour runs from top to bottom.</summary>
    public static void Box(float x, float y, float width, float height, Color top, Color bottom) =>
        Quad(new(x, y), new(x, y + height), new(x + width, y + height), new(x + width, y), top, bottom, bottom, top);

    /// <summary>A convex outline, coloured by height.</summary>
    public static void Fill(ReadOnlySpan<Vector2> outline, Color top, Color bottom)
    {
        float low = float.MaxValue, high = float.MinValue;
        foreach (Vector2 p in outline)
            (low, high) = (MathF.Min(low, p.Y), MathF.Max(high, p.Y));
        // The smallest y gets top and the largest gets bottom, since y runs down.
        Color At(Vector2 p) => Colors.Mix(top, bottom, (p.Y - low) / (high - low));
        // A fan from the first point, which fits only convex outlines. Five points give three
        // triangles, fewer than three give none.
        for (int i = 1; i + 1 < outline.Length; i++)
            Triangle(outline[0], outline[i], outline[i + 1], At(outline[0]), At(outline[i]), At(outline[i + 1]));
    }

    public static void Disc(Vector2 center, float radius, Color inner, Color outer) => Ring(center, 0, radius, inner, outer);

    public static void Ring(Vector2 center, float inside, float outside, Color inner, Color outer)
    {
        // Larger rings get more slices: a radius of 20 gives 32. Below 10 it stays at 16, above 45
        // at 72.
        int steps = (int)Math.Clamp(outside * 1.6f, 16, 72);
        // Starts at the top and runs clockwise on screen; a quarter turn gives (1, 0).
        Vector2 before = new(0, -1);
        for (int i = 1; i <= steps; i++)
        {
            float angle = MathF.Tau * i / steps;
            Vector2 next = new(MathF.Sin(angle), -MathF.Cos(angle)), a = center + before * outside, b = center + next * outside;
            if (inside <= 0)
                Triangle(center, a, b, inner, outer, outer);
            else
                Quad(center + before * inside, a, b, center + next * inside, inner, outer, outer, inner);
            // The next slice starts from this very point, so no gap opens between them.
            before = next;
        }
    }

    /// <summary>A soft light without an edge.</summary>
    public static void Glow(Vector2 center, float radius, Color color)
    {
        // Three rings imitate a curved falloff with straight gradients: full colour in the middle,
        // 0.38 at 0.3 of the radius, 0.10 at 0.6 and 0 at the rim. Neighbours share the colour
        // where they meet, so change both together or a seam shows.
        Color half = color.Fade(0.38f), low = color.Fade(0.10f);
        Disc(center, radius * 0.3f, color, half);
        Ring(center, radius * 0.3f, radius * 0.6f, half, low);
        Ring(center, radius * 0.6f, radius, low, color.Fade(0));
    }
}
