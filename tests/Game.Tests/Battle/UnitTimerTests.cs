/*
 * Checks when named timers fire, how they replace each other and when they disappear. The tests
 * add timers to a TimerControl and advance it in updates of 32 ms, while the handlers record
 * either the number of the current update or a marker that tells them apart. No real time passes,
 * so the update numbers are exact.
 */
using Lua;

namespace Frameward.Game.Tests.Battle;

public class UnitTimerTests
{
    private readonly TimerControl _timers = new();
    private readonly List<int> _handlerCalls = [];
    private int _updateCount;

    private void RunTimerUpdates(int count)
    {
        for (int i = 0; i < count; i++)
        {
            // Counts before updating, so a handler that fires in the first update records 1.
            _updateCount++;
            _timers.UpdateLogic(32);
        }
    }

    /// <summary>
    /// The names differ because a repeated name would replace a timer instead of adding one. No
    /// update runs, so none expires before the limit is reached.
    /// </summary>
    [Fact]
    public void TimerCountIsLimited() =>
        Assert.Throws<InvalidOperationException>(() => Enumerable.Range(0, 2000).Count(i => _timers.AddTimer($"{i}", 100, _ => { }) != null));

    /// <summary>
    /// 100 ms needs four updates, since three only make 96 ms. The 50 ms loop fires at 64 ms and
    /// starts again from zero; carrying over the 14 ms would give updates 2, 4, 5, 7 and 8.
    /// </summary>
    [Theory]
    [InlineData(100, false, new[] { 4 })]
    [InlineData(50, true, new[] { 2, 4, 6, 8 })] // the remaining time is not carried over to the next interval
    [InlineData(0, true, new[] { 1, 2, 3, 4, 5, 6, 7, 8 })]
    public void TimerDurationIsRoundedUpToWholeSteps(int duration, bool isLoop, int[] expectedUpdates)
    {
        if (isLoop)
            _timers.AddLoopTimer("t", duration, _ => _handlerCalls.Add(_updateCount));
        else
            _timers.AddTimer("t", duration, _ => _handlerCalls.Add(_updateCount));
        RunTimerUpdates(8);
        Assert.Equal(expectedUpdates, _handlerCalls);
        Assert.Equal(isLoop, _timers.HasTimer("t"));
    }

    [Fact]
    public void AddingTimerReplacesTimerWithSameName()
    {
        var first = _timers.AddTimer("t", 32, _ => _handlerCalls.Add(-1))!;
        // A time scale of zero would stop this timer for good. The replacement still fires after
        // 64 ms, so it inherits neither the scale nor the handler.
        first.SetTimeScale(FFactor.zero);
        _timers.AddTimer("t", 64, args => _handlerCalls.Add(args[0].Int), 5);
        RunTimerUpdates(1);
        Assert.Empty(_handlerCalls);
        RunTimerUpdates(1);
        Assert.Equal([5], _handlerCalls);

        // The timer has expired and does not fire again until it is re-added.
        RunTimerUpdates(3);
        _timers.AddTimer("t", 32, _ => _handlerCalls.Add(6));
        RunTimerUpdates(3);
        Assert.Equal([5, 6], _handlerCalls);
    }

    [Fact]
    public void HandlerCanRestartItsTimer()
    {
        int remainingCount = 3;
        void RestartTimer(ReadOnlySpan<EventArg> args)
        {
            _handlerCalls.Add(_updateCount);
            // Adds the timer again from inside its own handler, while UpdateLogic is running. The
            // new 64 ms count from the next update, which leads from update 1 to 3 and then 5.
            if (--remainingCount > 0)
                _timers.AddTimer("t", 64, RestartTimer);
        }
        _timers.AddTimer("t", 32, RestartTimer);
        RunTimerUpdates(8);
        Assert.Equal([1, 3, 5], _handlerCalls);
    }

    [Fact]
    public void DestroyedTimerIsRemovedOnNextUpdate()
    {
        _timers.AddTimer("ab", 32, _ => _handlerCalls.Add(1));
        _timers.AddTimer("ac", 32, _ => _handlerCalls.Add(2));
        _timers.DestroyTimerByPrefix("a");
        // Destroying only marks the timers. They keep their names until the next update, which
        // removes them without firing although both would be due.
        Assert.True(_timers.HasTimer("ab"));
        RunTimerUpdates(1);
        Assert.False(_timers.HasTimer("ab"));
        Assert.Empty(_handlerCalls);
    }

    [Fact]
    public void ScriptTimerCannotReplaceCsharpHandler()
    {
        _timers.AddTimer("t", 32, _ => _handlerCalls.Add(1));
        _timers.AddLuaTimer("t", 32, new LuaTable(), (_, _) => _handlerCalls.Add(2));
        RunTimerUpdates(1);
        Assert.Equal([1], _handlerCalls);
    }

    [Fact]
    public void InvalidTimersAreRejected()
    {
        // Bad arguments give null, whereas exceeding the timer limit throws.
        Assert.Null(_timers.AddTimer("", 1, null));
        Assert.Null(_timers.AddTimer("t", -1, null));
    }
}
