using System.Runtime.CompilerServices;
using Lua;
using Lua.Runtime;
using Lua.Standard;
using LibraryCall = System.Func<Lua.LuaFunctionExecutionContext, System.Threading.CancellationToken, System.Threading.Tasks.ValueTask<int>>;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

// Mends the package's libraries where they differ from Lua 5.1 in ways that scripts meet. The prelude does the rest.
public sealed partial class LuaRuntime
{
    private readonly ConditionalWeakTable<object, object> _serials = [];
    private readonly LuaPatterns _patterns = new();
    private int _lastSerial;

    /// <summary>The functions that the prelude and this class have for each other.</summary>
    private readonly LuaTable _host = new();

    /// <summary>What "tostring" gives.</summary>
    public string Format(LuaValue value)
    {
        if (value.Type == LuaValueType.Number)
            return LuaFormat.Number(value.Read<double>());
        if (value.Type is LuaValueType.Nil or LuaValueType.Boolean or LuaValueType.String)
            return value.ToString();
        var target = value.Read<object>();
        var meta = (target as LuaTable)?.Metatable ?? (target as ILuaUserData)?.Metatable;
        if (meta != null && meta.TryGetValue("__tostring", out var format))
            return Call(format, value).ToString();
        // The package shows a hash code, which two tables can share.
        return $"{value.TypeToString()}: 0x{_serials.GetValue(target, _ => ++_lastSerial):x8}";
    }

    internal static LuaFunction Function(string name, Func<LuaFunctionExecutionContext, LuaValue> body) =>
        new(name, (call, _) => new(call.Return(body(call))));

    // No "io": its files work asynchronously and on letters, not bytes.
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
        MendBasics();
        MendStrings();
        MendTables();

        Set(_host, "read", call => ReadScript(call.GetArgument<string>(0)));
        Set(_host, "compile", call => Compile(call.GetArgument<string>(0), call.GetArgument<string>(1), call.GetArgument<LuaTable>(2)));
        Set(_host, "print", call => Do(_print, LuaText.FromLua(call.GetArgument<string>(0))));
        Set(_host, "limit", call => Do(Limit, call.GetArgument<LuaState>(0)));
        Set(_host, "trace", _ => _handled == null ? LuaValue.Nil : Trace(_handled));
        Set(_host, "memory", _ => GC.GetTotalMemory(false) / 1024.0);
        _state.LoadedModules["cjson"] = LuaJson.Module();

        using var prelude = new StreamReader(typeof(LuaRuntime).Assembly.GetManifestResourceStream("prelude.lua")!);
        Call(Compile(prelude.ReadToEnd(), "=prelude", Globals), _host);

