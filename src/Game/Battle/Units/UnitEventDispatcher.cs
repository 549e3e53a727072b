using Frameward.Game.Battle.Flow;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Battle.Units;

/// <summary>The event dispatcher of a unit.</summary>
/// <remarks>
/// C# handlers run before script handlers. A C# handler that is removed during an event still receives this event, but a script handler does not.
/// </remarks>
public sealed class UnitEventDispatcher : IDispose
{
    // The handlers of all events that are currently being dispatched, across all units. This is a stack because a handler can raise another event.
    private static readonly List<LogicEventHandler> _handlerStack = [];
    private static readonly List<LuaListener> _luaListenerStack = [];

    private readonly OrderedMap<int, List<LogicEventHandler>> m_EventList = new();
    private readonly OrderedMap<int, List<LuaListener>> m_LuaEventList = new();

    private readonly record struct LuaListener(LuaTable Table, LuaLogicEventHandler Handler);

    public void SendLogicEvent(BATTLE_UNIT_EVENT type, params ReadOnlySpan<EventArg> args) => SendLogicEvent((int)type, args);

    /// <summary>
    /// Dispatches the event with the given id. Skill data and scripts can also use ids that are not defined in <see cref="BATTLE_UNIT_EVENT"/>.
    /// </summary>
    public void SendLogicEvent(int type, params ReadOnlySpan<EventArg> args)
    {
        if (m_EventList.TryGetValue(type, out var handlers) && handlers.Count > 0)
            InvokeListeners(handlers, type, args);
        if (m_LuaEventList.TryGetValue(type, out var listeners) && listeners.Count > 0)
            InvokeListeners(listeners, type, args);
    }

    public void AddListener(BATTLE_UNIT_EVENT type, LogicEventHandler handler) => AddListener((int)type, handler);

    public void AddListener(int type, LogicEventHandler handler) => Add(m_EventList, type, handler);

    public void AddLuaListener(BATTLE_UNIT_EVENT type, LuaTable? table, LuaLogicEventHandler? handler)
    {
        if (table != null && handler != null)
            Add(m_LuaEventList, (int)type, new LuaListener(table, handler));
    }

    public void RemoveListener(BATTLE_UNIT_EVENT type, LogicEventHandler handler) => RemoveListener((int)type, handler);

    public void RemoveListener(int type, LogicEventHandler handler)
    {
        if (m_EventList.TryGetValue(type, out var handlers))
            handlers.Remove(handler);
    }

    public void RemoveListenerByTarget(object target)
    {
        foreach (var (_, handlers) in m_EventList)
            for (int i = handlers.Count - 1; i >= 0; i--)
                if (ReferenceEquals(handlers[i].Target, target))
                    handlers.RemoveAt(i);
    }

    public void RemoveListenerByTarget(LuaTable table)
    {
        foreach (var (_, listeners) in m_LuaEventList)
            for (int i = listeners.Count - 1; i >= 0; i--)
                if (ReferenceEquals(listeners[i].Table, table))
                    listeners.RemoveAt(i);
    }

    public void Clear()
    {
        // Also clear the inner lists. Otherwise, an event that is being dispatched would still call the removed script handlers.
        foreach (var (_, handlers) in m_EventList)
            handlers.Clear();
        foreach (var (_, listeners) in m_LuaEventList)
            listeners.Clear();
        m_EventList.Clear();
        m_LuaEventList.Clear();
    }

    public void Dispose() => Clear();

    private static void Add<T>(OrderedMap<int, List<T>> lists, int type, T listener)
    {
        if (!lists.TryGetValue(type, out var list))
            lists.Add(type, list = []);
        if (!list.Contains(listener))
            list.Add(listener);
    }

    private static void InvokeListeners(List<LogicEventHandler> handlers, int type, ReadOnlySpan<EventArg> args)
    {
        int first = _handlerStack.Count;
        _handlerStack.AddRange(handlers);
        int end = _handlerStack.Count;
        try
        {
            for (int i = first; i < end; i++)
                _handlerStack[i](type, args);
        }
        finally
        {
            _handlerStack.RemoveRange(first, end - first);
        }
    }

    private static void InvokeListeners(List<LuaListener> listeners, int type, ReadOnlySpan<EventArg> args)
    {
        int first = _luaListenerStack.Count;
        _luaListenerStack.AddRange(listeners);
        int end = _luaListenerStack.Count;
        try
        {
            for (int i = first; i < end; i++)
            {
                var listener = _luaListenerStack[i];
                if (listeners.Contains(listener))
                    listener.Handler(listener.Table, type, args);
            }
        }
        finally
        {
            _luaListenerStack.RemoveRange(first, end - first);
        }
    }
}

public delegate void LuaLogicEventHandler(LuaTable table, int type, ReadOnlySpan<EventArg> args);
