/*
 * A coroutine waits through each frame until the program is quitting, then requests a capture
 * whose callback encodes the pixels and writes them.
 */
namespace Frameward.App;

/// <summary>Saves the last frame as a PNG file when the program exits.</summary>
public sealed class FinalFrameCapture : Component
{
    public void SaveOnQuit(string file) => StartCoroutine(CaptureOnQuit(file));

    private static IEnumerator<Wait> CaptureOnQuit(string file)
    {
        // The test follows the wait, so at least one frame has ended before the capture.
        do
            yield return Wait.EndOfFrame;
        while (!Application.IsQuitting);
        Screen.Capture(null, pixels => SavePng(file, pixels));
    }

    private static void SavePng(string file, Bitmap pixels)
    {
        try
        {
            // A bare name such as "a.png" gives an empty folder, which CreateDirectory would
            // reject.
            if (Path.GetDirectoryName(file) is { Length: > 0 } folder)
                Directory.CreateDirectory(folder);
            File.WriteAllBytes(file, pixels.ToPng());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Error($"Cannot save the last frame to \"{file}\": {e.Message}");
            Application.Quit(CommandLineOptions.UsageErrorExitCode);
        }
    }
}
