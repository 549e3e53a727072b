using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Battle.Units;

/// <summary>Named timers of a unit. They measure battle time and only advance when the unit is updated.</summary>
public sealed class TimerControl : UnitControl
{
    private const int MaxRecycledTimers = 8, MaxTimers = 1000;

    private readonly List<UnitTimer> m_TimerList = [];
    private readonly List<UnitTimer> _recycledTimers = [];
    private bool m_IsPaused;

    public UnitTimer? AddTimer(string name, int duration, TimerDelegate? handler, params ReadOnlySpan<EventArg> args) =>
        InternalAddTimer(name, duration, false, handler, args);

    public UnitTimer? AddLoopTimer(string name, int duration, TimerDelegate? handler, params ReadOnlySpan<EventArg> args) =>
        InternalAddTimer(name, duration, true, handler, args);

    public void AddLuaTimer(string name, int duration, LuaTable? table, LuaTimerDelegate handler, params ReadOnlySpan<EventArg> args) =>
        GetOrCreateTimer(name, duration)?.ResetData(duration, false, table, handler, args);

    public void AddLoopLuaTimer(string name, int duration, LuaTable? table, LuaTimerDelegate handler, params ReadOnlySpan<EventArg> args) =>
        GetOrCreateTimer(name, duration)?.ResetData(duration, true, table, handler, args);

    /// <summary>Returns the timer with the given name, or null. The timer may already have ended.</summary>
    public UnitTimer? GetTimer(string name) => FindTimer(m_TimerList, name);

    public bool HasTimer(string name) => GetTimer(name) != null;

    public void Destroy(string name) => GetTimer(name)?.Destroy();

    public void DestroyTimerByPrefix(string prefix)
    {
        foreach (var timer in m_TimerList)
            if (timer.Name.StartsWith(prefix, StringComparison.Ordinal))
                timer.Destroy();
    }

    public void DestroyByTarget(object target)
    {
        foreach (var timer in m_TimerList)
            if (ReferenceEquals(timer.GetHandlerTarget(), target))
                timer.Destroy();
    }

    public void DestroyByLuaTable(LuaTable table)
    {
        foreach (var timer in m_TimerList)
            if (ReferenceEquals(timer.GetHandlerTable(), table))
                timer.Destroy();
    }

    public void PausedTimer(string name, bool isPause) => GetTimer(name)?.Paused(isPause);

    public void SetTimeScale(string name, FFactor scale) => GetTimer(name)?.SetTimeScale(scale);

    public void Paused(bool isPause) => m_IsPaused = isPause;

    public void DestroyAll()
    {
        foreach (var timer in m_TimerList)
            timer.Destroy();
    }

    public void UpdateLogic(int delta)
    {
        if (m_IsPaused)
            return;

        // Handlers can add timers, which must not run until the next update. Handlers can also dispose the unit, which clears the list.
        int count = m_TimerList.Count;
        for (int i = 0; i < count && i < m_TimerList.Count; i++)
            m_TimerList[i].Run(delta);

        for (int i = m_TimerList.Count - 1; i >= 0; i--)
            if (m_TimerList[i].IsDestroy)
                RecycleTimer(i);
    }

    public override void Dispose()
    {
        DestroyAll();
        m_TimerList.Clear();
        _recycledTimers.Clear();
        base.Dispose();
    }

    private UnitTimer? InternalAddTimer(string name, int duration, bool isLoop, TimerDelegate? handler, ReadOnlySpan<EventArg> args)
    {
        var timer = GetOrCreateTimer(name, duration);
        timer?.ResetData(duration, isLoop, handler, args);
        return timer;
    }

