namespace Frameward.Engine;

/// <summary>A window: it draws the scene and feeds input. The game never asks it for anything.</summary>
public interface IWindow
{
    void ReadInput(InputQueue into);
    void Draw();

    /// <summary>The picture as it was drawn, before it is presented.</summary>
    Bitmap CaptureFrame();

    /// <summary>Puts the drawn picture on the screen: after the frame's captures, before the wait for the next frame.</summary>
    void Present();

    /// <summary>Length of a piece of one line, in the unit of its size.</summary>
    float MeasureText(ReadOnlySpan<char> text, float size, Typeface face);

    /// <summary>It was read and may soon be seen. What drawing it needs can be made before, a little in each frame.</summary>
    void Preload(Asset asset) { }

    void Release(Asset asset);
    void Close();
}
