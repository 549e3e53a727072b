namespace Frameward.Game.Battle.FrameSync;

/// <summary>The clocks of frame sync; the simulation itself never reads them.</summary>
public static class FrameSyncDefine
{
    /// <summary>Milliseconds since the program began.</summary>
    public static uint GetRealtimeSincStartup() => (uint)(long)(Clock.RealNow * 1000);

    /// <summary>At a steady pace each step then falls into the same frame of the battle, however long the loading took.</summary>
    public static void ResetClockRemainder() => Clock.DropRemainder();

    /// <summary>Milliseconds since 1970.</summary>
    public static long GetCurrentTimeUnix() => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
}
