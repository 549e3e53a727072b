namespace Frameward.Engine;

/// <summary>Provides the duration of the current frame and the time since startup.</summary>
/// <remarks>Frame times are rounded down to whole milliseconds. The remainder is added to the next frame.</remarks>
[ScriptAccessible]
public static class Clock
{
    private const long TicksPerMs = TimeSpan.TicksPerMillisecond;
    private const long MaxFrameTicks = 333 * TicksPerMs;

    private static float _scale = 1;
    private static long _realRemainderTicks, _scaledRemainderTicks, _realTimeTicks, _previousRealTimeTicks;

    /// <summary>The scaled duration of this frame in seconds.</summary>
    public static float DeltaTime { get; private set; }

    /// <summary>The real duration of this frame in seconds.</summary>
    public static float RealDeltaTime { get; private set; }

    /// <summary>The scaled duration of this frame in ms.</summary>
    public static int DeltaMs { get; private set; }

    /// <summary>The real duration of this frame in ms.</summary>
    public static int RealDeltaMs { get; private set; }

    /// <summary>
    /// The speed of the game relative to real time: 0 is paused, 1 is normal speed, and the maximum is 100. Changes take effect in the next frame.
    /// </summary>
    public static float TimeScale
    {
        get => _scale;
        set => _scale = value >= 0 ? Math.Min(value, 100) : 0;
    }

    /// <summary>The scaled time since startup in seconds.</summary>
    public static float Now => NowMs / 1000f;

    /// <summary>The scaled time since startup in ms.</summary>
    public static long NowMs { get; private set; }

    /// <summary>The real time since startup in seconds. With a fixed time step, it advances by the same amount in every frame.</summary>
    public static double RealTime => _realTimeTicks / (double)TimeSpan.TicksPerSecond;

    /// <summary>The real time since startup in ms.</summary>
    public static long RealTimeMs => _realTimeTicks / TicksPerMs;

    /// <summary>The value of <see cref="RealTime"/> in the previous frame. The input events of this frame happened after this time.</summary>
    internal static double PreviousFrameRealTime => _previousRealTimeTicks / (double)TimeSpan.TicksPerSecond;

    /// <summary>The number of the current frame, starting at 1, or 0 before the first frame.</summary>
    public static long FrameNumber { get; private set; }

    /// <summary>Discards the fraction of a millisecond left over from earlier frames, to make the next frames reproducible.</summary>
    public static void DiscardFractionalMs() => _realRemainderTicks = _scaledRemainderTicks = 0;

    internal static void Advance(double realSeconds)
    {
        realSeconds = realSeconds > 0 ? realSeconds : 0;
        FrameNumber++;
        long ticks = (long)Math.Round(realSeconds * TimeSpan.TicksPerSecond);
        _previousRealTimeTicks = _realTimeTicks;
        _realTimeTicks += ticks;
        ticks = Math.Min(ticks, MaxFrameTicks);
        RealDeltaMs = ConvertTicksToMs(ref _realRemainderTicks, ticks);
        DeltaMs = ConvertTicksToMs(ref _scaledRemainderTicks, _scale == 1 ? ticks : (long)Math.Round(ticks * (double)_scale));
        RealDeltaTime = MsToSeconds(RealDeltaMs);
        DeltaTime = MsToSeconds(DeltaMs);
        NowMs += DeltaMs;
    }

    private static int ConvertTicksToMs(ref long remainder, long ticks)
    {
        remainder += ticks;
        long ms = remainder / TicksPerMs;
        remainder -= ms * TicksPerMs;
        return (int)ms;
    }

    /// <summary>Converts ms to seconds. Converting the result back with <c>(int)(seconds * 1000)</c> always gives the original value.</summary>
    public static float MsToSeconds(int ms)
    {
        float seconds = ms / 1000f;
        while ((int)(seconds * 1000f) < ms)
            seconds = MathF.BitIncrement(seconds);
        return seconds;
    }

    internal static void Reset()
    {
        _scale = 1;
        _realRemainderTicks = _scaledRemainderTicks = _realTimeTicks = _previousRealTimeTicks = NowMs = FrameNumber = 0;
        DeltaMs = RealDeltaMs = 0;
        DeltaTime = RealDeltaTime = 0;
    }
}
