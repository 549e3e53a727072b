namespace Frameward.Engine;

/// <summary>An event that listeners can subscribe to. Listeners can be added and removed while the event is being raised.</summary>
[ScriptAccessible]
public sealed class Signal
{
    private Action[] _listeners = [];

    public int Count => _listeners.Length;

    public void Add(Action listener) => _listeners = ListenerList.Append(_listeners, listener);

    /// <summary>Removes a listener. If it was added several times, only the most recent occurrence is removed.</summary>
    public void Remove(Action listener) => _listeners = ListenerList.RemoveLastOccurrence(_listeners, listener);

    public void Clear() => _listeners = [];

    /// <summary>Calls all listeners in order. An exception in one listener is logged and does not affect the others.</summary>
    public void Emit()
    {
        foreach (Action listener in _listeners)
        {
            try
            {
                listener();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}

/// <summary>A <see cref="Signal"/> that passes a value to its listeners.</summary>
[ScriptAccessible]
public sealed class Signal<T>
{
    private Action<T>[] _listeners = [];

    public int Count => _listeners.Length;

    public void Add(Action<T> listener) => _listeners = ListenerList.Append(_listeners, listener);

    /// <inheritdoc cref="Signal.Remove"/>
    public void Remove(Action<T> listener) => _listeners = ListenerList.RemoveLastOccurrence(_listeners, listener);

    public void Clear() => _listeners = [];

    /// <inheritdoc cref="Signal.Emit"/>
    public void Emit(T value)
    {
        foreach (Action<T> listener in _listeners)
        {
            try
            {
                listener(value);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}

file static class ListenerList
{
    /// <summary>Returns a new array with the listener added. Throws if the listener is null, because scripts can pass nil.</summary>
    public static T[] Append<T>(T[] listeners, T listener) => [.. listeners, listener ?? throw new ArgumentNullException(nameof(listener))];

    public static T[] RemoveLastOccurrence<T>(T[] listeners, T listener)
    {
        int i = Array.LastIndexOf(listeners, listener);
        return i < 0 ? listeners : [.. listeners[..i], .. listeners[(i + 1)..]];
    }
}
