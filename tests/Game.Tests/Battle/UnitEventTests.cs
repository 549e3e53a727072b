using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Lua;

namespace Frameward.Game.Tests.Battle;

public class UnitEventTests
{
    private readonly UnitEventDispatcher bus = new();
    private readonly List<string> heard = [];

    private LogicEventHandler Hear(string name) => (_, args) => heard.Add(args.IsEmpty ? name : name + args[0]);

    private void Script(LuaTable table, int type, ReadOnlySpan<EventArg> args) => heard.Add("script " + table["name"].Read<string>());

    private static LuaTable Table(string name)
    {
        var table = new LuaTable();
        table["name"] = name;
        return table;
    }

    private void Repeated(int type, ReadOnlySpan<EventArg> args) => heard.Add("same");

    [Fact]
    public void HandlersRunInOrderOfRegistrationScriptsLast()
    {
        bus.AddLuaListener(BATTLE_UNIT_EVENT.OnHurted, Table("x"), Script);
        bus.AddListener(BATTLE_UNIT_EVENT.OnHurted, Hear("a"));
        bus.AddListener(1, Hear("b"));
        bus.AddListener(1, Repeated);
        bus.AddListener(1, Repeated);

        bus.SendLogicEvent(BATTLE_UNIT_EVENT.OnHurted, 7);
        Assert.Equal(["a7", "b7", "same", "script x"], heard);
    }

    [Fact]
    public void ADeliveryKeepsRemovedHandlersButNotRemovedScripts()
    {
        var gone = Hear("gone");
        var table = Table("gone");
        bus.AddListener(500, (_, _) =>
        {
            bus.RemoveListener(500, gone);
            bus.RemoveListenerByTarget(table);
            bus.AddListener(500, Hear("new"));
        });
        bus.AddListener(500, gone);
        bus.AddLuaListener((BATTLE_UNIT_EVENT)500, table, Script);

        bus.SendLogicEvent(500);
        Assert.Equal(["gone"], heard);
        bus.SendLogicEvent(500);
        Assert.Equal(["gone", "new"], heard);
    }

    [Fact]
    public void AHandlerMayRaiseFurtherEventsAndClearTheBus()
    {
        bus.AddListener(1, (_, _) => bus.SendLogicEvent(2));
        bus.AddListener(1, Hear("after"));
        bus.AddListener(2, Hear("inner"));
        bus.AddListener(2, (_, _) => bus.Clear());
        bus.AddLuaListener(BATTLE_UNIT_EVENT.OnHurted, Table("x"), Script);

        bus.SendLogicEvent(1);
        Assert.Equal(["inner", "after"], heard);
    }
}
