namespace Frameward.Presentation.Tests.Battle;

/// <summary>Replaces the game window in tests. It draws nothing, but updates the poses of all models. It can simulate one held key.</summary>
public class FakeWindow : IWindow
{
    private Key _lastReportedKey;

    public Key HeldKey { get; set; }

    /// <summary>The size of the window in pixels.</summary>
    public (int Width, int Height) Size { get; set; } = (1280, 720);

    public void ReadInput(InputQueue into)
    {
        if (Size != (Screen.Width, Screen.Height))
            into.AddResizeEvent(Size.Width, Size.Height);
        if (HeldKey == _lastReportedKey)
            return;
        if (_lastReportedKey != Key.None)
            into.AddKeyUpEvent(_lastReportedKey);
        if (HeldKey != Key.None)
            into.AddKeyDownEvent(HeldKey);
        _lastReportedKey = HeldKey;
    }

    public virtual void Draw()
    {
        foreach (var model in RenderRegistry.Models)
            model.UpdateJointMatrices();
    }

    public Bitmap CaptureFrame() => throw new NotSupportedException();
    public void Present() { }
    public float MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => text.Length * size / 2;
    public void Release(Asset asset) { }
    public void Close() { }
}
