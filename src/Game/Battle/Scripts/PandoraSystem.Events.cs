using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.LevelFiles;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Battle.Scripts;

// Events and timers. Both belong to the unit: they outlive the script that set them, and timer names are shared with the game's own.
public static partial class PandoraSystem
{
    /// <summary>
    /// Lets a script hear an event of a unit. The handler is called with the table, the event's number and a table of its arguments, until <see
    /// cref="RemoveUnitEvents"/> or the end of the unit.
    /// </summary>
    public static void RegisterUnitEvent(int ownerId, BATTLE_UNIT_EVENT eventId, LuaTable? luaTable, LuaLogicEventHandler? handler) =>
        GetUnit(ownerId)?.EventDispatcher.AddLuaListener(eventId, luaTable, handler);

    /// <summary>Raises an event on a unit, with any arguments. All who listen hear it, the game itself too.</summary>
    public static void SendUnitEvent(int ownerId, int eventId, EventArg[]? args) => GetUnit(ownerId)?.EventDispatcher.SendLogicEvent(eventId, args);

    /// <summary>Takes back all listeners that were registered with this table.</summary>
    public static void RemoveUnitEvents(int ownerId, LuaTable luaTable) => GetUnit(ownerId)?.EventDispatcher.RemoveListenerByTarget(luaTable);

    /// <summary>
    /// Calls the handler once after so many ms of the unit's time, with the table and a table of the arguments. A running timer of that name begins
    /// anew with these settings.
    /// </summary>
    public static void AddUnitTimer(int ownerId, string name, int duration, LuaTable luaTable, LuaTimerDelegate handler, EventArg[]? args) =>
        GetTimerControl(ownerId)?.AddLuaTimer(name, duration, luaTable, handler, args);

    /// <summary>The same as <see cref="AddUnitTimer"/>, again and again until the timer is destroyed.</summary>
    public static void AddUnitLooperTimer(int ownerId, string name, int duration, LuaTable luaTable, LuaTimerDelegate handler, EventArg[]? args) =>
        GetTimerControl(ownerId)?.AddLoopLuaTimer(name, duration, luaTable, handler, args);

    /// <summary>Ends the timer of that name.</summary>
    public static void DestroyUnitTimer(int ownerId, string name) => GetTimerControl(ownerId)?.Destroy(name);

    /// <summary>Ends all timers that were added with this table.</summary>
    public static void DestroyUnitTimer(int ownerId, LuaTable? luaTable)
    {
        // No table is what the game's own timers have.
        if (luaTable != null)
            GetTimerControl(ownerId)?.DestroyByLuaTable(luaTable);
    }

    /// <summary>Ends all timers whose names begin with the prefix, the game's own too.</summary>
    public static void DestroyUnitTimerByPrefix(int ownerId, string? prefix)
    {
        if (prefix != null)
            GetTimerControl(ownerId)?.DestroyTimerByPrefix(prefix);
    }

    /// <summary>The ms that the timer of that name has left; 0 without it.</summary>
    public static int GetUnitTimerLeft(int ownerId, string name) => GetTimerControl(ownerId)?.GetTimer(name)?.TimeLeft ?? 0;

    /// <summary>The ms since the battle began. They stand still during a dialogue.</summary>
    public static int GetBattleTime() => BTimerManager.Instance.BTime;

    /// <summary>Tells the first living monster of a kind, as the event OnOtherDead, that the sender has died. Only a monster can send it.</summary>
    public static void BroadcastDeadMsgToUnit(int senderId, int receiverConfigId)
    {
        if (GetMonster(senderId) is not { } sender || receiverConfigId == 0 || CurScene!.GetMonsterByConfigId(receiverConfigId) is not { } receiver)
            return;
        var position = sender.GetPosition();
        receiver.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnOtherDead, sender.monsterData.config.id, senderId, position.x, 0, position.z);
    }

    /// <summary>Starts the room's behaviours that wait for this name.</summary>
    public static void SendScenePhaseCustomEvent(string? eventName)
    {
        if (!string.IsNullOrEmpty(eventName))
            CurScene?.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.None, eventName);
    }

    /// <summary>
    /// Lets an actor hear an event of the whole battle. FinishFreeSkill, StartFreeSkill, UnitAddBuff, UnitRemoveBuff and HeroDead reach its own
    /// listeners only after this. UnitDead and ActorEndCreate always do, and no other ever does.
    /// </summary>
    public static void AddLogicEvent(int entityId, LOGICEVENT_TYPE eventType) => GetActor(entityId)?.AddLogicEvent(eventType);

    /// <summary>Hands the text back as the event OnTriggerPandoraAction of an actor: at once for 0, else after so many ms by a timer of that name.</summary>
    public static void AddUnitDelayAction(int unitId, int delayTime, string? timerName, string? actionJsonData)
    {
        if (delayTime < 0 || GetActor(unitId) is not { } actor)
            return;
        // The text is captured, since a script that takes over the timer's name replaces the timer's arguments.
        TimerDelegate raise = _ => actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnTriggerPandoraAction, actionJsonData);
        if (delayTime == 0)
            raise([]);
        else if (!string.IsNullOrEmpty(timerName))
            actor.TimerController.AddTimer(timerName, delayTime, raise);
    }

    private static TimerControl? GetTimerControl(int unitId) => GetUnit(unitId)?.TimerController;
}
