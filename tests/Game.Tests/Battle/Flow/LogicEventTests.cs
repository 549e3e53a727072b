/*
 * Pins down the delivery order of logic events and the round trip of values through EventArg.
 * Listeners append to one list, which the tests compare after each send. The dispatcher is a
 * singleton, so Dispose runs on it after each test.
 */
namespace Frameward.Game.Tests.Battle.Flow;

public class LogicEventTests : IDisposable
{
    private readonly LogicEventDispatcher _dispatcher = LogicEventDispatcher.Instance;
    private readonly List<string> _receivedEvents = [];

    public void Dispose() => _dispatcher.Dispose();

    [Fact]
    public void NextListenerIsSkippedIfListenerRemovesItself()
    {
        LogicEventHandler leaving = null!, late = (_, _) => _receivedEvents.Add("late");
        leaving = (_, _) =>
        {
            _receivedEvents.Add("leaving");
            _dispatcher.RemoveListener(LOGICEVENT_TYPE.UnitDead, leaving);
            _dispatcher.AddListener(LOGICEVENT_TYPE.UnitDead, late);
        };
        _dispatcher.AddViewListener(LOGICEVENT_TYPE.UnitDead, (_, args) => _receivedEvents.Add("observer " + args[0].Int));
        _dispatcher.AddListener(LOGICEVENT_TYPE.UnitDead, leaving);
        _dispatcher.AddListener(LOGICEVENT_TYPE.UnitDead, (_, _) => _receivedEvents.Add("next"));

        // The pass starts with leaving and next. Once leaving has removed itself and added late,
        // the list is next, late; the pass goes on at index 1, so late runs and next is missed.
        // View listeners run last.
        _dispatcher.SendLogicEvent(LOGICEVENT_TYPE.UnitDead, 7);
        Assert.Equal(["leaving", "late", "observer 7"], _receivedEvents);

        _receivedEvents.Clear();
        _dispatcher.SendLogicEvent(LOGICEVENT_TYPE.UnitDead, 8);
        Assert.Equal(["next", "late", "observer 8"], _receivedEvents);
    }

    [Fact]
    public void UnknownEventTypeIsIgnored()
    {
        _dispatcher.AddListener((LOGICEVENT_TYPE)500, (_, _) => _receivedEvents.Add("500"));
        _dispatcher.SendLogicEvent(500);
        Assert.Empty(_receivedEvents);
    }

    [Fact]
    public void EventArgKeepsValueAndType()
    {
        EventArg[] args = [5, 5L, 1.5f, true, "text", EventArg.FromObject(_receivedEvents), EventArg.FromObject(null)];
        Assert.Equal([5, 5L, 1.5f, true, "text", _receivedEvents, null], args.Select(a => a.BoxedValue));
        Assert.Equal(1.5f, args[2].Float);
        // Stored as a long this is -2, and casting back to ulong restores the same bits.
        EventArg uid = ulong.MaxValue - 1;
        Assert.Equal(ulong.MaxValue - 1, (ulong)uid.Long);
        Assert.Same(_receivedEvents, args[5].As<List<string>>());
    }
}
