namespace Frameward.Game.Battle.FrameSync;

/// <summary>Clocks for frame sync. The simulation itself never reads them.</summary>
public static class FrameSyncDefine
{
    /// <summary>Returns the time since the start of the program in ms.</summary>
    public static uint GetRealtimeSincStartup() => (uint)(long)(Clock.RealNow * 1000);

    /// <summary>
    /// Discards the unused fraction of a millisecond from previous frames. At a constant frame rate, logic steps then always run in the same engine frames,
    /// regardless of the loading time.
    /// </summary>
    public static void ResetClockRemainder() => Clock.DropRemainder();

    /// <summary>Returns the Unix time in ms.</summary>
    public static long GetCurrentTimeUnix() => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
}
