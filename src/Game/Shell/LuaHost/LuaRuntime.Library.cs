using System.Runtime.CompilerServices;
using Lua;
using Lua.Runtime;
using Lua.Standard;
using LibraryCall = System.Func<Lua.LuaFunctionExecutionContext, System.Threading.CancellationToken, System.Threading.Tasks.ValueTask<int>>;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

// Adapts the standard library of LuaCSharp to Lua 5.1. The functions that are written in Lua are in prelude.lua.
public sealed partial class LuaRuntime
{
    private readonly ConditionalWeakTable<object, object> _idsByObject = [];
    private readonly LuaPatternAsciiRewriter _patternRewriter = new();
    private readonly HashSet<string> _loadingModules = [];
    private int _lastObjectId;

    /// <summary>The C# functions that are available to prelude.lua as the table "host". The prelude adds the Lua function "resumer" to this table.</summary>
    private readonly LuaTable _hostTable = new();

    /// <summary>Converts a value to a string, in the same way as Lua's "tostring".</summary>
    public string Format(LuaValue value)
    {
        if (value.Type == LuaValueType.Number)
            return LuaFormat.FormatNumber(value.Read<double>());
        if (value.Type is LuaValueType.Nil or LuaValueType.Boolean or LuaValueType.String)
            return value.ToString();
        var target = value.Read<object>();
        var meta = (target as LuaTable)?.Metatable ?? (target as ILuaUserData)?.Metatable;
        if (meta != null && meta.TryGetValue("__tostring", out var format))
            return Call(format, value).ToString();
        // Use a unique id, because two tables can have the same hash code.
        return $"{value.TypeToString()}: 0x{_idsByObject.GetValue(target, _ => ++_lastObjectId):x8}";
    }

    internal static LuaFunction CreateFunction(string name, Func<LuaFunctionExecutionContext, LuaValue> body) =>
        new(name, (call, _) => new(call.Return(body(call))));

    // Opens all standard libraries except "io", which is asynchronous in LuaCSharp.
    private void OpenLibraries()
    {
        _state.OpenBasicLibrary();
        _state.OpenBitwiseLibrary();
        _state.OpenCoroutineLibrary();
        _state.OpenDebugLibrary();
        _state.OpenMathLibrary();
        _state.OpenModuleLibrary();
        _state.OpenOperatingSystemLibrary();
        _state.OpenStringLibrary();
        _state.OpenTableLibrary();
        PatchBasicLibrary();
        PatchStringLibrary();
        PatchMathLibrary();
        PatchTableLibrary();

        SetFunction(_hostTable, "read", call => ReadScript(call.GetArgument<string>(0)));
        SetFunction(_hostTable, "compile", call => Compile(call.GetArgument<string>(0), call.GetArgument<string>(1), call.GetArgument<LuaTable>(2)));
        SetFunction(_hostTable, "isLoading", call => _loadingModules.Contains(call.GetArgument<string>(0)));
        _hostTable["load"] = new LuaFunction("load", (call, _) => RunModule(call));
        SetFunction(_hostTable, "print", call => RunAction(_print, LuaStringConverter.FromLua(call.GetArgument<string>(0))));
        SetFunction(_hostTable, "limit", call => RunAction(SetInstructionLimitHook, call.GetArgument<LuaState>(0)));
        SetFunction(_hostTable, "trace", _ => _errorBeingHandled == null ? LuaValue.Nil : GetStackTrace(_errorBeingHandled));
        SetFunction(_hostTable, "memory", _ => GC.GetTotalMemory(false) / 1024.0);
        _state.LoadedModules["cjson"] = LuaJson.CreateModule();

        using var prelude = new StreamReader(typeof(LuaRuntime).Assembly.GetManifestResourceStream("prelude.lua")!);
        Call(Compile(prelude.ReadToEnd(), "=prelude", Globals), _hostTable);

        static LuaValue RunAction<T>(Action<T> action, T argument)
        {
            action(argument);
            return LuaValue.Nil;
        }
    }

