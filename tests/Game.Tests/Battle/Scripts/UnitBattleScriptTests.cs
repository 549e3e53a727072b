/*
 * Tests how a unit's PandoraControl opens, updates, limits, closes and clears Lua scripts, and how
 * it copes with broken ones. StartBattle writes the Probe script with a test's extra code behind
 * it, creates the arena and then a fresh Lua runtime in which scripts can reach the control
 * directly. Probe numbers its instances and records its hook calls, so the expected texts show
 * which instance ran, in which order and with which arguments. Disposal can come later than
 * closing, so the tests run steps or call UpdateDispose or ClearPandora before they check it.
 */
namespace Frameward.Game.Tests.Battle.Scripts;

public class UnitBattleScriptTests
{
    /// <summary>Ids of scripts with different settings. BattlePandorasConfig and BattlePandoraScriptsConfig use the same ids.</summary>
    private const int MultiInstanceScriptId = 1, SingleInstanceScriptId = 2, SharedScriptId = 3, ReplacedScriptId = 4, NoUpdateScriptId = 5;

    private const string ProbeScript = """
        Probe = { count = 0 }
        function Probe:new() Probe.count = Probe.count + 1 return setmetatable({ name = Probe.count }, { __index = self }) end
        function Probe:OnInit(owner, uid, scriptId, configId, args) self.uid = uid note("init", self.name, configId, unpack(args)) end
        function Probe:OnUpdate(delta) note("update", self.name, delta) end
        function Probe:AddConfig(configId) note("add", self.name, configId) end
        function Probe:DelConfig(index) note("del", self.name, index) end
        function Probe:OnDispose() note("dispose", self.name) end
        """;

    private readonly TestScriptHost _host = new SceneObject("Application").Add<TestScriptHost>();
    private readonly MemorySource _files = new()
    {
        ["Config/Json/BattlePandorasConfig.json"] = JsonConvert.SerializeObject(Enumerable.Range(1, 5).Select(id => new { id, scriptId = id })),
        ["Config/Json/BattlePandoraScriptsConfig.json"] = """
            [{ "id": 1, "scriptName": "Probe", "isFrameUpdate": true },
             { "id": 2, "scriptName": "Probe", "limitNum": 1 },
             { "id": 3, "scriptName": "Probe", "limitNum": 1, "isOverlay": true, "isOpenBroadcast": true },
             { "id": 4, "scriptName": "Probe", "limitNum": 1, "isOverlay": true, "isReplace": true },
             { "id": 5, "scriptName": "Probe" }]
            """,
    };

    private Arena _arena = null!;

    private PandoraControl Control => _arena.Hero.PandoraController;

    [Fact]
    public void ScriptRunsUntilClosed()
    {
        StartBattle();
        int runner = Control.OpenPandora(null, MultiInstanceScriptId, 7, -8);
        Control.OpenPandora(null, NoUpdateScriptId);
        _arena.RunSteps();
        Control.ClosePandoraByUid(runner);
        _arena.RunSteps();
        // Both scripts are open during the first step, but only instance 1 is updated. Once
        // closed, it gets no update in the second step.
        Assert.Equal("init 1 1 7 -8, init 2 5, update 1 32, del 1 1, dispose 1", _host.TakeRecordedCalls());
        Assert.Equal(NoUpdateScriptId, Assert.Single(Control.GetAllPandoraScripts()).ScriptId);
        // An unknown id opens nothing: the result is 0 and one error is logged.
        Assert.Equal(0, Control.OpenPandora(null, 99));
        Assert.Equal(["BattlePandoraConfig is not exist config! id: 99"], _arena.Errors);
    }

    [Fact]
    public void TimerWithoutTableCallsItsFunction()
    {
        StartBattle();
        // With nil in place of the table, the function still receives it as its first argument,
        // and its own arguments follow. A step lasts 32, so four steps reach 128: the single timer
        // fires at 32, the loop at 64 and 128.
        ApplicationHost.Instance!.GetLua()!.DoString($$"""
            PandoraSystem.AddUnitTimer({{_arena.Hero.EntityIndex}}, "once", 32, nil, function(table, args) note("once", tostring(table), args[1]) end, { 5 })
            PandoraSystem.AddUnitLooperTimer({{_arena.Hero.EntityIndex}}, "loop", 64, nil, function(table) note("loop", tostring(table)) end)
            """);
        _arena.RunSteps(4);
        Assert.Equal("once nil 5, loop nil, loop nil", _host.TakeRecordedCalls());
    }

