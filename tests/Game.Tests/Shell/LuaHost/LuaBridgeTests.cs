/*
 * Checks the calls that C# code makes into Lua through GameLuaBridge. The scripts define functions
 * in the global table CsharpBridge, which record their arguments with note, and the tests compare
 * the recorded text. The remaining tests cover failures: what gets logged, what a query returns
 * instead of a result, and when a failing function is cut off.
 */
namespace Frameward.Game.Tests.Shell.LuaHost;

public class LuaBridgeTests : ShellTest
{
    private readonly LuaRuntime _lua;

    public LuaBridgeTests() => _lua = Host.CreateLua();

    [Fact]
    public void ArgumentsAreConvertedForLuaCalls()
    {
        // The helper show makes types visible: strings get quotes, and userdata is increased by
        // one, which works for a 64-bit integer. The fallback function records a call to an
        // undefined bridge function, and select("#") keeps nil arguments that would otherwise be
        // lost. UpdateSlotSkillStatus is defined separately because its arguments are lists.
        _lua.DoString("""
            local function show(v) return type(v) == "string" and "'" .. v .. "'" or type(v) == "userdata" and v + 1 or v end
            setmetatable(CsharpBridge, { __index = function(_, name)
              return function(...) local n, a, b, c = select("#", ...), ... note(name, unpack({ show(a), show(b), show(c) }, 1, n)) end
            end })
            function CsharpBridge.UpdateSlotSkillStatus(slots, states) note(slots.Count, slots[0], states[0]) end
            """);
        (Action Send, string Heard)[] cases =
        [
            (() => GameLuaBridge.GameBattleSetLoadProgress(ulong.MaxValue, 40), "UpdateFigherLoadingProgress '18446744073709551615' 40"),
            (() => GameLuaBridge.SendLuaLogicEvent("Battle_HeroLeave", ulong.MaxValue - 1, "蓮"),
                "SendLogicEventWithArgs 'Battle_HeroLeave' 18446744073709551615 '蓮'"),
            (() => GameLuaBridge.SendLuaToOpenView("Show", "View", true), "SendToOpenViewWithArgs 'Show' 'View' true"),
            (() => GameLuaBridge.SetBattlePause(false), "SendLogicEventWithArgs 'ResumeBattle'"),
            (() => GameLuaBridge.ShowMonsterDescTip(1, null, 5), "ShowMonsterDescTip 1 nil 5"),
            (() => GameLuaBridge.BattleTransitions(0.5f, 1), "BattleTransitions 0.5 1"),
            (() => GameLuaBridge.ShowPvpWait(4000), "ShowPvpWait 3999"),
            (() => GameLuaBridge.ShowSkillFreeStatus(3, true), "1 3 true"),
        ];
        foreach (var (send, expected) in cases)
        {
            // The value ulong.MaxValue - 1 arrives as userdata and is recorded as
            // 18446744073709551615 after the addition, whereas the load progress call passes its
            // ID as a quoted string.
            send();
            Assert.Equal(expected, Host.TakeRecordedCalls());
        }
        Assert.Empty(LogLines);
    }

    /// <summary>
    /// With a scripted UI the four calls are all recorded. Without it, the two VerifyEnable calls
    /// still run and the plain ones are dropped silently.
    /// </summary>
    [Theory]
    [InlineData(true, "Mark 1, Mark, Mark 2, Mark")]
    [InlineData(false, "Mark 2, Mark")]
    public void OnlyFunctionsForVerificationRunWithoutScriptedUi(bool hasUi, string expectedCalls)
    {
        Host.CreateLua(hasUi).DoString("function CsharpBridge.Mark(...) note('Mark', ...) end");
        GameLuaBridge.CallFuncStrArg("Mark", "1");
        GameLuaBridge.CallFunc("Mark");
        GameLuaBridge.CallFuncStrArgVerifyEnable("Mark", "2");
        GameLuaBridge.CallFuncVerifyEnable("Mark");
        Assert.Equal(expectedCalls, Host.TakeRecordedCalls());
    }

