namespace Frameward.Engine;

/// <summary>What sounds do in a frame.</summary>
internal static class SoundSteps
{
    public static SoundMix Mix { get; } = new();

    /// <summary>Hands the mixer to a device, which pulls from it on its own thread.</summary>
    public static void Start(ISoundDevice device) => device.Start(Mix);

    /// <summary>Sounds follow their sources. Without a device their clocks advance here.</summary>
    public static void Advance()
    {
        Mix.Follow();
        if (Loop.SoundDevice == null)
            Mix.Skip(Clock.RealDelta);
    }

    public static void Reset() => Mix.Clear();
}
