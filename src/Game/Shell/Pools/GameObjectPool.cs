/*
 * Keeps inactive copies of one prefab on a stack so that they can be reused instead of
 * instantiated again. Get takes a copy out, creating one if the stack is empty, and Release
 * deactivates it and puts it back under the container object. Each copy is wrapped in a
 * PoolableGameObject, which remembers the placement it had when it was instantiated. The pool
 * keeps no record of copies in use; GameObjectPools does that, and checks Valid before it stores a
 * new pool.
 */
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Shell.Pools;

/// <summary>A pool of inactive instances of a prefab.</summary>
public class GameObjectPool
{
    private readonly Prefab? gameObject;
    private readonly SceneObject? _container;
    private readonly Stack<PoolableGameObject> pooledObjs = [];

    public GameObjectPool(string prefabPath, PoolType type, SceneObject root)
    {
        PrefabPath = prefabPath;
        Type = type;
        gameObject = ResourcesManager.Instance.LoadGameObject(prefabPath);
        // Returning early leaves _container null, which is what makes Valid false.
        if (gameObject == null)
        {
            GameLog.LogErrorFormat("The original resource [{0}] of the gameObject pool to be created cannot be empty!", prefabPath);
            return;
        }
        _container = new SceneObject($"[{Path.GetFileNameWithoutExtension(prefabPath)}_Pool]", root);
    }

    public string PrefabPath { get; }

    public PoolType Type { get; }

    /// <summary>True if the prefab was found.</summary>
    public bool Valid => _container != null;

    /// <summary>Returns an active instance with its original position, rotation and scale, or null if the prefab does not exist.</summary>
    public PoolableGameObject? Get()
    {
        PoolableGameObject? poolable;
        // Skips instances that were destroyed while they lay in the pool. If the stack holds two
        // destroyed ones, both are popped, then the third pass creates a new one and returns it.
        do
        {
            if (pooledObjs.Count == 0)
                IncrementPool();
            // The stack is still empty here if the prefab is missing or no longer loaded, because
            // Create then adds nothing.
            if (!pooledObjs.TryPop(out poolable))
                return null;
        }
        while (!poolable.gameObject.IsAlive);
        // Resetting before activation keeps the instance from becoming active where its last user
        // left it.
        poolable.Reset();
        poolable.gameObject.Active = true;
        return poolable;
    }

    /// <summary>
    /// Destroyed instances are dropped. Call this once per Get; GameObjectPools ensures that by
    /// removing the instance from liveCache first.
    /// </summary>
    public void Release(PoolableGameObject poolable)
    {
        if (poolable.gameObject.IsAlive)
            ReturnToPool(poolable);
    }

    public void Release(IReadOnlyList<PoolableGameObject> poolables)
    {
        foreach (PoolableGameObject poolable in poolables)
            Release(poolable);
    }

    public void Create(int numberToCreate)
    {
        for (int i = 0; i < numberToCreate && gameObject is { IsLoaded: true }; i++)
            ReturnToPool(new PoolableGameObject(PrefabPath, Type, gameObject.Instantiate()));
    }

    public void IncrementPool() => Create(1);

    /// <summary>
    /// Only idle instances count. With 3 in the pool, n = 5 creates 2, while n = 2 gives -1 and
    /// creates nothing.
    /// </summary>
    public void PopulatePool(int n) => Create(n - pooledObjs.Count);

    public void AddToPool(int n) => Create(n);

    public int AmountInPool() => pooledObjs.Count;

    public bool IsInContainer(SceneObject go) => go.Parent == _container;

    public void Dispose()
    {
        // The stack holds only idle instances, so GameObjectPools releases or destroys those in
        // use before it calls this.
        foreach (PoolableGameObject poolable in pooledObjs)
            poolable.gameObject.DestroyNow();
        pooledObjs.Clear();
        _container?.DestroyNow();
    }

    private void ReturnToPool(PoolableGameObject poolable)
    {
        poolable.gameObject.Active = false;
        poolable.gameObject.ResetParent(_container, true);
        pooledObjs.Push(poolable);
    }
}

/// <summary>A pooled instance of a prefab. <see cref="Reset"/> restores its original position, rotation and scale.</summary>
public class PoolableGameObject(string path, PoolType type, SceneObject instance)
{
    public readonly string Path = path;
    public readonly PoolType Type = type;
    public readonly SceneObject gameObject = instance;

    /// <summary>
    /// Read when the wrapper is constructed, which Create does before it moves the instance under
    /// the container.
    /// </summary>
    private readonly Vec3 _initialPosition = instance.WorldPosition, _initialScale = instance.Scale;
    private readonly Quat _initialRotation = instance.WorldRotation;

    public void Reset()
    {
        gameObject.WorldPosition = _initialPosition;
        gameObject.WorldRotation = _initialRotation;
        gameObject.Scale = _initialScale;
    }
}
