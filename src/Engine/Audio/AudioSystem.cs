namespace Frameward.Engine;

/// <summary>What sounds do in a frame.</summary>
internal static class AudioSystem
{
    public static AudioRenderer Renderer { get; } = new();

    /// <summary>Hands the mixer to a device, which pulls from it on its own thread.</summary>
    public static void Start(IAudioDevice device) => device.Start(Renderer);

    /// <summary>Sounds follow their sources. Without a device their clocks advance here.</summary>
    public static void Advance()
    {
        Renderer.UpdateVoices();
        if (MainLoop.AudioDevice == null)
            Renderer.Skip(Clock.RealDeltaTime);
    }

    public static void Reset() => Renderer.Clear();
}
