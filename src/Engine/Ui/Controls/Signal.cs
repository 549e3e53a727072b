namespace Frameward.Engine;

/// <summary>Something that happens, and whoever wants to know. Listeners may come and go while it fires.</summary>
[Scripted]
public sealed class Signal
{
    private Action[] _calls = [];

    public int Count => _calls.Length;

    public void Add(Action call) => _calls = Listeners.With(_calls, call);

    /// <summary>Takes away the newest of equal listeners.</summary>
    public void Remove(Action call) => _calls = Listeners.Without(_calls, call);

    public void Clear() => _calls = [];

    /// <summary>Calls all listeners in order. One that fails is logged and does not keep the others from it.</summary>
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

/// <summary>A <see cref="Signal"/> that carries a value.</summary>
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
    /// <summary>A script that hands over nil must hear of it now, not each time the signal fires.</summary>
    public static T[] With<T>(T[] calls, T call) => [.. calls, call ?? throw new ArgumentNullException(nameof(call))];

    public static T[] Without<T>(T[] calls, T call)
    {
        int i = Array.LastIndexOf(calls, call);
        return i < 0 ? calls : [.. calls[..i], .. calls[(i + 1)..]];
    }
}
