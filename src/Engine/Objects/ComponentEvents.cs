using System.Reflection;

namespace Frameward.Engine;

/// <summary>The events that whole lists of components get.</summary>
internal enum FrameEvent
{
    FixedStep,
    Frame,
    LateFrame,
    Overlay,
    Paused,
    FocusChanged,
    Quitting,
}

/// <summary>
/// Knows who gets which event of a frame. A component stands only in the lists of the events that its type overrides,
/// in order of creation.
/// </summary>
internal static class ComponentEvents
{
    private static readonly string[] _names =
    [
        "EachFixedStep", "EachFrame", "EachLateFrame", "WhenOverlay", "WhenPaused", "WhenFocusChanged", "WhenQuitting",
    ];

    private static readonly List<Component>[] _lists = [.. _names.Select(_ => new List<Component>())];
    private static readonly Dictionary<Type, uint> _overridden = [];
    private static readonly Comparison<Component> _byCreation = (a, b) => a.Serial.CompareTo(b.Serial);
    private static List<Component> _fresh = [], _beginning = [];
    private static bool _anyGone;

    public static void Add(Component component)
    {
        uint mask = Overridden(component.GetType());
        for (int i = 0; mask != 0; i++, mask >>= 1)
        {
            if ((mask & 1) != 0)
                _lists[i].Add(component);
        }
    }

    /// <summary>The component runs for the first time; its first frame is the next one that begins.</summary>
    public static void AddFresh(Component component) => _fresh.Add(component);

    /// <summary>Drops components that are no more at the next occasion.</summary>
    public static void SomeGone() => _anyGone = true;

    /// <summary>Tells running components that have not heard it yet that their first frame begins, also those that come into being meanwhile.</summary>
    public static void Begin()
    {
        while (_fresh.Count > 0)
        {
            (_fresh, _beginning) = (_beginning, _fresh);
            _beginning.Sort(_byCreation);
            foreach (Component component in _beginning)
                component.Begin();
            _beginning.Clear();
        }
    }

    /// <summary>Tells everyone who stands in the list now.</summary>
    public static void Raise(FrameEvent e)
    {
        List<Component> list = _lists[(int)e];
        int count = list.Count;
        for (int i = 0; i < count; i++)
            list[i].Raise(e);
    }

    public static void Sweep()
    {
        if (!_anyGone)
            return;
        _anyGone = false;
        foreach (List<Component> list in _lists)
            list.RemoveAll(static c => !c.Alive);
    }

    public static void Reset()
    {
        foreach (List<Component> list in _lists)
            list.Clear();
        _fresh.Clear();
        _beginning.Clear();
        _anyGone = false;
    }

    private static uint Overridden(Type type)
    {
        if (_overridden.TryGetValue(type, out uint mask))
            return mask;
        for (int i = 0; i < _names.Length; i++)
        {
            MethodInfo method = type.GetMethod(_names[i], BindingFlags.Instance | BindingFlags.NonPublic)!;
            if (method.DeclaringType != typeof(Component))
                mask |= 1u << i;
        }
        return _overridden[type] = mask;
    }
}
