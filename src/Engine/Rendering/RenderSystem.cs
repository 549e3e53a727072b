namespace Frameward.Engine;

/// <summary>What happens in a frame only because somebody looks.</summary>
internal static class RenderSystem
{
    /// <summary>Nothing moves any more in this frame: what is computed now holds until its end.</summary>
    public static bool IsDrawing { get; private set; }

    public static void Draw(IWindow viewer)
    {
        IsDrawing = true;
        try
        {
            for (int i = 0; i < RenderList.Effects.Count; i++)
                RenderList.Effects[i].RecordPosition();
            DebugUi.Open();
            ComponentEvents.Raise(ComponentEvent.DebugUi);
            viewer.Draw();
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
        RenderList.Reset();
        DebugDraw.Clear();
        DebugUi.Close();
        Screen.Reset();
        RandomSource.Reset();
        VideoPlayer.Reset();
    }
}