    /// <summary>
    /// At the limit, script 2 refuses to open and returns 0, script 3 adds the config to the
    /// running instance, and script 4 disposes the old instance and starts a new one.
    /// </summary>
    [Theory]
    [InlineData(SingleInstanceScriptId, false, "init 1 2, init 2 2")]
    [InlineData(SharedScriptId, true, "init 1 3, add 1 3, init 2 3")]
    [InlineData(ReplacedScriptId, true, "init 1 4, dispose 1, init 2 4, init 3 4")]
    public void InstanceLimitAppliesPerCaster(int id, bool startsAgain, string notes)
    {
        StartBattle();
        Control.OpenPandora(null, id);
        // The first opening had no caster, yet it counts against the hero's limit, so a null
        // caster is treated like the owner. The monster is another caster and gets its own
        // instance.
        Assert.Equal(startsAgain, Control.OpenPandora(_arena.Hero, id) != 0);
        Control.OpenPandora(_arena.CreateMonster(1001, 25), id);
        Assert.Equal(notes, _host.TakeRecordedCalls());
    }

    [Fact]
    public void ClosedScriptCanBeOpenedAgainInSameStep()
    {
        StartBattle();
        // The closed instance must no longer count against its limit of 1, although no step has
        // run in between.
        Control.ClosePandoraByUid(Control.OpenPandora(null, SingleInstanceScriptId));
        Assert.NotEqual(0, Control.OpenPandora(null, SingleInstanceScriptId));
        Assert.Equal("init 1 2, del 1 1, dispose 1, init 2 2", _host.TakeRecordedCalls());
    }

