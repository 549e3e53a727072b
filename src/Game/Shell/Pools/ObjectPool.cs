using System.Collections;

namespace Frameward.Game.Shell.Pools;

/// <summary>Reuses objects of one type, so that inner loops do not allocate memory.</summary>
public sealed class ObjectPool<T> : IObjectPool where T : class, new()
{
    private static bool m_Register;
    private static int maxCount = 100;
    private static readonly Queue<T> m_pooledObject = new(5);
    private static readonly HashSet<T> _pooledObjectSet = new(ReferenceEqualityComparer.Instance);

    public static T Alloc()
    {
        if (!m_Register)
        {
            m_Register = true;
            PoolManager.Register(typeof(T).FullName!, new ObjectPool<T>());
        }
        if (!m_pooledObject.TryDequeue(out var pooled))
            return new T();
        _pooledObjectSet.Remove(pooled);
        return pooled;
    }

    public static void Free(T? poolObject)
    {
        if (poolObject == null)
            return;
        bool isKept = m_pooledObject.Count < maxCount;
        if (isKept ? !_pooledObjectSet.Add(poolObject) : _pooledObjectSet.Contains(poolObject))
        {
            GameLog.LogWarning("ObjectPool: Free no contains.");
            return;
        }
        if (isKept)
            m_pooledObject.Enqueue(poolObject);
        switch (poolObject)
        {
            case IList list:
                list.Clear();
                break;
            case IDictionary map:
                map.Clear();
                break;
            case IPoolable poolable:
                poolable.OnPoolRelease();
                break;
        }
    }

    public static void Free(ref T? poolObject, bool isSetNull)
    {
        Free(poolObject);
        if (isSetNull)
            poolObject = null;
    }

    public static void SetMaxCount(int n) => maxCount = n;

    public void Clear()
    {
        m_pooledObject.Clear();
        _pooledObjectSet.Clear();
        m_Register = false;
    }
}

/// <summary>A pool that is cleared at the end of a battle.</summary>
public interface IObjectPool
{
    void Clear();
}

/// <summary>An object that is notified when it is returned to its pool, so that it can reset itself.</summary>
public interface IPoolable
{
    void OnPoolCreate() { }
    void OnPoolGet() { }
    void OnPoolRelease() { }
    void OnPoolReuse() { }
}
