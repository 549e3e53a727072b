/*
 * Draws the main view into an offscreen texture and copies it to the screen through a shader that
 * applies bloom, greyscale and tint. NeedsRenderTarget tells whether one of these effects is
 * present; Begin and End then enclose the scene rendering, and End relies on
 * PostProcessing.Current still being set. DrawVignette is independent of that path and draws
 * triangles through the UI renderer.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Applies the current post-processing effects to the view of the main camera.</summary>
/// <param name="isSoftwareRendered">Whether frames are rendered by the CPU. If so, bloom and supersampling are disabled.</param>
internal sealed class PostProcessor(bool isSoftwareRendered)
{
    /// <summary>
    /// Bloom takes 16 samples on a spiral reaching from 3 to 27 pixels and keeps the part of each
    /// channel above 0.72, so 0.9 contributes 0.18. Greyscale comes before tint, so a tinted grey
    /// image keeps its tint.
    /// </summary>
    private const string FragmentShaderSource = """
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

    /// <summary>
    /// Passing null for the vertex shader selects raylib's default one.
    /// </summary>
    private readonly Shader _shader = Raylib.LoadShaderFromMemory(null!, FragmentShaderSource);
    private RenderTexture2D _renderTarget;

    /// <summary>The scale of the render target relative to the screen.</summary>
    public int SupersamplingFactor => isSoftwareRendered ? 1 : 2;

    /// <summary>Returns whether the current effects need a separate render target.</summary>
    public bool NeedsRenderTarget() =>
        PostProcessing.Current is { } postProcessing
            && (postProcessing.Find("grey") ?? postProcessing.Find("tint") ?? GetBloomIfSupported(postProcessing)) != null;

    /// <summary>Darkens the corners of the screen with a transparent overlay, which needs no render target.</summary>
    public static void DrawVignette(IUiRenderer renderer, int width, int height)
    {
        const int segmentCount = 24;
        if (PostProcessing.Current is not { } postProcessing || postProcessing.Find("vignette") is not { } vignette)
            return;
        // Radius 1 touches the middle of the screen edges and the corners lie at about 1.41, so
        // the outer radius of 1.45 covers them. Strength rises slowly to 0.3 and then steeply to
        // 1.
        for (int i = 0; i < segmentCount; i++)
        {
            AddBand(i, 0.9f, 0, 1.15f, 0.3f);
            AddBand(i, 1.15f, 0.3f, 1.45f, 1);
        }

        void AddBand(int side, float innerRadius, float innerStrength, float outerRadius, float outerStrength)
        {
            UiVertex a = GetVertex(side, innerRadius, innerStrength), b = GetVertex(side, outerRadius, outerStrength),
                c = GetVertex(side + 1, outerRadius, outerStrength), d = GetVertex(side + 1, innerRadius, innerStrength);
            renderer.DrawTriangles(null, [a, b, c, a, c, d]);
        }

        UiVertex GetVertex(int side, float radius, float strength)
        {
            // Side 24 is a full turn and meets side 0, which closes the ring.
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / segmentCount);
            return new UiVertex(new Vec2(width * (1 + cos * radius) / 2, height * (1 + sin * radius) / 2), vignette.Color.MultiplyAlpha(vignette.Amount * strength));
        }
    }

    /// <summary>Redirects rendering to the render target.</summary>
    public void Begin(int width, int height)
    {
        (width, height) = (width * SupersamplingFactor, height * SupersamplingFactor);
        // The texture is kept between frames and replaced when the scaled size changes. Before the
        // first call its size and Id are 0, so it is created without unloading anything.
        if (_renderTarget.Texture.Width != width || _renderTarget.Texture.Height != height)
        {
            if (_renderTarget.Id != 0)
                Raylib.UnloadRenderTexture(_renderTarget);
            _renderTarget = Raylib.LoadRenderTexture(width, height);
            Raylib.SetTextureFilter(_renderTarget.Texture, TextureFilter.Bilinear);
            Raylib.SetTextureWrap(_renderTarget.Texture, TextureWrap.Clamp);
        }
        Raylib.BeginTextureMode(_renderTarget);
    }

    /// <summary>Draws the render target to the screen with greyscale, tint and bloom effects.</summary>
    public void End(int width, int height)
    {
        Raylib.EndTextureMode();
        PostProcessing postProcessing = PostProcessing.Current!;
        PostProcessingEffect? tint = postProcessing.Find("tint");
        // This is the size of a screen pixel, not of a supersampled one, so the bloom radius looks
        // the same at both factors.
        _shader.SetUniform("pixel", new Vector2(1f / width, 1f / height), ShaderUniformDataType.Vec2);
        _shader.SetUniform("grey", postProcessing.Find("grey")?.Amount ?? 0, ShaderUniformDataType.Float);
        _shader.SetUniform("bloom", GetBloomIfSupported(postProcessing)?.Amount ?? 0, ShaderUniformDataType.Float);
        // Without a tint the alpha is 0, which leaves the colour unchanged in the shader.
        _shader.SetUniform("tint", tint == null ? default : new Vector4(tint.Color.ToVector3(), tint.Amount), ShaderUniformDataType.Vec4);
        ScreenSpaceDrawing.Begin(width, height);
        Raylib.BeginShaderMode(_shader);
        Texture2D texture = _renderTarget.Texture;
        // The negative source height flips the image, because OpenGL render textures are stored
        // bottom up.
        Raylib.DrawTexturePro(texture, new Rectangle(0, 0, texture.Width, -texture.Height), new Rectangle(0, 0, width, height), default, 0, Color.White);
        Raylib.EndShaderMode();
        ScreenSpaceDrawing.End();
    }

    /// <summary>
    /// Returning null here keeps bloom from requesting a render target and sets its strength to 0
    /// in End.
    /// </summary>
    private PostProcessingEffect? GetBloomIfSupported(PostProcessing postProcessing) => isSoftwareRendered ? null : postProcessing.Find("bloom");
}
