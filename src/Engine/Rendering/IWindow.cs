namespace Frameward.Engine;

/// <summary>A window that draws the scene and provides input. Game logic does not depend on it.</summary>
public interface IWindow
{
    void ReadInput(InputQueue into);
    void Draw();

    /// <summary>Returns an image of the rendered frame. Must be called before <see cref="Present"/>.</summary>
    Bitmap CaptureFrame();

    /// <summary>Presents the rendered frame on the screen.</summary>
    void Present();

    /// <summary>Returns the width of a line of text, in the same unit as <paramref name="size"/>.</summary>
    float MeasureText(ReadOnlySpan<char> text, float size, Typeface face);

    /// <summary>Called when an asset has been loaded, so that the window can create textures and meshes in advance.</summary>
    void SchedulePreload(Asset asset) { }

    void Release(Asset asset);
    void Close();
}
