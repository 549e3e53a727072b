using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using System.Text;
using Lua;
using Lua.Runtime;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>An error in a Lua script. The message contains the stack trace of the script.</summary>
public sealed class LuaScriptException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>A Lua 5.1 state. All calls must be made on the same thread.</summary>
public sealed partial class LuaRuntime : IDisposable
{
    private const int MaxDepth = 100;
    private const int MaxConsecutiveFailures = 30;

    /// <summary>
    /// The number of instructions between checks of the instruction limit. A prime number, so that the checks in a loop do not always hit the same instruction.
    /// </summary>
    private const int InstructionsPerCheck = 997;

    // The costs of expensive operations. A simple instruction costs 1.
    private const int AllocationCost = 200, CharacterCost = 4, EntryCopyCost = 4, EntrySortCost = 16, LibraryCallCost = 10;

    /// <summary>
    /// The number of consecutive failures of each function. Methods are counted separately for each object, <c>require</c> for each module, and functions that
    /// dispatch events for each event.
    /// </summary>
    private readonly Dictionary<(LuaClosure Function, object? Subject), int> _failureCounts = [];

    private readonly LuaState _state = LuaState.Create();
    private readonly Func<string, byte[]?> _readFile;
    private readonly Action<string> _print, _logError;
    private readonly LuaFunction _instructionLimitHook;
    private int _callDepth, _hostCallCount;

    /// <summary>The remaining instruction budget of the current call.</summary>
    private long _remainingInstructions;
    private bool _isLimitExceeded, _disposed;
    private int _limitExceededCount;

    // The error that an "xpcall" handler is processing. "debug.traceback" returns the stack trace of this error, because the call stack is already unwound when
    // the handler runs.
    private Exception? _errorBeingHandled;

    /// <param name="readFile">Returns the bytes of a script, or null if the script does not exist. The extension ".lua" is optional in the name.</param>
    public LuaRuntime(Func<string, byte[]?> readFile, Action<string> print, Action<string> logError)
    {
        (_readFile, _print, _logError) = (readFile, print, logError);
        _instructionLimitHook = new("limit", (call, _) =>
        {
            // Assumes that all instructions since the last check cost as much as the current one.
            ConsumeInstructionBudget(InstructionsPerCheck * GetInstructionCost(call.State), call.State);
            return new(call.Return());
        });
        OpenLibraries();
    }

    public LuaTable Globals => _state.Environment;

    /// <summary>The first argument of the current call if it is a table. For a method call, this is the object that the method was called on.</summary>
    internal LuaTable? Self { get; private set; }

    /// <summary>
    /// Whether the game is calling functions that run in every frame. They are not disabled after repeated errors, because the cause may only be temporary, such
    /// as data that arrives late. They are still disabled if they exceed the instruction limit.
    /// </summary>
    public bool IsRaisingFrameEvent { get; internal set; }

    /// <summary>The maximum number of instructions per call, weighted by their cost. Unlike a time limit, this limit is deterministic.</summary>
    public int InstructionLimit { get; set; } = 1_000_000_000;

    /// <summary>
    /// The maximum number of C# calls that a script can make each time the game runs it, including nested calls. This limit stops scripts that would block the
    /// game for many seconds. It is needed because the instruction limit does not cover the time spent in C# methods.
    /// </summary>
    public int HostCallLimit { get; set; } = 20_000_000;

    public LuaValue DoString(string source, string name = "chunk") => Call(Compile(LuaStringConverter.ToLua(source), "=" + name, Globals));

    public LuaValue DoFile(string name) => Call(Globals["dofile"], ToLua(name));

    /// <summary>Loads a module. If the module does not exist or raises an error, logs the error and returns false.</summary>
    public bool TryRequire(string module) => TryRunPreparedCall(PrepareCall(Globals["require"], [ToLua(module)]), isDispatcher: true).ToBoolean();

    /// <summary>Loads a module before it is needed. Errors are not reported until a script actually requires the module.</summary>
    public void Preload(string module) => TryCall(Globals["pcall"], Globals["require"], ToLua(module));

