/*
 * Draws triangles, discs, rings, spikes and soft lights in space through rlgl's immediate mode.
 * Face hands in the viewer's axes, and shapes that turn to the viewer read them, so it has to come
 * first and again when the camera turns. Groups of shapes go between Begin and End, which switch
 * blending, depth and culling. Discs and rings end in the Ring that takes two axes, which cuts
 * them into Triangle and Quad calls; only Glow uses the texture that the constructor makes.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Figures;

/// <summary>Coloured shapes in space that face the viewer or lie on the floor.</summary>
internal sealed class SpaceBrush
{
    private readonly Texture2D _glow;

    /// <summary>
    /// All three axes are zero until Face is called, and shapes built on Right and Up shrink to a
    /// point until then.
    /// </summary>
    public Vector3 Ahead { get; private set; }
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }

    public unsafe SpaceBrush()
    {
        const int size = 64;
        Image image = Raylib.GenImageColor(size, size, Color.Blank);
        var pixels = (Color*)image.Data;
        for (int i = 0; i < size * size; i++)
        {
            // Distance from the middle of the picture, as a share of its half width. A corner
            // gives 31.5 * 1.414 / 32 = 1.39, so Max has to stop at 0: a negative base would turn
            // Pow into NaN.
            float away = new Vector2(i % size - (size - 1) / 2f, i / size - (size - 1) / 2f).Length() / (size / 2f);
            pixels[i] = Color.White.Fade(MathF.Pow(MathF.Max(0, 1 - away), 2.2f));
        }
        // The pixels have to reach the graphics card before UnloadImage frees them, and this needs
        // an open window.
        _glow = Raylib.LoadTextureFromImage(image);
        Raylib.UnloadImage(image);
        Raylib.SetTextureFilter(_glow, TextureFilter.Bilinear);
    }

    /// <summary>Shapes that face the viewer take their axes from the camera.</summary>
    public void Face(Vector3 ahead, Vector3 right, Vector3 up) => (Ahead, Right, Up) = (ahead, right, up);

    /// <summary>Begins a group of shapes; over puts them in front of whatever is there already.</summary>
    public static void Begin(BlendMode mode, bool over)
    {
        // Shapes still waiting in the batch would otherwise be drawn with the state set below.
        Rlgl.DrawRenderBatchActive();
        Raylib.BeginBlendMode(mode);
        // The shapes are still tested against the depth that is there, but write none, so they
        // don't cut holes into each other.
        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
        if (over)
            Rlgl.DisableDepthTest();
    }

    public static void End()
    {
        // Draws the group while its blending and depth state still hold; only then is the state
        // put back.
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableDepthMask();
        Raylib.EndBlendMode();
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Color ca, Color cb, Color cc)
    {
        Batch.Begin(DrawMode.Triangles);
        Put(a, ca);
        Put(b, cb);
        Put(c, cc);
        Rlgl.End();

        static void Put(Vector3 p, Color color)
        {
            Rlgl.Color4ub(color.R, color.G, color.B, color.A);
            Rlgl.Vertex3f(p.X, p.Y, p.Z);
        }
    }

    /// <summary>
    /// Corners go round the outline, since the cut runs from a to c.
    /// </summary>
    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color ca, Color cb, Color cc, Color cd)
    {
        Triangle(a, b, c, ca, cb, cc);
        Triangle(a, c, d, ca, cc, cd);
    }

    /// <summary>
    /// Small discs get by with fewer slices: 60 degrees make 6 of them, 36 make 10 and 20 make 18.
    /// </summary>
    public void Disc(Vector3 at, float radius, Color inner, Color outer) =>
        Ring(at, 0, radius, inner, outer, Right, Up, 0, 360, radius < 0.05f ? 60 : radius < 0.2f ? 36 : 20);

    public void Ring(Vector3 at, float inside, float outside, Color inner, Color outer) => Ring(at, inside, outside, inner, outer, Right, Up, 0, 360, 13);

    /// <summary>
    /// Degrees run from the X axis towards Z, so 90 points along Z.
    /// </summary>
    public void FloorRing(Vector3 at, float inside, float outside, Color inner, Color outer, float from = 0, float to = 360) =>
        Ring(at, inside, outside, inner, outer, Vector3.UnitX, Vector3.UnitZ, from, to, 7);

    /// <summary>A thin spike that starts broad.</summary>
    public void Ray(Vector3 from, float degrees, float length, float width, Color near, Color far)
    {
        // The foot reaches width to both sides, so it is twice as broad as width.
        Vector3 along = Around(Right, Up, degrees), side = Around(Right, Up, degrees + 90) * width;
        Triangle(from - side, from + side, from + along * length, near, near, far);
    }

    public void Glow(Vector3 at, float radius, Color color) => Glow(at, Right * radius, Up * radius, color);

    /// <summary>A soft light without an edge, on a plane of two half axes.</summary>
    public void Glow(Vector3 at, Vector3 right, Vector3 up, Color color)
    {
        // Nobody sees the outermost part of it, which would be a third of its pixels.
        const float seen = 0.8f;
        // The corners move in by the same share as the texture coordinates, which then run from
        // 0.1 to 0.9. The light keeps its size and only loses its rim; changing one without the
        // other would stretch it.
        right *= seen;
        up *= seen;
        Batch.Begin(DrawMode.Quads, _glow.Id);
        Rlgl.Color4ub(color.R, color.G, color.B, color.A);
        Corner(at - right + up, 0, 0);
        Corner(at - right - up, 0, 1);
        Corner(at + right - up, 1, 1);
        Corner(at + right + up, 1, 0);
        Rlgl.End();

        static void Corner(Vector3 p, float u, float v)
        {
            Rlgl.TexCoord2f(0.5f + (u - 0.5f) * seen, 0.5f + (v - 0.5f) * seen);
            Rlgl.Vertex3f(p.X, p.Y, p.Z);
        }
    }

    /// <summary>A piece of a ring on the plane of two axes, in steps of so many degrees.</summary>
    public void Ring(Vector3 at, float inside, float outside, Color inner, Color outer, Vector3 x, Vector3 y, float from, float to, float degrees)
    {
        // Rounding down makes slices a little wider than asked: 90 degrees in steps of 7 give 12
        // slices of 7.5. Two is the least, even for a tiny or backward span.
        int steps = Math.Max(2, (int)((to - from) / degrees));
        for (int i = 0; i < steps; i++)
        {
            // Both ends are worked out from the whole span, so neighbours meet without a gap and
            // the last slice ends at to.
            Vector3 a = Around(x, y, from + (to - from) * i / steps), b = Around(x, y, from + (to - from) * (i + 1) / steps);
            if (inside <= 0)
                Triangle(at, at + a * outside, at + b * outside, inner, outer, outer);
            else
                Quad(at + a * inside, at + a * outside, at + b * outside, at + b * inside, inner, outer, outer, inner);
        }
    }

    /// <summary>
    /// Gives x at 0 degrees and y at 90. Axes of unequal length make an ellipse.
    /// </summary>
    private static Vector3 Around(Vector3 x, Vector3 y, float degrees)
    {
        float angle = degrees * MathF.PI / 180;
        return x * MathF.Cos(angle) + y * MathF.Sin(angle);
    }
}
