/*
 * Times single FFactor, FMath, FVector3 and BattleRandom operations in loops of Count. Setup fills
 * the operand arrays once from a fixed seed, so runs are comparable. Each benchmark tells
 * BenchmarkDotNet that one invocation holds Count operations, so its loop must do exactly that
 * many. The loops return an accumulated value, which keeps the compiler from removing the work.
 */
using BenchmarkDotNet.Attributes;

/// <summary>Measures the fixed-point operations that logic steps use most, each with typical values.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class NumbersBench
{
    private const int Count = 1000;

    /// <summary>
    /// Has one extra element because the loops combine i with i + 1: the last i is 999 and reads
    /// index 1000.
    /// </summary>
    private readonly FFactor[] _values = new FFactor[Count + 1];
    private readonly FFactor[] _factorsAndInverses = new FFactor[Count]; // factors and their inverses, so that the product neither overflows nor becomes 0
    private readonly List<int> _weights = [10, 20, 5, 40, 25];

    [GlobalSetup]
    public void Setup()
    {
        var random = new Random(1);
        // 1000 is listed three times out of six, so about half of the values get it. Numerators
        // start at 1, so no value is 0 and Divide is safe from a zero divisor.
        int[] denominators = [10, 100, 1000, 1000, 1000, 10000];
        for (int i = 0; i <= Count; i++)
            _values[i] = new FFactor(random.Next(1, 20_000), denominators[random.Next(denominators.Length)]);
        // Must run in ascending order, because each odd element is calculated from the even one
        // before it.
        for (int i = 0; i < Count; i++)
            _factorsAndInverses[i] = i % 2 == 0 ? new FFactor(random.Next(200, 5000)) : FFactor.one / _factorsAndInverses[i - 1];
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Add()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += (_values[i] + _values[i + 1]).nom;
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Multiply()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += (_values[i] * _values[i + 1]).nom;
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Divide()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += (_values[i] / _values[i + 1]).nom;
        return sum;
    }

    /// <summary>Each product depends on the previous one, so the processor cannot run the multiplications in parallel.</summary>
    [Benchmark(OperationsPerInvoke = Count)]
    public long MultiplyCumulatively()
    {
        // Each pair multiplies by a factor f and then by its inverse: 1000, 1000 * f, about 1000
        // again. Count is even, so the loop ends on a complete pair.
        var product = new FFactor(1000);
        for (int i = 0; i < Count; i++)
            product *= _factorsAndInverses[i];
        return product.nom;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long MultiplyIntByFactor()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += i * _values[i];
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Sine()
    {
        // As fractions, the arguments run from 0 to 999 * 63 / 10000 = 6.2937, just past 2π, so
        // they span a full turn in radians.
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += FMath.sin(i * 63, 10000).nom;
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long Random()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += BattleRandom.Random(1000);
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long RandomWeight()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += BattleRandom.RandomWeight(_weights);
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public long NormalizeVector()
    {
        // The constant y of 5000 keeps the vector from being zero, even at i = 0, while x and z
        // vary.
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += new FVector3(i, 5000, -i).Normalized.x;
        return sum;
    }
}
