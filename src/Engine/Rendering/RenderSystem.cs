namespace Frameward.Engine;

/// <summary>Draws the frame if there is a window.</summary>
internal static class RenderSystem
{
    /// <summary>Whether the frame is being drawn. Objects do not move during this time, so poses and layouts are only computed once.</summary>
    public static bool IsDrawing { get; private set; }

    public static void Draw(IWindow window)
    {
        IsDrawing = true;
        try
        {
            for (int i = 0; i < RenderRegistry.Effects.Count; i++)
                RenderRegistry.Effects[i].RecordTransform();
            DebugUi.Open();
            ComponentEvents.Raise(ComponentEvent.DebugUi);
            window.Draw();
        }
        finally
        {
            IsDrawing = false;
            DebugUi.Close();
            DebugDraw.Clear();
        }
    }

    public static void Reset()
    {
        RenderRegistry.Reset();
        DebugDraw.Clear();
        DebugUi.Close();
        Screen.Reset();
        NonDeterministicRandom.Reset();
        VideoPlayer.Reset();
    }
}