    /// <summary>
    /// Calls the main function of a module with the module's name. Until it returns or fails, the module is in <see cref="_loadingModules"/>. Not written in
    /// Lua, because "pcall" would lose the stack trace of an error.
    /// </summary>
    private async ValueTask<int> RunModule(LuaFunctionExecutionContext call)
    {
        string module = call.GetArgument<string>(1);
        _loadingModules.Add(module);
        try
        {
            return await call.State.CallAsync(call.FrameBase, call.ReturnFrameBase);
        }
        finally
        {
            _loadingModules.Remove(module);
        }
    }

    private void PatchBasicLibrary()
    {
        var basic = BasicLibrary.Instance;
        Globals["pcall"] = new LuaFunction("pcall", (call, _) => CallProtected(call, false));
        Globals["xpcall"] = new LuaFunction("xpcall", (call, _) => CallProtected(call, true));
        SetFunction(Globals, "tostring", call => Format(call.GetArgument(0)));
        SetFunction(Globals, "int64", call => LuaInt64.Parse(call.GetArgument(0)));
        Globals["tonumber"] = new LuaFunction("tonumber", (call, token) =>
            call.GetArgument(0).TryRead(out LuaInt64 wide) ? new(call.Return((double)wide.Value)) : basic.ToNumber(call, token));
        Globals["select"] = new LuaFunction("select", (call, token) =>
            call.GetArgument(0).TryRead(out int first) && first >= call.ArgumentCount ? new(call.Return()) : basic.Select(call, token));

        // LuaCSharp calls the "__eq" metamethod even if only one operand defines it. Wrap the metamethod in a function that returns false in this case.
        Globals["setmetatable"] = new LuaFunction("setmetatable", (call, token) =>
        {
            if (call.GetArgument(1).TryRead(out LuaTable meta) && meta["__eq"].TryRead(out LuaFunction eq) && eq is LuaClosure)
                meta["__eq"] = WrapEqualityMetamethod(eq);
            return basic.SetMetatable(call, token);
        });

        static LuaFunction WrapEqualityMetamethod(LuaFunction eq) => new("__eq", (call, token) =>
            HasEqualityMetamethod(call.GetArgument(0)) && HasEqualityMetamethod(call.GetArgument(1)) ? call.State.RunAsync(eq, 2, call.ReturnFrameBase, token)
            : new(call.Return(false)));
        static bool HasEqualityMetamethod(LuaValue value) => value.TryRead(out LuaTable table) && table.Metatable?.ContainsKey("__eq") == true;
    }

    private void PatchStringLibrary()
    {
        var (text, library) = (Globals["string"].Read<LuaTable>(), StringLibrary.Instance);
        RegisterLibraryFunction(text, "byte", "sii", library.Byte);
        RegisterLibraryFunction(text, "find", "spi", library.Find);
        RegisterLibraryFunction(text, "gmatch", "sp", library.GMatch);
        RegisterLibraryFunction(text, "gsub", "spsi", library.GSub);
        RegisterLibraryFunction(text, "len", "s", library.Len);
        RegisterLibraryFunction(text, "match", "spi", library.Match);
        RegisterLibraryFunction(text, "rep", "sn", (call, token) =>
        {
            // Charge the instruction budget for the length of the result before creating the string. Otherwise, a single call could use up all memory.
            ConsumeInstructionBudget((long)call.GetArgument<string>(0).Length * call.GetArgument<int>(1) * CharacterCost, call.State);
            return library.Rep(call, token);
        });
        RegisterLibraryFunction(text, "reverse", "s", library.Reverse);
        RegisterLibraryFunction(text, "sub", "sii", library.Sub);
        RegisterLibraryFunction(text, "lower", "s", (call, _) => new(call.Return(ChangeCase(call.GetArgument<string>(0), 'A', 'Z'))));
        RegisterLibraryFunction(text, "upper", "s", (call, _) => new(call.Return(ChangeCase(call.GetArgument<string>(0), 'a', 'z'))));
        RegisterLibraryFunction(text, "format", "", (call, _) => new(call.Return(LuaFormat.Format(this, call.Arguments))));

        static string ChangeCase(string bytes, char first, char last) => string.Create(bytes.Length, (bytes, first, last), static (result, state) =>
        {
            foreach (var (i, c) in state.bytes.Index())
                result[i] = char.IsBetween(c, state.first, state.last) ? (char)(c ^ 32) : c;
        });
    }

