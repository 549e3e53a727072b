using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Helper for drawing primitives in the graphics library's immediate mode.</summary>
internal static class PrimitiveDrawing
{
    /// <summary>
    /// Starts drawing textured primitives. Sets the texture before the draw mode and again after it, because setting either one can reset the other.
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
