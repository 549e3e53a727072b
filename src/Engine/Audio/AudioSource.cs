namespace Frameward.Engine;

/// <summary>Plays sounds at the position of its object.</summary>
[ScriptAccessible]
public sealed class AudioSource : Component
{
    private Voice? _voice;

    /// <summary>The sound played by <see cref="Play"/>.</summary>
    public Sound? Sound { get; set; }

    /// <summary>The mixer group of all sources that have no group of their own, such as those in scene files.</summary>
    public static MixerGroup? DefaultGroup { get; set; }

    /// <summary>The mixer group that the sounds belong to, or null for <see cref="DefaultGroup"/>.</summary>
    public MixerGroup? Group { get; set; }

    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;
    public bool Loop { get; set; }
    public bool PlayOnEnable { get; set; }

    /// <summary>How much the position affects volume and panning, from 0 (not at all) to 1 (fully).</summary>
    public float SpatialBlend { get; set; }

    /// <summary>The distance within which sounds play at full volume.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>The distance at which sounds become silent if <see cref="SpatialBlend"/> is 1.</summary>
    public float MaxDistance { get; set; } = 50;

    /// <summary>Whether <see cref="Sound"/> is playing. Also true while the sound is paused.</summary>
    public bool IsPlaying => _voice is { IsStoppingOrDone: false };

    /// <summary>Plays <see cref="Sound"/> from the start.</summary>
    public void Play()
    {
        _voice?.FadeOut();
        _voice = Sound == null || !EnabledInScene ? null : AudioSystem.Renderer.Start(this, Sound, Loop);
    }

    /// <summary>Plays a sound once without stopping other sounds.</summary>
    public void PlayOneShot(Sound sound)
    {
        if (EnabledInScene)
            AudioSystem.Renderer.Start(this, sound, loop: false);
    }

    public void Stop() => AudioSystem.Renderer.Stop(this);

    public void Pause() => AudioSystem.Renderer.Pause(this, true);

    public void Resume() => AudioSystem.Renderer.Pause(this, false);

    public override void CopyFrom(Component source)
    {
        var s = (AudioSource)source;
        (Sound, Group, Volume, Pitch, Loop, PlayOnEnable, SpatialBlend, MinDistance, MaxDistance) = (s.Sound, s.Group, s.Volume, s.Pitch,
            s.Loop, s.PlayOnEnable, s.SpatialBlend, s.MinDistance, s.MaxDistance);
    }

    protected override void OnEnable()
    {
        if (PlayOnEnable)
            Play();
    }

    protected override void OnDisable() => Stop();
}

/// <summary>The position and orientation from which the player hears sounds. If there are several listeners, the one enabled last is used.</summary>
[ScriptAccessible]
public sealed class AudioListener : Component
{
    private static readonly List<AudioListener> _listeners = [];

    internal static AudioListener? Current => _listeners.Count > 0 ? _listeners[^1] : null;

    protected override void OnEnable() => _listeners.Add(this);

    protected override void OnDisable() => _listeners.Remove(this);
}
