namespace Frameward.Engine;

/// <summary>What happens in a frame only because somebody looks.</summary>
internal static class ShowSteps
{
    /// <summary>Nothing moves any more in this frame: what is computed now holds until its end.</summary>
    public static bool IsDrawing { get; private set; }

    public static void Draw(IViewer viewer)
    {
        IsDrawing = true;
        try
        {
            for (int i = 0; i < Shown.Effects.Count; i++)
                Shown.Effects[i].Remember();
            Overlay.Open();
            ComponentEvents.Raise(FrameEvent.Overlay);
            viewer.Draw();
        }
        finally
        {
            IsDrawing = false;
            Overlay.Close();
            Sketch.Clear();
        }
    }

    public static void Reset()
    {
        Shown.Reset();
        Sketch.Clear();
        Overlay.Close();
        Screen.Reset();
        Dice.Reset();
        Movie.Reset();
    }
}
