namespace Frameward.Game.Tests.Battle.Flow;

public class LogicEventTests : IDisposable
{
    private readonly LogicEventDispatcher _bus = LogicEventDispatcher.Instance;
    private readonly List<string> _heard = [];

    public void Dispose() => _bus.Dispose();

    [Fact]
    public void HandlersChangeTheListWhileItIsWalkedAndObserversHearEverything()
    {
        LogicEventHandler leaving = null!, late = (_, _) => _heard.Add("late");
        leaving = (_, _) =>
        {
            _heard.Add("leaving");
            _bus.RemoveListener(LOGICEVENT_TYPE.UnitDead, leaving);
            _bus.AddListener(LOGICEVENT_TYPE.UnitDead, late);
        };
        _bus.AddObserver(LOGICEVENT_TYPE.UnitDead, (_, args) => _heard.Add("observer " + args[0].Int));
        _bus.AddListener(LOGICEVENT_TYPE.UnitDead, leaving);
        _bus.AddListener(LOGICEVENT_TYPE.UnitDead, (_, _) => _heard.Add("next"));

        _bus.SendLogicEvent(LOGICEVENT_TYPE.UnitDead, 7);
        Assert.Equal(["leaving", "late", "observer 7"], _heard);

        _heard.Clear();
        _bus.SendLogicEvent(LOGICEVENT_TYPE.UnitDead, 8);
        Assert.Equal(["next", "late", "observer 8"], _heard);
    }

    [Fact]
    public void ANumberThatNamesNoEventIsHarmless()
    {
        _bus.AddListener((LOGICEVENT_TYPE)500, (_, _) => _heard.Add("500"));
        _bus.SendLogicEvent(500);
        Assert.Empty(_heard);
    }

    [Fact]
    public void ArgumentsKeepTheirKind()
    {
        EventArg[] args = [5, 5L, 1.5f, true, "text", EventArg.Of(_heard), EventArg.Of(null)];
        Assert.Equal([5, 5L, 1.5f, true, "text", _heard, null], args.Select(a => a.Boxed));
        Assert.Equal(1.5f, args[2].Float);
        EventArg uid = ulong.MaxValue - 1;
        Assert.Equal(ulong.MaxValue - 1, (ulong)uid.Long);
        Assert.Same(_heard, args[5].As<List<string>>());
    }
}
