namespace Frameward.Engine;

/// <summary>What tweens, clip players and animators do in a frame.</summary>
internal static class MotionSteps
{
    /// <summary>Their clocks advance and ends are reported.</summary>
    public static void Advance() { }

    public static void Reset() { }
}
