using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>
/// A 64-bit integer for scripts, because Lua numbers only have 53 bits of precision. Integer division discards the remainder. To use the value as a table key,
/// convert it with "tostring".
/// </summary>
internal sealed class LuaInt64(Int128 value) : ILuaUserData
{
    private static readonly LuaTable _metatable = CreateMetatable();

    public Int128 Value => value;

    public LuaTable? Metatable { get => _metatable; set => throw new NotSupportedException(); }

    public static LuaValue Create(Int128 value) => new(new LuaInt64(value < long.MinValue || value > ulong.MaxValue ? (long)value : value));

    public static LuaValue Parse(LuaValue value) => TryRead(value, out var integer, out _) ? Create(integer) : throw CreateNumberExpectedError(value);

    /// <summary>
    /// Reads a value that is a 64-bit integer, a number or a decimal string. <paramref name="integer"/> receives the value without its fractional part.
    /// </summary>
    public static bool TryRead(LuaValue value, out Int128 integer, out double number)
    {
        if (value.Type == LuaValueType.UserData && value.TryRead(out LuaInt64 wide))
            integer = wide.Value;
        else if (value.Type != LuaValueType.String || !Int128.TryParse(value.Read<string>(), out integer))
        {
            bool isNumber = value.TryRead(out number);
            integer = (Int128)number;
            return isNumber;
        }
        number = (double)integer;
        return true;
    }

    private static LuaTable CreateMetatable()
    {
        var table = new LuaTable { ["__metatable"] = false };
        AddOperator("__add", (a, b) => Create(a + b), (a, b) => a + b);
        AddOperator("__sub", (a, b) => Create(a - b), (a, b) => a - b);
        AddOperator("__mul", (a, b) => Create(a * b), (a, b) => a * b);
        AddOperator("__div", (a, b) => Create(a / b), (a, b) => a / b);
        AddOperator("__mod", (a, b) => Create((a % b + b) % b), (a, b) => a - Math.Floor(a / b) * b);
        AddOperator("__lt", (a, b) => a < b, (a, b) => a < b);
        AddOperator("__le", (a, b) => a <= b, (a, b) => a <= b);
        AddOperator("__eq", (a, b) => a == b, (_, _) => false);
        table["__unm"] = LuaRuntime.CreateFunction("__unm", call => Create(-call.GetArgument<LuaInt64>(0).Value));
        table["__tostring"] = LuaRuntime.CreateFunction("__tostring", call => ToText(call.GetArgument(0)));
        table["__concat"] = LuaRuntime.CreateFunction("__concat", call => ToText(call.GetArgument(0)) + ToText(call.GetArgument(1)));
        return table;

        void AddOperator(string name, Func<Int128, Int128, LuaValue> onIntegers, Func<double, double, LuaValue> onFloats) =>
            table[name] = LuaRuntime.CreateFunction(name, call =>
        {
            if (!TryRead(call.GetArgument(0), out var a, out double x))
                return name == "__eq" ? false : throw CreateNumberExpectedError(call.GetArgument(0));
            if (!TryRead(call.GetArgument(1), out var b, out double y))
                return name == "__eq" ? false : throw CreateNumberExpectedError(call.GetArgument(1));
            return double.IsInteger(x) && double.IsInteger(y) ? onIntegers(a, b) : onFloats(x, y);
        });

        static string ToText(LuaValue value) =>
            value.TryRead(out LuaInt64 wide) ? wide.Value.ToString()
            : value.Type is LuaValueType.String or LuaValueType.Number ? value.ToString() : throw CreateNumberExpectedError(value);
    }

    private static InvalidCastException CreateNumberExpectedError(LuaValue value) => new($"number expected, got {value.TypeToString()}");
}
