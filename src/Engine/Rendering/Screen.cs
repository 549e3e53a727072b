namespace Frameward.Engine;

/// <summary>Provides the size of the screen in pixels and captures screenshots. In headless mode, the size is 1280 x 720.</summary>
[ScriptAccessible]
public static class Screen
{
    public static int Width { get; private set; }
    public static int Height { get; private set; }

    static Screen() => Reset();

    /// <summary>
    /// Captures an area of the current frame, or the whole frame if <paramref name="area"/> is null. The area is in pixels, with the origin at the bottom left.
    /// Must be called at the end of the frame. In headless mode, the image is black.
    /// </summary>
    public static void Capture(Rect? area, Action<Bitmap> onCaptured)
    {
        Bitmap frame = MainLoop.Window?.CaptureFrame() ?? new Bitmap(Width, Height, new byte[Width * Height * 3]);
        onCaptured(area is { } p ? frame.Crop((int)p.X, frame.Height - (int)p.Top, (int)p.Width, (int)p.Height) : frame);
    }

    internal static void SetSize(int width, int height) => (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));

    internal static void Reset() => SetSize(1280, 720);
}
