/*
 * Skips video playback: Play warns once for all players until Reset, then a coroutine emits Ended
 * after one frame so that waiting code continues.
 */
namespace Frameward.Engine;

/// <summary>Videos are not supported. <see cref="Play"/> raises <see cref="Ended"/> in the next frame, so that callers do not wait forever.</summary>
[ScriptAccessible]
public sealed class VideoPlayer : Component
{
    private static bool _isWarningLogged;

    public string Location { get; set; } = "";
    public bool Loop { get; set; }
    public float Volume { get; set; } = 1;
    public Signal Ended { get; } = new();

    public void Play()
    {
        if (!_isWarningLogged)
            Log.Warn($"Videos are not supported. \"{Location}\" is skipped.");
        _isWarningLogged = true;
        // Cancels an emission that is still pending, so two calls of Play in one frame raise Ended
        // once, not twice.
        Stop();
        StartCoroutine(RaiseEndedNextFrame());
    }

    public void Stop() => StopCoroutines();

    public override void CopyFrom(Component source)
    {
        var other = (VideoPlayer)source;
        (Location, Loop, Volume) = (other.Location, other.Loop, other.Volume);
    }

    internal static void Reset() => _isWarningLogged = false;

    private IEnumerator<Wait> RaiseEndedNextFrame()
    {
        yield return Wait.NextFrame;
        Ended.Emit();
    }
}
