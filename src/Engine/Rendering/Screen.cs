namespace Frameward.Engine;

/// <summary>The picture that the player sees, in pixels. Without a window it has a size all the same.</summary>
[Scripted]
public static class Screen
{
    public static int Width { get; private set; }
    public static int Height { get; private set; }

    static Screen() => Reset();

    /// <summary>
    /// Copies the picture of this frame, or a part of it, y up. Call it at the end of a frame; without a viewer the copy is black.
    /// </summary>
    public static void Capture(Rect? part, Action<Bitmap> done)
    {
        Bitmap whole = MainLoop.Window?.CaptureFrame() ?? new Bitmap(Width, Height, new byte[Width * Height * 3]);
        done(part is { } p ? whole.Crop((int)p.X, whole.Height - (int)p.Top, (int)p.Width, (int)p.Height) : whole);
    }

    internal static void SetSize(int width, int height) => (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));

    internal static void Reset() => SetSize(1280, 720);
}
