namespace Frameward.Game.Battle.FrameSync;

/// <summary>Clocks for frame sync. The simulation itself never reads them.</summary>
public static class FrameSyncDefine
{
    /// <summary>Returns the time since the start of the program in ms. The value only changes once per frame.</summary>
    public static uint GetRealtimeSincStartup() => (uint)(long)(Clock.RealTime * 1000);

    /// <summary>
    /// Discards the fraction of a millisecond carried over from earlier frames. Call this after loading, so that the loading time does not affect the timing of
    /// the logic steps.
    /// </summary>
    public static void DiscardFractionalMs() => Clock.DiscardFractionalMs();

    /// <summary>Returns the Unix time in ms.</summary>
    public static long GetCurrentTimeUnix() => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
}
