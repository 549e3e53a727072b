using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.Models;

/// <summary>A texture that contains the shadows on the floor. Models are projected onto the floor along the direction of the backlight.</summary>
internal sealed class ShadowMask
{
    private const int Height = 512;

    private readonly RenderTexture2D _renderTarget;

    public Texture2D Texture => _renderTarget.Texture;

    /// <summary>The floor area that the mask covers, in render space: centre (x, z) and half extents (x, z).</summary>
    public Vector4 CoveredArea { get; private set; }

    public ShadowMask(int width)
    {
        _renderTarget = Raylib.LoadRenderTexture(width, Height);
        Raylib.SetTextureFilter(Texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(Texture, TextureWrap.Clamp);
    }

    /// <summary>Clears the texture and redirects shadow rendering to it. <see cref="End"/> must be called afterwards.</summary>
    public void Begin(ToonShader shader, Vector4 area, Vector2 slant)
    {
        CoveredArea = area;
        Raylib.BeginTextureMode(_renderTarget);
        Raylib.ClearBackground(Color.Black);
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        shader.BeginShadows(area, slant);
    }

    public static void End(ToonShader shader)
    {
        shader.EndShadows();
        Rlgl.EnableBackfaceCulling();
        Raylib.EndTextureMode();
    }
}