    [Fact]
    public void SkillPageIsSentAsJson()
    {
        // Creating the arena sets up the main player that is read below.
        _ = new Arena();
        // The inner parentheses drop the second result of gsub, the number of replacements, which
        // note would record too.
        _lua.DoString("function CsharpBridge.BattleViewResetSkills(json) note((json:gsub('%s', ''))) end");
        PlayerData data = BattlePlayerManager.Instance.GetMainPlayer()!.Data!;
        data.SkillPageStruct = new(SKILLPAGE_MODE.Rookie, [new(2, 1001)], [new(2, null)]);
        // The ID belongs to another player, so this call must send nothing: the recorded text
        // holds a single JSON object.
        GameLuaBridge.BattleViewResetSkillsByUid(data.Uid + 1);
        GameLuaBridge.BattleViewResetSkillsByUid(data.Uid);
        Assert.Equal("""{"mode":1,"slots":[{"slotId":2,"skillId":1001}],"bindInfos":[{"sourceSlot":2,"bindList":null}]}""", Host.TakeRecordedCalls());
    }

    /// <summary>
    /// A result of the wrong type, even with one wrong element, turns into null without a log line.
    /// An error raised by the script gives null as well, but is logged.
    /// </summary>
    [Theory]
    [InlineData("return { 4, 5 }", new[] { 4, 5 }, 0)]
    [InlineData("return { 4, 'five' }", null, 0)]
    [InlineData("return 4", null, 0)]
    [InlineData("error('broken')", null, 1)]
    public void QueryReturnsDefaultForUnexpectedResult(string body, int[]? expected, int logged)
    {
        _lua.DoString($"function CsharpBridge.ParsePandoraConfig() {body} end");
        Assert.Equal(expected, GameLuaBridge.ParsePandoraConfig(1));
        Assert.Equal(logged, LogLines.Count);
    }

    [Fact]
    public void MissingLuaFunctionIsLoggedExceptForQueries()
    {
        // Removing the metatable makes undefined functions look absent again. The log still
        // reports GiveUpBattle as missing, so registering another table under the same name does
        // not replace the first.
        _lua.DoString("setmetatable(CsharpBridge, nil) LuaFunctionCaller.Instance:RegisterCaller('CsharpBridge', { GiveUpBattle = print })");
        Assert.Equal(0UL, GameLuaBridge.GetRoleId());
        GameLuaBridge.GiveUpBattle();
        // After Clear the name has no table at all, so the calls below test that case.
        LuaFunctionCaller.Instance.Clear();
        Assert.False(GameLuaBridge.IsViewShow("Any"));
        GameLuaBridge.BackToLogin();
        Assert.Equal(
        [
            "CsharpBridge luaTable is not exist function: GiveUpBattle",
            "CsharpBridge luaTable is not register in LuaFunctionCaller!",
            "CsharpBridge luaTable is not exist function: BackToLogin",
        ], LogLines);
    }

    [Fact]
    public void ScriptErrorIsThrownOnlyByCallLuaFunction()
    {
        _lua.DoString("function CsharpBridge.ShowView(name) error(name) end");
        GameLuaBridge.ShowView("Title");
        Assert.Contains("Title", Assert.Single(LogLines));
        // The same script error is logged and swallowed in the typed bridge method, but passes to
        // the caller here.
        Assert.Throws<LuaScriptException>(() => LuaFunctionCaller.Instance.CallLuaFunction("CsharpBridge", "ShowView", "Title"));
    }

    [Fact]
    public void FailingEventHandlerDoesNotDisableOtherEvents()
    {
        _lua.DoString("function CsharpBridge.SendLogicEventWithArgs(name) if name == 'Broken' then error(name) end note(name) end");
        // Of 40 failing calls 30 are logged, then this event is cut off. "Other" goes through the
        // same Lua function and still arrives, so failures are counted per event name and not per
        // function.
        for (int i = 0; i < 40; i++)
            GameLuaBridge.SendLuaLogicEvent("Broken");
        GameLuaBridge.SendLuaLogicEvent("Other");
        Assert.Equal((30, "Other"), (LogLines.Count, Host.TakeRecordedCalls()));
    }

    [Fact]
    public void SendLuaLogicEventDoesNotAllocate()
    {
        static void Send() => GameLuaBridge.SendLuaLogicEvent("Event", 1, 0.5f, true);
        // The first call does the one-time work, such as compiling and filling caches, so that the
        // measured call shows the steady state.
        Send();
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(Send));
    }
}
