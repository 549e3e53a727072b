using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.Models;

/// <summary>Draws flat coloured shapes in the 3D scene. Most of them face the camera or lie on the floor.</summary>
internal sealed class FlatShapeRenderer
{
    private readonly Texture2D _glowTexture;

    public Vector3 Forward { get; private set; }
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }

    public unsafe FlatShapeRenderer()
    {
        const int size = 64;
        Image image = Raylib.GenImageColor(size, size, Color.Blank);
        var pixels = (Color*)image.Data;
        for (int i = 0; i < size * size; i++)
        {
            float distance = new Vector2(i % size - (size - 1) / 2f, i / size - (size - 1) / 2f).Length() / (size / 2f);
            pixels[i] = Color.White.MultiplyAlpha(MathF.Pow(MathF.Max(0, 1 - distance), 2.2f));
        }
        _glowTexture = Raylib.LoadTextureFromImage(image);
        Raylib.UnloadImage(image);
        Raylib.SetTextureFilter(_glowTexture, TextureFilter.Bilinear);
    }

    /// <summary>Sets the camera axes used to orient billboards.</summary>
    public void SetCameraAxes(Vector3 forward, Vector3 right, Vector3 up) => (Forward, Right, Up) = (forward, right, up);

    /// <summary>Starts drawing shapes. If <paramref name="ignoresDepth"/> is true, they are drawn on top of everything else.</summary>
    public static void Begin(BlendMode mode, bool ignoresDepth)
    {
        Rlgl.DrawRenderBatchActive();
        Raylib.BeginBlendMode(mode);
        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
        if (ignoresDepth)
            Rlgl.DisableDepthTest();
    }

    public static void End()
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableDepthMask();
        Raylib.EndBlendMode();
    }

    public void DrawTriangle(Vector3 a, Vector3 b, Vector3 c, Color ca, Color cb, Color cc)
    {
        PrimitiveDrawing.Begin(DrawMode.Triangles);
        AddVertex(a, ca);
        AddVertex(b, cb);
        AddVertex(c, cc);
        Rlgl.End();

        static void AddVertex(Vector3 p, Color color)
        {
            Rlgl.Color4ub(color.R, color.G, color.B, color.A);
            Rlgl.Vertex3f(p.X, p.Y, p.Z);
        }
    }

    public void DrawQuad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color ca, Color cb, Color cc, Color cd)
    {
        DrawTriangle(a, b, c, ca, cb, cc);
        DrawTriangle(a, c, d, ca, cc, cd);
    }

    public void DrawDisc(Vector3 center, float radius, Color innerColor, Color outerColor) =>
        DrawRing(center, 0, radius, innerColor, outerColor, Right, Up, 0, 360, radius < 0.05f ? 60 : radius < 0.2f ? 36 : 20);

    public void DrawRing(Vector3 center, float innerRadius, float outerRadius, Color innerColor, Color outerColor) =>
        DrawRing(center, innerRadius, outerRadius, innerColor, outerColor, Right, Up, 0, 360, 13);

    public void DrawFloorRing(Vector3 center, float innerRadius, float outerRadius, Color innerColor, Color outerColor, float from = 0, float to = 360) =>
        DrawRing(center, innerRadius, outerRadius, innerColor, outerColor, Vector3.UnitX, Vector3.UnitZ, from, to, 7);

    /// <summary>Draws a spike that tapers to a point.</summary>
    public void DrawSpike(Vector3 from, float degrees, float length, float width, Color startColor, Color endColor)
    {
        Vector3 direction = GetDirection(Right, Up, degrees), side = GetDirection(Right, Up, degrees + 90) * width;
        DrawTriangle(from - side, from + side, from + direction * length, startColor, startColor, endColor);
    }

    public void DrawGlow(Vector3 center, float radius, Color color) => DrawGlow(center, Right * radius, Up * radius, color);

    /// <summary>Draws a soft glow. The vectors point from its centre to its right and top edges.</summary>
    public void DrawGlow(Vector3 center, Vector3 right, Vector3 up, Color color)
    {
        // Omit the outer part of the glow, which is almost invisible but contains a third of the pixels.
        const float visibleFraction = 0.8f;
        right *= visibleFraction;
        up *= visibleFraction;
        PrimitiveDrawing.Begin(DrawMode.Quads, _glowTexture.Id);
        Rlgl.Color4ub(color.R, color.G, color.B, color.A);
        AddVertex(center - right + up, 0, 0);
        AddVertex(center - right - up, 0, 1);
        AddVertex(center + right - up, 1, 1);
        AddVertex(center + right + up, 1, 0);
        Rlgl.End();

        static void AddVertex(Vector3 p, float u, float v)
        {
            Rlgl.TexCoord2f(0.5f + (u - 0.5f) * visibleFraction, 0.5f + (v - 0.5f) * visibleFraction);
            Rlgl.Vertex3f(p.X, p.Y, p.Z);
        }
    }

    /// <summary>
    /// Draws the part of a ring between two angles, in the plane of the given axes. <paramref name="degrees"/> is the angle that each segment covers.
    /// </summary>
    public void DrawRing(Vector3 center, float innerRadius, float outerRadius, Color innerColor, Color outerColor, Vector3 x, Vector3 y, float from, float to,
        float degrees)
    {
        int steps = Math.Max(2, (int)((to - from) / degrees));
        for (int i = 0; i < steps; i++)
        {
            Vector3 a = GetDirection(x, y, from + (to - from) * i / steps), b = GetDirection(x, y, from + (to - from) * (i + 1) / steps);
            if (innerRadius <= 0)
                DrawTriangle(center, center + a * outerRadius, center + b * outerRadius, innerColor, outerColor, outerColor);
            else
                DrawQuad(center + a * innerRadius, center + a * outerRadius, center + b * outerRadius, center + b * innerRadius, innerColor, outerColor,
                    outerColor, innerColor);
        }
    }

    private static Vector3 GetDirection(Vector3 x, Vector3 y, float degrees)
    {
        float angle = degrees * MathF.PI / 180;
        return x * MathF.Cos(angle) + y * MathF.Sin(angle);
    }
}
