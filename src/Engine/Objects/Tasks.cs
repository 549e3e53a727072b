namespace Frameward.Engine;

/// <summary>All running tasks, in order of start.</summary>
internal static class Tasks
{
    private static readonly List<FrameTask> _tasks = [];
    private static bool _anyEnded;

    public static FrameTask Start(Component owner, IEnumerator<Wait> steps)
    {
        var task = new FrameTask(owner);
        if (!owner.Alive)
        {
            Log.Warn($"{owner} is gone and starts no task.");
            task.Stop();
            return task;
        }
        _tasks.Add(task);
        task.Begin(steps);
        return task;
    }

    public static void Stop(Component owner)
    {
        for (int i = 0; i < _tasks.Count; i++)
        {
            if (_tasks[i].Owner == owner && !_tasks[i].Done)
                _tasks[i].Stop();
        }
    }

    public static bool AnyRuns(IEnumerator<Wait> steps)
    {
        foreach (FrameTask task in _tasks)
        {
            if (task.Runs(steps))
                return true;
        }
        return false;
    }

    public static void OneEnded() => _anyEnded = true;

    /// <summary>Tasks whose wait is over go on.</summary>
    public static void Advance()
    {
        int count = _tasks.Count;
        for (int i = 0; i < count; i++)
            _tasks[i].GoIfReady();
        LetOthersFollow();
    }

    /// <summary>Tasks that wait for the end of the frame go on.</summary>
    public static void EndFrame()
    {
        int count = _tasks.Count;
        for (int i = 0; i < count; i++)
            _tasks[i].GoAtEndOfFrame();
        LetOthersFollow();
    }

    public static void Reset()
    {
        foreach (FrameTask task in new Walk<FrameTask>(_tasks))
            task.Stop();
        _tasks.Clear();
        _anyEnded = false;
    }

    /// <summary>A task that waits for another goes on in the frame in which that ends.</summary>
    private static void LetOthersFollow()
    {
        if (!_anyEnded)
            return;
        for (bool more = true; more;)
        {
            more = false;
            for (int i = 0; i < _tasks.Count; i++)
                more |= _tasks[i].GoAfterTask();
        }
        _anyEnded = false;
        _tasks.RemoveAll(static t => t.Done);
    }
}
