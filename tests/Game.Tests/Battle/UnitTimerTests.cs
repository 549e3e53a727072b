using Frameward.Game.Battle.Units;
using Frameward.Numbers;
using Lua;

namespace Frameward.Game.Tests.Battle;

public class UnitTimerTests
{
    private readonly TimerControl timers = new();
    private readonly List<int> fired = [];
    private int pass;

    private void Passes(int count)
    {
        for (int i = 0; i < count; i++)
        {
            pass++;
            timers.UpdateLogic(32);
        }
    }

    [Theory]
    [InlineData(100, false, new[] { 4 })]
    [InlineData(50, true, new[] { 2, 4, 6, 8 })] // what is left over is dropped
    [InlineData(0, true, new[] { 1, 2, 3, 4, 5, 6, 7, 8 })]
    public void TimersFireInWholeSteps(int duration, bool isLoop, int[] passes)
    {
        if (isLoop) timers.AddLoopTimer("t", duration, _ => fired.Add(pass));
        else timers.AddTimer("t", duration, _ => fired.Add(pass));
        Passes(8);
        Assert.Equal(passes, fired);
        Assert.Equal(isLoop, timers.HasTimer("t"));
    }

    [Fact]
    public void ANameHasOneTimer()
    {
        var first = timers.AddTimer("t", 32, _ => fired.Add(-1))!;
        first.SetTimeScale(FFactor.zero);
        timers.AddTimer("t", 64, args => fired.Add(args[0].Int), 5);
        Passes(1);
        Assert.Empty(fired);
        Passes(1);
        Assert.Equal([5], fired);

        // Gone until it is added again.
        Passes(3);
        timers.AddTimer("t", 32, _ => fired.Add(6));
        Passes(3);
        Assert.Equal([5, 6], fired);
    }

    [Fact]
    public void AHandlerCanKeepItsTimerAlive()
    {
        int left = 3;
        void Again(ReadOnlySpan<Game.Battle.Flow.EventArg> args)
        {
            fired.Add(pass);
            if (--left > 0) timers.AddTimer("t", 64, Again);
        }
        timers.AddTimer("t", 32, Again);
        Passes(8);
        Assert.Equal([1, 3, 5], fired);
    }

    [Fact]
    public void ADestroyedTimerIsFoundUntilTheNextPass()
    {
        timers.AddTimer("ab", 32, _ => fired.Add(1));
        timers.AddTimer("ac", 32, _ => fired.Add(2));
        timers.DestroyTimerByPrefix("a");
        Assert.True(timers.HasTimer("ab"));
        Passes(1);
        Assert.False(timers.HasTimer("ab"));
        Assert.Empty(fired);
    }

    [Fact]
    public void AScriptUnderAnInSystemNameDoesNotTakeOver()
    {
        timers.AddTimer("t", 32, _ => fired.Add(1));
        timers.AddLuaTimer("t", 32, new LuaTable(), (_, _) => fired.Add(2));
        Passes(1);
        Assert.Equal([1], fired);
    }

    [Fact]
    public void BadTimersAreRefused()
    {
        Assert.Null(timers.AddTimer("", 1, null));
        Assert.Null(timers.AddTimer("t", -1, null));
    }
}
