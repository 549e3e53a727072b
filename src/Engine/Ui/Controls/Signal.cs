namespace Frameward.Engine;

/// <summary>An event with listeners. Listeners can be added and removed while it is raised.</summary>
[Scripted]
public sealed class Signal
{
    private Action[] _calls = [];

    public int Count => _calls.Length;

    public void Add(Action call) => _calls = Listeners.With(_calls, call);

    /// <summary>Removes a listener. If it was added several times, only the last one is removed.</summary>
    public void Remove(Action call) => _calls = Listeners.Without(_calls, call);

    public void Clear() => _calls = [];

    /// <summary>Calls all listeners in order. An exception in one listener is logged and does not affect the others.</summary>
    public void Emit()
    {
        foreach (Action call in _calls)
        {
            try
            {
                call();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}

/// <summary>A <see cref="Signal"/> that passes a value to its listeners.</summary>
[Scripted]
public sealed class Signal<T>
{
    private Action<T>[] _calls = [];

    public int Count => _calls.Length;

    public void Add(Action<T> call) => _calls = Listeners.With(_calls, call);

    /// <inheritdoc cref="Signal.Remove"/>
    public void Remove(Action<T> call) => _calls = Listeners.Without(_calls, call);

    public void Clear() => _calls = [];

    /// <inheritdoc cref="Signal.Emit"/>
    public void Emit(T value)
    {
        foreach (Action<T> call in _calls)
        {
            try
            {
                call(value);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}

file static class Listeners
{
    /// <summary>
    /// Adds a listener. Throws immediately if it is null, because a script that passes nil would otherwise only fail when the signal is raised.
    /// </summary>
    public static T[] With<T>(T[] calls, T call) => [.. calls, call ?? throw new ArgumentNullException(nameof(call))];

    public static T[] Without<T>(T[] calls, T call)
    {
        int i = Array.LastIndexOf(calls, call);
        return i < 0 ? calls : [.. calls[..i], .. calls[(i + 1)..]];
    }
}
