namespace Frameward.Engine;

/// <summary>What sounds do in a frame.</summary>
internal static class SoundSteps
{
    /// <summary>Hands the mixer to a device, which pulls from it on its own thread.</summary>
    public static void Start(ISoundDevice device) { }

    /// <summary>The clocks of sounds advance and ends are reported.</summary>
    public static void Advance() { }

    public static void Reset() { }
}