    /// <summary>Calls a global function by its full name, such as "Main.Start". Returns false if the function does not exist.</summary>
    public bool CallGlobalIfExists(string path)
    {
        if (!Find(path).TryRead(out LuaFunction function))
            return false;
        Call(function);
        return true;
    }

    /// <summary>Returns the value of a global by its full name, such as "Main.Start", or nil if it does not exist.</summary>
    public LuaValue Find(string path) => path.Split('.').Aggregate((LuaValue)Globals, GetField);

    /// <summary>Returns a field, including fields inherited through "__index". The indexer of LuaTable ignores "__index".</summary>
    public LuaValue GetField(LuaValue owner, string name) => ReadField(owner, name, throwOnError: true);

    /// <summary>Like <see cref="GetField"/>, but if an "__index" function fails, logs the error and returns nil.</summary>
    public LuaValue GetFieldOrNil(LuaValue owner, string name) => ReadField(owner, name, throwOnError: false);

    /// <summary>Calls a function and returns its first result. Throws a <see cref="LuaScriptException"/> if the script fails.</summary>
    public LuaValue Call(LuaValue function, params ReadOnlySpan<LuaValue> args) => RunPreparedCall(PrepareCall(function, args));

    /// <summary>
    /// Calls a function and returns its first result. If the script fails, logs the error and returns nil. Functions that fail repeatedly or exceed the
    /// instruction limit are disabled until <see cref="ReenableFailedFunctions"/> is called.
    /// </summary>
    public LuaValue TryCall(LuaValue function, params ReadOnlySpan<LuaValue> args) => TryRunPreparedCall(PrepareCall(function, args));

    /// <summary>Calls a function and writes its results to `results`. Missing results are nil.</summary>
    public void CallWithMultipleResults(Span<LuaValue> results, LuaValue function, params ReadOnlySpan<LuaValue> args) =>
        Run(PrepareCall(function, args), results);

    /// <summary>Shuts down this Lua state. Any callbacks still held by the game become no-ops.</summary>
    public void Dispose()
    {
        _disposed = true;
        // Clear the wrappers, because the wrapped C# objects would otherwise keep this Lua state in memory.
        _wrappersByObject.Clear();
    }

    /// <summary>Re-enables functions that were disabled after errors. Called for each battle, so that battles do not affect each other.</summary>
    public void ReenableFailedFunctions() => _failureCounts.Clear();

    /// <summary>
    /// Returns a function that runs `body` as a coroutine. Each call resumes the coroutine and returns two values: whether it is still running, and the value
    /// that it yielded.
    /// </summary>
    internal LuaValue WrapCoroutine(LuaFunction body) => Call(_hostTable["resumer"], body);

    internal int PrepareCall(LuaValue function, ReadOnlySpan<LuaValue> args)
    {
        int top = _state.Stack.Count;
        _state.Stack.Push(function);
        _state.Stack.PushRange(args);
        return top;
    }

    internal void PushArgument(LuaValue argument) => _state.Stack.Push(argument);

    internal LuaValue TryRunPreparedCall(int top) => TryRunPreparedCall(top, isDispatcher: false);

