using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Begins corners for the library's collected drawing.</summary>
internal static class Batch
{
    /// <summary>
    /// Another kind of shape forgets the texture, and another texture forgets the kind. Only this order leaves both as they were asked for.
    /// </summary>
    public static void Begin(DrawMode mode, uint texture)
    {
        Rlgl.SetTexture(texture);
        Rlgl.Begin(mode);
        Rlgl.SetTexture(texture);
    }

    /// <summary>Begins shapes in plain colours.</summary>
    public static void Begin(DrawMode mode) => Begin(mode, Rlgl.GetTextureIdDefault());
}
