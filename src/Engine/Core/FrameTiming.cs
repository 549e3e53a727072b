namespace Frameward.Engine;

/// <summary>How fast frames follow each other and how much time each one counts.</summary>
public readonly struct FrameTiming
{
    /// <summary>Frames a second; 0 runs as fast as it goes.</summary>
    public int FramesPerSecond { get; }

    /// <summary>Each frame counts the same time, whatever it took.</summary>
    public bool IsFixedStep { get; }

    /// <summary>The run ends after this many frames; 0 never ends it.</summary>
    public int MaxFrames { get; }

    private FrameTiming(int rate, bool steady, int frames)
    {
        FramesPerSecond = rate;
        IsFixedStep = steady;
        MaxFrames = frames;
    }

    /// <summary>Frames count the time they really took: <paramref name="rate"/> of them a second, or as many as possible at 0.</summary>
    public static FrameTiming RealTime(int rate, int frames = 0) => new(Math.Max(rate, 0), false, frames);

    /// <summary>Frames run as fast as they go and count 1 / <paramref name="rate"/> seconds each: tests and screenshots.</summary>
    public static FrameTiming FixedStep(int rate, int frames = 0) => new(Math.Max(rate, 1), true, frames);
}
