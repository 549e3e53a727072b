using System.Text;
using System.Text.Json;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>Implements the Lua module "cjson" with encode, decode and null. The order of object members is preserved.</summary>
internal static class LuaJson
{
    private const int MaxDepth = 200;
    private static readonly LuaValue _null = LuaValue.FromObject(new object());

    public static LuaTable CreateModule() => new()
    {
        ["null"] = _null,
        ["encode"] = LuaRuntime.CreateFunction("encode", call => Write(new(), call.GetArgument(0), 0).ToString()),
        ["decode"] = LuaRuntime.CreateFunction("decode", call =>
        {
            using var document = JsonDocument.Parse(Encoding.Latin1.GetBytes(call.GetArgument<string>(0)), new() { MaxDepth = MaxDepth });
            return Read(document.RootElement);
        }),
    };

    private static LuaValue Read(JsonElement json)
    {
        switch (json.ValueKind)
        {
            case JsonValueKind.Object:
                var members = new LuaTable(0, 0);
                foreach (var member in json.EnumerateObject())
                    members[LuaStringConverter.ToLua(member.Name)] = Read(member.Value);
                return members;
            case JsonValueKind.Array:
                var items = new LuaTable(json.GetArrayLength(), 0);
                foreach (var (i, item) in json.EnumerateArray().Index())
                    items[i + 1] = Read(item);
                return items;
            case JsonValueKind.String:
                return LuaStringConverter.ToLua(json.GetString()!);
            case JsonValueKind.Number:
                return json.GetDouble();
            case JsonValueKind.Null:
                return _null;
            default:
                return json.GetBoolean();
        }
    }

    private static StringBuilder Write(StringBuilder json, LuaValue value, int depth) => value.Type switch
    {
        _ when value == _null || value == LuaValue.Nil => json.Append("null"),
        LuaValueType.Boolean => json.Append(value.ToString()),
        LuaValueType.Number when double.IsFinite(value.Read<double>()) => json.Append(FormatNumber(value.Read<double>())),
        LuaValueType.String => Quote(json, value.ToString()),
        LuaValueType.Table when depth < MaxDepth => Write(json, value.Read<LuaTable>(), depth + 1),
        _ when value.TryRead(out LuaInt64 wide) => json.Append(wide.Value),
        _ => throw new FormatException(depth < MaxDepth ? $"cannot encode {value}" : "cannot encode tables nested so deeply"),
    };

    /// <summary>Writes a table as an array if its keys are exactly 1 to n, otherwise as an object. An empty table is written as an object.</summary>
    private static StringBuilder Write(StringBuilder json, LuaTable table, int depth)
    {
        bool isArray = table.ArrayLength is > 0 and var length && length == table.Count();
        json.Append(isArray ? '[' : '{');
        foreach (var (i, (key, value)) in table.Index())
        {
            if (i > 0)
                json.Append(',');
            if (key.Type is not (LuaValueType.String or LuaValueType.Number))
                throw new FormatException($"cannot encode a {key.TypeToString()} as a key");
            if (!isArray)
                Quote(json, key.ToString()).Append(':');
            Write(json, value, depth);
        }
        return json.Append(isArray ? ']' : '}');
    }

    // Writes all digits, so that decoding returns the same number. Lua's "tostring" writes only 14 digits.
    private static string FormatNumber(double value) => value.ToString("R");

    private static StringBuilder Quote(StringBuilder json, string bytes)
    {
        json.Append('"');
        foreach (char c in bytes)
        {
            if (c < ' ')
                json.Append($"\\u{(int)c:x4}");
            else
                json.Append(c is '"' or '\\' ? "\\" : "").Append(c);
        }
        return json.Append('"');
    }
}
