/*
 * Hands out pooled scene objects by type and name, and finds the right pool again when they come
 * back. Get builds a path, creates the pool for it on first use, and records the object in
 * liveCache under its id. Release looks up that record to learn the path, and so the pool, which
 * means that callers only need to keep the scene object. A scene change disposes the whole
 * instance, and the next access to Instance starts with an empty one.
 */
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Shell.Pools;

public enum PoolType
{
    Effect = 0,
}

/// <summary>Stores a pool for each prefab path. All pools are destroyed when the scene changes.</summary>
public class GameObjectPools
{
    private const string TEMP_CONTAINER_NAME = "[GameObject Pools]";

    private static GameObjectPools? _instance;

    private readonly Dictionary<string, GameObjectPool> _pools = [];
    /// <summary>
    /// Holds the objects in use, keyed by scene object id. An object is in here from Get until
    /// Release, and idle objects are not.
    /// </summary>
    private readonly Dictionary<int, PoolableGameObject> liveCache = [];
    private SceneObject? _poolsContainer;

    private GameObjectPools() => World.SceneChanged += OnSceneChanged;

    public static GameObjectPools Instance => _instance ??= new GameObjectPools();

    /// <summary>
    /// The parent of the pool containers is created on first use, and again if the previous one no
    /// longer exists.
    /// </summary>
    private SceneObject Container => _poolsContainer.Exists() ? _poolsContainer : _poolsContainer = new SceneObject(TEMP_CONTAINER_NAME);

    /// <summary>
    /// Effect with the name "Fire" gives "Effect/Fire". Any other type gives an empty path, for
    /// which no prefab is loaded, so Get returns null. A new pool type needs its folder here.
    /// </summary>
    public string FullPath(PoolType type, string name) => type == PoolType.Effect ? $"{ResourceDefine.EFFECT}/{name}" : "";

    /// <summary>Returns an instance from the pool, or null if the prefab does not exist.</summary>
    public SceneObject? Get(PoolType type, string name)
    {
        if (GetOrCreatePool(type, name)?.Get() is not { } poolable)
            return null;
        // A duplicate id is only logged; the object is still returned, and the older record stays.
        if (!liveCache.TryAdd(poolable.gameObject.Id, poolable))
            GameLog.LogError($"GamePool is already exist obj:{poolable.gameObject}");
        return poolable.gameObject;
    }

    /// <summary>Returns the pooled object with the given id if it is currently in use, otherwise null.</summary>
    public SceneObject? Get(int hash) => liveCache.GetValueOrDefault(hash)?.gameObject;

    /// <summary>Returns an object to its pool.</summary>
    public void Release(SceneObject? go)
    {
        // Removing the record first means that a second release of the same object ends here with
        // an error and cannot push it onto the stack twice.
        if (go == null || !liveCache.Remove(go.Id, out PoolableGameObject? poolable))
            GameLog.LogErrorFormat("[{0}] are not created from pools", go);
        else if (!_pools.TryGetValue(poolable.Path, out GameObjectPool? pool))
            GameLog.LogErrorFormat("The [{0}] pool no longer exists;", poolable.Path);
        else
            pool.Release(poolable);
    }

    /// <summary>
    /// True only for an object in use that is still a direct child of its pool's container. Idle
    /// objects give false, because they are not in liveCache.
    /// </summary>
    public bool IsInPoolContainer(SceneObject? go) =>
        go != null && liveCache.TryGetValue(go.Id, out PoolableGameObject? poolable)
        && _pools.TryGetValue(poolable.Path, out GameObjectPool? pool) && pool.IsInContainer(go);

    public void ReleaseType(PoolType type)
    {
        // Objects in use go back to their pools first, so that the Dispose calls below destroy
        // them too. The list is a copy because Release removes entries from liveCache.
        foreach (PoolableGameObject poolable in liveCache.Values.Where(live => live.Type == type).ToList())
            Release(poolable.gameObject);
        foreach (GameObjectPool pool in _pools.Values.Where(pool => pool.Type == type).ToList())
        {
            pool.Dispose();
            _pools.Remove(pool.PrefabPath);
        }
    }

    /// <summary>Creates instances until the pool contains the given number.</summary>
    public void PopulatePool(PoolType type, string name, int numberToPopulate) => GetOrCreatePool(type, name)?.PopulatePool(numberToPopulate);

    public void AddToPool(PoolType type, string name, int numberToAdd) => GetOrCreatePool(type, name)?.AddToPool(numberToAdd);

    /// <summary>Destroys all pools and instances, including those in use.</summary>
    public void Dispose()
    {
        // The constructor subscribes again when Instance creates a successor, so this instance
        // must stop listening.
        World.SceneChanged -= OnSceneChanged;
        if (_instance == this)
            _instance = null;
        foreach (PoolableGameObject poolable in liveCache.Values)
            poolable.gameObject.DestroyNow();
        liveCache.Clear();
        foreach (GameObjectPool pool in _pools.Values)
            pool.Dispose();
        _pools.Clear();
        _poolsContainer?.DestroyNow();
    }

    private void OnSceneChanged(string previousScene, string newScene) => Dispose();

    private GameObjectPool? GetOrCreatePool(PoolType type, string name)
    {
        string key = FullPath(type, name);
        if (_pools.TryGetValue(key, out GameObjectPool? pool))
            return pool;
        // A pool without a prefab is not stored, so the next request for the same path tries to
        // load it again.
        pool = new GameObjectPool(key, type, Container);
        if (!pool.Valid)
            return null;
        return _pools[key] = pool;
    }
}
