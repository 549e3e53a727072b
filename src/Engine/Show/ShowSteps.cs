namespace Frameward.Engine;

/// <summary>What happens in a frame only because somebody looks.</summary>
internal static class ShowSteps
{
    public static void Draw(IViewer viewer)
    {
        ComponentEvents.Raise(FrameEvent.Overlay);
        viewer.Draw();
    }

    public static void Reset() { }
}
