using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>
/// A long or ulong in Lua, whose numbers keep only 53 bits. It computes and compares with its like and with numbers;
/// "/" drops the remainder, and with a fraction the result is a number. As a table key it needs "tostring".
/// </summary>
internal sealed class LuaInt64(Int128 value) : ILuaUserData
{
    private static readonly LuaTable _operators = MakeOperators();

    public Int128 Value => value;

    public LuaTable? Metatable { get => _operators; set => throw new NotSupportedException(); }

    public static LuaValue Of(Int128 value) => new(new LuaInt64(value < long.MinValue || value > ulong.MaxValue ? (long)value : value));

    public static LuaValue Parse(LuaValue value) => TryRead(value, out var whole, out _) ? Of(whole) : throw NoNumber(value);

    /// <summary>Reads one of these, a number or a decimal text: cut to a whole number, and as a double.</summary>
    public static bool TryRead(LuaValue value, out Int128 whole, out double number)
    {
        if (value.Type == LuaValueType.UserData && value.TryRead(out LuaInt64 wide))
            whole = wide.Value;
        else if (value.Type != LuaValueType.String || !Int128.TryParse(value.Read<string>(), out whole))
        {
            bool isNumber = value.TryRead(out number);
            whole = (Int128)number;
            return isNumber;
        }
        number = (double)whole;
        return true;
    }

    private static LuaTable MakeOperators()
    {
        var table = new LuaTable { ["__metatable"] = false };
        Add("__add", (a, b) => Of(a + b), (a, b) => a + b);
        Add("__sub", (a, b) => Of(a - b), (a, b) => a - b);
        Add("__mul", (a, b) => Of(a * b), (a, b) => a * b);
        Add("__div", (a, b) => Of(a / b), (a, b) => a / b);
        Add("__mod", (a, b) => Of((a % b + b) % b), (a, b) => a - Math.Floor(a / b) * b);
        Add("__lt", (a, b) => a < b, (a, b) => a < b);
        Add("__le", (a, b) => a <= b, (a, b) => a <= b);
        Add("__eq", (a, b) => a == b, (_, _) => false);
        table["__unm"] = LuaRuntime.Function("__unm", call => Of(-call.GetArgument<LuaInt64>(0).Value));
        table["__tostring"] = LuaRuntime.Function("__tostring", call => Text(call.GetArgument(0)));
        table["__concat"] = LuaRuntime.Function("__concat", call => Text(call.GetArgument(0)) + Text(call.GetArgument(1)));
        return table;

        void Add(string name, Func<Int128, Int128, LuaValue> exact, Func<double, double, LuaValue> rough) => table[name] = LuaRuntime.Function(name, call =>
        {
            if (!TryRead(call.GetArgument(0), out var a, out double x))
                return name == "__eq" ? false : throw NoNumber(call.GetArgument(0));
            if (!TryRead(call.GetArgument(1), out var b, out double y))
                return name == "__eq" ? false : throw NoNumber(call.GetArgument(1));
            return double.IsInteger(x) && double.IsInteger(y) ? exact(a, b) : rough(x, y);
        });

        static string Text(LuaValue value) =>
            value.TryRead(out LuaInt64 wide) ? wide.Value.ToString()
            : value.Type is LuaValueType.String or LuaValueType.Number ? value.ToString() : throw NoNumber(value);
    }

    private static InvalidCastException NoNumber(LuaValue value) => new($"number expected, got {value.TypeToString()}");
}
