namespace Frameward.Game.Battle.Flow;

/// <summary>Manages the battle clock and the named timers of a battle.</summary>
/// <remarks>Only logic timers may affect the simulation. Additions and removals take effect at the next update.</remarks>
public sealed class BTimerManager
{
    /// <summary>The name of the timer that shows the scenery again after a skill has hidden it.</summary>
    public const string SKILLACTION_BLACKSCREEN = "SkillActionBlackScreen";

    public static readonly BTimerManager Instance = new();

    private readonly TimerSet _displayTimers = new();
    private readonly TimerSet _logicTimers = new();
    private readonly List<string> _timerNamesToDestroy = [];

    /// <summary>The battle time in milliseconds. It does not advance during a dialogue.</summary>
    public int BTime;

    /// <summary>The remaining time of the current countdown in milliseconds. Zero or negative if no countdown is running.</summary>
    public int CountDountWaitTime;

    private BTimerManager() { }

    public void Init()
    {
        _displayTimers.Open();
        _logicTimers.Open();
    }

    /// <summary>Removes all timers. No timer can be added until <see cref="Init"/> is called again.</summary>
    public void Clear()
    {
        _displayTimers.Close();
        _logicTimers.Close();
    }

    public void ResetClockTime() => BTime = 0;

    public Timer? AddLogicTimer(string? key, FFactor duration, TimerManagerHandler handler) =>
        Add(_logicTimers, key, TIMER_MODE.NORMAL, duration, handler, null, null);
    public Timer? AddLogicTimer(string? key, FFactor duration, TimerManagerHandlerArgs handler, params EventArg[] args) =>
        Add(_logicTimers, key, TIMER_MODE.NORMAL, duration, null, handler, args);
    public Timer? AddLogicTimerRepeat(string? key, FFactor duration, TimerManagerHandler handler) =>
        Add(_logicTimers, key, TIMER_MODE.REPEAT, duration, handler, null, null);
    public Timer? AddLogicTimerRepeat(string? key, FFactor duration, TimerManagerHandlerArgs handler,
        params EventArg[] args) => Add(_logicTimers, key, TIMER_MODE.REPEAT, duration, null, handler, args);

    public Timer? AddRealTimer(string? key, int duration, TimerManagerHandler handler) =>
        Add(_displayTimers, key, TIMER_MODE.NORMAL, ToFFactor(duration), handler, null, null);
    public Timer? AddRealTimer(string? key, int duration, TimerManagerHandlerArgs handler, params EventArg[] args) =>
        Add(_displayTimers, key, TIMER_MODE.NORMAL, ToFFactor(duration), null, handler, args);
    public Timer? AddRealTimerRepeat(string? key, int duration, TimerManagerHandler handler) =>
        Add(_displayTimers, key, TIMER_MODE.REPEAT, ToFFactor(duration), handler, null, null);
    public Timer? AddRealTimerRepeat(string? key, int duration, TimerManagerHandlerArgs handler, params EventArg[] args) =>
        Add(_displayTimers, key, TIMER_MODE.REPEAT, ToFFactor(duration), null, handler, args);

    public void Destroy(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return;
        _displayTimers.Destroy(key);
        _logicTimers.Destroy(key);
    }

    /// <summary>Destroys all timers whose handler belongs to the given object. Also destroys other timers with the same names.</summary>
    public void DestroyByTarget(object target)
    {
        _displayTimers.CollectNamesByTarget(target, _timerNamesToDestroy);
        _logicTimers.CollectNamesByTarget(target, _timerNamesToDestroy);
        DestroyCollectedTimers();
    }

    /// <summary>Destroys the running timers whose names start with the given prefix. Timers that were added since the last update are ignored.</summary>
    public void ClearTimerWithPrefix(string prefix)
    {
        _displayTimers.CollectNamesByPrefix(prefix, _timerNamesToDestroy);
        _logicTimers.CollectNamesByPrefix(prefix, _timerNamesToDestroy);
        DestroyCollectedTimers();
    }

    /// <summary>Returns the running timer with the given name, or null.</summary>
    public Timer? GetTimer(string key) => _displayTimers.Find(key) ?? _logicTimers.Find(key);

    public void Paused(string key, bool paused) => GetTimer(key)?.Paused(paused);
    public void SetScale(string key, FFactor scale) => GetTimer(key)?.SetScale(scale);

    /// <summary>Advances the battle clock and the logic timers. Called at the start of each logic step.</summary>
    public void LogicUpdate(int delta)
    {
        var battle = BattleMain.Instance.Battle;
        if (battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Talking)
            return;
        if (CountDountWaitTime > 0 && (CountDountWaitTime -= delta) < 1)
            battle?.FinishCountDownWaitTime();
        BTime += delta;
        _logicTimers.Update(delta);
    }

    /// <summary>Advances the display timers, which are scaled by the game speed. Called once per rendered frame, after the logic steps.</summary>
    public void GraphicUpdate(int delta) => _displayTimers.Update(delta);

    private void DestroyCollectedTimers()
    {
        foreach (string name in _timerNamesToDestroy)
            Destroy(name);
        _timerNamesToDestroy.Clear();
    }

