namespace Frameward.Engine;

/// <summary>A condition that a coroutine waits for before it continues.</summary>
[ScriptAccessible]
public readonly struct Wait
{
    internal readonly WaitKind Kind;
    internal readonly float Time;
    internal readonly object? Target;

    private Wait(WaitKind kind, object? target = null, float time = 0)
    {
        Kind = kind;
        Target = target;
        Time = time;
    }

    /// <summary>Waits until the next frame.</summary>
    public static Wait NextFrame => default;

    /// <summary>Waits until the next frame if the time budget of the current frame is used up. Use this to split a long task over several frames.</summary>
    public static Wait NextFrameIfOverBudget => new(WaitKind.FrameBudget);

    /// <summary>Waits until the current frame has been drawn. If it has already been drawn, waits until the next one has been drawn.</summary>
    public static Wait EndOfFrame => new(WaitKind.EndOfFrame);

    /// <summary>Waits for the given number of seconds in game time, which depends on <see cref="Clock.TimeScale"/>.</summary>
    public static Wait Seconds(float seconds) => new(WaitKind.Seconds, null, seconds);

    /// <summary>Waits for the given number of seconds in real time.</summary>
    public static Wait RealSeconds(float seconds) => new(WaitKind.RealSeconds, null, seconds);

    /// <summary>Waits until the condition is true, but at least until the next frame.</summary>
    public static Wait Until(Func<bool> condition) => new(WaitKind.Until, condition);

    /// <summary>Runs a nested coroutine to completion before the current one continues.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(WaitKind.Enumerator, steps);

    /// <summary>Waits until another coroutine has finished, failed or been stopped.</summary>
    public static Wait For(Coroutine task) => new(WaitKind.Coroutine, task);

    /// <summary>Waits until a task on another thread has completed, even if it failed.</summary>
    public static Wait For(Task task) => new(WaitKind.Task, task);

    /// <summary>Sends the request if it has not been sent yet, and waits for the response.</summary>
    public static Wait For(HttpRequest call)
    {
        call.Send();
        return new Wait(WaitKind.Pending, call);
    }

    /// <summary>Waits until an asset is loaded.</summary>
    public static Wait For(AssetRequest request) => new(WaitKind.Pending, request);
}

/// <summary>The kinds of conditions that a <see cref="Wait"/> can represent.</summary>
internal enum WaitKind : byte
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

/// <summary>An operation that completes in a later frame.</summary>
internal interface IPendingOperation
{
    bool IsDone { get; }
}