    /// <param name="isDispatcher">
    /// Whether the function runs different scripts depending on its first argument, a string. Failures are then counted separately for each string, so that one
    /// broken script does not disable the others.
    /// </param>
    internal LuaValue TryRunPreparedCall(int top, bool isDispatcher)
    {
        LuaValue called = _state.Stack[top], first = _state.Stack.Count > top + 1 ? _state.Stack[top + 1] : default;
        int failures = 0, previousLimitExceededCount = _limitExceededCount;
        if (_failureCounts.Count > 0 && GetFailureCountKey(called, first, isDispatcher) is { } known && _failureCounts.Remove(known, out failures)
            && failures == MaxConsecutiveFailures)
        {
            _failureCounts[known] = failures;
            _state.Stack.PopUntil(top);
            return LuaValue.Nil;
        }
        try
        {
            return RunPreparedCall(top);
        }
        catch (LuaScriptException e)
        {
            string message = e.InnerException == null ? e.Message : $"{e.Message}\n{e.InnerException}";
            if (previousLimitExceededCount != _limitExceededCount)
                failures = MaxConsecutiveFailures;
            else if (!IsRaisingFrameEvent || _callDepth > 0)
                failures++;
            if (GetFailureCountKey(called, first, isDispatcher) is { } call && (_failureCounts[call] = failures) == MaxConsecutiveFailures)
                message += $"\n{(isDispatcher ? $"\"{first}\"" : "This function")} is disabled until the next battle.";
            _logError(message);
            return LuaValue.Nil;
        }
    }

    /// <summary>
    /// Returns the key of a Lua function in <see cref="_failureCounts"/>, or null for a C# function. Only Lua functions are disabled after repeated failures.
    /// </summary>
    private static (LuaClosure, object?)? GetFailureCountKey(LuaValue called, LuaValue first, bool isDispatcher)
    {
        if (!called.TryRead(out LuaFunction function) || function is not LuaClosure script)
            return null;
        return (script, first.TryRead(out LuaTable self) ? self : isDispatcher && first.TryRead(out string name) ? name : null);
    }

    private LuaValue ReadField(LuaValue owner, string name, bool throwOnError)
    {
        LuaValue key = ToLua(name);
        for (int step = 0; step < MaxDepth && owner.TryRead(out LuaTable table); step++)
        {
            if (table.TryGetValue(key, out var value) || table.Metatable?.TryGetValue("__index", out owner) != true)
                return value;
            if (owner.Type == LuaValueType.Function)
                return throwOnError ? Call(owner, table, key) : TryCall(owner, table, key);
        }
        return LuaValue.Nil;
    }

    private LuaValue RunPreparedCall(int top)
    {
        LuaValue result = default;
        Run(top, new(ref result));
        return result;
    }

    // Runs the function synchronously. LuaCSharp's async call completes immediately, because functions outside coroutines cannot yield.
    private void Run(int top, Span<LuaValue> results)
    {
        int frames = _state.CallStackFrameCount;
        var (previousHookCount, previousRemaining, previousSelf) = (LuaInternals.InstructionsUntilHook(_state), _remainingInstructions, Self);
        Exception? failure = null;
        results.Clear();
        try
        {
            if (_callDepth == 0)
                _hostCallCount = 0;
            if (++_callDepth > MaxDepth)
                throw new LuaScriptException($"too many nested calls between scripts and the game\n{GetStackTrace(_state, _state.GetCallStackFrames())}");
            if (_disposed)
                return;
            _remainingInstructions = InstructionLimit;
            Self = _state.Stack.Count > top + 1 && _state.Stack[top + 1].TryRead(out LuaTable self) ? self : null;
            SetInstructionLimitHook(_state);
            int count = _state.CallAsync(top).GetAwaiter().GetResult();
            if (_isLimitExceeded)
                throw MarkLimitExceededAndCreateError(null); // the limit was exceeded in a coroutine
            _state.Stack.AsSpan().Slice(top, Math.Min(count, results.Length)).CopyTo(results);
        }
        catch (Exception e)
        {
            failure = e;
            if (e.GetBaseException() is OutOfMemoryException)
                _limitExceededCount++;
            _state.Unwind(frames, top);
            _isLimitExceeded = false;
        }
        finally
        {
            _callDepth--;
            _state.Stack.PopUntil(top);
            (LuaInternals.InstructionsUntilHook(_state), _remainingInstructions, Self) = (previousHookCount, previousRemaining, previousSelf);
        }
        // Throw after the catch block. Throwing inside it would keep the exceptions and stack frames of all nested calls in memory.
        if (failure != null)
            throw ToScriptException(failure);
    }

    internal void CountHostCallAndCheckLimit(LuaState thread)
    {
        if (++_hostCallCount > HostCallLimit)
            throw MarkLimitExceededAndCreateError(thread);
    }

    private void SetInstructionLimitHook(LuaState thread)
    {
        if (_isLimitExceeded)
            throw MarkLimitExceededAndCreateError(null);
        thread.SetHook(_instructionLimitHook, "", InstructionsPerCheck);
    }

    private void ConsumeInstructionBudget(long cost, LuaState thread)
    {
        if ((_remainingInstructions -= cost) >= 0)
            return;
        LuaInternals.IsInHook(thread) = false;
        throw MarkLimitExceededAndCreateError(thread);
    }

    /// <summary>Returns the cost of the next instruction. Reading the length of a table is expensive, because LuaCSharp counts the entries each time.</summary>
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
                return GetLengthOperatorCost(values[step.B]);
            case OpCode.Call when values[step.A].TryRead(out LuaFunction called) && called is not LuaClosure:
                return called.Name is "insert" or "remove" ? AllocationCost + GetLengthOperatorCost(values[step.A + 1]) : LibraryCallCost;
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

    private static int GetLengthOperatorCost(LuaValue value) => value.TryRead(out LuaTable table) ? 1 + table.ArrayLength / 8 : 1;

    private LuaRuntimeException MarkLimitExceededAndCreateError(LuaState? thread)
    {
        _isLimitExceeded = true;
        _limitExceededCount++;
        return new(thread, "script runs too long");
    }

    /// <summary>
    /// Implements "pcall" and "xpcall". They catch all errors except those raised when the instruction limit or the host call limit is exceeded.
    /// </summary>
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
        if (_isLimitExceeded)
            ExceptionDispatchInfo.Throw(failure);
        LuaValue error = GetErrorValue(failure);
        if (!withHandler)
            return call.Return(false, error);
        Exception? outerError = _errorBeingHandled; // set if this call was made by the handler of another "xpcall"
        _errorBeingHandled = failure;
        error = TryCall(handler, error);
        _errorBeingHandled = outerError;
        return call.Return(false, error);
    }

    private LuaScriptException ToScriptException(Exception failure)
    {
        var error = GetErrorValue(failure);
        var cause = failure is LuaRuntimeException ? failure.InnerException : failure;
        if (cause is LuaScriptException nested)
            return nested;
        return new(LuaStringConverter.FromLua($"{Format(error)}\n{GetStackTrace(failure)}"), cause);
    }

    private static LuaValue GetErrorValue(Exception failure) => failure switch
    {
        LuaRuntimeException { InnerException: null, ErrorObject.Type: not LuaValueType.String } e => e.ErrorObject,
        LuaRuntimeException { InnerException: null } e => e.Message.Replace("Lua-CSharp: ", ""),
        _ => LuaStringConverter.ToLua(failure.Message),
    };

    private static string GetStackTrace(Exception failure) => (failure as LuaRuntimeException)?.LuaTraceback is not { } trace ? ""
        : GetStackTrace(trace.State, trace.StackFrames) + (failure.InnerException is OutOfMemoryException ? FormatInnermostFunction(trace.StackFrames) : "");

    /// <summary>Returns the stack trace line of the innermost function, which LuaCSharp omits after an out-of-memory error.</summary>
    private static string FormatInnermostFunction(ReadOnlySpan<CallStackFrame> calls) =>
        calls is [.., { Function: LuaClosure { Proto: var script } }] ? $"\n\tin function <{script.ChunkName.TrimStart('@')}:{script.LineDefined}>" : "";

    /// <summary>Returns the stack trace, limited to the innermost calls. After a stack overflow, the full trace could have a hundred thousand lines.</summary>
    private static string GetStackTrace(LuaState thread, ReadOnlySpan<CallStackFrame> calls) =>
        new Traceback(thread, calls[Math.Max(0, calls.Length - 30)..]).ToString();

    private LuaClosure Compile(string bytes, string name, LuaTable environment)
    {
        try
        {
            return _state.Load(SkipByteOrderMark(bytes), name, environment);
        }
        catch (LuaCompileException e)
        {
            throw new LuaScriptException(LuaStringConverter.FromLua(e.Message));
        }
    }

    /// <summary>Skips the byte-order mark that some editors write at the start of a file.</summary>
    internal static ReadOnlySpan<char> SkipByteOrderMark(string bytes) => bytes.AsSpan(bytes.StartsWith("\xEF\xBB\xBF", StringComparison.Ordinal) ? 3 : 0);

    private LuaValue ReadScript(string name) => _readFile(LuaStringConverter.FromLua(name)) is { } bytes ? Encoding.Latin1.GetString(bytes) : LuaValue.Nil;
}
