namespace Frameward.Engine;

/// <summary>Defines the frame rate and how far each frame advances the clock.</summary>
public readonly struct FrameTiming
{
    /// <summary>
    /// The maximum frame rate, or 0 for no limit. With a fixed time step, the frame rate is not limited, and this value only determines the length of the step.
    /// </summary>
    public int TargetFrameRate { get; }

    /// <summary>Whether each frame advances the clock by a fixed amount, regardless of its real duration.</summary>
    public bool IsFixedStep { get; }

    /// <summary>The number of frames after which the program ends, or 0 for no limit.</summary>
    public int MaxFrames { get; }

    private FrameTiming(int framesPerSecond, bool isFixedStep, int maxFrames)
    {
        TargetFrameRate = framesPerSecond;
        IsFixedStep = isFixedStep;
        MaxFrames = maxFrames;
    }

    /// <summary>Returns settings for running in real time with at most <paramref name="framesPerSecond"/> frames per second. 0 means no limit.</summary>
    public static FrameTiming RealTime(int framesPerSecond, int maxFrames = 0) => new(Math.Max(framesPerSecond, 0), false, maxFrames);

    /// <summary>
    /// Returns settings for tests and screenshots. Frames run as fast as possible, and each advances the clock by 1 / <paramref name="framesPerSecond"/>
    /// seconds.
    /// </summary>
    public static FrameTiming FixedStep(int framesPerSecond, int maxFrames = 0) => new(Math.Max(framesPerSecond, 1), true, maxFrames);
}
