namespace Frameward.Engine;

/// <summary>A window that draws the scene and provides input. Game logic does not depend on it.</summary>
public interface IWindow
{
    void ReadInput(InputQueue into);
    void Draw();

    /// <summary>Returns the drawn frame before it is presented.</summary>
    Bitmap CaptureFrame();

    /// <summary>Shows the drawn frame on the screen. Called after the frame has been captured and before the wait for the next frame.</summary>
    void Present();

    /// <summary>Returns the width of a text on one line, in the same unit as <paramref name="size"/>.</summary>
    float MeasureText(ReadOnlySpan<char> text, float size, Typeface face);

    /// <summary>Called when an asset was loaded and may be drawn soon. The window can prepare its resources in advance, a few in each frame.</summary>
    void Preload(Asset asset) { }

    void Release(Asset asset);
    void Close();
}
