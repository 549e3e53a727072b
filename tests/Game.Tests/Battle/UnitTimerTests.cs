using Lua;

namespace Frameward.Game.Tests.Battle;

public class UnitTimerTests
{
    private readonly TimerControl _timers = new();
    private readonly List<int> _fired = [];
    private int _pass;

    private void Passes(int count)
    {
        for (int i = 0; i < count; i++)
        {
            _pass++;
            _timers.UpdateLogic(32);
        }
    }

    [Fact]
    public void AUnitTakesNoTimersWithoutEnd() =>
        Assert.Throws<InvalidOperationException>(() => Enumerable.Range(0, 2000).Count(i => _timers.AddTimer($"{i}", 100, _ => { }) != null));

    [Theory]
    [InlineData(100, false, new[] { 4 })]
    [InlineData(50, true, new[] { 2, 4, 6, 8 })] // what is left over is dropped
    [InlineData(0, true, new[] { 1, 2, 3, 4, 5, 6, 7, 8 })]
    public void TimersFireInWholeSteps(int duration, bool isLoop, int[] passes)
    {
        if (isLoop)
            _timers.AddLoopTimer("t", duration, _ => _fired.Add(_pass));
        else
            _timers.AddTimer("t", duration, _ => _fired.Add(_pass));
        Passes(8);
        Assert.Equal(passes, _fired);
        Assert.Equal(isLoop, _timers.HasTimer("t"));
    }

    [Fact]
    public void ANameHasOneTimer()
    {
        var first = _timers.AddTimer("t", 32, _ => _fired.Add(-1))!;
        first.SetTimeScale(FFactor.zero);
        _timers.AddTimer("t", 64, args => _fired.Add(args[0].Int), 5);
        Passes(1);
        Assert.Empty(_fired);
        Passes(1);
        Assert.Equal([5], _fired);

        // Gone until it is added again.
        Passes(3);
        _timers.AddTimer("t", 32, _ => _fired.Add(6));
        Passes(3);
        Assert.Equal([5, 6], _fired);
    }

    [Fact]
    public void AHandlerCanKeepItsTimerAlive()
    {
        int left = 3;
        void Again(ReadOnlySpan<EventArg> args)
        {
            _fired.Add(_pass);
            if (--left > 0)
                _timers.AddTimer("t", 64, Again);
        }
        _timers.AddTimer("t", 32, Again);
        Passes(8);
        Assert.Equal([1, 3, 5], _fired);
    }

    [Fact]
    public void ADestroyedTimerIsFoundUntilTheNextPass()
    {
        _timers.AddTimer("ab", 32, _ => _fired.Add(1));
        _timers.AddTimer("ac", 32, _ => _fired.Add(2));
        _timers.DestroyTimerByPrefix("a");
        Assert.True(_timers.HasTimer("ab"));
        Passes(1);
        Assert.False(_timers.HasTimer("ab"));
        Assert.Empty(_fired);
    }

    [Fact]
    public void AScriptUnderAnInSystemNameDoesNotTakeOver()
    {
        _timers.AddTimer("t", 32, _ => _fired.Add(1));
        _timers.AddLuaTimer("t", 32, new LuaTable(), (_, _) => _fired.Add(2));
        Passes(1);
        Assert.Equal([1], _fired);
    }

    [Fact]
    public void BadTimersAreRefused()
    {
        Assert.Null(_timers.AddTimer("", 1, null));
        Assert.Null(_timers.AddTimer("t", -1, null));
    }
}
