namespace Frameward.Engine;

/// <summary>A sequence of steps that runs over several frames.</summary>
[ScriptAccessible]
public sealed class Coroutine
{
    /// <summary>The stack of nested enumerators. Only the last (innermost) one is running.</summary>
    private readonly List<IEnumerator<Wait>> _steps = new(2);
    private Wait _wait;
    private long _waitStartFrame;
    private long _resumeAtMs;
    private bool _isExecuting;

    internal Coroutine(Component owner) => Owner = owner;

    /// <summary>Whether the coroutine has finished, failed or been stopped.</summary>
    public bool IsDone { get; private set; }

    /// <summary>The exception that ended the coroutine, or null.</summary>
    public Exception? Error { get; private set; }

    internal Component Owner { get; }

    /// <summary>Stops the coroutine at its current step.</summary>
    public void Stop()
    {
        IsDone = true;
        if (!_isExecuting)
            DisposeEnumerators();
    }

    internal void Start(IEnumerator<Wait> first)
    {
        try
        {
            PushEnumerator(first);
        }
        catch (InvalidOperationException e)
        {
            Fail(e);
            DisposeEnumerators();
            return;
        }
        Resume();
    }

    /// <summary>Resumes the coroutine if its current wait is over.</summary>
    internal void ResumeIfReady()
    {
        if (IsDone || _isExecuting)
            return;
        try
        {
            if (!IsReady())
                return;
        }
        catch (Exception e)
        {
            Fail(e);
            DisposeEnumerators();
            return;
        }
        Resume();
    }

    /// <summary>Resumes the coroutine if it is waiting for another coroutine that has ended. Returns whether it was resumed.</summary>
    internal bool ResumeIfAwaitedCoroutineEnded()
    {
        if (IsDone || _isExecuting || _wait.Kind != WaitKind.Coroutine || !((Coroutine)_wait.Target!).IsDone)
            return false;
        Resume();
        return true;
    }

    internal void ResumeIfWaitingForEndOfFrame()
    {
        if (!IsDone && !_isExecuting && _wait.Kind == WaitKind.EndOfFrame)
            Resume();
    }

    internal bool Contains(IEnumerator<Wait> steps) => _steps.Contains(steps);

    private bool IsReady()
    {
        if (_waitStartFrame == Clock.FrameNumber && _wait.Kind != WaitKind.Coroutine)
            return false;
        switch (_wait.Kind)
        {
            case WaitKind.NextFrame or WaitKind.FrameBudget:
                return true;
            case WaitKind.Seconds:
                return Clock.NowMs >= _resumeAtMs;
            case WaitKind.RealSeconds:
                return Clock.RealTimeMs >= _resumeAtMs;
            case WaitKind.Coroutine:
                return ((Coroutine)_wait.Target!).IsDone;
            case WaitKind.Pending:
                return ((IPendingOperation)_wait.Target!).IsDone;
            case WaitKind.Task:
                return ((Task)_wait.Target!).IsCompleted;
            case WaitKind.Until:
                return ((Func<bool>)_wait.Target!)();
            default:
                return false;
        }
    }

    /// <summary>Runs the coroutine until it waits or ends.</summary>
    private void Resume()
    {
        _isExecuting = true;
        try
        {
            while (!IsDone && !Advance())
            { }
        }
        catch (Exception e)
        {
            Fail(e);
        }
        _isExecuting = false;
        if (IsDone)
            DisposeEnumerators();
    }

    /// <summary>Runs one step. Returns true if the coroutine has to wait.</summary>
    private bool Advance()
    {
        IEnumerator<Wait> current = _steps[^1];
        if (!current.MoveNext())
        {
            _steps.RemoveAt(_steps.Count - 1);
            current.Dispose();
            IsDone |= _steps.Count == 0;
            return false;
        }
        _wait = current.Current;
        switch (_wait.Kind)
        {
            case WaitKind.FrameBudget when MainLoop.HasFrameTimeLeft:
                return false;
            case WaitKind.Enumerator:
                PushEnumerator((IEnumerator<Wait>)_wait.Target!);
                return false;
            case WaitKind.Coroutine:
                return !((Coroutine)_wait.Target!).IsDone;
            case WaitKind.Seconds:
                _resumeAtMs = Clock.NowMs + ToMs(_wait.Time);
                break;
            case WaitKind.RealSeconds:
                _resumeAtMs = Clock.RealTimeMs + ToMs(_wait.Time);
                break;
        }
        _waitStartFrame = Clock.FrameNumber;
        return true;
    }

    /// <summary>Converts seconds to ms. The result is clamped, so that adding the current time does not overflow.</summary>
    private static long ToMs(float seconds) => (long)Math.Min(Math.Round(seconds * 1000.0), 1e15);

    private void PushEnumerator(IEnumerator<Wait> next)
    {
        if (Coroutines.IsRunning(next))
            throw new InvalidOperationException("This enumerator is already running as a coroutine.");
        _steps.Add(next);
    }

    private void Fail(Exception e)
    {
        Error = e;
        IsDone = true;
        Log.Exception(e, $"Coroutine of {Owner}");
    }

    private void DisposeEnumerators()
    {
        Coroutines.NotifyEnded();
        // Remove each enumerator before disposing it, because Dispose can re-enter this method.
        while (_steps.Count > 0)
        {
            IEnumerator<Wait> current = _steps[^1];
            _steps.RemoveAt(_steps.Count - 1);
            try
            {
                current.Dispose();
            }
            catch (Exception e)
            {
                Log.Exception(e, $"Cannot dispose a coroutine of {Owner}");
            }
        }
    }
}
