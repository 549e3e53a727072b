namespace Frameward.Game.Battle.Scripts;

// Events and timers. Both belong to the unit: they outlive the script that set them, and timer names are shared with the game's own.
public static partial class PandoraSystem
{
    /// <summary>The handler is called with the table, the event's number and a table of its arguments.</summary>
    public static void RegisterUnitEvent(int ownerId, BATTLE_UNIT_EVENT eventId, LuaTable? luaTable, LuaLogicEventHandler? handler) =>
        GetUnit(ownerId)?.EventDispatcher.AddLuaListener(eventId, luaTable, handler);

    public static void SendUnitEvent(int ownerId, int eventId, EventArg[]? args) => GetUnit(ownerId)?.EventDispatcher.SendLogicEvent(eventId, args);

    public static void RemoveUnitEvents(int ownerId, LuaTable luaTable) => GetUnit(ownerId)?.EventDispatcher.RemoveListenerByTarget(luaTable);

    /// <summary>Starts the timer of that name, or starts it anew. The handler is called with the table and the arguments.</summary>
    public static void AddUnitTimer(int ownerId, string name, int duration, LuaTable luaTable, LuaTimerDelegate handler, EventArg[]? args) =>
        Timers(ownerId)?.AddLuaTimer(name, duration, luaTable, handler, args);

    public static void AddUnitLooperTimer(int ownerId, string name, int duration, LuaTable luaTable, LuaTimerDelegate handler, EventArg[]? args) =>
        Timers(ownerId)?.AddLoopLuaTimer(name, duration, luaTable, handler, args);

    public static void DestroyUnitTimer(int ownerId, string name) => Timers(ownerId)?.Destroy(name);

    public static void DestroyUnitTimer(int ownerId, LuaTable? luaTable)
    {
        // No table is what the game's own timers have.
        if (luaTable != null)
            Timers(ownerId)?.DestroyByLuaTable(luaTable);
    }

    public static void DestroyUnitTimerByPrefix(int ownerId, string? prefix)
    {
        if (prefix != null)
            Timers(ownerId)?.DestroyTimerByPrefix(prefix);
    }

    public static int GetUnitTimerLeft(int ownerId, string name) => Timers(ownerId)?.GetTimer(name)?.TimeLeft ?? 0;

    public static int GetBattleTime() => BTimerManager.Instance.BTime;

    /// <summary>Tells the first living monster of a kind that the sender, a monster too, has died.</summary>
    public static void BroadcastDeadMsgToUnit(int senderId, int receiverConfigId)
    {
        if (Monster(senderId) is not { } sender || receiverConfigId == 0 || CurScene!.GetMonsterByConfigId(receiverConfigId) is not { } receiver)
            return;
        var at = sender.GetPosition();
        receiver.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnOtherDead, sender.monsterData.config.id, senderId, at.x, 0, at.z);
    }

    /// <summary>Starts the room's behaviours that wait for this name.</summary>
    public static void SendScenePhaseCustomEvent(string? eventName)
    {
        if (!string.IsNullOrEmpty(eventName))
            CurScene?.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.None, eventName);
    }

    /// <summary>Lets an actor hear an event of the whole battle.</summary>
    public static void AddLogicEvent(int entityId, LOGICEVENT_TYPE eventType) => Actor(entityId)?.AddLogicEvent(eventType);

    /// <summary>Hands the text back as the event OnTriggerPandoraAction: at once for 0, else by a timer of that name.</summary>
    public static void AddUnitDelayAction(int unitId, int delayTime, string? timerName, string? actionJsonData)
    {
        if (delayTime < 0 || Actor(unitId) is not { } actor)
            return;
        // The text is captured, since a script that takes over the timer's name replaces the timer's arguments.
        TimerDelegate raise = _ => actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTriggerPandoraAction, actionJsonData);
        if (delayTime == 0)
            raise([]);
        else if (!string.IsNullOrEmpty(timerName))
            actor.TimerController.AddTimer(timerName, delayTime, raise);
    }

    private static TimerControl? Timers(int unitId) => GetUnit(unitId)?.TimerController;
}
