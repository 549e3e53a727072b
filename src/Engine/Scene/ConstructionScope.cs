namespace Frameward.Engine;

/// <summary>
/// Delays the initialization of new objects until the outermost scope is disposed. Their components are
/// then initialized, parents first, and can already find all child objects.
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

    /// <summary>The number of objects that are waiting for their initialization.</summary>
    public static int PendingCount => _pending.Count;

    /// <summary>Registers a new object for delayed initialization. Returns false if no scope is open.</summary>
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
