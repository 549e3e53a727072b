namespace Frameward.Engine;

/// <summary>Plays sounds from the place of its object.</summary>
[Scripted]
public sealed class AudioSource : Component
{
    private Voice? _main;

    /// <summary>What <see cref="Play"/> plays.</summary>
    public Sound? Sound { get; set; }

    /// <summary>Null plays outside of all groups.</summary>
    public MixerGroup? Group { get; set; }

    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;
    public bool Loop { get; set; }
    public bool PlayOnStart { get; set; }

    /// <summary>0: equally loud everywhere; 1: placed in the world.</summary>
    public float Spatialization { get; set; }

    /// <summary>Up to this distance it has its full volume.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>From this distance on it is not heard.</summary>
    public float MaxDistance { get; set; } = 50;

    /// <summary><see cref="Sound"/> is sounding or paused. Sounds played once do not count.</summary>
    public bool IsPlaying => _main is { IsEnded: false };

    /// <summary>Plays its sound from the start.</summary>
    public void Play()
    {
        _main?.End();
        _main = Sound == null || !EnabledInScene ? null : AudioSystem.Renderer.Start(this, Sound, Loop);
    }

    /// <summary>Plays a sound over whatever plays.</summary>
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
        (Sound, Group, Volume, Pitch, Loop, PlayOnStart, Spatialization, MinDistance, MaxDistance) = (s.Sound, s.Group, s.Volume, s.Pitch,
            s.Loop, s.PlayOnStart, s.Spatialization, s.MinDistance, s.MaxDistance);
    }

    protected override void OnEnable()
    {
        if (PlayOnStart)
            Play();
    }

    protected override void OnDisable() => Stop();
}

/// <summary>The player's ears in the world. Those that were switched on last count.</summary>
[Scripted]
public sealed class AudioListener : Component
{
    private static readonly List<AudioListener> _all = [];

    internal static AudioListener? Current => _all.Count > 0 ? _all[^1] : null;

    protected override void OnEnable() => _all.Add(this);

    protected override void OnDisable() => _all.Remove(this);
}
