/*
 * Exercises two pools: ObjectPool for plain C# objects, and GameObjectPools for scene objects
 * built from an effect asset. ObjectPool is reached through static members, so its contents would
 * carry over into the next test; Dispose therefore empties PoolManager before the base class
 * cleans up.
 */
namespace Frameward.Game.Tests.Shell;

public class PoolTests : ShellTest
{
    private sealed class PoolableObject : IPoolable
    {
        public int ReleaseCount;

        public void OnPoolRelease() => ReleaseCount++;
    }

    public override void Dispose()
    {
        PoolManager.Clear();
        base.Dispose();
    }

    [Fact]
    public void ObjectFreedTwiceIsClearedAndPooledOnce()
    {
        List<int> list = ObjectPool<List<int>>.Alloc();
        list.Add(1);
        ObjectPool<List<int>>.Free(list);
        ObjectPool<List<int>>.Free(list);
        Assert.Equal(["ObjectPool: Free no contains."], LogLines);
        Assert.Same(list, ObjectPool<List<int>>.Alloc());
        Assert.Empty(list);
        Assert.NotSame(list, ObjectPool<List<int>>.Alloc());

        // One more object than the pool keeps. All 101 get OnPoolRelease, but only the first 100
        // come back, in the order they were freed; the last Alloc has to create a new one.
        var freedObjects = Enumerable.Range(0, 101).Select(_ => new PoolableObject()).ToList();
        freedObjects.ForEach(ObjectPool<PoolableObject>.Free);
        Assert.All(freedObjects, c => Assert.Equal(1, c.ReleaseCount));
        var allocatedObjects = freedObjects.Select(_ => ObjectPool<PoolableObject>.Alloc()).ToList();
        Assert.Equal(freedObjects[..100], allocatedObjects[..100]);
        Assert.NotSame(freedObjects[100], allocatedObjects[100]);

        ObjectPool<PoolableObject>.Free(freedObjects[0]);
        PoolManager.Clear();
        Assert.NotSame(freedObjects[0], ObjectPool<PoolableObject>.Alloc());
    }

    [Fact]
    public void ReleasedEffectIsReused()
    {
        Assets.AddSource(new MemorySource { ["Effect/Hit.effect.json"] = """{"ms": 100, "parts": []}""" });
        GameObjectPools pools = GameObjectPools.Instance;
        pools.PopulatePool(PoolType.Effect, "Hit", 3);
        LogLines.Clear();
        SceneObject hit = pools.Get(PoolType.Effect, "Hit")!;
        SceneObject container = hit.Parent!;
        Assert.Equal(("[Hit_Pool]", 3, true), (container.Name, container.Children.Count, hit.Active));
        Assert.Same(hit, pools.Get(hit.Id));
        // Detaching and moving the object gives Release a parent to restore and Get a position to
        // reset.
        hit.SetParent(null);
        hit.Position = Vec3.One;
        pools.Release(hit);
        Assert.Equal((container, false), (hit.Parent, hit.Active));
        // Two idle objects are also in the container, so this shows that the one just released is
        // preferred.
        Assert.Same(hit, pools.Get(PoolType.Effect, "Hit"));
        Assert.Equal(Vec3.Zero, hit.WorldPosition);
        Assert.Empty(LogLines);

        pools.Release(hit);
        // The object is already back in its pool, so this call only logs.
        pools.Release(hit);
        Assert.Null(pools.Get(PoolType.Effect, "None"));
        Assert.Contains("[Hit] are not created from pools", LogLines);
        Assert.Contains("The original resource [Effect/None] of the gameObject pool to be created cannot be empty!", LogLines);

        World.Load("Another");
        // The old pool and its objects are gone only after the scene change has had its frames.
        RunFrames(2);
        Assert.False(hit.IsAlive || container.IsAlive);
        Assert.NotSame(pools, GameObjectPools.Instance);
    }
}
