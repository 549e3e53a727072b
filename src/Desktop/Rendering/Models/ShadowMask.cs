using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.Models;

/// <summary>
/// Shadows flattened along the sun onto a picture of the floor. No depth map is needed where the floor is flat.
/// </summary>
internal sealed class ShadowMask
{
    private const int Height = 512;

    private readonly RenderTexture2D _renderTarget;

    public Texture2D Texture => _renderTarget.Texture;

    /// <summary>Middle and half size on the floor, in drawing axes.</summary>
    public Vector4 Area { get; private set; }

    public ShadowMask(int width)
    {
        _renderTarget = Raylib.LoadRenderTexture(width, Height);
        Raylib.SetTextureFilter(Texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(Texture, TextureWrap.Clamp);
    }

    /// <summary>Clears the mask; until <see cref="End"/> the shader's shadows land in it.</summary>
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
