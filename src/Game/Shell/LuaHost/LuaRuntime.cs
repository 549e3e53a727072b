using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using System.Text;
using Lua;
using Lua.Runtime;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>A script failed. The message holds the script's trace.</summary>
public sealed class LuaError(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>One Lua state at language level 5.1. Calls are synchronous, may nest, and belong on one thread.</summary>
public sealed partial class LuaRuntime : IDisposable
{
    private const int MaxDepth = 100;
    private const int MaxFailures = 30;

    /// <summary>
    /// After so many instructions comes a glance at what the script is doing. It is a prime number, so that a loop is seen at each of its places.
    /// </summary>
    private const int InstructionsPerCheck = 997;

    // In plain instructions: a table, a function or a new entry; a letter of a new text; an entry that is copied, or sorted; a call of the library
    private const int AllocationCost = 200, CharacterCost = 4, EntryCopyCost = 4, EntrySortCost = 16, LibraryCallCost = 10;

    /// <summary>How often the calls of a function have failed in a row; of a method, for each of its objects.</summary>
    private readonly Dictionary<(LuaClosure Function, LuaTable? Self), int> _failureCounts = [];

    private readonly LuaState _state = LuaState.Create();
    private readonly Func<string, byte[]?> _readFile;
    private readonly Action<string> _print, _logError;
    private readonly LuaFunction _limitHook;
    private int _depth, _gameCallCount;

    /// <summary>What the running call may still spend.</summary>
    private long _remainingInstructions;
    private bool _isOverLimit, _disposed;
    private int _overrunCount;

    // The stack is gone when a handler of "xpcall" runs, so "debug.traceback" gives the trace of this error then.
    private Exception? _handledError;

    /// <param name="readFile">The bytes of a script by its name ("ui/View" or "Main.lua"), or null.</param>
    public LuaRuntime(Func<string, byte[]?> readFile, Action<string> print, Action<string> logError)
    {
        (_readFile, _print, _logError) = (readFile, print, logError);
        _limitHook = new("limit", (call, _) =>
        {
            SpendInstructions(InstructionsPerCheck * GetInstructionCost(call.State), call.State);
            return new(call.Return());
        });
        OpenLibraries();
    }

    public LuaTable Globals => _state.Environment;

    /// <summary>Whose function the game is calling: the first argument.</summary>
    internal LuaTable? Self { get; private set; }

    /// <summary>
    /// A call ends with an error after so many instructions: a count, not a time, so that every machine stops at the same place. What takes memory
    /// counts as many of them, or a loop that makes a table or a text grow would go on for minutes, and take all there is.
    /// </summary>
    public int InstructionLimit { get; set; } = 1_000_000_000;

    /// <summary>The same for its calls into the game, those of nested calls included: each can cost as much as thousands of instructions.</summary>
    public int GameCallLimit { get; set; } = 200_000;

    public LuaValue DoString(string source, string name = "chunk") => Call(Compile(LuaText.ToLua(source), "=" + name, Globals));

    public LuaValue DoFile(string name) => Call(Globals["dofile"], ToLua(name));

    /// <summary>Loads a module; false, and the error logged, when it is missing or fails.</summary>
    public bool TryRequire(string module) => TryCall(Globals["require"], ToLua(module)).ToBoolean();

    /// <summary>Loads a module ahead of its use. A failure is left for that use to meet and to tell.</summary>
    public void Preload(string module) => TryCall(Globals["pcall"], Globals["require"], ToLua(module));

    /// <summary>Calls a function by its dotted global name; false when there is none.</summary>
    public bool TryCallGlobal(string path)
    {
        if (!Find(path).TryRead(out LuaFunction function))
            return false;
        Call(function);
        return true;
    }

    /// <summary>The value under a dotted global name such as "Main.Start"; nil when a step is missing.</summary>
    public LuaValue Find(string path) => path.Split('.').Aggregate((LuaValue)Globals, GetField);

    /// <summary>A field as a script would read it, through "__index": the indexer of LuaTable misses inherited functions.</summary>
    public LuaValue GetField(LuaValue owner, string name) => ReadField(owner, name, throwsOnError: true);

    /// <summary>The same, but an error of an "__index" function is logged and the result is nil.</summary>
    public LuaValue TryGetField(LuaValue owner, string name) => ReadField(owner, name, throwsOnError: false);

    /// <summary>Calls a function and gives its first result. An error of the script is thrown as <see cref="LuaError"/>.</summary>
    public LuaValue Call(LuaValue function, params ReadOnlySpan<LuaValue> args) => FinishCall(BeginCall(function, args));

    /// <summary>The same, but an error is logged and the result is nil. A function that keeps failing, or has run too long, is no longer called.</summary>
    public LuaValue TryCall(LuaValue function, params ReadOnlySpan<LuaValue> args) => TryFinishCall(BeginCall(function, args));

    /// <summary>Calls a function for several results; those it does not give are nil.</summary>
    public void CallForResults(Span<LuaValue> results, LuaValue function, params ReadOnlySpan<LuaValue> args) => Run(BeginCall(function, args), results);

    /// <summary>From now on calls do nothing, since callbacks that the system still holds may outlive the state.</summary>
    public void Dispose()
    {
        _disposed = true;
        // Each entry leads back to this state, so one object that lives on would keep all of it.
        _objects.Clear();
    }

    /// <summary>Lets all functions be called again. What a battle's scripts do must not depend on the battles before it.</summary>
    public void ResetFailures() => _failureCounts.Clear();

    /// <summary>A function that runs the body as a coroutine up to its next yield, and answers whether it goes on and what it yielded.</summary>
    internal LuaValue CreateResumer(LuaFunction body) => Call(_preludeFunctions["resumer"], body);

    internal int BeginCall(LuaValue function, ReadOnlySpan<LuaValue> args)
    {
        int top = _state.Stack.Count;
        _state.Stack.Push(function);
        _state.Stack.PushRange(args);
        return top;
    }

    internal void PushArgument(LuaValue argument) => _state.Stack.Push(argument);

    internal LuaValue TryFinishCall(int top)
    {
        LuaValue called = _state.Stack[top], first = _state.Stack.Count > top + 1 ? _state.Stack[top + 1] : default;
        int failures = 0, overruns = _overrunCount;
        if (_failureCounts.Count > 0 && GetFailureKey(called, first) is { } known && _failureCounts.Remove(known, out failures) && failures == MaxFailures)
        {
            _failureCounts[known] = failures;
            _state.Stack.PopUntil(top);
            return LuaValue.Nil;
        }
        try
        {
            return FinishCall(top);
        }
        catch (LuaError e)
        {
            string message = e.InnerException == null ? e.Message : $"{e.Message}\n{e.InnerException}";
            if (GetFailureKey(called, first) is { } call && (_failureCounts[call] = overruns == _overrunCount ? failures + 1 : MaxFailures) == MaxFailures)
                message += "\nThis function is not called again before the next battle.";
            _logError(message);
            return LuaValue.Nil;
        }
    }

    /// <summary>Null for the functions of the library, which serve many.</summary>
    private static (LuaClosure, LuaTable?)? GetFailureKey(LuaValue called, LuaValue first) =>
        called.TryRead(out LuaFunction function) && function is LuaClosure script ? (script, first.TryRead(out LuaTable self) ? self : null) : null;

    private LuaValue ReadField(LuaValue owner, string name, bool throwsOnError)
    {
        LuaValue key = ToLua(name);
        for (int step = 0; step < MaxDepth && owner.TryRead(out LuaTable table); step++)
        {
            if (table.TryGetValue(key, out var value) || table.Metatable?.TryGetValue("__index", out owner) != true)
                return value;
            if (owner.Type == LuaValueType.Function)
                return throwsOnError ? Call(owner, table, key) : TryCall(owner, table, key);
        }
        return LuaValue.Nil;
    }

    private LuaValue FinishCall(int top)
    {
        LuaValue result = default;
        Run(top, new(ref result));
        return result;
    }

    // Always on the main thread, where nothing can yield: so the task is complete when it comes back.
    private void Run(int top, Span<LuaValue> results)
    {
        int frames = _state.CallStackFrameCount;
        var (previousHookCount, previousRemaining, previousSelf) = (LuaInternals.RemainingInstructions(_state), _remainingInstructions, Self);
        Exception? failure = null;
        results.Clear();
        try
        {
            if (_depth == 0)
                _gameCallCount = 0;
            if (++_depth > MaxDepth)
                throw new LuaError($"calls between scripts and the system nest too deeply\n{GetTrace(_state, _state.GetCallStackFrames())}");
            if (_disposed)
                return;
            _remainingInstructions = InstructionLimit;
            Self = _state.Stack.Count > top + 1 && _state.Stack[top + 1].TryRead(out LuaTable self) ? self : null;
            SetLimitHook(_state);
            int count = _state.CallAsync(top).GetAwaiter().GetResult();
            if (_isOverLimit)
                throw CreateOverrunError(null); // in a coroutine
            _state.Stack.AsSpan().Slice(top, Math.Min(count, results.Length)).CopyTo(results);
        }
        catch (Exception e)
        {
            failure = e;
            if (e.GetBaseException() is OutOfMemoryException)
                _overrunCount++;
            _state.Unwind(frames, top);
            _isOverLimit = false;
        }
        finally
        {
            _depth--;
            _state.Stack.PopUntil(top);
            (LuaInternals.RemainingInstructions(_state), _remainingInstructions, Self) = (previousHookCount, previousRemaining, previousSelf);
        }
        // Thrown out here because a throw from a catch block keeps the stack of every level below.
        if (failure != null)
            throw ToLuaError(failure);
    }

    internal void CountGameCall(LuaState thread)
    {
        if (++_gameCallCount > GameCallLimit)
            throw CreateOverrunError(thread);
    }

    private void SetLimitHook(LuaState thread)
    {
        if (_isOverLimit)
            throw CreateOverrunError(null);
        thread.SetHook(_limitHook, "", InstructionsPerCheck);
    }

    private void SpendInstructions(long cost, LuaState thread)
    {
        if ((_remainingInstructions -= cost) >= 0)
            return;
        LuaInternals.IsInHook(thread) = false;
        throw CreateOverrunError(thread);
    }

    /// <summary>
    /// What the next instruction of a script costs, next to a plain one. The package counts the entries of a table whenever it needs their number.
    /// </summary>
    private static long GetInstructionCost(LuaState thread)
    {
        if (thread.GetCallStackFrames() is not [.., { Function: LuaClosure script } frame, var hookFrame])
            return 1;
        var step = script.Proto.Code[hookFrame.CallerInstructionIndex];
        var values = thread.Stack.AsSpan()[frame.Base..];
        switch (step.OpCode)
        {
            case OpCode.Concat:
                long length = 0;
                foreach (var part in values[step.B..(step.C + 1)])
                    length += part.TryRead(out string text) ? text.Length : 0;
                return 1 + length * CharacterCost;
            case OpCode.Len:
                return GetCountingCost(values[step.B]);
            case OpCode.Call when values[step.A].TryRead(out LuaFunction called) && called is not LuaClosure:
                return called.Name is "insert" or "remove" ? AllocationCost + GetCountingCost(values[step.A + 1]) : LibraryCallCost;
            case OpCode.TForCall:
                return LibraryCallCost;
            case OpCode.SetList:
                return AllocationCost + EntryCopyCost * values.Length;
            case OpCode.NewTable or OpCode.Closure or OpCode.SetTable or OpCode.SetTabUp:
                return AllocationCost;
            default:
                return 1;
        }
    }

    private static int GetCountingCost(LuaValue value) => value.TryRead(out LuaTable table) ? 1 + table.ArrayLength / 8 : 1;

    private LuaRuntimeException CreateOverrunError(LuaState? thread)
    {
        _isOverLimit = true;
        _overrunCount++;
        return new(thread, "script runs too long");
    }

    /// <summary>"pcall" and "xpcall". They let a call that ran too long end all the same.</summary>
    [AsyncMethodBuilder(typeof(PoolingAsyncValueTaskMethodBuilder<>))]
    private async ValueTask<int> CallProtected(LuaFunctionExecutionContext call, bool withHandler)
    {
        var thread = call.State;
        int frames = thread.CallStackFrameCount, top = call.FrameBase;
        LuaValue handler = withHandler ? call.GetArgument(1) : default;
        if (withHandler)
            thread.Stack[++top] = call.GetArgument(0);
        Exception failure;
        try
        {
            int count = await thread.CallAsync(top, call.ReturnFrameBase + 1);
            thread.Stack[call.ReturnFrameBase] = true;
            return count + 1;
        }
        catch (Exception e)
        {
            failure = e;
        }
        thread.Unwind(frames, top);
        if (_isOverLimit)
            ExceptionDispatchInfo.Throw(failure);
        LuaValue error = GetErrorValue(failure);
        if (!withHandler)
            return call.Return(false, error);
        _handledError = failure;
        error = TryCall(handler, error);
        _handledError = null;
        return call.Return(false, error);
    }

    private LuaError ToLuaError(Exception failure)
    {
        var error = GetErrorValue(failure);
        var cause = failure is LuaRuntimeException ? failure.InnerException : failure;
        if (cause is LuaError nested)
            return nested;
        return new(LuaText.FromLua($"{Format(error)}\n{GetTrace(failure)}"), cause);
    }

    private static LuaValue GetErrorValue(Exception failure) => failure switch
    {
        LuaRuntimeException { InnerException: null, ErrorObject.Type: not LuaValueType.String } e => e.ErrorObject,
        LuaRuntimeException { InnerException: null } e => e.Message.Replace("Lua-CSharp: ", ""),
        _ => LuaText.ToLua(failure.Message),
    };

    private static string GetTrace(Exception failure) => (failure as LuaRuntimeException)?.LuaTraceback is not { } trace ? ""
        : GetTrace(trace.State, trace.StackFrames) + (failure.InnerException is OutOfMemoryException ? GetInnermostFunction(trace.StackFrames) : "");

    /// <summary>Where the memory was full. The package tells the line only of who called that function.</summary>
    private static string GetInnermostFunction(ReadOnlySpan<CallStackFrame> calls) =>
        calls is [.., { Function: LuaClosure { Proto: var script } }] ? $"\n\tin function <{script.ChunkName.TrimStart('@')}:{script.LineDefined}>" : "";

    /// <summary>The innermost calls only: after an endless recursion there are a hundred thousand.</summary>
    private static string GetTrace(LuaState thread, ReadOnlySpan<CallStackFrame> calls) =>
        new Traceback(thread, calls[Math.Max(0, calls.Length - 30)..]).ToString();

    private LuaClosure Compile(string bytes, string name, LuaTable environment)
    {
        try
        {
            return _state.Load(SkipByteOrderMark(bytes), name, environment);
        }
        catch (LuaCompileException e)
        {
            throw new LuaError(LuaText.FromLua(e.Message));
        }
    }

    /// <summary>Some editors begin a file with a byte-order mark.</summary>
    internal static ReadOnlySpan<char> SkipByteOrderMark(string bytes) => bytes.AsSpan(bytes.StartsWith("\xEF\xBB\xBF", StringComparison.Ordinal) ? 3 : 0);

    private LuaValue ReadScript(string name) => _readFile(LuaText.FromLua(name)) is { } bytes ? Encoding.Latin1.GetString(bytes) : LuaValue.Nil;
}
