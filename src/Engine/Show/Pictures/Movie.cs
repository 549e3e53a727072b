namespace Frameward.Engine;

/// <summary>A film. There is no decoder: playing tells so once and ends in the next frame, so that whoever waits for it goes on.</summary>
[Scripted]
public sealed class Movie : Component
{
    private static bool _told;

    public string Location { get; set; } = "";
    public bool Loop { get; set; }
    public float Volume { get; set; } = 1;
    public Signal Ended { get; } = new();

    public void Play()
    {
        if (!_told)
            Log.Warn($"Films cannot be shown: \"{Location}\" is skipped.");
        _told = true;
        Stop();
        Start(EndSoon());
    }

    public void Stop() => StopTasks();

    public override void CopyFrom(Component source)
    {
        var other = (Movie)source;
        (Location, Loop, Volume) = (other.Location, other.Loop, other.Volume);
    }

    internal static void Reset() => _told = false;

    private IEnumerator<Wait> EndSoon()
    {
        yield return Wait.Frame;
        Ended.Fire();
    }
}
