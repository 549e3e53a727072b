namespace Frameward.Engine;

/// <summary>Steps that run over several frames.</summary>
[Scripted]
public sealed class FrameTask
{
    /// <summary>The steps and, above them, those that they wait for.</summary>
    private readonly List<IEnumerator<Wait>> _steps = new(2);
    private Wait _wait;
    private long _askedFrame;
    private long _dueMs;
    private bool _running;

    internal FrameTask(Component owner) => Owner = owner;

    /// <summary>It has ended: by itself, by <see cref="Stop"/>, with an error or with its component.</summary>
    public bool Done { get; private set; }

    /// <summary>The exception that ended it.</summary>
    public Exception? Error { get; private set; }

    internal Component Owner { get; }

    /// <summary>Ends it where it is.</summary>
    public void Stop()
    {
        Done = true;
        if (!_running)
            Release();
    }

    internal void Begin(IEnumerator<Wait> first)
    {
        try
        {
            Enter(first);
        }
        catch (InvalidOperationException e)
        {
            Fail(e);
            Release();
            return;
        }
        Go();
    }

    /// <summary>Goes on if the frame has reached what it waits for.</summary>
    internal void GoIfReady()
    {
        if (Done || _running)
            return;
        try
        {
            if (!IsReady())
                return;
        }
        catch (Exception e)
        {
            Fail(e);
            Release();
            return;
        }
        Go();
    }

    /// <summary>Goes on if it waits for a task that has ended.</summary>
    internal bool GoAfterTask()
    {
        if (Done || _running || _wait.What != Wait.Kind.Task || !((FrameTask)_wait.On!).Done)
            return false;
        Go();
        return true;
    }

    internal void GoAtEndOfFrame()
    {
        if (!Done && !_running && _wait.What == Wait.Kind.EndOfFrame)
            Go();
    }

    internal bool Runs(IEnumerator<Wait> others) => _steps.Contains(others);

    private bool IsReady()
    {
        if (_askedFrame == Clock.Frame && _wait.What != Wait.Kind.Task)
            return false;
        switch (_wait.What)
        {
            case Wait.Kind.Frame or Wait.Kind.Breath:
                return true;
            case Wait.Kind.Seconds:
                return Clock.NowMs >= _dueMs;
            case Wait.Kind.RealSeconds:
                return Clock.RealNowMs >= _dueMs;
            case Wait.Kind.Task:
                return ((FrameTask)_wait.On!).Done;
            case Wait.Kind.Pending:
                return ((IPending)_wait.On!).Done;
            case Wait.Kind.SystemTask:
                return ((Task)_wait.On!).IsCompleted;
            case Wait.Kind.Until:
                return ((Func<bool>)_wait.On!)();
            default:
                return false;
        }
    }

    /// <summary>Runs up to the next wait that is not over yet.</summary>
    private void Go()
    {
        _running = true;
        try
        {
            while (!Done && !Advance())
            { }
        }
        catch (Exception e)
        {
            Fail(e);
        }
        _running = false;
        if (Done)
            Release();
    }

    /// <summary>One step. True: now it has to wait.</summary>
    private bool Advance()
    {
        IEnumerator<Wait> top = _steps[^1];
        if (!top.MoveNext())
        {
            _steps.RemoveAt(_steps.Count - 1);
            top.Dispose();
            Done |= _steps.Count == 0;
            return false;
        }
        _wait = top.Current;
        switch (_wait.What)
        {
            case Wait.Kind.Breath when Loop.HasTimeLeft:
                return false;
            case Wait.Kind.Steps:
                Enter((IEnumerator<Wait>)_wait.On!);
                return false;
            case Wait.Kind.Task:
                return !((FrameTask)_wait.On!).Done;
            case Wait.Kind.Seconds:
                _dueMs = Clock.NowMs + Ms(_wait.Time);
                break;
            case Wait.Kind.RealSeconds:
                _dueMs = Clock.RealNowMs + Ms(_wait.Time);
                break;
        }
        _askedFrame = Clock.Frame;
        return true;
    }

    /// <summary>Whole milliseconds. Without end means very long: the sum with the clock must not overflow.</summary>
    private static long Ms(float seconds) => (long)Math.Min(Math.Round(seconds * 1000.0), 1e15);

    private void Enter(IEnumerator<Wait> next)
    {
        if (Tasks.AnyRuns(next))
            throw new InvalidOperationException("These steps are already running.");
        _steps.Add(next);
    }

    private void Fail(Exception e)
    {
        Error = e;
        Done = true;
        Log.Exception(e, $"Task of {Owner}");
    }

    private void Release()
    {
        Tasks.OneEnded();
        // What is disposed may stop this task once more.
        while (_steps.Count > 0)
        {
            IEnumerator<Wait> top = _steps[^1];
            _steps.RemoveAt(_steps.Count - 1);
            try
            {
                top.Dispose();
            }
            catch (Exception e)
            {
                Log.Exception(e, $"End of a task of {Owner}");
            }
        }
    }
}
