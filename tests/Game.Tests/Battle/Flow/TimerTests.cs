namespace Frameward.Game.Tests.Battle.Flow;

public class TimerTests : IDisposable
{
    private readonly BTimerManager _timers = BTimerManager.Instance;
    private readonly List<string> _fired = [];

    public TimerTests()
    {
        _timers.Init();
        _timers.ResetClockTime();
    }

    public void Dispose() => _timers.Clear();

    [Theory]
    [InlineData(0, 1)]
    [InlineData(32, 1)]
    [InlineData(33, 2)]
    [InlineData(100, 4)]
    public void ATimerFiresInTheStepThatCompletesItsTime(int ms, int step)
    {
        int fired = 0, steps = 0;
        _timers.AddLogicTimer("once", Ms(ms), () => fired = steps);
        for (steps = 1; steps <= 8; steps++)
            _timers.LogicUpdate(32);
        Assert.Equal(step, fired);
    }

    [Fact]
    public void ARepeatingTimerBeginsEachPeriodWhole()
    {
        var at = new List<int>();
        _timers.AddLogicTimerRepeat("again", Ms(100), () => at.Add(_timers.BTime / 32));
        for (int i = 0; i < 12; i++)
            _timers.LogicUpdate(32);
        Assert.Equal([4, 8, 12], at);
    }

    [Fact]
    public void AHandlerMayPutANewTimerUnderItsOwnName()
    {
        _timers.AddLogicTimer("a", Ms(0), () =>
        {
            _fired.Add("first");
            _timers.AddLogicTimer("a", Ms(0), () => _fired.Add("second"));
        });
        _timers.LogicUpdate(32);
        Assert.Equal(["first"], _fired);
        _timers.LogicUpdate(32);
        Assert.Equal(["first", "second"], _fired);
    }

    [Fact]
    public void TheLastWordOfDestroyingAndAddingCountsAndKindsDoNotMix()
    {
        _timers.AddLogicTimer("kept", Ms(32), () => _fired.Add("old"));
        _timers.LogicUpdate(0);
        _timers.Destroy("kept");
        _timers.AddLogicTimer("kept", Ms(32), () => _fired.Add("new"));
        _timers.AddLogicTimer("gone", Ms(32), () => _fired.Add("gone"));
        _timers.Destroy("gone");
        _timers.AddRealTimer("kept", 32, () => _fired.Add("real"));
        _timers.GraphicUpdate(0);
        _timers.LogicUpdate(32);
        Assert.Equal(["new"], _fired);
        _timers.GraphicUpdate(32);
        Assert.Equal(["new", "real"], _fired);
    }

    [Fact]
    public void TimersGoWithTheObjectTheyCall()
    {
        var bell = new Bell();
        _timers.AddLogicTimer("one", Ms(0), bell.Ring);
        _timers.AddLogicTimer("two", Ms(0), bell.Ring);
        _timers.AddLogicTimer("other", Ms(0), () => _fired.Add("other"));
        _timers.DestroyByTarget(bell);
        _timers.LogicUpdate(32);
        Assert.Equal(0, bell.Rung);
        Assert.Equal(["other"], _fired);
    }

    [Fact]
    public void APrefixEndsOnlyTimersThatRunAlready()
    {
        _timers.AddLogicTimer("X0", Ms(32), () => _fired.Add("running"));
        _timers.LogicUpdate(0);
        _timers.AddLogicTimer("X1", Ms(32), () => _fired.Add("pending"));
        _timers.ClearTimerWithPrefix("X");
        _timers.LogicUpdate(32);
        Assert.Equal(["pending"], _fired);
    }

    private static FFactor Ms(int ms) => FFactor.NewVFactor(ms, 1);

    private sealed class Bell
    {
        public int Rung;
        public void Ring() => Rung++;
    }
}
