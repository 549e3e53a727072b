using Frameward.Game.Battle.View;
using Lua;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>The one place where the system calls the scripted interface: the functions of the Lua table "CsharpBridge".</summary>
/// <remarks>
/// An error of a script is logged and goes no further, or a failing view would cut a logic step short on one client only.
/// Without a Lua state, or a bridge in it, nobody listens: nothing is built and nothing is logged.
/// </remarks>
public static partial class GameLuaBridge
{
    public const string TableName = "CsharpBridge";

    private static LuaRuntime? Runtime => ApplicationHost.Instance is { HasBridge: true } host ? host.GetLua() : null;

    public static void CallFunc(string funcName) => Notify(funcName);
    public static void CallFuncVerifyEnable(string funcName) => Notify(funcName);
    public static void CallFuncStrArg(string funcName, string? arg) => Notify(funcName, arg);
    public static void CallFuncStrArgVerifyEnable(string funcName, string? arg) => Notify(funcName, arg);
    public static void CallFuncArgs(string funcName, params ReadOnlySpan<EventArg> args) => Notify(funcName, args);

    /// <summary>Tells the scripted interface that something happened.</summary>
    public static void SendLuaLogicEvent(string eventType, params ReadOnlySpan<EventArg> args) => Send("SendLogicEventWithArgs", [eventType], args);

    /// <summary>Hands a request to a view, which the scripts open for it.</summary>
    public static void SendLuaToOpenView(string eventType, string viewName, params ReadOnlySpan<EventArg> args) =>
        Send("SendToOpenViewWithArgs", [eventType, viewName], args);

    /// <summary>Whether the picture is to be improved after it was drawn.</summary>
    public static bool PostProcessEnabled() => Query<bool>("PostProcessEnabled");

    /// <summary>Whether the picture is to be improved as well as possible.</summary>
    public static bool HighPostEnabled() => Query<bool>("HighPostEnabled");

    /// <summary>Whether the stage shows its effects.</summary>
    public static bool SceneEffectEnabled() => Query<bool>("SceneEffectEnabled");

    /// <summary>Whether the stage shows its fog.</summary>
    public static bool SceneFogEnabled() => Query<bool>("SceneFogEnabled");

    /// <summary>Whether equipment shows its effects.</summary>
    public static bool BattleEquipEffEnabled() => Query<bool>("BattleEquipEffEnabled");

    /// <summary>Whether clothes show their effects.</summary>
    public static bool BattleFashionEffEnabled() => Query<bool>("BattleFashionEffEnabled");

    /// <summary>The player's role.</summary>
    public static ulong GetRoleId() => Query<ulong>("GetRoleId");

    /// <summary>The server of the player's role.</summary>
    public static int GetRoleServerId() => Query<int>("GetRoleServerId");

    /// <summary>The boss that the player has chosen at the conference.</summary>
    public static int GetTodaySChampion() => Query<int>("GetTodaySChampion");

    /// <summary>Nothing calls it.</summary>
    public static bool GetGameState(string? state) => Query<bool>("IsGameState", state);

    /// <summary>Nothing calls it.</summary>
    public static int[]? ParsePandoraConfig(int id) => Query<int[]>("ParsePandoraConfig", id);

    /// <summary>Whether a view is shown.</summary>
    public static bool IsViewShow(string? viewName) => Query<bool>("IsViewShow", viewName);

    /// <summary>The version of the tables. Empty when the scripts name none, since a message cannot carry a null text.</summary>
    public static string GetConfigVersion() => Query<string>("GetConfigVersion") ?? "";

    /// <summary>The text of a language key; null when the scripts know none.</summary>
    public static string? GetLangauge(string key) => Query<string>("GetLanguage", key);

    /// <summary>The level of the travel outdoors, as the scripts' HangupManager has it; 0 without one.</summary>
    public static int GetHangupLevelId() =>
        Runtime is { } lua ? lua.ReadOrDefault<int>(FindField(lua, "HangupManager", "curHangupLevelId")) : 0;

    /// <summary>Takes over how much the player wants to see of the battle that is being made.</summary>
    public static void CheckBattleEffQualityLevel()
    {
        BattleQualitySetting.IsEnableEquipEff = BattleEquipEffEnabled();
        BattleQualitySetting.IsEnableFashionEff = BattleFashionEffEnabled();
        BattleQualitySetting.Load();
        BattleQualitySetting.ShowSelfBattleEffLevel = Preferences.GetInt("BattleEffectLevelSelf");
        BattleQualitySetting.ShowFriendBattleEffLevel = Preferences.GetInt("BattleEffectLevelFriend");
    }

    /// <summary>The channel reports an event. An error of the script reaches the caller.</summary>
    public static void ReceiveSDKCallback(int eventID, int eventValue, string eventDesc) =>
        LuaFunctionCaller.Instance.CallLuaFunction(TableName, "ReceiveSDKCallback", eventID, eventValue, eventDesc);

    /// <summary>The voice chat reports an event. An error of the script reaches the caller.</summary>
    public static void ReceiveTolvoTalkCallback(int eventType, int errorCode, string channelId, string param) =>
        LuaFunctionCaller.Instance.CallLuaFunction(TableName, "ReceiveTolvoTalkCallback", eventType, errorCode, channelId, param);

    /// <summary>The platform has told its identifier. An error of the script reaches the caller.</summary>
    public static void OnReceiveAdvertisingId(string oaidStr) => LuaFunctionCaller.Instance.CallLuaFunction(TableName, "OnReceiveAdvertisingId", oaidStr);

    private static void Notify(string function, params ReadOnlySpan<EventArg> args) => Send(function, [], args);

    private static void Send(string function, ReadOnlySpan<EventArg> leadingArgs, ReadOnlySpan<EventArg> otherArgs)
    {
        if (Runtime is { } lua && LuaFunctionCaller.Instance.FindFunction(TableName, function) is { } found)
            Call(lua, found, leadingArgs, otherArgs);
    }

    private static T? Query<T>(string function, params ReadOnlySpan<EventArg> args) =>
        Runtime is { } lua && FindField(lua, TableName, function).TryRead(out LuaFunction found) ? lua.ReadOrDefault<T>(Call(lua, found, args, [])) : default;

    private static LuaValue FindField(LuaRuntime lua, string table, string field) =>
        LuaFunctionCaller.Instance.GetLuaTable(table) is { } found ? lua.TryGetField(found, field) : LuaValue.Nil;

    private static LuaValue Call(LuaRuntime lua, LuaFunction function, ReadOnlySpan<EventArg> leadingArgs, ReadOnlySpan<EventArg> otherArgs)
    {
        int top = lua.BeginCall(function, []);
        foreach (EventArg arg in leadingArgs)
            lua.PushArgument(lua.ToLua(arg));
        foreach (EventArg arg in otherArgs)
            lua.PushArgument(lua.ToLua(arg));
        return lua.TryFinishCall(top);
    }
}
