using System.Reflection;
using Frameward.App;
using Frameward.Game.Shell.LuaHost;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.ScriptReference;

/// <summary>Calls all methods of <see cref="GameLuaBridge"/> to record which Lua function each method calls.</summary>
internal sealed class BridgeCallRecorder : ApplicationHost
{
    /// <summary>
    /// Describes a method of <see cref="GameLuaBridge"/> and the Lua function that it calls. <paramref name="IsString"/> marks the arguments that the method
    /// converts to strings.
    /// </summary>
    public readonly record struct BridgeCall(string Name, MethodInfo Method, bool[] IsString);

    public LuaRuntime CreateLua()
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
        // If several bridge methods call the same function, use the one with the same name as the function.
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
        parameter.ParameterType == typeof(string) ? "" // not a language key, and not the name of a function
        : parameter.ParameterType == typeof(bool) ? true
        : parameter.ParameterType.IsValueType ? 1
        : parameter.ParameterType.IsGenericType ? new LuaTable()
        : LuaValue.Nil;
}
