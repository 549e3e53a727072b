using System.Reflection;
using Frameward.App;
using Frameward.Game.Shell.LuaHost;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.ScriptReference;

/// <summary>Hears which functions the bridge calls, and with what: only the calls themselves know their names on the other side.</summary>
internal sealed class BridgeListener : ApplicationHost
{
    /// <summary>What the bridge calls for a method, and which of its arguments arrive as texts instead of what they are.</summary>
    public readonly record struct Call(string Name, MethodInfo Method, bool[] IsText);

    public LuaRuntime Open()
    {
        LuaRuntime lua = CreateLuaState(new LuaLoader());
        GameLuaBindings.Bind(lua);
        return lua;
    }

    public IEnumerable<Call> Listen()
    {
        LuaRuntime lua = GetLua()!;
        lua.Bind(typeof(GameLuaBridge));
        lua.DoString("""
            LuaFunctionCaller.Instance:RegisterCaller("CsharpBridge", setmetatable({}, { __index = function(_, name)
              return function(...)
                heard = name
                for i = 1, select("#", ...) do heard = heard .. " " .. type((select(i, ...))) end
              end
            end }))
            """);
        // Several methods can call one function; the one of its name is the plain one.
        return typeof(GameLuaBridge).GetMethods(BindingFlags.Public | BindingFlags.Static)
            .Select(method => Hear(lua, method)).OfType<Call>()
            .GroupBy(call => call.Name).OrderBy(calls => calls.Key, StringComparer.Ordinal)
            .Select(calls => calls.OrderByDescending(call => call.Method.Name == call.Name).ThenByDescending(call => call.Method.GetParameters().Length).First());
    }

    private static Call? Hear(LuaRuntime lua, MethodInfo method)
    {
        lua.DoString("heard = ''");
        var inputs = method.GetParameters();
        lua.Call(lua.Find($"{nameof(GameLuaBridge)}.{method.Name}"), [.. inputs.Where(input => !input.ParameterType.IsByRefLike).Select(Sample)]);
        string[] heard = lua.Read<string>(lua.Find("heard")).Split(' ');
        return heard is ["", ..] ? null : new(heard[0], method, [.. inputs.Select((input, i) => input.ParameterType != typeof(string) && heard.ElementAtOrDefault(i + 1) == "string")]);
    }

    private static LuaValue Sample(ParameterInfo input) =>
        input.ParameterType == typeof(string) ? "" // which is no language key, and for a method that takes any name no function
        : input.ParameterType == typeof(bool) ? true
        : input.ParameterType.IsValueType ? 1
        : input.ParameterType.IsGenericType ? new LuaTable()
        : LuaValue.Nil;
}
