namespace Frameward.Engine;

/// <summary>
/// Delays the initialization of new objects until the outermost scope is disposed, so that their components can find all child objects. Parents are initialized
/// before their children.
/// </summary>
internal readonly ref struct ConstructionScope
{
    private static readonly List<SceneObject> _pendingObjects = [];
    private static int _openScopeCount;

    private readonly int _start;

    public ConstructionScope()
    {
        _start = _pendingObjects.Count;
        _openScopeCount++;
    }

    /// <summary>The number of objects that have been created but not yet initialized.</summary>
    public static int PendingCount => _pendingObjects.Count;

    /// <summary>Registers a new object for deferred initialization. Returns false if no scope is open.</summary>
    public static bool Register(SceneObject o)
    {
        if (_openScopeCount > 0)
            _pendingObjects.Add(o);
        return _openScopeCount > 0;
    }

    public void Dispose()
    {
        if (--_openScopeCount > 0)
            return;
        for (int i = _start; i < _pendingObjects.Count; i++)
            _pendingObjects[i].Initialize();
        _pendingObjects.RemoveRange(_start, _pendingObjects.Count - _start);
    }
}
