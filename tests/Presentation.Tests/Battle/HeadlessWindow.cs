namespace Frameward.Presentation.Tests.Battle;

/// <summary>A window without output. It computes the poses of all models and can hold down one key.</summary>
public class HeadlessWindow : IWindow
{
    private Key _reportedKey;

    /// <summary>Total number of models in all frames.</summary>
    public int DrawnModelCount { get; private set; }

    public Key HeldKey { get; set; }

    /// <summary>Size of the window in pixels.</summary>
    public (int Width, int Height) Size { get; set; } = (1280, 720);

    public void ReadInput(InputQueue into)
    {
        if (Size != (Screen.Width, Screen.Height))
            into.Resize(Size.Width, Size.Height);
        if (HeldKey == _reportedKey)
            return;
        if (_reportedKey != Key.None)
            into.KeyUp(_reportedKey);
        if (HeldKey != Key.None)
            into.KeyDown(HeldKey);
        _reportedKey = HeldKey;
    }

    public virtual void Draw()
    {
        foreach (var model in RenderList.Models)
            if (!model.GetJointMatrices().IsEmpty)
                DrawnModelCount++;
    }

    public Bitmap CaptureFrame() => throw new NotSupportedException();
    public void Present() { }
    public float MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => text.Length * size / 2;
    public void Release(Asset asset) { }
    public void Close() { }
}
