namespace Frameward.Engine;

/// <summary>All running tasks, in order of start.</summary>
internal static class Tasks
{
    private static readonly List<FrameTask> tasks = [];
    private static bool anyEnded;

    public static FrameTask Start(Component owner, IEnumerator<Wait> steps)
    {
        var task = new FrameTask(owner);
        if (!owner.Alive)
        {
            Log.Warn($"{owner} is gone and starts no task.");
            task.Stop();
            return task;
        }
        tasks.Add(task);
        task.Begin(steps);
        return task;
    }

    public static void Stop(Component owner)
    {
        for (int i = 0; i < tasks.Count; i++)
        {
            if (tasks[i].Owner == owner && !tasks[i].Done)
                tasks[i].Stop();
        }
    }

    public static bool AnyRuns(IEnumerator<Wait> steps)
    {
        foreach (FrameTask task in tasks)
        {
            if (task.Runs(steps))
                return true;
        }
        return false;
    }

    public static void OneEnded() => anyEnded = true;

    /// <summary>Tasks whose wait is over go on.</summary>
    public static void Advance()
    {
        int count = tasks.Count;
        for (int i = 0; i < count; i++)
            tasks[i].GoIfReady();
        LetOthersFollow();
    }

    /// <summary>Tasks that wait for the end of the frame go on.</summary>
    public static void EndFrame()
    {
        int count = tasks.Count;
        for (int i = 0; i < count; i++)
            tasks[i].GoAtEndOfFrame();
        LetOthersFollow();
    }

    public static void Reset()
    {
        foreach (FrameTask task in new Walk<FrameTask>(tasks))
            task.Stop();
        tasks.Clear();
        anyEnded = false;
    }

    /// <summary>A task that waits for another goes on in the frame in which that ends.</summary>
    private static void LetOthersFollow()
    {
        if (!anyEnded)
            return;
        for (bool more = true; more;)
        {
            more = false;
            for (int i = 0; i < tasks.Count; i++)
                more |= tasks[i].GoAfterTask();
        }
        anyEnded = false;
        tasks.RemoveAll(static t => t.Done);
    }
}
