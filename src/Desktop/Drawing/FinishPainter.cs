using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing;

/// <summary>Finishes the picture of a camera that has a <see cref="PostProcessing"/>: vignette, grey, tint and bloom.</summary>
/// <param name="slow">The processor draws: bloom is left out, and the picture is not drawn at double size to smooth its edges.</param>
internal sealed class FinishPainter(bool slow)
{
    private const string Fragment = """
        #version 330
        in vec2 fragTexCoord;
        uniform sampler2D texture0;
        uniform vec2 pixel;
        uniform float grey;
        uniform float bloom;
        uniform vec4 tint;
        out vec4 result;

        void main()
        {
            vec3 color = texture(texture0, fragTexCoord).rgb;
            if (bloom > 0.0)
            {
                vec3 glow = vec3(0.0);
                for (int i = 0; i < 16; i++)
                {
                    float angle = float(i) * 2.39996, reach = 3.0 + float(i) * 1.6;
                    vec3 near = texture(texture0, fragTexCoord + vec2(cos(angle), sin(angle)) * reach * pixel).rgb;
                    glow += max(near - 0.72, 0.0);
                }
                color += glow * bloom * 0.16;
            }
            color = mix(color, vec3(dot(color, vec3(0.30, 0.59, 0.11))), grey);
            color = mix(color, color * tint.rgb, tint.a);
            result = vec4(color, 1.0);
        }
        """;

    private readonly Shader _shader = Raylib.LoadShaderFromMemory(null!, Fragment);
    private RenderTexture2D _picture;

    /// <summary>How large the picture is drawn for a screen of this size.</summary>
    public int Larger => slow ? 1 : 2;

    /// <summary>The picture has to be drawn aside first.</summary>
    public bool IsWanted(Camera camera) =>
        camera.Object.Get<PostProcessing>() is { EnabledInScene: true } look && (look.Find("grey") ?? look.Find("tint") ?? Bloom(look)) != null;

    /// <summary>Darkens the corners. That is a ring over the finished picture, which leaves its middle alone and costs little.</summary>
    public static void DrawVignette(Camera camera, IUiRenderer painter, int width, int height)
    {
        const int sides = 24;
        if (camera.Object.Get<PostProcessing>() is not { EnabledInScene: true } look || look.Find("vignette") is not { } vignette)
            return;
        EngineColor dark = vignette.Color == EngineColor.White ? Palette.Ink : vignette.Color;
        for (int i = 0; i < sides; i++)
        {
            Band(i, 0.9f, 0, 1.15f, 0.3f);
            Band(i, 1.15f, 0.3f, 1.45f, 1);
        }

        void Band(int side, float inner, float clear, float outer, float dense)
        {
            UiVertex a = At(side, inner, clear), b = At(side, outer, dense), c = At(side + 1, outer, dense), d = At(side + 1, inner, clear);
            painter.DrawTriangles(null, [a, b, c, a, c, d]);
        }

        UiVertex At(int side, float reach, float share)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
            return new UiVertex(new Vec2(width * (1 + cos * reach) / 2, height * (1 + sin * reach) / 2), dark.MultiplyAlpha(vignette.Amount * share));
        }
    }

    /// <summary>From now on everything is drawn into the picture.</summary>
    public void Begin(int width, int height)
    {
        (width, height) = (width * Larger, height * Larger);
        if (_picture.Texture.Width != width || _picture.Texture.Height != height)
        {
            if (_picture.Id != 0)
                Raylib.UnloadRenderTexture(_picture);
            _picture = Raylib.LoadRenderTexture(width, height);
            Raylib.SetTextureFilter(_picture.Texture, TextureFilter.Bilinear);
            Raylib.SetTextureWrap(_picture.Texture, TextureWrap.Clamp);
        }
        Raylib.BeginTextureMode(_picture);
    }

    /// <summary>Puts the finished picture on the screen.</summary>
    public void End(Camera camera, int width, int height)
    {
        Raylib.EndTextureMode();
        PostProcessing look = camera.Object.Get<PostProcessing>()!;
        PostProcessingEffect? tint = look.Find("tint");
        _shader.Set("pixel", new Vector2(1f / width, 1f / height), ShaderUniformDataType.Vec2);
        _shader.Set("grey", look.Find("grey")?.Amount ?? 0, ShaderUniformDataType.Float);
        _shader.Set("bloom", Bloom(look)?.Amount ?? 0, ShaderUniformDataType.Float);
        _shader.Set("tint", tint == null ? default : new Vector4(tint.Color.ToVector(), tint.Amount), ShaderUniformDataType.Vec4);
        Flat.Begin(width, height);
        Raylib.BeginShaderMode(_shader);
        Texture2D picture = _picture.Texture;
        Raylib.DrawTexturePro(picture, new Rectangle(0, 0, picture.Width, -picture.Height), new Rectangle(0, 0, width, height), default, 0, Color.White);
        Raylib.EndShaderMode();
        Flat.End();
    }

    private PostProcessingEffect? Bloom(PostProcessing look) => slow ? null : look.Find("bloom");
}
