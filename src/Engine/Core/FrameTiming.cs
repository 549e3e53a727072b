namespace Frameward.Engine;

/// <summary>Defines the frame rate and how far each frame advances the clock.</summary>
public readonly struct FrameTiming
{
    /// <summary>The number of frames per second, or 0 for no limit.</summary>
    public int FramesPerSecond { get; }

    /// <summary>Whether each frame advances the clock by the same time, regardless of its real duration.</summary>
    public bool IsFixedStep { get; }

    /// <summary>The number of frames after which the program ends, or 0 for no limit.</summary>
    public int MaxFrames { get; }

    private FrameTiming(int rate, bool steady, int frames)
    {
        FramesPerSecond = rate;
        IsFixedStep = steady;
        MaxFrames = frames;
    }

    /// <summary>Returns settings for running in real time with at most <paramref name="rate"/> frames per second. 0 means no limit.</summary>
    public static FrameTiming RealTime(int rate, int frames = 0) => new(Math.Max(rate, 0), false, frames);

    /// <summary>
    /// Returns settings for tests and screenshots. Frames run as fast as possible,
    /// and each advances the clock by 1 / <paramref name="rate"/> seconds.
    /// </summary>
    public static FrameTiming FixedStep(int rate, int frames = 0) => new(Math.Max(rate, 1), true, frames);
}
