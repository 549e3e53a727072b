using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Interface;

/// <summary>
/// Puts the interface on the screen. Pictures and letters go through one shader, so that they can follow each other
/// without a break: the third coordinate of a corner says which it is.
/// </summary>
internal sealed class InterfacePainter(SpritePictures pictures) : IUiRenderer
{
    /// <summary>Letters have the limit of their body or outline here, between 0 and 1.</summary>
    private const float Picture = -1;

    private const string Vertex = """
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

    private const string Fragment = """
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

    private readonly Shader _shader = Raylib.LoadShaderFromMemory(Vertex, Fragment);
    private readonly GlyphAtlas _letters = new();

    /// <summary>Begins a layer that covers the whole screen, y up.</summary>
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
        SetClip(null);
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetTexture(0);
        Raylib.EndShaderMode();
        Rlgl.EnableBackfaceCulling();
    }

    /// <remarks>Triangles go as quads that end in one point twice: a change of the mode would lose the texture, and break the
    /// batch between shapes and letters.</remarks>
    public void DrawTriangles(Sprite? picture, ReadOnlySpan<UiVertex> corners)
    {
        // What was drawn into a texture stands on its head.
        bool upsideDown = picture?.Portrait != null;
        uint texture = picture == null ? Rlgl.GetTextureIdDefault() : pictures.Get(picture).Id;
        Rlgl.CheckRenderBatchLimit(corners.Length / 3 * 4);
        Batch.Begin(DrawMode.Quads, texture);
        for (int i = 0; i < corners.Length; i += 3)
        {
            Put(corners[i]);
            Put(corners[i + 1]);
            Put(corners[i + 2]);
            Put(corners[i + 2]);
        }
        Rlgl.End();

        void Put(in UiVertex corner)
        {
            Color(corner.Color);
            Rlgl.TexCoord2f(corner.TexCoord.X, upsideDown ? 1 - corner.TexCoord.Y : corner.TexCoord.Y);
            Rlgl.Vertex3f(corner.Position.X, corner.Position.Y, Picture);
        }
    }

    public void DrawText(in TextDrawCall writing)
    {
        if (writing.Size <= 0)
            return;
        float share = writing.OutlineWidth / writing.Size * GlyphAtlas.Size / GlyphAtlas.Margin;
        // All outlines first: they never cover a neighbour's body.
        if (share > 0)
            Letters(writing, writing.OutlineColor, writing.OutlineColor, MathF.Max(0.5f - share / 2, 0.04f));
        Letters(writing, writing.TopColor, writing.BottomColor, 0.5f);
    }

    public void SetClip(Rect? area)
    {
        if (area is { } r)
            Raylib.BeginScissorMode((int)r.X, (int)(Raylib.GetRenderHeight() - r.Top), (int)MathF.Ceiling(r.Width), (int)MathF.Ceiling(r.Height));
        else
            Raylib.EndScissorMode();
    }

    /// <summary>Length of one line.</summary>
    public float Measure(ReadOnlySpan<char> text, float size, Typeface face)
    {
        float width = 0;
        foreach (Rune letter in text.EnumerateRunes())
            width += _letters[face, letter.Value].Advance;
        return width * size;
    }

    private void Letters(in TextDrawCall writing, EngineColor high, EngineColor low, float limit)
    {
        Vec2 along = writing.Direction * writing.Size, up = writing.Up * writing.Size, at = writing.Position + up * 0.5f;
        foreach (Rune letter in writing.Text.EnumerateRunes())
        {
            Glyph glyph = _letters[writing.Typeface, letter.Value];
            if (glyph.Width > 0)
            {
                Vec2 corner = at + along * glyph.Left - up * glyph.Top, right = along * glyph.Width, down = up * -glyph.Height;
                Rectangle source = glyph.Source;
                float u0 = source.X / _letters.Texture.Width, u1 = (source.X + source.Width) / _letters.Texture.Width;
                float v0 = source.Y / _letters.Texture.Height, v1 = (source.Y + source.Height) / _letters.Texture.Height;
                Batch.Begin(DrawMode.Quads, _letters.Texture.Id);
                Put(corner, u0, v0, high);
                Put(corner + down, u0, v1, low);
                Put(corner + down + right, u1, v1, low);
                Put(corner + right, u1, v0, high);
                Rlgl.End();
            }
            at += along * glyph.Advance;
        }

        void Put(Vec2 place, float u, float v, EngineColor tint)
        {
            Color(tint);
            Rlgl.TexCoord2f(u, v);
            Rlgl.Vertex3f(place.X, place.Y, limit);
        }
    }

    private static void Color(EngineColor tint) => Rlgl.Color4f(tint.R, tint.G, tint.B, tint.A);
}
