using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.UserInterface;

/// <summary>Draws the UI. Sprites and glyphs share one shader, so that they can be drawn in the same batch.</summary>
internal sealed class UiRenderer(SpriteTextureCache textures) : IUiRenderer
{
    /// <summary>
    /// The z coordinate of sprite vertices. The shader recognises sprites by this negative value. Glyph vertices store their distance-field threshold in z,
    /// which is never negative.
    /// </summary>
    private const float SpriteVertexZ = -1;

    private const string VertexShaderSource = """
        #version 330
        in vec3 vertexPosition;
        in vec2 vertexTexCoord;
        in vec4 vertexColor;
        uniform mat4 mvp;
        out vec2 at;
        out vec4 tint;
        out float limit;

        void main()
        {
            at = vertexTexCoord;
            tint = vertexColor;
            limit = vertexPosition.z;
            gl_Position = mvp * vec4(vertexPosition.xy, 0.0, 1.0);
        }
        """;

    private const string FragmentShaderSource = """
        #version 330
        in vec2 at;
        in vec4 tint;
        in float limit;
        uniform sampler2D texture0;
        out vec4 result;

        void main()
        {
            vec4 texel = texture(texture0, at);
            float soft = max(fwidth(texel.r) * 0.7, 0.004);
            result = limit < 0.0 ? texel * tint : vec4(tint.rgb, tint.a * smoothstep(limit - soft, limit + soft, texel.r));
        }
        """;

    private readonly Shader _shader = Raylib.LoadShaderFromMemory(VertexShaderSource, FragmentShaderSource);
    private readonly GlyphAtlas _glyphs = new();

    /// <summary>Starts drawing a full-screen UI layer, with y pointing up.</summary>
    public void Begin(int width, int height)
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetMatrixProjection(Matrix4x4.Transpose(Matrix4x4.CreateOrthographicOffCenter(0, width, 0, height, -1, 1)));
        Rlgl.SetMatrixModelView(Matrix4x4.Identity);
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Raylib.BeginShaderMode(_shader);
    }

    public void End()
    {
        SetClipArea(null);
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetTexture(0);
        Raylib.EndShaderMode();
        Rlgl.EnableBackfaceCulling();
    }

    public void DrawTriangles(Sprite? sprite, ReadOnlySpan<UiVertex> vertices)
    {
        // Portraits are render textures, and render textures are stored upside down.
        bool isUpsideDown = sprite?.Portrait != null;
        uint texture = sprite == null ? Rlgl.GetTextureIdDefault() : textures.Get(sprite).Id;
        Rlgl.CheckRenderBatchLimit(vertices.Length / 3 * 4);
        PrimitiveDrawing.Begin(DrawMode.Quads, texture);
        // Draw each triangle as a quad with a repeated corner, because switching to triangle mode would start a new draw call.
        for (int i = 0; i < vertices.Length; i += 3)
        {
            AddVertex(vertices[i]);
            AddVertex(vertices[i + 1]);
            AddVertex(vertices[i + 2]);
            AddVertex(vertices[i + 2]);
        }
        Rlgl.End();

        void AddVertex(in UiVertex corner)
        {
            SetColor(corner.Color);
            Rlgl.TexCoord2f(corner.TexCoord.X, isUpsideDown ? 1 - corner.TexCoord.Y : corner.TexCoord.Y);
            Rlgl.Vertex3f(corner.Position.X, corner.Position.Y, SpriteVertexZ);
        }
    }

    public void DrawText(in TextDrawCall drawCall)
    {
        if (drawCall.Size <= 0)
            return;
        float outlineFraction = drawCall.OutlineWidth / drawCall.Size * GlyphAtlas.FontSize / GlyphAtlas.Margin;
        // Draw all outlines first, so that they do not cover neighbouring glyphs.
        if (outlineFraction > 0)
            DrawGlyphs(drawCall, drawCall.OutlineColor, drawCall.OutlineColor, MathF.Max(0.5f - outlineFraction / 2, 0.04f));
        DrawGlyphs(drawCall, drawCall.TopColor, drawCall.BottomColor, 0.5f);
    }

    public void SetClipArea(Rect? area)
    {
        Rlgl.DrawRenderBatchActive();
        if (area is not { } r)
        {
            Rlgl.DisableScissorTest();
            return;
        }
        // Do not call BeginScissorMode, because on macOS, it multiplies the area by the display scale, although the area is already in pixels.
        int screenHeight = Raylib.GetRenderHeight(), top = (int)(screenHeight - r.Top), height = (int)MathF.Ceiling(r.Height);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)r.X, screenHeight - top - height, (int)MathF.Ceiling(r.Width), height);
    }

    /// <summary>Returns the width of a single line of text.</summary>
    public float MeasureText(ReadOnlySpan<char> text, float size, Typeface face)
    {
        float width = 0;
        foreach (Rune letter in text.EnumerateRunes())
            width += _glyphs[face, letter.Value].Advance;
        return width * size;
    }

    private void DrawGlyphs(in TextDrawCall drawCall, EngineColor topColor, EngineColor bottomColor, float threshold)
    {
        Vec2 along = drawCall.Direction * drawCall.Size, up = drawCall.Up * drawCall.Size, position = drawCall.Position + up * 0.5f;
        foreach (Rune letter in drawCall.Text.EnumerateRunes())
        {
            Glyph glyph = _glyphs[drawCall.Typeface, letter.Value];
            if (glyph.Width > 0)
            {
                Vec2 corner = position + along * glyph.Left - up * glyph.Top, right = along * glyph.Width, down = up * -glyph.Height;
                Rectangle source = glyph.Source;
                float u0 = source.X / _glyphs.Texture.Width, u1 = (source.X + source.Width) / _glyphs.Texture.Width;
                float v0 = source.Y / _glyphs.Texture.Height, v1 = (source.Y + source.Height) / _glyphs.Texture.Height;
                PrimitiveDrawing.Begin(DrawMode.Quads, _glyphs.Texture.Id);
                AddVertex(corner, u0, v0, topColor);
                AddVertex(corner + down, u0, v1, bottomColor);
                AddVertex(corner + down + right, u1, v1, bottomColor);
                AddVertex(corner + right, u1, v0, topColor);
                Rlgl.End();
            }
            position += along * glyph.Advance;
        }

        void AddVertex(Vec2 place, float u, float v, EngineColor color)
        {
            SetColor(color);
            Rlgl.TexCoord2f(u, v);
            Rlgl.Vertex3f(place.X, place.Y, threshold);
        }
    }

    private static void SetColor(EngineColor color) => Rlgl.Color4f(color.R, color.G, color.B, color.A);
}
