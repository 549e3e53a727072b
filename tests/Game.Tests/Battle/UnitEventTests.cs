using Lua;

namespace Frameward.Game.Tests.Battle;

public class UnitEventTests
{
    private readonly UnitEventDispatcher _dispatcher = new();
    private readonly List<string> _received = [];

    private LogicEventHandler CreateHandler(string name) => (_, args) => _received.Add(args.IsEmpty ? name : name + args[0]);

    private void OnScriptEvent(LuaTable table, int type, ReadOnlySpan<EventArg> args) => _received.Add("script " + table["name"].Read<string>());

    private static LuaTable CreateTable(string name)
    {
        var table = new LuaTable();
        table["name"] = name;
        return table;
    }

    private void OnEvent(int type, ReadOnlySpan<EventArg> args) => _received.Add("same");

    [Fact]
    public void HandlersRunInRegistrationOrderBeforeScripts()
    {
        _dispatcher.AddLuaListener(BATTLE_UNIT_EVENT.OnHurted, CreateTable("x"), OnScriptEvent);
        _dispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, CreateHandler("a"));
        _dispatcher.AddListener(1, CreateHandler("b"));
        _dispatcher.AddListener(1, OnEvent);
        _dispatcher.AddListener(1, OnEvent);

        _dispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnHurted, 7);
        Assert.Equal(["a7", "b7", "same", "script x"], _received);
    }

    [Fact]
    public void RemovalDuringDispatchSkipsOnlyLuaListeners()
    {
        var removedHandler = CreateHandler("gone");
        var table = CreateTable("gone");
        _dispatcher.AddListener(500, (_, _) =>
        {
            _dispatcher.RemoveListener(500, removedHandler);
            _dispatcher.RemoveListenerByTarget(table);
            _dispatcher.AddListener(500, CreateHandler("new"));
        });
        _dispatcher.AddListener(500, removedHandler);
        _dispatcher.AddLuaListener((BATTLE_UNIT_EVENT)500, table, OnScriptEvent);

        _dispatcher.SendLogicEvent(500);
        Assert.Equal(["gone"], _received);
        _dispatcher.SendLogicEvent(500);
        Assert.Equal(["gone", "new"], _received);
    }

    [Fact]
    public void ClearingDuringDispatchSkipsOnlyLuaListeners()
    {
        _dispatcher.AddListener(1, (_, _) => _dispatcher.SendLogicEvent(2));
        _dispatcher.AddListener(1, CreateHandler("after"));
        _dispatcher.AddListener(2, CreateHandler("inner"));
        _dispatcher.AddListener(2, (_, _) => _dispatcher.Clear());
        _dispatcher.AddLuaListener(BATTLE_UNIT_EVENT.OnHurted, CreateTable("x"), OnScriptEvent);

        _dispatcher.SendLogicEvent(1);
        Assert.Equal(["inner", "after"], _received);
    }
}
