using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>Stores the Lua tables that scripts have registered by name, so that the game can call their functions.</summary>
public class LuaFunctionCaller : Singleton<LuaFunctionCaller>
{
    private readonly Dictionary<string, LuaTable> m_CacheLuaTable = [];

    /// <summary>Registers a table. If the name is already in use, the first table is kept.</summary>
    public void RegisterCaller(string name, LuaTable caller) => m_CacheLuaTable.TryAdd(name, caller);

    public void UnRegisterCaller(string name) => m_CacheLuaTable.Remove(name);

    public void Clear() => m_CacheLuaTable.Clear();

    public LuaTable? GetLuaTable(string name) => m_CacheLuaTable.GetValueOrDefault(name);

    /// <summary>Calls a function of a registered table. Logs an error if the table or the function does not exist.</summary>
    /// <exception cref="LuaScriptException">The script has failed.</exception>
    public void CallLuaFunction(string name, string funcName, params object?[]? objects)
    {
        if (FindFunction(name, funcName) is { } function && ApplicationHost.Instance?.GetLua() is { } lua)
            lua.Call(function, Array.ConvertAll(objects ?? [], lua.ObjectToLua));
    }

    public void CallLuaFunction(string name, string funcName, List<object?>? objects) => CallLuaFunction(name, funcName, objects?.ToArray());

    /// <summary>
    /// Returns a function from a registered table, or null if it does not exist. The result is not cached, because scripts may replace the function.
    /// </summary>
    internal LuaFunction? FindFunction(string name, string funcName)
    {
        if (GetLuaTable(name) is not { } table || ApplicationHost.Instance?.GetLua() is not { } lua)
            Log.Error($"{name} luaTable is not register in LuaFunctionCaller!");
        else if (lua.GetFieldOrNil(table, funcName).TryRead(out LuaFunction function))
            return function;
        Log.Error($"{name} luaTable is not exist function: {funcName}");
        return null;
    }
}
