using System.Reflection;
using Frameward.App;
using Frameward.Game.Shell.LuaHost;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.ScriptReference;

/// <summary>Hears which functions the bridge calls, and with what: only the calls themselves know their names on the other side.</summary>
internal sealed class BridgeCallRecorder : ApplicationHost
{
    /// <summary>What the bridge calls for a method, and which of its arguments arrive as texts instead of what they are.</summary>
    public readonly record struct BridgeCall(string Name, MethodInfo Method, bool[] IsString);

    public LuaRuntime StartLua()
    {
        LuaRuntime lua = CreateLuaState(new LuaLoader());
        GameLuaBindings.Bind(lua);
        return lua;
    }

    public IEnumerable<BridgeCall> RecordCalls()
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
            .Select(method => RecordCall(lua, method)).OfType<BridgeCall>()
            .GroupBy(call => call.Name).OrderBy(calls => calls.Key, StringComparer.Ordinal)
            .Select(calls => calls.OrderByDescending(call => call.Method.Name == call.Name).ThenByDescending(call => call.Method.GetParameters().Length)
                .First());
    }

    private static BridgeCall? RecordCall(LuaRuntime lua, MethodInfo method)
    {
        lua.DoString("heard = ''");
        var parameters = method.GetParameters();
        lua.Call(lua.Find($"{nameof(GameLuaBridge)}.{method.Name}"),
            [.. parameters.Where(parameter => !parameter.ParameterType.IsByRefLike).Select(CreateSampleValue)]);
        string[] recordedCall = lua.Read<string>(lua.Find("heard")).Split(' ');
        return recordedCall is ["", ..] ? null : new(recordedCall[0], method,
            [.. parameters.Select((parameter, i) => parameter.ParameterType != typeof(string) && recordedCall.ElementAtOrDefault(i + 1) == "string")]);
    }

    private static LuaValue CreateSampleValue(ParameterInfo parameter) =>
        parameter.ParameterType == typeof(string) ? "" // which is no language key, and for a method that takes any name no function
        : parameter.ParameterType == typeof(bool) ? true
        : parameter.ParameterType.IsValueType ? 1
        : parameter.ParameterType.IsGenericType ? new LuaTable()
        : LuaValue.Nil;
}
