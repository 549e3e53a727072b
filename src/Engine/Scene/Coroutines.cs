/*
 * Keeps the started coroutines in a list and drives them from wait to wait. Start runs a coroutine
 * at once up to its first wait, and the two resume passes continue it later. Ending one only sets
 * a flag through NotifyEnded; its entry stays until the sweep that closes either pass, which wakes
 * awaiters before removing it.
 */
namespace Frameward.Engine;

/// <summary>All running coroutines, in the order in which they were started.</summary>
internal static class Coroutines
{
    private static readonly List<Coroutine> _coroutines = [];
    private static bool _hasAnyCoroutineEnded;

    public static Coroutine Start(Component owner, IEnumerator<Wait> steps)
    {
        var coroutine = new Coroutine(owner);
        if (!owner.IsAlive)
        {
            Log.Warn($"{owner} was destroyed and cannot start a coroutine.");
            coroutine.Stop();
            return coroutine;
        }
        // Added before its first step runs, so that Stop and IsRunning can find it from within
        // that step.
        _coroutines.Add(coroutine);
        coroutine.Start(steps);
        return coroutine;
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
        foreach (Coroutine coroutine in _coroutines)
        {
            if (coroutine.Contains(steps))
                return true;
        }
        return false;
    }

    public static void NotifyEnded() => _hasAnyCoroutineEnded = true;

    /// <summary>Resumes all coroutines that have finished waiting.</summary>
    public static void Advance()
    {
        // Coroutines started during the loop are appended beyond this count; Start has already run
        // their first step.
        int count = _coroutines.Count;
        for (int i = 0; i < count; i++)
            _coroutines[i].ResumeIfReady();
        ResumeAwaitersAndRemoveFinishedCoroutines();
    }

    /// <summary>Resumes the coroutines that wait for the end of the frame.</summary>
    public static void ResumeEndOfFrameCoroutines()
    {
        int count = _coroutines.Count;
        for (int i = 0; i < count; i++)
            _coroutines[i].ResumeIfWaitingForEndOfFrame();
        ResumeAwaitersAndRemoveFinishedCoroutines();
    }

    public static void Reset()
    {
        foreach (Coroutine coroutine in new SnapshotEnumerator<Coroutine>(_coroutines))
            coroutine.Stop();
        _coroutines.Clear();
        _hasAnyCoroutineEnded = false;
    }

    /// <summary>Resumes the coroutines that were waiting for a finished coroutine. Then removes all finished coroutines.</summary>
    private static void ResumeAwaitersAndRemoveFinishedCoroutines()
    {
        if (!_hasAnyCoroutineEnded)
            return;
        // Repeats because a resumed coroutine may end and release one earlier in the list. With A
        // waiting for B and B for the ended C, the first pass finishes B and the second resumes A.
        for (bool hasResumed = true; hasResumed;)
        {
            hasResumed = false;
            for (int i = 0; i < _coroutines.Count; i++)
                hasResumed |= _coroutines[i].ResumeIfAwaitedCoroutineEnded();
        }
        _hasAnyCoroutineEnded = false;
        _coroutines.RemoveAll(static t => t.IsDone);
    }
}
