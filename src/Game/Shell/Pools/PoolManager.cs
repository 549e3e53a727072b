namespace Frameward.Game.Shell.Pools;

/// <summary>Stores all object pools, so that they can be cleared at the end of a battle.</summary>
public static class PoolManager
{
    private static readonly Dictionary<string, IObjectPool> m_Dict = [];

    public static void Register(string name, IObjectPool iPoolObject) => m_Dict[name] = iPoolObject;

    public static void Clear()
    {
        foreach (var pool in m_Dict.Values)
            pool.Clear();
        m_Dict.Clear();
    }
}
