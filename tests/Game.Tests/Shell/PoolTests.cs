namespace Frameward.Game.Tests.Shell;

public class PoolTests : ShellTest
{
    private sealed class Cleaned : IPoolable
    {
        public int Releases;

        public void OnPoolRelease() => Releases++;
    }

    public override void Dispose()
    {
        PoolManager.Clear();
        base.Dispose();
    }

    [Fact]
    public void ObjectsComeBackCleanAndOnce()
    {
        List<int> list = ObjectPool<List<int>>.Alloc();
        list.Add(1);
        ObjectPool<List<int>>.Free(list);
        ObjectPool<List<int>>.Free(list);
        Assert.Equal(["ObjectPool: Free no contains."], Lines);
        Assert.Same(list, ObjectPool<List<int>>.Alloc());
        Assert.Empty(list);
        Assert.NotSame(list, ObjectPool<List<int>>.Alloc());

        var cleaned = Enumerable.Range(0, 101).Select(_ => new Cleaned()).ToList();
        cleaned.ForEach(ObjectPool<Cleaned>.Free);
        Assert.All(cleaned, c => Assert.Equal(1, c.Releases));
        var taken = cleaned.Select(_ => ObjectPool<Cleaned>.Alloc()).ToList();
        Assert.Equal(cleaned[..100], taken[..100]);
        Assert.NotSame(cleaned[100], taken[100]);

        ObjectPool<Cleaned>.Free(cleaned[0]);
        PoolManager.Clear();
        Assert.NotSame(cleaned[0], ObjectPool<Cleaned>.Alloc());
    }

    [Fact]
    public void EffectsAreMadeOnceAndUsedAgain()
    {
        Assets.AddSource(new MemorySource { ["Effect/Hit.effect.json"] = """{"ms": 100, "parts": []}""" });
        GameObjectPools pools = GameObjectPools.Instance;
        pools.PopulatePool(PoolType.Effect, "Hit", 3);
        Lines.Clear();
        SceneObject hit = pools.Get(PoolType.Effect, "Hit")!;
        SceneObject container = hit.Parent!;
        Assert.Equal(("[Hit_Pool]", 3, true), (container.Name, container.Children.Count, hit.Active));
        Assert.Same(hit, pools.Get(hit.Id));
        hit.SetParent(null);
        hit.Position = Vec3.One;
        pools.Release(hit);
        Assert.Equal((container, false), (hit.Parent, hit.Active));
        Assert.Same(hit, pools.Get(PoolType.Effect, "Hit"));
        Assert.Equal(Vec3.Zero, hit.WorldPosition);
        Assert.Empty(Lines);

        pools.Release(hit);
        pools.Release(hit);
        Assert.Null(pools.Get(PoolType.Effect, "None"));
        Assert.Contains("[Hit] are not created from pools", Lines);
        Assert.Contains("The original resource [Effect/None] of the gameObject pool to be created cannot be empty!", Lines);

        World.Load("Another");
        Frames(2);
        Assert.False(hit.IsAlive || container.IsAlive);
        Assert.NotSame(pools, GameObjectPools.Instance);
    }
}