    /// <summary>Returns the timer with the given name, or adds a new one. Returns null if the arguments are invalid.</summary>
    private UnitTimer? GetOrCreateTimer(string name, int duration)
    {
        if (string.IsNullOrEmpty(name))
        {
            GameLog.LogError("Timer name can't be null.");
            return null;
        }
        if (duration < 0)
        {
            GameLog.LogErrorFormat("{0} Timer duration can't less than 0", name);
            return null;
        }
        if (GetTimer(name) is { } existing)
            return existing;
        // Stop scripts that add timers in an endless loop.
        if (m_TimerList.Count >= MaxTimers)
            throw new InvalidOperationException($"A unit cannot have more than {MaxTimers} timers");

        var timer = FindTimer(_recycledTimers, name);
        if (timer == null)
            timer = new UnitTimer(name);
        else
            _recycledTimers.Remove(timer);
        m_TimerList.Add(timer);
        return timer;
    }

    // Removes a timer and returns it to the pool, so that a new timer with the same name can reuse it.
    private void RecycleTimer(int index)
    {
        if (_recycledTimers.Count == MaxRecycledTimers)
            _recycledTimers.RemoveAt(0);
        _recycledTimers.Add(m_TimerList[index]);
        m_TimerList.RemoveAt(index);
    }

    private static UnitTimer? FindTimer(List<UnitTimer> timers, string name)
    {
        foreach (var timer in timers)
            if (timer.Name == name)
                return timer;
        return null;
    }
}

/// <summary>A one-shot or repeating timer that belongs to a unit.</summary>
public sealed class UnitTimer(string name)
{
    private TimerDelegate? m_TimerEvent;
    private LuaTimerDelegate? m_LuaTimerEvent;
    private LuaTable? m_LuaTabel;
    private EventArg[] m_Args = [];

    public string Name { get; } = name;
    public int Duration { get; private set; }
    public int TimeLeft { get; private set; }
    public bool IsLoop { get; private set; }
    public bool IsPaused { get; private set; }

    /// <summary>Whether the timer has ended. It is removed from the list after the current update.</summary>
    public bool IsDestroy { get; private set; }

    public FFactor TimeScale { get; private set; }

    /// <summary>Restarts the timer with a C# handler, which takes precedence over a script handler.</summary>
    public void ResetData(int duration, bool isLoop, TimerDelegate? handler, ReadOnlySpan<EventArg> args)
    {
        Start(duration, isLoop, args);
        m_TimerEvent = handler;
    }

    public void ResetData(int duration, bool isLoop, LuaTable? table, LuaTimerDelegate handler, ReadOnlySpan<EventArg> args)
    {
        Start(duration, isLoop, args);
        m_LuaTabel = table;
        m_LuaTimerEvent = handler;
    }

    public void ResetTime(int duration) => TimeLeft = duration;
    public void Paused(bool isPause) => IsPaused = isPause;
    public void SetTimeScale(FFactor scale) => TimeScale = scale;
    public object? GetHandlerTarget() => m_TimerEvent?.Target;
    public LuaTable? GetHandlerTable() => m_LuaTabel;

    public void Run(int delta)
    {
        if (IsDestroy || IsPaused)
            return;

        TimeLeft -= delta * TimeScale;
        if (TimeLeft > 0)
            return;

        if (m_TimerEvent != null)
            m_TimerEvent(m_Args);
        else
            m_LuaTimerEvent?.Invoke(m_LuaTabel, m_Args);
        if (TimeLeft > 0)
            return; // the handler has restarted the timer

        if (IsLoop)
        {
            TimeLeft = Duration;
            return;
        }
        IsPaused = true;
        Destroy();
    }

    public void Destroy()
    {
        IsDestroy = true;
        m_TimerEvent = null;
        m_LuaTimerEvent = null;
        m_LuaTabel = null;
    }

    private void Start(int duration, bool isLoop, ReadOnlySpan<EventArg> args)
    {
        Duration = TimeLeft = duration;
        IsLoop = isLoop;
        IsPaused = IsDestroy = false;
        TimeScale = FFactor.one;
        // The current handler may still read the previous arguments, so create a new array.
        m_Args = args.IsEmpty ? [] : args.ToArray();
    }
}

public delegate void TimerDelegate(ReadOnlySpan<EventArg> args);
public delegate void LuaTimerDelegate(LuaTable? table, ReadOnlySpan<EventArg> args);
