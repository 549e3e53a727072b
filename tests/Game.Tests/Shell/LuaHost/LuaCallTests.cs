/*
 * Checks what happens around a call from C# into Lua: nesting, limits, failures, coroutines,
 * modules and disposal. Call throws to its caller, while TryCall and TryRequire report through the
 * error list of LuaTest and return nil or false. The runtime counts failures per function and per
 * module and stops calling those that fail too often. InstructionLimit and HostCallLimit bound the
 * work of one call, so tests lower them before the call they examine.
 */
using System.Runtime.CompilerServices;
using Lua;

namespace Frameward.Game.Tests.Shell.LuaHost;

public class LuaCallTests : LuaTest
{
    /// <summary>
    /// Api.CallLuaFunction is static and reads the runtime from this field, which has a separate
    /// value in each thread.
    /// </summary>
    public LuaCallTests() => Api.Current = Lua;

    [Fact]
    public void NestedCallsDoNotAllocate()
    {
        // The call goes from C# to Lua, to C# in Api.Apply, and back into Lua: 5 becomes 10, and 1
        // is added to give 11.
        var outer = Lua.DoString("local function inner(x) return Api.Twice(x) end return function(x) return Api.Apply(inner, x) + 1 end");
        // This call also warms up caches, which would otherwise count as allocations below.
        Assert.Equal(11, Lua.Read<int>(Lua.Call(outer, 5)));
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(() =>
        {
            for (int i = 0; i < 100; i++)
                Lua.Call(outer, i);
        }));
    }

    /// <summary>
    /// Neither pcall nor a coroutine may hide an overrun, or a script could go on forever by
    /// catching it. Library functions must count toward the limit as well: one rep call with a huge
    /// count or a growing unpack does much work in few instructions.
    /// </summary>
    [Theory]
    [InlineData("local t = nil; return t.x", "attempt to index a nil value")]
    [InlineData("while true do end", "runs too long")]
    [InlineData("local s = '' while true do s = s .. 'more' end", "runs too long")]
    [InlineData("local t = {} while true do t[#t + 1] = {} end", "runs too long")]
    [InlineData("local t = {} while true do table.insert(t, 1) end", "runs too long")]
    [InlineData("local t = {} while true do t[#t + 1] = ('x'):rep(100000) end", "runs too long")]
    [InlineData("local t = {} while true do t = { 1, unpack(t) } end", "runs too long")]
    [InlineData("local t = ('x'):rep(2000000000)", "runs too long")]
    [InlineData("while true do pcall(function() while true do end end) end", "runs too long")]
    [InlineData("while true do coroutine.resume(coroutine.create(function() while true do end end)) end", "runs too long")]
    [InlineData("coroutine.resume(coroutine.create(function() while true do end end))", "runs too long")]
    [InlineData("local function f() return 1 + f() end f()", "stack overflow")]
    [InlineData("local function f() Api.CallLuaFunction(f) end f()", "too many nested calls")]
    [InlineData("local function f() string.gsub('a', '.', f) end f()", "stack overflow")]
    [InlineData("coroutine.wrap(function() Api.CallLuaFunction(coroutine.yield) end)()", "yield")]
    public void FailedCallIsLoggedAndStateStaysUsable(string script, string message)
    {
        Lua.InstructionLimit = 2_000_000;
        // The local variable kept lives in a frame that the error tears down, and get still refers
        // to it.
        var function = Lua.DoString($"return function() local kept = 5; get = function() return kept end; (function() {script} end)() end");
        Assert.Equal(LuaValue.Nil, Lua.TryCall(function));
        Assert.Contains(message, Assert.Single(Errors));
        // The new locals 1, 2, 3 reuse the stack slots, so get returns 5 only if the variable was
        // moved off the stack when the call failed.
        Assert.Equal("5", Run("local a, b, c = 1, 2, 3 return get()"));
    }

    /// <summary>
    /// An ordinary error disables the function after 30 failures in a row, an overrun after the
    /// first. In the last case calls 20, 40 and so on succeed and reset the count, so all 100 calls
    /// run.
    /// </summary>
    [Theory]
    [InlineData("error('broken')", 30)]
    [InlineData("while true do end", 1)]
    [InlineData("if calls % 20 > 0 then error('broken') end", 100)]
    public void FunctionIsDisabledAfterFailures(string script, int calls)
    {
        Lua.InstructionLimit = 100_000;
        var function = Lua.DoString($"calls = 0 return function() calls = calls + 1 {script} end");
        for (int i = 0; i < 100; i++)
            Lua.TryCall(function);
        Assert.Equal($"{calls}", Run("return calls"));
        Lua.ReenableFailedFunctions();
        Lua.TryCall(function);
        // One more call shows that the function runs again after it was re-enabled.
        Assert.Equal($"{calls + 1}", Run("return calls"));
    }

    [Fact]
    public void HostCallLimitStopsLoopDespitePcall()
    {
        Lua.HostCallLimit = 100;
        // The loop does little Lua work per host call, and pcall catches what the callee throws,
        // so the host call limit must end the whole call.
        Lua.TryCall(Lua.DoString("calls = 0 return function() while true do pcall(Api.CallLuaFunction, function() calls = calls + 1 end) end end"));
        Assert.Contains("runs too long", Assert.Single(Errors));
        // The range leaves open whether one pass of the loop costs one or two host calls.
        Assert.InRange(int.Parse(Run("return calls")), 50, 100);
    }

    [Fact]
    public void ScriptCanCallBoundMethodManyTimes() =>
        Assert.Equal("600000", Run("local sum = 0 for i = 1, 300000 do sum = sum + Api.Twice(1) end return sum"));

    /// <summary>
    /// An object that outlives a runtime must not keep it alive. The manager was passed to Lua and
    /// stays referenced to the end, so a link from it to the runtime would make the test fail.
    /// </summary>
    [Fact]
    public void DisposedLuaRuntimeIsGarbageCollected()
    {
        var livingObject = new Manager();
        var state = CreateDisposedRuntime(livingObject);
        CreateDisposedRuntime(livingObject); // the Lua package keeps a reference to the last active state
        for (int round = 0; round < 3; round++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.False(state.IsAlive);
        GC.KeepAlive(livingObject);

        // Without inlining, the local variable for the runtime disappears with the method's frame
        // and cannot keep the object reachable.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference CreateDisposedRuntime(Manager manager)
        {
            using var lua = new LuaRuntime(_ => null, _ => { }, _ => { });
            lua.Bind(typeof(Manager));
            lua.Globals["manager"] = lua.ToLua(manager);
            return new(lua);
        }
    }

    [Fact]
    public void CallbackErrorIsLoggedWithTrace()
    {
        Files["ui/View"] = "local function broken()\n error('坏') end\nreturn function() broken() end";
        Assert.Equal("0 on", Run("return Api.Apply(require 'ui.View', 1), 'on'"));
        Assert.Matches(@"(?s)^ui/View:2: 坏.*ui/View:2: in .*broken.*ui/View:3", Assert.Single(Errors));
    }

    [Fact]
    public void CoroutineCanBeResumedInLaterCall()
    {
        // The coroutine yields from inside pcall and is resumed by a separate call from C#, so its
        // state must survive between calls. The squares of 1, 2 and 3 come out one per call.
        var step = Lua.DoString("""
            return coroutine.wrap(function()
              for i = 1, 9 do pcall(function() coroutine.yield(Api.Apply(function(x) return x * x end, i)) end) end
            end)
            """);
        Assert.Equal([1, 4, 9], Enumerable.Range(0, 3).Select(_ => Lua.Read<int>(Lua.Call(step))));
    }

    [Fact]
    public void ModuleIsLoadedOnce()
    {
        // The dot in the module name becomes a slash for the lookup, and the byte order mark at
        // the start must be skipped, since Lua would reject it.
        Files["pandora/Burn"] = "\uFEFFloads = (loads or 0) + 1";
        Assert.True(Lua.TryRequire("pandora.Burn") && Lua.TryRequire("pandora.Burn"));
        Assert.Equal("1", Run("return loads"));
    }

    /// <summary>
    /// The limits match those for functions: 30 errors or one overrun. The script's counter stops
    /// there although the module is requested 40 times, and another module still loads.
    /// </summary>
    [Theory]
    [InlineData("error 'broken'", 30)]
    [InlineData("while true do end", 1)]
    public void FailingModuleIsDisabledAlone(string script, int calls)
    {
        Lua.InstructionLimit = 100_000;
        (Files["Broken"], Files["Burn"]) = ($"calls = (calls or 0) + 1 {script}", "");
        for (int i = 0; i < 40; i++)
            Assert.False(Lua.TryRequire("Broken"));
        Assert.Equal($"{calls}", Run("return calls"));
        Assert.True(Lua.TryRequire("Burn"));
    }

    /// <summary>
    /// Replacing B with A in the call makes the second module require the first.
    /// </summary>
    [Theory]
    [InlineData("require 'B'")]
    [InlineData("return require 'B'")]
    [InlineData("coroutine.wrap(function() require 'B' end)()")]
    public void ModulesThatRequireEachOtherFailAtOnce(string call)
    {
        (Files["A"], Files["B"]) = ("loads = (loads or 0) + 1 " + call, call.Replace('B', 'A'));
        for (int i = 1; i <= 2; i++)
        {
            Lua.Preload("A"); // does not report the error
            Assert.False(Lua.TryRequire("A"));
            Assert.Equal(i, Errors.Count);
            Assert.Contains("loop or previous error loading module 'A'", Errors[^1]);
            // Preload and TryRequire each run A again, because a failed load is not remembered as
            // done, so loads grows by 2 per round.
            Assert.Equal($"{2 * i}", Run("return loads"));
        }
        (Files["A"], Files["B"]) = ("module('A', package.seeall) require 'B'", "module('B', package.seeall) require 'A'");
        // The module function enters the module in package.loaded before its body goes on, so the
        // nested require finds it and the cycle is harmless.
        Assert.True(Lua.TryRequire("A"));
    }

    [Fact]
    public void InstancesInheritMethods()
    {
        Lua.DoString("Burn = {} function Burn:new() return setmetatable({}, {__index = self}) end function Burn:OnInit(id) return id, 2 end");
        // Burn is passed explicitly, since new is declared with a colon and expects the table as
        // self.
        var instance = Lua.Call(Lua.Find("Burn.new"), Lua.Find("Burn"));
        var results = new LuaValue[3];
        Lua.CallWithMultipleResults(results, Lua.GetField(instance, "OnInit"), instance, 7);
        // The function returns two values for three places, and the last is filled with nil.
        Assert.Equal([7, 2, LuaValue.Nil], results);
    }

    [Fact]
    public void CallbackOfDisposedRuntimeDoesNothing()
    {
        var callback = Lua.Read<Func<int>>(Lua.DoString("return function() return 1 end"));
        Lua.Dispose();
        // The delegate outlives its runtime and then returns the default value of its result type
        // instead of calling Lua.
        Assert.Equal(0, callback());
    }
}
