namespace Frameward.Game.Tests.Battle.Flow;

public class TimerTests : IDisposable
{
    private readonly BTimerManager _timers = BTimerManager.Instance;
    private readonly List<string> _firedTimers = [];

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
    public void TimerFiresInStepThatReachesItsDuration(int ms, int step)
    {
        int fired = 0, steps = 0;
        _timers.AddLogicTimer("once", ToDuration(ms), () => fired = steps);
        for (steps = 1; steps <= 8; steps++)
            _timers.LogicUpdate(32);
        Assert.Equal(step, fired);
    }

    [Fact]
    public void RepeatingTimerRestartsWithFullPeriod()
    {
        var at = new List<int>();
        _timers.AddLogicTimerRepeat("again", ToDuration(100), () => at.Add(_timers.BTime / 32));
        for (int i = 0; i < 12; i++)
            _timers.LogicUpdate(32);
        Assert.Equal([4, 8, 12], at);
    }

    [Fact]
    public void HandlerCanAddTimerWithSameName()
    {
        _timers.AddLogicTimer("a", ToDuration(0), () =>
        {
            _firedTimers.Add("first");
            _timers.AddLogicTimer("a", ToDuration(0), () => _firedTimers.Add("second"));
        });
        _timers.LogicUpdate(32);
        Assert.Equal(["first"], _firedTimers);
        _timers.LogicUpdate(32);
        Assert.Equal(["first", "second"], _firedTimers);
    }

    [Fact]
    public void LastAddOrDestroyCallDecidesIfTimerFires()
    {
        _timers.AddLogicTimer("kept", ToDuration(32), () => _firedTimers.Add("old"));
        _timers.LogicUpdate(0);
        _timers.Destroy("kept");
        _timers.AddLogicTimer("kept", ToDuration(32), () => _firedTimers.Add("new"));
        _timers.AddLogicTimer("gone", ToDuration(32), () => _firedTimers.Add("gone"));
        _timers.Destroy("gone");
        _timers.AddRealTimer("kept", 32, () => _firedTimers.Add("real"));
        _timers.GraphicUpdate(0);
        _timers.LogicUpdate(32);
        Assert.Equal(["new"], _firedTimers);
        _timers.GraphicUpdate(32);
        Assert.Equal(["new", "real"], _firedTimers);
    }

    [Fact]
    public void DestroyByTargetRemovesAllTimersOfObject()
    {
        var target = new TimerTarget();
        _timers.AddLogicTimer("one", ToDuration(0), target.OnTimer);
        _timers.AddLogicTimer("two", ToDuration(0), target.OnTimer);
        _timers.AddLogicTimer("other", ToDuration(0), () => _firedTimers.Add("other"));
        _timers.DestroyByTarget(target);
        _timers.LogicUpdate(32);
        Assert.Equal(0, target.CallCount);
        Assert.Equal(["other"], _firedTimers);
    }

    [Fact]
    public void ClearTimerWithPrefixKeepsTimersAddedSinceLastUpdate()
    {
        _timers.AddLogicTimer("X0", ToDuration(32), () => _firedTimers.Add("running"));
        _timers.LogicUpdate(0);
        _timers.AddLogicTimer("X1", ToDuration(32), () => _firedTimers.Add("pending"));
        _timers.ClearTimerWithPrefix("X");
        _timers.LogicUpdate(32);
        Assert.Equal(["pending"], _firedTimers);
    }

    private static FFactor ToDuration(int ms) => FFactor.NewVFactor(ms, 1);

    private sealed class TimerTarget
    {
        public int CallCount;
        public void OnTimer() => CallCount++;
    }
}
