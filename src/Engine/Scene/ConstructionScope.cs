namespace Frameward.Engine;

/// <summary>
/// Objects made while one of these is open are built whole first. When the outermost is disposed their components
/// begin to live, parents first, so that each of them finds its children.
/// </summary>
internal readonly ref struct ConstructionScope
{
    private static readonly List<SceneObject> _pending = [];
    private static int _open;

    private readonly int _start;

    public ConstructionScope()
    {
        _start = _pending.Count;
        _open++;
    }

    /// <summary>How many objects wait for the rest of theirs.</summary>
    public static int PendingCount => _pending.Count;

    /// <summary>Whether a new object has to wait.</summary>
    public static bool Register(SceneObject o)
    {
        if (_open > 0)
            _pending.Add(o);
        return _open > 0;
    }

    public void Dispose()
    {
        if (--_open > 0)
            return;
        for (int i = _start; i < _pending.Count; i++)
            _pending[i].Initialize();
        _pending.RemoveRange(_start, _pending.Count - _start);
    }
}
