/*
 * Runs Lua scripts inside the engine and checks what they see of components, frame events,
 * coroutines and engine classes. The constructor creates a runtime from Host, scripts report
 * through note, and Host.TakeRecordedCalls returns the reports joined by commas. Scripts register
 * their work first, then the test advances frames, so the order of the recorded text shows the
 * order of the callbacks.
 */
namespace Frameward.Game.Tests.Shell.LuaHost;

public class EngineScriptingTests : ShellTest
{
    private readonly LuaRuntime _lua;

    public EngineScriptingTests() => _lua = Host.CreateLua();

    [Fact]
    public void BoundTableReceivesComponentEvents()
    {
        // The metatable answers a lookup of an absent field with a function that records the
        // field's name, so each lifecycle event shows up without being defined. The second Bind
        // must have no effect: Awake and OnEnable are recorded once. Bind also sets
        // view.gameObject, or the lookup would return a function instead of the object.
        _lua.DoString("""
            view = setmetatable({}, { __index = function(_, name) return function(arg) note(name, arg == view and "view" or arg) end end })
            behaviour = SceneObject("Holder"):Add(LuaBehaviour)
            behaviour:Bind(view, "View")
            behaviour:Bind(view, "Again")
            note(view.gameObject.Name)
            """);
        Assert.Equal("Awake view, OnEnable view, Holder", Host.TakeRecordedCalls());
        // The frame lasts 0.025 seconds, and UpdateLogic receives it as 25 milliseconds.
        MainLoop.RunFrame(0.025);
        Assert.Equal("Start view, FixedUpdate view, Update view, UpdateLogic 25, LateUpdate view", Host.TakeRecordedCalls());
        _lua.DoString("behaviour:DestroyNow()");
        Assert.Equal("OnDisable view, OnDestroy view", Host.TakeRecordedCalls());
    }

    /// <summary>The data that a view shows may arrive late.</summary>
    [Theory]
    [InlineData("SceneObject('Holder'):Add(LuaBehaviour):Bind({ Update = update }, 'View')")]
    [InlineData("Frames.Update:Add(update)")]
    public void FailingUpdateIsCalledInEveryFrame(string registration)
    {
        // Calls 1 to 99 fail and call 100 records its number, so the text "100" proves that no
        // frame was skipped after the errors.
        _lua.DoString($"calls = 0 function update() calls = calls + 1 if calls < 100 then error('no data yet') end note(calls) end {registration}");
        RunFrames(100);
        Assert.Equal("100", Host.TakeRecordedCalls());
        // The 99 failures may leave at most 20 lines, so repeated errors must not flood the log.
        Assert.InRange(LogLines.Count(line => line.Contains("no data yet")), 1, 20);
    }

    [Theory]
    [InlineData("SceneObject('Holder'):Add(LuaBehaviour):Bind({ Update = update }, 'View')")]
    [InlineData("Frames.Update:Add(update)")]
    public void UpdateWithEndlessLoopIsDisabled(string registration)
    {
        _lua.DoString($"function update() note('update') while true do end end {registration}");
        // The limit is lowered after the script has registered its function, so it bounds the loop
        // in the frames that follow. One "update" in three frames means that the first overrun
        // disables the function.
        _lua.InstructionLimit = 100_000;
        RunFrames(3);
        Assert.Equal("update", Host.TakeRecordedCalls());
    }

    [Fact]
    public void ScriptCoroutinesWaitLikeEngineCoroutines()
    {
        // The inner coroutine resumes one frame after the start and the outer one waits for it,
        // then for frame 5. The stopped coroutine has already run to its first yield, so its note
        // must not appear. The function once removes itself while the Update event is calling it,
        // which must be allowed.
        _lua.DoString("""
            local start = Clock.FrameNumber
            Frames:Run(function()
              coroutine.yield(Wait.For(Frames:Run(function() coroutine.yield() note("inner", Clock.FrameNumber - start) end)))
              coroutine.yield(Wait.Until(function() return Clock.FrameNumber - start == 5 end))
              note("outer", Clock.FrameNumber - start)
              local function failing() error("late") end
              failing()
            end)
            Frames:Run(function() coroutine.yield() note("stopped") end):Stop()
            local function once() note("beat") Frames.Update:Remove(once) end
            Frames.Update:Add(once)
            """);
        RunFrames(6);
        Assert.Equal("beat, inner 1, outer 5", Host.TakeRecordedCalls());
        // The error comes from a resumed coroutine, and its log entry must still name the failing
        // function.
        Assert.Matches("(?s)late.*failing", Assert.Single(LogLines));
    }

    [Fact]
    public void ScriptsCanUseEngineClasses()
    {
        // Position.Z is 3 * 2 = 6 when the toggle is switched on. After DestroyUIObj with false
        // the object can still be found, but switching the toggle off records nothing. Version
        // 1.10 is greater than 1.9 because the parts compare as numbers.
        _lua.DoString("""
            local object = SceneObject("Switch")
            object.Position = Vec3(1, 2, 3) * 2
            object:Add(Toggle).Changed:Add(function(on) note(on, object.Position.Z) end)
            object:Get(Toggle).IsOn = true
            GameUtil.DestroyUIObj(object, false)
            object:Get(Control).IsOn = false
            note(World.FindComponent(Toggle).SceneObject == object, System.Version("1.10") > System.Version("1.9"), System.Path.GetFileName("a/b.txt"))
            """);
        Assert.Equal("true 6, true true b.txt", Host.TakeRecordedCalls());
    }

    [Fact]
    public void ProtobufMessagesRoundTrip()
    {
        // The role ID is 2^53 + 1, which a Lua number cannot hold exactly, so it travels as a
        // string.
        _lua.DoString("""
            local pb = require "pb"
            local sent = { playerList = { { seat = 2, roleBaseInfo = { roleId = "9007199254740993", name = "蓮" } } } }
            local player = pb.decode("BattleInfo", pb.encode("BattleInfo", sent)).playerList[1]
            note(player.seat, player.roleBaseInfo.roleId, player.roleBaseInfo.name)
            """);
        Assert.Equal("2 9007199254740993 蓮", Host.TakeRecordedCalls());
    }
}
