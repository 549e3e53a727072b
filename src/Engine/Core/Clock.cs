namespace Frameward.Engine;

/// <summary>The time of the current frame.</summary>
/// <remarks>
/// Frames count whole milliseconds, and the remainder carries over to the next one: at 60 frames a second they
/// count 16, 17, 17 and so on. Whoever cuts a frame's seconds down to milliseconds therefore loses no time.
/// </remarks>
[Scripted]
public static class Clock
{
    private const long TicksPerMs = TimeSpan.TicksPerMillisecond;
    private const long MaxFrameTicks = 333 * TicksPerMs;

    private static float _scale = 1;
    private static long _realTicks, _scaledTicks, _realNowTicks, _previousRealNowTicks;

    /// <summary>Seconds of this frame, scaled.</summary>
    public static float DeltaTime { get; private set; }

    /// <summary>Seconds of this frame, not scaled.</summary>
    public static float RealDeltaTime { get; private set; }

    /// <summary>Milliseconds of this frame, scaled.</summary>
    public static int DeltaMs { get; private set; }

    /// <summary>Milliseconds of this frame, not scaled.</summary>
    public static int RealDeltaMs { get; private set; }

    /// <summary>Speed of the scaled time, 0 to 100, from the next frame on. 0 stops scaled waits, tweens and animations.</summary>
    public static float TimeScale
    {
        get => _scale;
        set => _scale = value >= 0 ? Math.Min(value, 100) : 0;
    }

    /// <summary>Scaled seconds since the start.</summary>
    public static float Now => NowMs / 1000f;

    /// <summary>Scaled milliseconds since the start.</summary>
    public static long NowMs { get; private set; }

    /// <summary>True seconds since the start. With a steady pace this counts frames.</summary>
    public static double RealNow => _realNowTicks / (double)TimeSpan.TicksPerSecond;

    /// <summary>True milliseconds since the start.</summary>
    public static long RealNowMs => _realNowTicks / TicksPerMs;

    /// <summary><see cref="RealNow"/> of the frame before. Input that is read in this frame may be as old as that.</summary>
    internal static double PreviousRealNow => _previousRealNowTicks / (double)TimeSpan.TicksPerSecond;

    /// <summary>Number of the current frame, from 1 up; 0 before the first.</summary>
    public static long FrameNumber { get; private set; }

    /// <summary>Forgets the fraction of a millisecond that earlier frames left, so that what follows does not depend on how many there were.</summary>
    public static void DropRemainder() => _realTicks = _scaledTicks = 0;

    internal static void Advance(double realSeconds)
    {
        realSeconds = realSeconds > 0 ? realSeconds : 0;
        FrameNumber++;
        long ticks = (long)Math.Round(realSeconds * TimeSpan.TicksPerSecond);
        _previousRealNowTicks = _realNowTicks;
        _realNowTicks += ticks;
        ticks = Math.Min(ticks, MaxFrameTicks);
        RealDeltaMs = TakeWholeMs(ref _realTicks, ticks);
        DeltaMs = TakeWholeMs(ref _scaledTicks, _scale == 1 ? ticks : (long)Math.Round(ticks * (double)_scale));
        RealDeltaTime = Seconds(RealDeltaMs);
        DeltaTime = Seconds(DeltaMs);
        NowMs += DeltaMs;
    }

    private static int TakeWholeMs(ref long carried, long ticks)
    {
        carried += ticks;
        long ms = carried / TicksPerMs;
        carried -= ms * TicksPerMs;
        return (int)ms;
    }

    /// <summary>Milliseconds as seconds that give exactly these milliseconds again when multiplied by 1000 and cut off.</summary>
    public static float Seconds(int ms)
    {
        float seconds = ms / 1000f;
        while ((int)(seconds * 1000f) < ms)
            seconds = MathF.BitIncrement(seconds);
        return seconds;
    }

    internal static void Reset()
    {
        _scale = 1;
        _realTicks = _scaledTicks = _realNowTicks = _previousRealNowTicks = NowMs = FrameNumber = 0;
        DeltaMs = RealDeltaMs = 0;
        DeltaTime = RealDeltaTime = 0;
    }
}
