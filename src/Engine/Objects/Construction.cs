namespace Frameward.Engine;

/// <summary>
/// Objects made while one of these is open are built whole first. When the outermost is disposed their components
/// begin to live, parents first, so that each of them finds its children.
/// </summary>
internal readonly ref struct Construction
{
    private static readonly List<SceneObject> _waiting = [];
    private static int _open;

    private readonly int _start;

    public Construction()
    {
        _start = _waiting.Count;
        _open++;
    }

    /// <summary>How many objects wait for the rest of theirs.</summary>
    public static int Size => _waiting.Count;

    /// <summary>Whether a new object has to wait.</summary>
    public static bool Register(SceneObject o)
    {
        if (_open > 0)
            _waiting.Add(o);
        return _open > 0;
    }

    public void Dispose()
    {
        if (--_open > 0)
            return;
        for (int i = _start; i < _waiting.Count; i++)
            _waiting[i].Enter();
        _waiting.RemoveRange(_start, _waiting.Count - _start);
    }
}
