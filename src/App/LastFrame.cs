/*
 * Keep starts a coroutine that runs until quitting begins, then hands the captured pixels to
 * Write, which encodes and stores them.
 */
namespace Frameward.App;

/// <summary>Writes the last frame of a run as a picture.</summary>
public sealed class LastFrame : Component
{
    /// <summary>Keeps it as a PNG file.</summary>
    public void Keep(string file) => StartCoroutine(Take(file));

    private static IEnumerator<Wait> Take(string file)
    {
        // Even if quitting has already begun, one end of frame passes before the capture.
        do
            yield return Wait.EndOfFrame;
        while (!Application.IsQuitting);
        Screen.Capture(null, pixels => Write(file, pixels));
    }

    private static void Write(string file, Bitmap pixels)
    {
        try
        {
            // Skips folder creation for a bare file name, because CreateDirectory throws on an
            // empty path.
            if (Path.GetDirectoryName(file) is { Length: > 0 } folder)
                Directory.CreateDirectory(folder);
            File.WriteAllBytes(file, pixels.ToPng());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Error($"The last frame cannot be written to \"{file}\": {e.Message}");
            Application.Quit(Switches.Unknown);
        }
    }
}
