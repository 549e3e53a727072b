using Lua;

namespace Frameward.Game.Tests.Battle;

public class UnitEventTests
{
    private readonly UnitEventDispatcher _bus = new();
    private readonly List<string> _heard = [];

    private LogicEventHandler Hear(string name) => (_, args) => _heard.Add(args.IsEmpty ? name : name + args[0]);

    private void Script(LuaTable table, int type, ReadOnlySpan<EventArg> args) => _heard.Add("script " + table["name"].Read<string>());

    private static LuaTable Table(string name)
    {
        var table = new LuaTable();
        table["name"] = name;
        return table;
    }

    private void Repeated(int type, ReadOnlySpan<EventArg> args) => _heard.Add("same");

    [Fact]
    public void HandlersRunInOrderOfRegistrationScriptsLast()
    {
        _bus.AddLuaListener(BATTLE_UNIT_EVENT.OnHurted, Table("x"), Script);
        _bus.AddListener(BATTLE_UNIT_EVENT.OnHurted, Hear("a"));
        _bus.AddListener(1, Hear("b"));
        _bus.AddListener(1, Repeated);
        _bus.AddListener(1, Repeated);

        _bus.SendLogicEvent(BATTLE_UNIT_EVENT.OnHurted, 7);
        Assert.Equal(["a7", "b7", "same", "script x"], _heard);
    }

    [Fact]
    public void ADeliveryKeepsRemovedHandlersButNotRemovedScripts()
    {
        var gone = Hear("gone");
        var table = Table("gone");
        _bus.AddListener(500, (_, _) =>
        {
            _bus.RemoveListener(500, gone);
            _bus.RemoveListenerByTarget(table);
            _bus.AddListener(500, Hear("new"));
        });
        _bus.AddListener(500, gone);
        _bus.AddLuaListener((BATTLE_UNIT_EVENT)500, table, Script);

        _bus.SendLogicEvent(500);
        Assert.Equal(["gone"], _heard);
        _bus.SendLogicEvent(500);
        Assert.Equal(["gone", "new"], _heard);
    }

    [Fact]
    public void AHandlerMayRaiseFurtherEventsAndClearTheBus()
    {
        _bus.AddListener(1, (_, _) => _bus.SendLogicEvent(2));
        _bus.AddListener(1, Hear("after"));
        _bus.AddListener(2, Hear("inner"));
        _bus.AddListener(2, (_, _) => _bus.Clear());
        _bus.AddLuaListener(BATTLE_UNIT_EVENT.OnHurted, Table("x"), Script);

        _bus.SendLogicEvent(1);
        Assert.Equal(["inner", "after"], _heard);
    }
}
