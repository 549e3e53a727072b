using Frameward.Game.Battle.View;
using Lua;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>Calls the scripted UI through the Lua table "CsharpBridge".</summary>
/// <remarks>Script errors are only logged, so that they cannot interrupt the battle simulation. Without a scripted UI, calls do nothing.</remarks>
public static partial class GameLuaBridge
{
    public const string TableName = "CsharpBridge";

    private static LuaRuntime? Runtime => ApplicationHost.Instance is { HasScriptedUI: true } host ? host.GetLua() : null;

    public static void CallFunc(string funcName) => CallLua(funcName);
    public static void CallFuncStrArg(string funcName, string? arg) => CallLua(funcName, arg);

    /// <summary>Calls a function that can affect the battle. Therefore, this also works on the verification server, which has no scripted UI.</summary>
    public static void CallFuncVerifyEnable(string funcName) => Send(ApplicationHost.Instance?.GetLua(), funcName, [], []);

    /// <inheritdoc cref="CallFuncVerifyEnable"/>
    public static void CallFuncStrArgVerifyEnable(string funcName, string? arg) => Send(ApplicationHost.Instance?.GetLua(), funcName, [], [arg]);

    public static void CallFuncArgs(string funcName, params ReadOnlySpan<EventArg> args) => CallLua(funcName, args);

    /// <summary>Dispatches an event to all views.</summary>
    public static void SendLuaLogicEvent(string eventType, params ReadOnlySpan<EventArg> args) => Send("SendLogicEventWithArgs", [eventType], args);

    /// <summary>Dispatches an event to a view. The scripts open the view if necessary.</summary>
    public static void SendLuaToOpenView(string eventType, string viewName, params ReadOnlySpan<EventArg> args) =>
        Send("SendToOpenViewWithArgs", [eventType, viewName], args);

    /// <summary>Returns whether post-processing is enabled.</summary>
    public static bool PostProcessEnabled() => QueryLua<bool>("PostProcessEnabled");

    /// <summary>Returns whether high-quality post-processing is enabled.</summary>
    public static bool HighPostEnabled() => QueryLua<bool>("HighPostEnabled");

    /// <summary>Returns whether scene effects are shown.</summary>
    public static bool SceneEffectEnabled() => QueryLua<bool>("SceneEffectEnabled");

    /// <summary>Returns whether scene fog is shown.</summary>
    public static bool SceneFogEnabled() => QueryLua<bool>("SceneFogEnabled");

    /// <summary>Returns whether equipment effects are shown.</summary>
    public static bool BattleEquipEffEnabled() => QueryLua<bool>("BattleEquipEffEnabled");

    /// <summary>Returns whether costume effects are shown.</summary>
    public static bool BattleFashionEffEnabled() => QueryLua<bool>("BattleFashionEffEnabled");

    /// <summary>Returns the role id of the player.</summary>
    public static ulong GetRoleId() => QueryLua<ulong>("GetRoleId");

    /// <summary>Returns the id of the server that the player's character belongs to.</summary>
    public static int GetRoleServerId() => QueryLua<int>("GetRoleServerId");

    /// <summary>Returns the config id of the final boss in a Dragon Conference battle.</summary>
    public static int GetTodaySChampion() => QueryLua<int>("GetTodaySChampion");

    /// <summary>Unused.</summary>
    public static bool GetGameState(string? state) => QueryLua<bool>("IsGameState", state);

    /// <summary>Returns the parsed configuration of a battle script. Only used by debug code.</summary>
    public static int[]? ParsePandoraConfig(int id) => QueryLua<int[]>("ParsePandoraConfig", id);

    /// <summary>Returns whether a view is shown.</summary>
    public static bool IsViewShow(string? viewName) => QueryLua<bool>("IsViewShow", viewName);

    /// <summary>Returns the version of the configuration tables, or an empty string if the version is unknown.</summary>
    public static string GetConfigVersion() => QueryLua<string>("GetConfigVersion") ?? "";

    /// <summary>Returns the text for a localization key, or null if the key is unknown.</summary>
    public static string? GetLangauge(string key) => QueryLua<string>("GetLanguage", key);

    /// <summary>Returns the id of the level that is played in idle mode, or 0 if there is none.</summary>
    public static int GetHangupLevelId() =>
        Runtime is { } lua ? lua.ReadOrDefault<int>(FindField(lua, "HangupManager", "curHangupLevelId")) : 0;

    /// <summary>Reads the player's effect quality settings for the next battle.</summary>
    public static void CheckBattleEffQualityLevel()
    {
        BattleQualitySetting.IsEnableEquipEff = BattleEquipEffEnabled();
        BattleQualitySetting.IsEnableFashionEff = BattleFashionEffEnabled();
        BattleQualitySetting.Load();
    }

    /// <summary>Unused. Forwards an event from the store SDK to the scripts. Script errors propagate to the caller.</summary>
    public static void ReceiveSDKCallback(int eventID, int eventValue, string eventDesc) =>
        LuaFunctionCaller.Instance.CallLuaFunction(TableName, "ReceiveSDKCallback", eventID, eventValue, eventDesc);

    /// <summary>Forwards an event from the voice chat to the scripts. Script errors propagate to the caller.</summary>
    public static void ReceiveTolvoTalkCallback(int eventType, int errorCode, string channelId, string param) =>
        LuaFunctionCaller.Instance.CallLuaFunction(TableName, "ReceiveTolvoTalkCallback", eventType, errorCode, channelId, param);

    /// <summary>Passes the platform's advertising id to the scripts. Script errors propagate to the caller.</summary>
    public static void OnReceiveAdvertisingId(string oaidStr) => LuaFunctionCaller.Instance.CallLuaFunction(TableName, "OnReceiveAdvertisingId", oaidStr);

    private static void CallLua(string function, params ReadOnlySpan<EventArg> args) => Send(function, [], args);

    private static void Send(string function, ReadOnlySpan<EventArg> leadingArgs, ReadOnlySpan<EventArg> otherArgs) =>
        Send(Runtime, function, leadingArgs, otherArgs);

    private static void Send(LuaRuntime? runtime, string function, ReadOnlySpan<EventArg> leadingArgs, ReadOnlySpan<EventArg> otherArgs)
    {
        if (runtime is { } lua && LuaFunctionCaller.Instance.FindFunction(TableName, function) is { } found)
            TryCall(lua, found, leadingArgs, otherArgs);
    }

    private static T? QueryLua<T>(string function, params ReadOnlySpan<EventArg> args) =>
        Runtime is { } lua && FindField(lua, TableName, function).TryRead(out LuaFunction found) ? lua.ReadOrDefault<T>(TryCall(lua, found, [], args))
            : default;

    private static LuaValue FindField(LuaRuntime lua, string table, string field) =>
        LuaFunctionCaller.Instance.GetLuaTable(table) is { } found ? lua.GetFieldOrNil(found, field) : LuaValue.Nil;

    /// <param name="leadingArgs">The name of an event, followed by other fixed arguments. Empty if the function does not dispatch events.</param>
    private static LuaValue TryCall(LuaRuntime lua, LuaFunction function, ReadOnlySpan<EventArg> leadingArgs, ReadOnlySpan<EventArg> otherArgs)
    {
        int top = lua.PrepareCall(function, []);
        foreach (EventArg arg in leadingArgs)
            lua.PushArgument(lua.ToLua(arg));
        foreach (EventArg arg in otherArgs)
            lua.PushArgument(lua.ToLua(arg));
        return lua.TryRunPreparedCall(top, isDispatcher: leadingArgs.Length > 0);
    }
}
