using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Starts primitives in the immediate-mode batch of the graphics library.</summary>
internal static class Batch
{
    /// <summary>
    /// The library resets the texture when the draw mode changes, and the draw mode when the texture changes. Setting the texture twice keeps both.
    /// </summary>
    public static void Begin(DrawMode mode, uint texture)
    {
        Rlgl.SetTexture(texture);
        Rlgl.Begin(mode);
        Rlgl.SetTexture(texture);
    }

    /// <summary>Starts untextured primitives.</summary>
    public static void Begin(DrawMode mode) => Begin(mode, Rlgl.GetTextureIdDefault());
}
