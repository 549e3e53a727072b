using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.UserInterface;

/// <summary>Prepares the graphics library for 2D drawing. Coordinates are in pixels, with y pointing down.</summary>
internal static class ScreenSpaceDrawing
{
    public static void Begin(int width, int height)
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetMatrixProjection(Matrix4x4.Transpose(Matrix4x4.CreateOrthographicOffCenter(0, width, height, 0, -1, 1)));
        Rlgl.SetMatrixModelView(Matrix4x4.Identity);
        Rlgl.DisableDepthTest();
    }

    public static void End() => Rlgl.DrawRenderBatchActive();
}
