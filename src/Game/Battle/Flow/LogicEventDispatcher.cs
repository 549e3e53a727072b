namespace Frameward.Game.Battle.Flow;

/// <summary>The event bus of the battle.</summary>
/// <remarks>
/// Handlers are called synchronously, in the order they were added. If a handler removes itself during an event, the next handler is skipped. Replays depend on
/// this behaviour. Display code must use <see cref="AddViewListener"/>, which has a separate list of handlers.
/// </remarks>
public sealed class LogicEventDispatcher
{
    private const int EventTypeCount = (int)LOGICEVENT_TYPE.BattleChaoEnterState + 1;

    private static LogicEventDispatcher? m_Instance;

    private readonly List<LogicEventHandler>?[] m_EventList = new List<LogicEventHandler>?[EventTypeCount];
    private readonly List<LogicEventHandler>?[] _viewListeners = new List<LogicEventHandler>?[EventTypeCount];

    public static LogicEventDispatcher Instance => m_Instance ??= new LogicEventDispatcher();

    /// <summary>Adds an event handler. Unknown event types are ignored, because scripts can pass any number.</summary>
    public void AddListener(LOGICEVENT_TYPE type, LogicEventHandler handler)
    {
        if ((uint)type < EventTypeCount)
            Add(m_EventList, type, handler);
    }

    public void RemoveListener(LOGICEVENT_TYPE type, LogicEventHandler handler)
    {
        if ((uint)type < EventTypeCount)
            m_EventList[(int)type]?.Remove(handler);
    }

    public void RemoveListenerByTarget(object target)
    {
        foreach (var handlers in m_EventList)
            for (int i = (handlers?.Count ?? 0) - 1; i >= 0; i--)
                if (ReferenceEquals(handlers![i].Target, target))
                    handlers.RemoveAt(i);
    }

    /// <summary>Adds an event handler for display code. It is called after all other handlers and must not change the simulation.</summary>
    public void AddViewListener(LOGICEVENT_TYPE type, LogicEventHandler handler) => Add(_viewListeners, type, handler);

    public void RemoveViewListener(LOGICEVENT_TYPE type, LogicEventHandler handler) => _viewListeners[(int)type]?.Remove(handler);

    public void SendLogicEvent(LOGICEVENT_TYPE type, params ReadOnlySpan<EventArg> args)
    {
        InvokeHandlers(m_EventList[(int)type], (int)type, args);
        InvokeHandlers(_viewListeners[(int)type], (int)type, args);
    }

    /// <summary>Sends the event with the given <see cref="LOGICEVENT_TYPE"/> number. Unknown numbers are ignored.</summary>
    public void SendLogicEvent(int type, params ReadOnlySpan<EventArg> args)
    {
        if ((uint)type < EventTypeCount)
            SendLogicEvent((LOGICEVENT_TYPE)type, args);
    }

    public void SendToViewWithOpenEvent(LOGICEVENT_TYPE type, params ReadOnlySpan<EventArg> args) => SendLogicEvent(type, args);

    public void Clear()
    {
        foreach (var handlers in m_EventList)
            handlers?.Clear();
        foreach (var observers in _viewListeners)
            observers?.Clear();
    }

    public void Dispose()
    {
        Clear();
        m_Instance = null;
    }

    private static void Add(List<LogicEventHandler>?[] lists, LOGICEVENT_TYPE type, LogicEventHandler handler)
    {
        var list = lists[(int)type] ??= [];
        if (!list.Contains(handler))
            list.Add(handler);
    }

    // Calls the handlers of an event, including those that are added while the event is being dispatched.
    private static void InvokeHandlers(List<LogicEventHandler>? handlers, int type, ReadOnlySpan<EventArg> args)
    {
        if (handlers == null)
            return;
        for (int i = 0; i < handlers.Count; i++)
            handlers[i](type, args);
    }
}

public enum LOGICEVENT_TYPE
{
    None = 0,
    /// <summary>Unused.</summary>
    BattleLoading = 1,
    /// <summary>Unused.</summary>
    BattleLoaded = 2,
    /// <summary>Shows a new cooldown on a skill button of the local player's hero.</summary>
    Skill_CDEnter = 3,
    /// <summary>Clears the cooldown display on one of the local player's skill buttons.</summary>
    Skill_CDFinish = 4,
    /// <summary>Updates a skill button to show the skill that it will cast next.</summary>
    Skill_UpdatePhase = 5,
    /// <summary>Shows a skill button as disabled for a given time. The button still works during this time.</summary>
    Skill_SetForbidTime = 6,
    /// <summary>Updates the combo progress on a skill button and the time left to continue the combo.</summary>
    UpdateSkillActionComboPhase = 7,
    /// <summary>Shows a quick-time event (QTE) skill on its skill button.</summary>
    Skill_ShowQte = 8,
    /// <summary>Shows or hides the "press again to interrupt" hint on a skill button.</summary>
    ManualBreakTip = 9,
    /// <summary>Updates the remaining cooldown on a skill button of the local player's hero.</summary>
    Skill_CDUpdate = 10,
    /// <summary>Unused.</summary>
    HP_Changer = 11,
    /// <summary>Interrupts the opening of treasure boxes. Sent when a hero moves, casts a skill or is hit.</summary>
    OpenTreasureBoxBreak = 12,
    /// <summary>Unused.</summary>
    RefreshMiniMap = 13,
    Skill_UpdateJoystick = 14,
    /// <summary>A hero has died, and the death animation has ended.</summary>
    HeroDead = 15,
    HeroRebirth = 16,
    PlayerLevelBattle = 17,
    /// <summary>Tells the units summoned by a skill to interrupt their own skills.</summary>
    ActorBreakFreer = 18,
    ActorBeGrabbed = 19,
    UnitDead = 20,
    ActorEndCreate = 21,
    /// <summary>The caster can act again after a cast, or the cast was interrupted.</summary>
    FinishFreeSkill = 22,
    StartFreeSkill = 23,
    UnitAddBuff = 24,
    UnitRemoveBuff = 25,
    /// <summary>A hit has changed the value of a monster's chaos gauge.</summary>
    BattleChaosValueChange = 26,
    /// <summary>A monster's chaos gauge has entered a new state: filling, full or on cooldown.</summary>
    BattleChaoEnterState = 27,
}

public delegate void LogicEventHandler(int type, ReadOnlySpan<EventArg> args);
