using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Figures;

/// <summary>
/// Shadows flattened along the sun onto a picture of the floor. No depth map is needed where the floor is flat.
/// </summary>
internal sealed class ShadowMask
{
    private const int Height = 512;

    private readonly RenderTexture2D _picture;

    public Texture2D Texture => _picture.Texture;

    /// <summary>Middle and half size on the floor, in drawing axes.</summary>
    public Vector4 Area { get; private set; }

    public ShadowMask(int width)
    {
        _picture = Raylib.LoadRenderTexture(width, Height);
        Raylib.SetTextureFilter(Texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(Texture, TextureWrap.Clamp);
    }

    /// <summary>Clears the mask; until <see cref="End"/> the shader's shadows land in it.</summary>
    public void Begin(ToonShader toon, Vector4 area, Vector2 slant)
    {
        Area = area;
        Raylib.BeginTextureMode(_picture);
        Raylib.ClearBackground(Color.Black);
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        toon.BeginShadows(area, slant);
    }

    public static void End(ToonShader toon)
    {
        toon.EndShadows();
        Rlgl.EnableBackfaceCulling();
        Raylib.EndTextureMode();
    }
}
