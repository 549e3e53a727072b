using System.Reflection;

namespace Frameward.Engine;

/// <summary>The global events that components can handle, such as updates and focus changes.</summary>
internal enum ComponentEvent
{
    FixedUpdate,
    Update,
    LateUpdate,
    DebugUi,
    PauseChanged,
    FocusChanged,
    Quit,
}

/// <summary>Calls event methods such as <c>OnUpdate</c> on all components that override them, in order of creation.</summary>
internal static class ComponentEvents
{
    private static readonly string[] _methodNames =
    [
        "OnFixedUpdate", "OnUpdate", "OnLateUpdate", "OnDebugUi", "OnPauseChanged", "OnFocusChanged", "OnQuit",
    ];

    private static readonly List<Component>[] _componentsByEvent = [.. _methodNames.Select(_ => new List<Component>())];
    private static readonly Dictionary<Type, uint> _eventMasksByType = [];
    private static readonly Comparison<Component> _compareCreationOrder = (a, b) => a.CreationIndex.CompareTo(b.CreationIndex);
    private static List<Component> _unstartedComponents = [], _starting = [];
    private static bool _hasDestroyedComponents;

    public static void Add(Component component)
    {
        uint mask = GetEventMask(component.GetType());
        for (int i = 0; mask != 0; i++, mask >>= 1)
        {
            if ((mask & 1) != 0)
                _componentsByEvent[i].Add(component);
        }
    }

    /// <summary>Queues a new component for its <c>OnStart</c> call.</summary>
    public static void QueueForStart(Component component) => _unstartedComponents.Add(component);

    /// <summary>Requests the removal of destroyed components from the event lists.</summary>
    public static void RequestCleanup() => _hasDestroyedComponents = true;

    /// <summary>Calls <c>OnStart</c> for all new enabled components, including components that are created during these calls.</summary>
    public static void StartNewComponents()
    {
        while (_unstartedComponents.Count > 0)
        {
            (_unstartedComponents, _starting) = (_starting, _unstartedComponents);
            _starting.Sort(_compareCreationOrder);
            foreach (Component component in _starting)
                component.StartIfEnabled();
            _starting.Clear();
        }
    }

    /// <summary>Raises an event. Components that are created while it is being raised do not receive it.</summary>
    public static void Raise(ComponentEvent e)
    {
        List<Component> list = _componentsByEvent[(int)e];
        int count = list.Count;
        for (int i = 0; i < count; i++)
            list[i].HandleEvent(e);
    }

    public static void RemoveDestroyedComponents()
    {
        if (!_hasDestroyedComponents)
            return;
        _hasDestroyedComponents = false;
        foreach (List<Component> list in _componentsByEvent)
            list.RemoveAll(static c => !c.IsAlive);
    }

    public static void Reset()
    {
        foreach (List<Component> list in _componentsByEvent)
            list.Clear();
        _unstartedComponents.Clear();
        _starting.Clear();
        _hasDestroyedComponents = false;
    }

    private static uint GetEventMask(Type type)
    {
        if (_eventMasksByType.TryGetValue(type, out uint mask))
            return mask;
        for (int i = 0; i < _methodNames.Length; i++)
        {
            MethodInfo method = type.GetMethod(_methodNames[i], BindingFlags.Instance | BindingFlags.NonPublic)!;
            if (method.DeclaringType != typeof(Component))
                mask |= 1u << i;
        }
        return _eventMasksByType[type] = mask;
    }
}
