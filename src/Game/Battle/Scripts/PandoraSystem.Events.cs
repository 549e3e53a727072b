using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.LevelFiles;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Battle.Scripts;

// Functions for events and timers. Event handlers and timers stay active after the script has ended. Scripts must not use the name of a timer that C# code has
// started on the same unit, because only the C# handler would be called.
public static partial class PandoraSystem
{
    /// <summary>
    /// Registers a handler for an event of a unit. The handler stays registered until <see cref="RemoveUnitEvents"/> is called or the unit is destroyed.
    /// </summary>
    /// <param name="handler">Receives luaTable, the event id and a table with the event's arguments.</param>
    public static void RegisterUnitEvent(int ownerId, BATTLE_UNIT_EVENT eventId, LuaTable? luaTable, LuaLogicEventHandler? handler) =>
        GetUnit(ownerId)?.EventDispatcher.AddLuaListener(eventId, luaTable, handler);

    /// <summary>Raises an event on a unit. Notifies all listeners, both in scripts and in the game's own C# code.</summary>
    public static void SendUnitEvent(int ownerId, int eventId, EventArg[]? args) => GetUnit(ownerId)?.EventDispatcher.SendLogicEvent(eventId, args);

    /// <summary>Removes all listeners that were registered with the given table.</summary>
    public static void RemoveUnitEvents(int ownerId, LuaTable luaTable) => GetUnit(ownerId)?.EventDispatcher.RemoveListenerByTarget(luaTable);

    /// <summary>Calls the handler once after a delay. Replaces an existing timer with the same name.</summary>
    /// <param name="duration">The delay in ms. It is rounded up to a multiple of 32 ms, the length of a logic step.</param>
    /// <param name="handler">Receives luaTable and a table with args.</param>
    public static void AddUnitTimer(int ownerId, string name, int duration, LuaTable? luaTable, LuaTimerDelegate handler, EventArg[]? args) =>
        GetTimerControl(ownerId)?.AddLuaTimer(name, duration, luaTable, handler, args);

    /// <summary>
    /// Calls the handler repeatedly at the given interval in ms, until the timer is cancelled. Otherwise works like <see cref="AddUnitTimer"/>. Each interval
    /// is rounded up, so an interval of 1000 ms takes 1024 ms. To avoid this, use a multiple of 32 ms, such as 992.
    /// </summary>
    public static void AddUnitLooperTimer(int ownerId, string name, int duration, LuaTable? luaTable, LuaTimerDelegate handler, EventArg[]? args) =>
        GetTimerControl(ownerId)?.AddLoopLuaTimer(name, duration, luaTable, handler, args);

    /// <summary>Cancels the timer with the given name.</summary>
    public static void DestroyUnitTimer(int ownerId, string name) => GetTimerControl(ownerId)?.Destroy(name);

    /// <summary>Cancels all timers of the unit that were created with the given Lua table.</summary>
    public static void DestroyUnitTimer(int ownerId, LuaTable? luaTable)
    {
        // Timers that were created by game code have no Lua table and must not be cancelled here.
        if (luaTable != null)
            GetTimerControl(ownerId)?.DestroyByLuaTable(luaTable);
    }

    /// <summary>Cancels all of the unit's timers whose names start with the given prefix, including those started by C# code.</summary>
    public static void DestroyUnitTimerByPrefix(int ownerId, string? prefix)
    {
        if (prefix != null)
            GetTimerControl(ownerId)?.DestroyTimerByPrefix(prefix);
    }

    /// <summary>Returns the remaining time of a timer in ms, or 0 if it does not exist or has ended.</summary>
    public static int GetUnitTimerLeft(int ownerId, string name) => GetTimerControl(ownerId)?.GetTimer(name) is { IsDestroy: false } timer ? timer.TimeLeft : 0;

    /// <summary>Returns the time since the start of the battle in ms, excluding time spent in dialogue.</summary>
    public static int GetBattleTime() => BTimerManager.Instance.BTime;

    /// <summary>Reports a monster's death to the first living monster with the given config id. Raises the event OnOtherDead on the receiver.</summary>
    public static void BroadcastDeadMsgToUnit(int senderId, int receiverConfigId)
    {
        if (GetMonster(senderId) is not { } sender || receiverConfigId == 0 || CurScene!.GetMonsterByConfigId(receiverConfigId) is not { } receiver)
            return;
        var position = sender.GetPosition();
        receiver.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnOtherDead, sender.monsterData.config.id, senderId, position.x, 0, position.z);
    }

    /// <summary>Sends a custom event to the room's current phase. This can start behaviours that are waiting for the event.</summary>
    public static void SendScenePhaseCustomEvent(string? eventName)
    {
        if (!string.IsNullOrEmpty(eventName))
            CurScene?.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.None, eventName);
    }

    /// <summary>
    /// Starts forwarding a global battle event to the actor's own listeners. UnitDead and ActorEndCreate are always forwarded, even without this call.
    /// </summary>
    /// <param name="eventType">The event to forward. Supported events are FinishFreeSkill, StartFreeSkill, UnitAddBuff, UnitRemoveBuff and HeroDead.</param>
    public static void AddLogicEvent(int entityId, LOGICEVENT_TYPE eventType) => GetActor(entityId)?.AddLogicEvent(eventType);

    /// <summary>Raises the event OnTriggerPandoraAction on an actor after a delay.</summary>
    /// <param name="delayTime">The delay in ms. 0 = immediately.</param>
    /// <param name="timerName">The name of the timer for the delay. Required if delayTime is above 0.</param>
    /// <param name="actionJsonData">The event's argument.</param>
    public static void AddUnitDelayAction(int unitId, int delayTime, string? timerName, string? actionJsonData)
    {
        if (delayTime < 0 || GetActor(unitId) is not { } actor)
            return;
        // Do not read actionJsonData from the timer's arguments. Scripts can replace them by adding a timer with the same name.
        TimerDelegate raise = _ => actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTriggerPandoraAction, actionJsonData);
        if (delayTime == 0)
            raise([]);
        else if (!string.IsNullOrEmpty(timerName))
            actor.TimerController.AddTimer(timerName, delayTime, raise);
    }

    private static TimerControl? GetTimerControl(int unitId) => GetUnit(unitId)?.TimerController;
}
