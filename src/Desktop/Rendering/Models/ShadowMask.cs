using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.Models;

/// <summary>Projects shadows along the sun direction onto a texture of the floor. The floor is flat, so no depth map is needed.</summary>
internal sealed class ShadowMask
{
    private const int Height = 512;

    private readonly RenderTexture2D _renderTarget;

    public Texture2D Texture => _renderTarget.Texture;

    /// <summary>Centre and half size of the covered floor area, in render space.</summary>
    public Vector4 Area { get; private set; }

    public ShadowMask(int width)
    {
        _renderTarget = Raylib.LoadRenderTexture(width, Height);
        Raylib.SetTextureFilter(Texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(Texture, TextureWrap.Clamp);
    }

    /// <summary>Clears the mask and renders shadows into it until <see cref="End"/> is called.</summary>
    public void Begin(ToonShader shader, Vector4 area, Vector2 slant)
    {
        Area = area;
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
