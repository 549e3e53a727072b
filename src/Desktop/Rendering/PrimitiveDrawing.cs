using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Helper for drawing primitives in the graphics library's immediate mode.</summary>
internal static class PrimitiveDrawing
{
    /// <summary>
    /// Starts drawing textured primitives. Changing the texture can reset the draw mode, so the texture is set first. Changing the draw mode can then reset the
    /// texture, so it is set again.
    /// </summary>
    public static void Begin(DrawMode mode, uint texture)
    {
        Rlgl.SetTexture(texture);
        Rlgl.Begin(mode);
        Rlgl.SetTexture(texture);
    }

    /// <summary>Starts drawing primitives without a texture.</summary>
    public static void Begin(DrawMode mode) => Begin(mode, Rlgl.GetTextureIdDefault());
}
