namespace Frameward.Game.Shell.Common;

/// <summary>Pictures of the screen as JPEG files, taken when the current frame is drawn. Places count in pixels from the lower left corner.</summary>
public sealed class ScreenTool
{
    private ScreenTool() { }

    public static ScreenTool GetInstance { get; } = new();

    public void ScreenShotTex(Action<byte[]>? callback) => ApplicationHost.Instance?.StartCoroutine(Capture(null, callback));

    /// <summary>What lies outside the screen is left out.</summary>
    public void ScreenCaptureRect(Rect rect, Action<byte[]>? callback) =>
        ApplicationHost.Instance?.StartCoroutine(Capture(new Rect((int)rect.X, (int)rect.Y, (int)rect.Width, (int)rect.Height), callback));

    /// <summary>Left, bottom, width and height of what an element of the interface covers.</summary>
    public int[] GetRectScreenSize(LayoutBox rectTrans)
    {
        Camera camera = UIRoot.Instance?.m_UICamera ?? throw new InvalidOperationException("The interface has no root.");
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
