namespace Frameward.Presentation.Tests.Battle;

/// <summary>Looks at everything as a window would, draws nothing, and holds down one key.</summary>
public class Watcher : IWindow
{
    private Key _held;

    /// <summary>Figures seen so far, one for each frame.</summary>
    public int Figures { get; private set; }

    public Key Holds { get; set; }

    /// <summary>Of the window.</summary>
    public (int Width, int Height) Size { get; set; } = (1280, 720);

    public void ReadInput(InputQueue into)
    {
        if (Size != (Screen.Width, Screen.Height))
            into.Resize(Size.Width, Size.Height);
        if (Holds == _held)
            return;
        if (_held != Key.None)
            into.KeyUp(_held);
        if (Holds != Key.None)
            into.KeyDown(Holds);
        _held = Holds;
    }

    public virtual void Draw()
    {
        foreach (var model in RenderList.Models)
            if (!model.GetJointMatrices().IsEmpty)
                Figures++;
    }

    public Bitmap CaptureFrame() => throw new NotSupportedException();
    public void Present() { }
    public float MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => text.Length * size / 2;
    public void Release(Asset asset) { }
    public void Close() { }
}