    [Fact]
    public void ScriptOpenedTwiceRunsUntilClosedTwice()
    {
        StartBattle();
        int openEvents = 0;
        _arena.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaPandoraOpen, (_, _) => openEvents++);
        int first = Control.OpenPandora(null, SharedScriptId), second = Control.OpenPandora(null, SharedScriptId);
        Control.ClosePandoraByUid(second);
        Control.UpdateDispose();
        Control.ClosePandoraByUid(first);
        Control.UpdateDispose();
        // Each opening has its own uid and must be closed separately. Closing the second removes
        // config 2 and keeps the instance alive; closing the first removes the last config and
        // disposes it. The open event is sent only for the new instance, not for the added config.
        Assert.Equal((1, "init 1 3, add 1 3, del 1 2, del 1 1, dispose 1"), (openEvents, _host.TakeRecordedCalls()));
    }

    /// <summary>
    /// In the last case, disposing 1 opens instance 3, and disposing 2 opens instance 4, which
    /// replaces 3. Instances 3 and 4 open nothing because of the name check, so ClearPandora comes
    /// to an end.
    /// </summary>
    [Theory]
    [InlineData("function Probe:OnUpdate() control:FinishPandora(self.uid) end", "dispose 1, dispose 2")]
    [InlineData("function Probe:OnUpdate() control:ClearPandora() end", "dispose 1, dispose 2")]
    [InlineData("function Probe:OnDispose() note('dispose', self.name) control:FinishPandora(self.uid) control:ClearPandora() end",
        "update 1 32, update 2 32, dispose 1, dispose 2")]
    [InlineData("function Probe:OnDispose() note('dispose', self.name) if self.name < 3 then control:OpenPandora(nil, 4) end end",
        "update 1 32, update 2 32, dispose 1, init 3 4, dispose 2, dispose 3, init 4 4, dispose 4")]
    public void ScriptIsDisposedOnceEvenIfHooksStartOrEndScripts(string hook, string notes)
    {
        StartBattle(hook);
        Control.OpenPandora(null, MultiInstanceScriptId);
        Control.OpenPandora(null, MultiInstanceScriptId);
        // Discards the two init records, so that the expected text starts with the step.
        _host.TakeRecordedCalls();
        _arena.RunSteps();
        Control.ClearPandora();
        Assert.Equal(notes, _host.TakeRecordedCalls());
        Assert.Empty(Control.GetAllPandoraScripts());
        Assert.Empty(_arena.Errors);
    }

    /// <summary>
    /// The (?s) option lets the pattern run across line breaks, since the message and the script
    /// position can be on different lines.
    /// </summary>
    [Theory]
    [InlineData("return self.missing.field", "(?s)index a nil value.*pandora/Probe:8")]
    [InlineData("while true do end", "(?s)runs too long.*pandora/Probe:8")]
    [InlineData("local s = '' while true do s = s .. 'more' end", "(?s)runs too long.*pandora/Probe:8")]
    [InlineData("local function down() return 1 + down() end down()", "(?s)stack overflow.*pandora/Probe:8")]
    [InlineData("control:UpdateLogic(1)", "(?s)too many nested calls.*pandora/Probe:8")]
    public void ScriptErrorIsLoggedAndStepContinues(string body, string line)
    {
        // Only instance 1 runs the faulty code. Instance 2 belongs to a monster and sets done,
        // which proves that the error did not stop the other unit's update.
        StartBattle($"function Probe:OnUpdate() if self.name == 1 then {body} else done = true end end");
        Control.OpenPandora(null, MultiInstanceScriptId);
        _arena.CreateMonster(1001, 25).PandoraController.OpenPandora(null, MultiInstanceScriptId);
        _arena.RunSteps();
        Assert.Matches(line, Assert.Single(_arena.Errors));
        Assert.True(_host.GetLua()!.Globals["done"].ToBoolean());
    }

    [Theory]
    [InlineData("OnUpdate")]
    [InlineData("OnDispose")]
    public void RecursiveScriptStopsAtLimit(string hook)
    {
        // Each update or disposal opens another script 1, which has no instance limit of its own.
        // A general limit must end the chain, with a single logged error.
        StartBattle($"function Probe:{hook}() control:OpenPandora(nil, 1) end");
        Control.OpenPandora(null, MultiInstanceScriptId);
        _arena.RunSteps();
        Control.ClearPandora();
        Assert.Contains("Probe is not opened", Assert.Single(_arena.Errors));
    }

    /// <summary>
    /// The extra code runs after Probe is defined. A file that fails halfway is therefore reported
    /// like one without a table, even though its hooks were already set.
    /// </summary>
    [Theory]
    [InlineData("Probe = nil", "Please make sure table equal scriptName. LuaScript can't find table: Probe. fileName: Probe")]
    [InlineData("error('half made')", "Please make sure table equal scriptName. LuaScript can't find table: Probe. fileName: Probe")]
    [InlineData("Probe.new = nil", "Pandora template missing! Func new() is not exist in Probe")]
    [InlineData("function Probe:new() end", "create Pandora failed in Probe")]
    [InlineData("Probe.OnInit = nil", "LuaScript is not PandoraScript. can't find init function. fileName: Probe")]
    public void InvalidScriptIsRemovedWithoutCallingHooks(string invalidCode, string line)
    {
        StartBattle(invalidCode);
        // A uid other than 0 does not mean that the script works: the broken script still gets one
        // and is gone after the step.
        Assert.NotEqual(0, Control.OpenPandora(null, MultiInstanceScriptId));
        _arena.RunSteps();
        Assert.Equal(("", line), (_host.TakeRecordedCalls(), _arena.Errors[^1]));
        Assert.Empty(Control.GetAllPandoraScripts());
    }

    [Fact]
    public void ClearingScriptsResetsCountersButKeepsNamedValues()
    {
        StartBattle();
        Control.ChangePandoraEnergy(1, 3, true);
        Control.ChangePandoraEnergy(1, 5, false);
        Control.ChangePandoraEnergy(2, -4, true);
        // Taking 5 from 3 stops at 0 instead of -2, but adding -4 to an empty counter gives -4, so
        // only subtraction has a lower bound.
        Assert.Equal((0, -4), (Control.GetPandoraEnergy(1), Control.GetPandoraEnergy(2)));

        // The value 1 is due to become 7 after 320. Nine steps reach 288, so the change is still
        // pending when 2 is set. Neither the new value nor ClearPandora cancels it, and after
        // eleven steps, at 352, the value is 7.
        Control.SetPandoraUniqueParam("k", 1, 320, 7);
        _arena.RunSteps(9);
        Control.SetPandoraUniqueParam("k", 2, 0, 0);
        Control.ClearPandora();
        Assert.Equal((0, 2), (Control.GetPandoraEnergy(2), Control.GetPandoraUniqueParam("k")));
        _arena.RunSteps(2);
        Assert.Equal(7, Control.GetPandoraUniqueParam("k"));
    }

    /// <summary>Starts a battle in which scripts can call the hero's PandoraControl directly, to test nested calls.</summary>
    private void StartBattle(string extraCode = "")
    {
        // Code added at the end can redefine Probe's functions, because later Lua definitions
        // replace earlier ones.
        _files["Lua/pandora/Probe.lua"] = $"{ProbeScript}\n{extraCode}";
        _arena = new Arena(new ArenaSetup { Files = _files, Heroes = ["Lamplighter"] });
        // The runtime is created after the arena because the control global needs the arena's
        // hero. The instruction limit makes endless loops in scripts fail quickly.
        LuaRuntime lua = _host.CreateLua();
        lua.InstructionLimit = 2_000_000;
        lua.Bind(typeof(PandoraControl));
        lua.Globals["control"] = lua.ToLua(Control);
    }
}
