namespace Frameward.Presentation.Tests.Battle;

/// <summary>Replaces the game window in tests. It draws nothing, but updates the poses of all models. It can simulate one held key and a pressed mouse button.</summary>
public class FakeWindow : IWindow
{
    private Key _lastReportedKey;
    private Vec2? _lastReportedPress;

    public Key HeldKey { get; set; }

    /// <summary>The position of the mouse while its button is down, or null if it is not.</summary>
    public Vec2? MousePress { get; set; }

    /// <summary>The size of the window in pixels.</summary>
    public (int Width, int Height) Size { get; set; } = (1280, 720);

    public void ReadInput(InputQueue into)
    {
        if (Size != (Screen.Width, Screen.Height))
            into.AddResizeEvent(Size.Width, Size.Height);
        ReadMouse(into);
        if (HeldKey == _lastReportedKey)
            return;
        if (_lastReportedKey != Key.None)
            into.AddKeyUpEvent(_lastReportedKey);
        if (HeldKey != Key.None)
            into.AddKeyDownEvent(HeldKey);
        _lastReportedKey = HeldKey;
    }

    private void ReadMouse(InputQueue into)
    {
        if (MousePress is { } position && _lastReportedPress == null)
            into.AddPointerDownEvent(0, position);
        else if (MousePress is { } newPosition && newPosition != _lastReportedPress)
            into.AddPointerMoveEvent(0, newPosition);
        else if (MousePress == null && _lastReportedPress is { } lastPosition)
            into.AddPointerUpEvent(0, lastPosition);
        _lastReportedPress = MousePress;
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