    private void PatchMathLibrary() =>
        RegisterLibraryFunction(Globals["math"].Read<LuaTable>(), "random", "ii", MathematicsLibrary.Instance.Random);

    private void PatchTableLibrary()
    {
        var (tables, library) = (Globals["table"].Read<LuaTable>(), TableLibrary.Instance);
        RegisterLibraryFunction(tables, "concat", "-sii", library.Concat);
        tables["insert"] = new LuaFunction("insert", (call, token) =>
        {
            if (call.ArgumentCount < 3 || IsArrayIndexInRange(call))
                return library.Insert(call, token);
            call.GetArgument<LuaTable>(0)[call.GetArgument<int>(1)] = call.GetArgument(2);
            return new(call.Return());
        });
        tables["remove"] = new LuaFunction("remove",
            (call, token) => !call.HasArgument(1) || IsArrayIndexInRange(call) ? library.Remove(call, token) : new(call.Return()));

        tables["sort"] = new LuaFunction("sort", (call, token) =>
        {
            if (call.HasArgument(0) && call.GetArgument(0).TryRead(out LuaTable table))
                ConsumeInstructionBudget((long)table.ArrayLength * EntrySortCost, call.State);
            return library.Sort(call, token);
        });
        tables["unpack"] = new LuaFunction("unpack", (call, token) =>
        {
            int count = library.Unpack(call, token).GetAwaiter().GetResult();
            ConsumeInstructionBudget((long)count * EntryCopyCost, call.State);
            return new(count);
        });

        static bool IsArrayIndexInRange(LuaFunctionExecutionContext call) =>
            call.GetArgument<int>(1) is > 0 and var place && place <= call.GetArgument<LuaTable>(0).ArrayLength;
    }

    private static void SetFunction(LuaTable table, string name, Func<LuaFunctionExecutionContext, LuaValue> body) => table[name] = CreateFunction(name, body);

    /// <summary>
    /// Adds a library function whose arguments are converted as in Lua 5.1. Argument kinds: s = string, p = pattern, i = integer, n = non-negative integer.
    /// </summary>
    private void RegisterLibraryFunction(LuaTable table, string name, string argumentKinds, LibraryCall body) =>
        table[name] = new LuaFunction(name, (call, token) =>
    {
        for (int i = 0; i < Math.Min(argumentKinds.Length, call.ArgumentCount); i++)
        {
            ref LuaValue value = ref call.State.Stack[call.FrameBase + i];
            if (argumentKinds[i] is 's' or 'p' && value.Type == LuaValueType.Number)
                value = Format(value);
            else if (argumentKinds[i] is 'i' or 'n' && value.TryRead(out double number))
                value = Math.Max((int)number, argumentKinds[i] == 'n' ? 0 : -int.MaxValue);
            else if (argumentKinds[i] == 'p' && value.TryRead(out string pattern)
                && !(name == "find" && call.HasArgument(3) && call.GetArgument(3).ToBoolean()))
                value = _patternRewriter.ReplaceClassesWithAsciiRanges(pattern);
        }
        var pendingCall = body(call, token);
        if (pendingCall.IsCompletedSuccessfully && call.State.Stack[call.ReturnFrameBase].TryRead(out string resultText))
            ConsumeInstructionBudget((long)resultText.Length * CharacterCost, call.State);
        return pendingCall;
    });
}
