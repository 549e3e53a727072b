using BenchmarkDotNet.Attributes;

/// <summary>Measures allocating and freeing a pooled object, with few and with many objects in the pool.</summary>
[MemoryDiagnoser]
public class PoolBench
{
    [Params(1, 100)]
    public int PooledObjects;

    [GlobalSetup]
    public void Setup()
    {
        for (int i = 0; i < PooledObjects; i++)
            ObjectPool<List<int>>.Free([]);
    }

    [Benchmark]
    public void AllocAndFree() => ObjectPool<List<int>>.Free(ObjectPool<List<int>>.Alloc());
}
