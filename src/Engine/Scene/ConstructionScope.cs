namespace Frameward.Engine;

/// <summary>
/// Delays the initialization of new objects while a scope is open. When the outermost scope is disposed, the components of all
/// new objects are initialized, parents first. Each component can therefore find its children.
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

    /// <summary>The number of objects that wait for their initialization.</summary>
    public static int PendingCount => _pending.Count;

    /// <summary>Registers a new object. Returns whether its initialization is delayed.</summary>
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
