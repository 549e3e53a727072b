using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Helper for drawing primitives in the graphics library's immediate mode.</summary>
internal static class PrimitiveDrawing
{
    /// <summary>Starts drawing textured primitives.</summary>
    public static void Begin(DrawMode mode, uint texture)
    {
        Rlgl.SetTexture(texture); // can reset the draw mode
        Rlgl.Begin(mode); // can reset the texture
        Rlgl.SetTexture(texture);
    }

    /// <summary>Starts drawing primitives without a texture.</summary>
    public static void Begin(DrawMode mode) => Begin(mode, Rlgl.GetTextureIdDefault());
}
