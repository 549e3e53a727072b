using BenchmarkDotNet.Attributes;
using Frameward.Numbers;

/// <summary>The fixed-point operations that every logic step is made of, each over a mix of usual values.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class NumbersBench
{
    const int Count = 1000;

    readonly FFactor[] values = new FFactor[Count + 1];
    readonly FFactor[] thereAndBack = new FFactor[Count]; // factors and their inverses: the product neither dies nor explodes
    readonly List<int> weights = [10, 20, 5, 40, 25];

    [GlobalSetup]
    public void Setup()
    {
        var random = new Random(1);
        int[] dens = [10, 100, 1000, 1000, 1000, 10000];
        for (int i = 0; i <= Count; i++) values[i] = new FFactor(random.Next(1, 20_000), dens[random.Next(dens.Length)]);
        for (int i = 0; i < Count; i++)
            thereAndBack[i] = i % 2 == 0 ? new FFactor(random.Next(200, 5000)) : FFactor.one / thereAndBack[i - 1];
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Add()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++) sum += (values[i] + values[i + 1]).nom;
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Multiply()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++) sum += (values[i] * values[i + 1]).nom;
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Divide()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++) sum += (values[i] / values[i + 1]).nom;
        return sum;
    }

    /// <summary>Each product waits for the one before, so the processor cannot overlap them as it does those above.</summary>
    [Benchmark(OperationsPerInvoke = Count)]
    public long MultiplyInARow()
    {
        var product = new FFactor(1000);
        for (int i = 0; i < Count; i++) product *= thereAndBack[i];
        return product.nom;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long WholeTimesFraction()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++) sum += i * values[i];
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Sine()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++) sum += FMath.sin(i * 63, 10000).nom;
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Random()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++) sum += BattleRandom.Random(1000);
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long RandomWeight()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++) sum += BattleRandom.RandomWeight(weights);
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Normalized()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++) sum += new FVector3(i, 5000, -i).Normalized.x;
        return sum;
    }
}
