namespace Frameward.App;

/// <summary>Writes the last frame of a run as a picture.</summary>
public sealed class LastFrame : Component
{
    /// <summary>Keeps the frame of this number as a PNG file.</summary>
    public void Keep(string file, int frame) => Start(Take(file, frame));

    static IEnumerator<Wait> Take(string file, int frame)
    {
        yield return Wait.Until(() => Clock.Frame >= frame);
        yield return Wait.EndOfFrame;
        Screen.Capture(null, pixels =>
        {
            if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
            File.WriteAllBytes(file, pixels.ToPng());
        });
    }
}
