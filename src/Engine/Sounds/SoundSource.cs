namespace Frameward.Engine;

/// <summary>Plays sounds from the place of its object.</summary>
[Scripted]
public sealed class SoundSource : Component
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
    public float Space { get; set; }

    /// <summary>Up to this distance it has its full volume.</summary>
    public float Near { get; set; } = 1;

    /// <summary>From this distance on it is not heard.</summary>
    public float Far { get; set; } = 50;

    /// <summary><see cref="Sound"/> is sounding or paused. Sounds played once do not count.</summary>
    public bool Playing => _main is { Ended: false };

    /// <summary>Plays its sound from the start.</summary>
    public void Play()
    {
        _main?.End();
        _main = Sound == null || !Running ? null : SoundSteps.Mix.Start(this, Sound, Loop);
    }

    /// <summary>Plays a sound over whatever plays.</summary>
    public void PlayOnce(Sound sound)
    {
        if (Running)
            SoundSteps.Mix.Start(this, sound, loop: false);
    }

    public void Stop() => SoundSteps.Mix.Stop(this);

    public void Pause() => SoundSteps.Mix.Pause(this, true);

    public void Resume() => SoundSteps.Mix.Pause(this, false);

    public override void CopyFrom(Component source)
    {
        var s = (SoundSource)source;
        (Sound, Group, Volume, Pitch, Loop, PlayOnStart, Space, Near, Far) = (s.Sound, s.Group, s.Volume, s.Pitch,
            s.Loop, s.PlayOnStart, s.Space, s.Near, s.Far);
    }

    protected override void WhenEnabled()
    {
        if (PlayOnStart)
            Play();
    }

    protected override void WhenDisabled() => Stop();
}

/// <summary>The player's ears in the world. Those that were switched on last count.</summary>
[Scripted]
public sealed class Ears : Component
{
    private static readonly List<Ears> _all = [];

    internal static Ears? Current => _all.Count > 0 ? _all[^1] : null;

    protected override void WhenEnabled() => _all.Add(this);

    protected override void WhenDisabled() => _all.Remove(this);
}
