namespace Frameward.Game.Shell.Common;

/// <summary>Captures a region of the screen as a JPEG at the end of the current frame. The region is in pixels from the lower-left corner.</summary>
public sealed class ScreenTool
{
    private ScreenTool() { }

    public static ScreenTool GetInstance { get; } = new();

    public void ScreenShotTex(Action<byte[]>? callback) => ApplicationHost.Instance?.StartCoroutine(Capture(null, callback));

    /// <summary>Captures a part of the screen. The area is clipped to the screen.</summary>
    public void ScreenCaptureRect(Rect rect, Action<byte[]>? callback) =>
        ApplicationHost.Instance?.StartCoroutine(Capture(new Rect((int)rect.X, (int)rect.Y, (int)rect.Width, (int)rect.Height), callback));

    /// <summary>Returns the screen area of a UI element in pixels as { left, bottom, width, height }.</summary>
    public int[] GetRectScreenSize(LayoutBox rectTrans)
    {
        Camera camera = UIRoot.Instance?.m_UICamera ?? throw new InvalidOperationException("The UI has no UIRoot component.");
        Span<Vec3> corners = stackalloc Vec3[4];
        rectTrans.GetWorldCorners(corners);
        Vec3 bottomLeft = camera.WorldToScreen(corners[0]), topLeft = camera.WorldToScreen(corners[1]), bottomRight = camera.WorldToScreen(corners[3]);
        return [Round(bottomLeft.X), Round(bottomLeft.Y), Round(Math.Abs(bottomRight.X - bottomLeft.X)), Round(Math.Abs(topLeft.Y - bottomLeft.Y))];

        static int Round(float pixels) => (int)Math.Round(pixels);
    }

    private static IEnumerator<Wait> Capture(Rect? part, Action<byte[]>? callback)
    {
        yield return Wait.EndOfFrame;
        if (callback != null)
            Screen.Capture(part, pixels => callback(pixels.ToJpeg()));
    }
}
