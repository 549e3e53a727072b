namespace Frameward.Engine;

/// <summary>What a task yields to go on later.</summary>
[Scripted]
public readonly struct Wait
{
    internal enum Kind : byte
    {
        NextFrame,
        FrameBudget,
        EndOfFrame,
        Seconds,
        RealSeconds,
        Until,
        Enumerator,
        Coroutine,
        Pending,
        Task,
    }

    internal readonly Kind WaitKind;
    internal readonly float Time;
    internal readonly object? Target;

    private Wait(Kind what, object? on = null, float time = 0)
    {
        WaitKind = what;
        Target = on;
        Time = time;
    }

    /// <summary>The next frame.</summary>
    public static Wait NextFrame => default;

    /// <summary>Between two pieces of a long job: the next frame, unless this one is paced by real time and has some of it left.</summary>
    public static Wait FrameBudget => new(Kind.FrameBudget);

    /// <summary>After the drawing of this frame, or of the next one for whoever asks then.</summary>
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    /// <summary>So many scaled seconds.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds, null, seconds);

    /// <summary>So many seconds of true time.</summary>
    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, null, seconds);

    /// <summary>The first later frame in which the condition holds.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Until, condition);

    /// <summary>Other steps, done as part of this task.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(Kind.Enumerator, steps);

    /// <summary>The end of another task, however it ends.</summary>
    public static Wait For(Coroutine task) => new(Kind.Coroutine, task);

    /// <summary>Work on other threads. The task goes on whether or not it succeeded.</summary>
    public static Wait For(Task task) => new(Kind.Task, task);

    /// <summary>The end of a call, which is sent now if it was not yet.</summary>
    public static Wait For(HttpRequest call)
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
    bool IsDone { get; }
}
