namespace Frameward.Engine;

/// <summary>
/// Objects made while one of these is open are built whole first. When the outermost is disposed their components
/// begin to live, parents first, so that each of them finds its children.
/// </summary>
internal readonly ref struct Construction
{
    private static readonly List<SceneObject> waiting = [];
    private static int open;

    private readonly int start;

    public Construction()
    {
        start = waiting.Count;
        open++;
    }

    /// <summary>How many objects wait for the rest of theirs.</summary>
    public static int Size => waiting.Count;

    /// <summary>Whether a new object has to wait.</summary>
    public static bool Register(SceneObject o)
    {
        if (open > 0)
            waiting.Add(o);
        return open > 0;
    }

    public void Dispose()
    {
        if (--open > 0)
            return;
        for (int i = start; i < waiting.Count; i++)
            waiting[i].Enter();
        waiting.RemoveRange(start, waiting.Count - start);
    }
}