    private static Timer? Add(TimerSet timers, string? key, TIMER_MODE mode, FFactor duration, TimerManagerHandler? handler,
        TimerManagerHandlerArgs? argsHandler, EventArg[]? args)
    {
        if (string.IsNullOrEmpty(key) || duration < 0)
            return null;
        var timer = new Timer(timers, key, mode, duration, handler, argsHandler, args);
        return timers.Add(timer) ? timer : null;
    }

    private static FFactor ToFFactor(int duration) => FFactor.NewVFactor(duration * 1000L, 1000L);

    // A set of timers. Additions and removals are deferred until the next update, so that handlers can safely add and destroy timers.
    internal sealed class TimerSet
    {
        private readonly List<Timer> _runningTimers = [], _pendingTimers = [];
        private readonly List<string> _namesToRemove = [];
        private bool _acceptsTimers = true;

        public void Open()
        {
            Close();
            _acceptsTimers = true;
        }

        public void Close()
        {
            _runningTimers.Clear();
            _pendingTimers.Clear();
            _namesToRemove.Clear();
            _acceptsTimers = false;
        }

        public bool Add(Timer timer)
        {
            if (_acceptsTimers)
                _pendingTimers.Add(timer);
            return _acceptsTimers;
        }

        public void Destroy(string name)
        {
            for (int i = _pendingTimers.Count - 1; i >= 0; i--)
                if (_pendingTimers[i].Name == name)
                    _pendingTimers.RemoveAt(i);
            if (!_namesToRemove.Contains(name))
                _namesToRemove.Add(name);
        }

        public Timer? Find(string name)
        {
            foreach (var timer in _runningTimers)
                if (timer.Name == name)
                    return timer;
            return null;
        }

        public void CollectNamesByTarget(object target, List<string> names)
        {
            foreach (var timer in _pendingTimers)
                if (ReferenceEquals(timer.Target, target))
                    names.Add(timer.Name);
            foreach (var timer in _runningTimers)
                if (ReferenceEquals(timer.Target, target))
                    names.Add(timer.Name);
        }

        public void CollectNamesByPrefix(string prefix, List<string> names)
        {
            foreach (var timer in _runningTimers)
                if (timer.Name.StartsWith(prefix, StringComparison.Ordinal))
                    names.Add(timer.Name);
        }

        public void Update(int delta)
        {
            foreach (string name in _namesToRemove)
                Remove(name);
            _namesToRemove.Clear();
            foreach (var timer in _pendingTimers)
            {
                Remove(timer.Name);
                _runningTimers.Add(timer);
            }
            _pendingTimers.Clear();
            int count = _runningTimers.Count;
            for (int i = 0; i < count && i < _runningTimers.Count; i++)
                _runningTimers[i].Update(delta);
        }

        private void Remove(string name)
        {
            if (Find(name) is { } timer)
                _runningTimers.Remove(timer);
        }
    }
}

/// <summary>A named timer of the battle.</summary>
public sealed class Timer
{
    private readonly BTimerManager.TimerSet _timerSet;
    private readonly TIMER_MODE m_Mode;
    private readonly FFactor _duration;
    private readonly TimerManagerHandler? m_TimerEvent;
    private readonly TimerManagerHandlerArgs? m_TimerArgsEvent;
    private readonly EventArg[]? m_Args;
    private FFactor m_TimeLeft;
    private FFactor m_Scale = FFactor.one;
    private bool m_IsPaused;

    internal Timer(BTimerManager.TimerSet set, string name, TIMER_MODE mode, FFactor duration, TimerManagerHandler? handler,
        TimerManagerHandlerArgs? argsHandler, EventArg[]? args)
    {
        (_timerSet, Name, m_Mode, _duration, m_TimeLeft) = (set, name, mode, duration, duration);
        (m_TimerEvent, m_TimerArgsEvent, m_Args) = (handler, argsHandler, args);
    }

    public string Name { get; }

    internal object? Target => m_TimerEvent?.Target ?? m_TimerArgsEvent?.Target;

    public void Paused(bool paused) => m_IsPaused = paused;
    public void SetScale(FFactor scale) => m_Scale = scale;

    // A repeating timer fires at most once per update. Any excess time is discarded.
    internal void Update(int delta)
    {
        if (m_IsPaused)
            return;
        m_TimeLeft -= FMath.Divide(m_Scale.nom * delta, m_Scale.den);
        if (m_TimeLeft > 0)
            return;
        if (m_Mode == TIMER_MODE.REPEAT)
            m_TimeLeft = _duration;
        else
        {
            m_IsPaused = true;
            // Remove the timer only from its own set, because the other set can contain a different timer with the same name.
            _timerSet.Destroy(Name);
        }
        if (m_TimerEvent != null)
            m_TimerEvent();
        else
            m_TimerArgsEvent?.Invoke(m_Args);
    }
}

public enum TIMER_MODE
{
    NORMAL = 0,
    REPEAT = 1,
}

public delegate void TimerManagerHandler();

public delegate void TimerManagerHandlerArgs(ReadOnlySpan<EventArg> args);
