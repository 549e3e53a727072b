namespace Frameward.Engine;

/// <summary>What a task yields to go on later.</summary>
[Scripted]
public readonly struct Wait
{
    internal enum Kind : byte
    {
        Frame,
        Breath,
        EndOfFrame,
        Seconds,
        RealSeconds,
        Until,
        Steps,
        Task,
        Pending,
        SystemTask,
    }

    internal readonly Kind What;
    internal readonly float Time;
    internal readonly object? On;

    private Wait(Kind what, object? on = null, float time = 0)
    {
        What = what;
        On = on;
        Time = time;
    }

    /// <summary>The next frame.</summary>
    public static Wait Frame => default;

    /// <summary>Between two pieces of a long job: the next frame, unless this one is paced by real time and has some of it left.</summary>
    public static Wait Breath => new(Kind.Breath);

    /// <summary>After the drawing of this frame, or of the next one for whoever asks then.</summary>
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    /// <summary>So many scaled seconds.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds, null, seconds);

    /// <summary>So many seconds of true time.</summary>
    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, null, seconds);

    /// <summary>The first later frame in which the condition holds.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Until, condition);

    /// <summary>Other steps, done as part of this task.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(Kind.Steps, steps);

    /// <summary>The end of another task, however it ends.</summary>
    public static Wait For(FrameTask task) => new(Kind.Task, task);

    /// <summary>Work on other threads. The task goes on whether or not it succeeded.</summary>
    public static Wait For(Task task) => new(Kind.SystemTask, task);

    /// <summary>The end of a call, which is sent now if it was not yet.</summary>
    public static Wait For(WebCall call)
    {
        call.Send();
        return new Wait(Kind.Pending, call);
    }

    /// <summary>An asset that is being loaded.</summary>
    public static Wait For(AssetRequest request) => new(Kind.Pending, request);
}

/// <summary>Something that is done in a later frame.</summary>
internal interface IPending
{
    bool Done { get; }
}
