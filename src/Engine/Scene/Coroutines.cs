namespace Frameward.Engine;

/// <summary>All running coroutines, in the order in which they were started.</summary>
internal static class Coroutines
{
    private static readonly List<Coroutine> _coroutines = [];
    private static bool _anyEnded;

    public static Coroutine Start(Component owner, IEnumerator<Wait> steps)
    {
        var task = new Coroutine(owner);
        if (!owner.IsAlive)
        {
            Log.Warn($"{owner} was destroyed and cannot start a coroutine.");
            task.Stop();
            return task;
        }
        _coroutines.Add(task);
        task.Begin(steps);
        return task;
    }

    public static void Stop(Component owner)
    {
        for (int i = 0; i < _coroutines.Count; i++)
        {
            if (_coroutines[i].Owner == owner && !_coroutines[i].IsDone)
                _coroutines[i].Stop();
        }
    }

    public static bool IsRunning(IEnumerator<Wait> steps)
    {
        foreach (Coroutine task in _coroutines)
        {
            if (task.Contains(steps))
                return true;
        }
        return false;
    }

    public static void MarkEnded() => _anyEnded = true;

    /// <summary>Resumes all coroutines whose wait is over.</summary>
    public static void Advance()
    {
        int count = _coroutines.Count;
        for (int i = 0; i < count; i++)
            _coroutines[i].ResumeIfReady();
        ResumeWaiting();
    }

    /// <summary>Resumes the coroutines that wait for the end of the frame.</summary>
    public static void EndFrame()
    {
        int count = _coroutines.Count;
        for (int i = 0; i < count; i++)
            _coroutines[i].ResumeAtEndOfFrame();
        ResumeWaiting();
    }

    public static void Reset()
    {
        foreach (Coroutine task in new SnapshotEnumerator<Coroutine>(_coroutines))
            task.Stop();
        _coroutines.Clear();
        _anyEnded = false;
    }

    /// <summary>Resumes coroutines that are waiting for a coroutine that has ended in this frame.</summary>
    private static void ResumeWaiting()
    {
        if (!_anyEnded)
            return;
        for (bool more = true; more;)
        {
            more = false;
            for (int i = 0; i < _coroutines.Count; i++)
                more |= _coroutines[i].ResumeAfterCoroutine();
        }
        _anyEnded = false;
        _coroutines.RemoveAll(static t => t.IsDone);
    }
}
