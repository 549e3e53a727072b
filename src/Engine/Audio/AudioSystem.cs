namespace Frameward.Engine;

/// <summary>Updates audio playback once per frame.</summary>
internal static class AudioSystem
{
    public static AudioRenderer Renderer { get; } = new();

    /// <summary>Starts an audio device, which requests samples on its own thread.</summary>
    public static void Start(IAudioDevice device) => device.Start(Renderer);

    /// <summary>Updates each voice from its audio source. If there is no audio device, also advances the playback positions.</summary>
    public static void Advance()
    {
        Renderer.UpdateVoices();
        if (MainLoop.AudioDevice == null)
            Renderer.Advance(Clock.RealDeltaTime);
    }

    public static void Reset()
    {
        Renderer.Clear();
        AudioSource.DefaultGroup = null;
    }
}