        static LuaValue Do<T>(Action<T> action, T argument)
        {
            action(argument);
            return LuaValue.Nil;
        }
    }

    private void MendBasics()
    {
        var basic = BasicLibrary.Instance;
        Globals["pcall"] = new LuaFunction("pcall", (call, _) => Protect(call, false));
        Globals["xpcall"] = new LuaFunction("xpcall", (call, _) => Protect(call, true));
        Set(Globals, "tostring", call => Format(call.GetArgument(0)));
        Set(Globals, "int64", call => LuaInt64.Parse(call.GetArgument(0)));
        Globals["tonumber"] = new LuaFunction("tonumber", (call, token) =>
            call.GetArgument(0).TryRead(out LuaInt64 wide) ? new(call.Return((double)wide.Value)) : basic.ToNumber(call, token));
        Globals["select"] = new LuaFunction("select", (call, token) =>
            call.GetArgument(0).TryRead(out int first) && first >= call.ArgumentCount ? new(call.Return()) : basic.Select(call, token));

        // The package asks "__eq" even for "object == nil".
        Globals["setmetatable"] = new LuaFunction("setmetatable", (call, token) =>
        {
            if (call.GetArgument(1).TryRead(out LuaTable meta) && meta["__eq"].TryRead(out LuaFunction eq) && eq is LuaClosure)
                meta["__eq"] = Guard(eq);
            return basic.SetMetatable(call, token);
        });

        static LuaFunction Guard(LuaFunction eq) => new("__eq", (call, token) =>
            Comparable(call.GetArgument(0)) && Comparable(call.GetArgument(1)) ? call.State.RunAsync(eq, 2, call.ReturnFrameBase, token)
            : new(call.Return(false)));
        static bool Comparable(LuaValue value) => value.TryRead(out LuaTable table) && table.Metatable?.ContainsKey("__eq") == true;
    }

    private void MendStrings()
    {
        var (text, library) = (Globals["string"].Read<LuaTable>(), StringLibrary.Instance);
        Coerce(text, "byte", "sii", library.Byte);
        Coerce(text, "find", "spi", library.Find);
        Coerce(text, "gmatch", "sp", library.GMatch);
        Coerce(text, "gsub", "spsi", library.GSub);
        Coerce(text, "len", "s", library.Len);
        Coerce(text, "match", "spi", library.Match);
        Coerce(text, "rep", "sn", (call, token) =>
        {
            // One call can ask for more than there is.
            Spend((long)call.GetArgument<string>(0).Length * call.GetArgument<int>(1) * CostOfLetter, call.State);
            return library.Rep(call, token);
        });
        Coerce(text, "reverse", "s", library.Reverse);
        Coerce(text, "sub", "sii", library.Sub);
        Coerce(text, "lower", "s", (call, _) => new(call.Return(FlipCase(call.GetArgument<string>(0), 'A', 'Z'))));
        Coerce(text, "upper", "s", (call, _) => new(call.Return(FlipCase(call.GetArgument<string>(0), 'a', 'z'))));
        Coerce(Globals["math"].Read<LuaTable>(), "random", "ii", MathematicsLibrary.Instance.Random);
        Coerce(text, "format", "", (call, _) => new(call.Return(LuaFormat.Format(this, call.Arguments))));

        static string FlipCase(string bytes, char first, char last) => string.Create(bytes.Length, (bytes, first, last), static (result, state) =>
        {
            foreach (var (i, c) in state.bytes.Index())
                result[i] = char.IsBetween(c, state.first, state.last) ? (char)(c ^ 32) : c;
        });
    }

    private void MendTables()
    {
        var (tables, library) = (Globals["table"].Read<LuaTable>(), TableLibrary.Instance);
        Coerce(tables, "concat", "-sii", library.Concat);
        tables["insert"] = new LuaFunction("insert", (call, token) =>
        {
            if (call.ArgumentCount < 3 || IsInside(call))
                return library.Insert(call, token);
            call.GetArgument<LuaTable>(0)[call.GetArgument<int>(1)] = call.GetArgument(2);
            return new(call.Return());
        });
        tables["remove"] = new LuaFunction("remove",
            (call, token) => !call.HasArgument(1) || IsInside(call) ? library.Remove(call, token) : new(call.Return()));

        tables["sort"] = new LuaFunction("sort", (call, token) =>
        {
            if (call.HasArgument(0) && call.GetArgument(0).TryRead(out LuaTable table))
                Spend((long)table.ArrayLength * CostOfSorting, call.State);
            return library.Sort(call, token);
        });
        tables["unpack"] = new LuaFunction("unpack", (call, token) =>
        {
            int count = library.Unpack(call, token).GetAwaiter().GetResult();
            Spend((long)count * CostOfEntry, call.State);
            return new(count);
        });

        static bool IsInside(LuaFunctionExecutionContext call) =>
            call.GetArgument<int>(1) is > 0 and var place && place <= call.GetArgument<LuaTable>(0).ArrayLength;
    }

    private static void Set(LuaTable table, string name, Func<LuaFunctionExecutionContext, LuaValue> body) => table[name] = Function(name, body);

    /// <summary>Converts arguments as Lua 5.1 does before the function sees them: s text, p pattern, i integer, n count.</summary>
    private void Coerce(LuaTable table, string name, string kinds, LibraryCall body) => table[name] = new LuaFunction(name, (call, token) =>
    {
        for (int i = 0; i < Math.Min(kinds.Length, call.ArgumentCount); i++)
        {
            ref LuaValue value = ref call.State.Stack[call.FrameBase + i];
            if (kinds[i] is 's' or 'p' && value.Type == LuaValueType.Number)
                value = Format(value);
            else if (kinds[i] is 'i' or 'n' && value.TryRead(out double number))
                value = Math.Max((int)number, kinds[i] == 'n' ? 0 : -int.MaxValue);
            else if (kinds[i] == 'p' && value.TryRead(out string pattern) && !(name == "find" && call.HasArgument(3) && call.GetArgument(3).ToBoolean()))
                value = _patterns.ForBytes(pattern);
        }
        var done = body(call, token);
        if (done.IsCompletedSuccessfully && call.State.Stack[call.ReturnFrameBase].TryRead(out string made))
            Spend((long)made.Length * CostOfLetter, call.State);
        return done;
    });
}
