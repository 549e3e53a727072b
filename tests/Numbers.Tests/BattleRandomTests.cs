/*
 * Pins down the random numbers of battles, which must be the same for the same seed. BattleRandom
 * keeps its state and a count of draws in static fields, so tests that expect certain numbers set
 * the seed first, which also sets the count to zero. GetRandomNum then reveals how many draws a
 * call has used, which matters because one extra draw shifts all later numbers.
 */
using Frameward.Numbers;

namespace Frameward.Numbers.Tests;

public class BattleRandomTests
{
    private static int[] GenerateNumbers(uint seed, int max, int count)
    {
        BattleRandom.SetSeed(seed);
        return [.. Enumerable.Range(0, count).Select(_ => BattleRandom.Random(max))];
    }

    [Fact]
    public void SeedDeterminesSequence()
    {
        // Seed 1 gives the state 1103515245 + 12345 = 1103527590, and its remainder by 100 is 90.
        Assert.Equal([90, 40, 27, 95, 91], GenerateNumbers(1, 100, 5));
        Assert.Equal(5, BattleRandom.GetRandomNum());
        Assert.Equal([-90], GenerateNumbers(1, -100, 1));
        Assert.Equal([12345], GenerateNumbers(0, int.MaxValue, 1));
        // Seeds that differ by the modulus 2147483647 lead to the same states.
        Assert.Equal(GenerateNumbers(5, 1000, 9), GenerateNumbers(5 + 2147483647u, 1000, 9));
    }

    /// <summary>Checks a long random sequence against a big-integer implementation of the generator's formula.</summary>
    [Fact]
    public void LongSequenceMatchesFormula()
    {
        BattleRandom.SetSeed(uint.MaxValue);
        System.Numerics.BigInteger state = uint.MaxValue;
        // Starts at 1, as a range of 0 draws nothing. Random(1) returns 0 but must still advance
        // the state, or the next number would differ.
        for (int i = 1; i < 200_000; i++)
        {
            state = (state * 1103515245 + 12345) % 2147483647;
            Assert.Equal((int)(state % i), BattleRandom.Random(i));
        }
    }

    [Fact]
    public void EmptyRangeDoesNotAdvanceSequence()
    {
        BattleRandom.SetSeed(1);
        Assert.Equal(0, BattleRandom.Random(0));
        Assert.Equal(5, BattleRandom.RandomRange(5, 5));
        Assert.Equal(-1, BattleRandom.RandomWeight([]));
        // A single positive weight leaves no choice, so this takes no draw either.
        Assert.Equal(0, BattleRandom.RandomWeight([3]));
        Assert.Equal(-1, BattleRandom.RandomWeight([0]));
        Assert.Equal(0, BattleRandom.GetRandomNum());
        // Certain and impossible rates still use one draw each, hence the count of 2 below.
        Assert.True(BattleRandom.RandomRate(FFactor.one));
        Assert.False(BattleRandom.RandomRate(FFactor.zero));
        Assert.Equal(2, BattleRandom.GetRandomNum());
        for (int i = 0; i < 100; i++)
            Assert.InRange(BattleRandom.RandomRange(5, 1), 2, 5);
    }

    [Fact]
    public void RandomWeightSelectsIndicesByWeight()
    {
        BattleRandom.SetSeed(3);
        var counts = new int[4];
        for (int i = 0; i < 10_000; i++)
            counts[BattleRandom.RandomWeight([0, 1, 0, 1])]++;
        Assert.Equal((0, 0), (counts[0], counts[2]));
        // 5000 are expected with a standard deviation of 50, so this allows four deviations.
        Assert.InRange(counts[1], 4800, 5200);
        Assert.Equal(-1, BattleRandom.RandomWeight([0, 0]));
    }

    [Fact]
    public void InsideUnitCircleUsesRequestedRandomSource()
    {
        BattleRandom.SetSeed(1);
        // The radius range holds one value, so only the angle varies. Both are drawn, which makes
        // two draws.
        FVector2 point = BattleRandom.InsideUnitCircle(5_000_000, 5_000_001, true);
        Assert.Equal(2, BattleRandom.GetRandomNum());
        Assert.Equal(5000, point.magnitude, 2.0);

        Func<int, int, int> free = BattleRandom.NonDeterministicRandomRange;
        // The angle is recognised by its upper bound of 360; the radius becomes its minimum, 7000,
        // which yields 7.
        BattleRandom.NonDeterministicRandomRange = (min, max) => max == 360 ? 90 : min;
        try
        {
            Assert.Equal(new FVector2(7, 0), BattleRandom.InsideUnitCircle(7000, 8000, false)); // 90 degrees point along +x
            Assert.Equal(2, BattleRandom.GetRandomNum());
        }
        finally
        {
            BattleRandom.NonDeterministicRandomRange = free;
        }
    }

    [Fact]
    public void SelectRandomTakesEachItemOnce()
    {
        List<WeightedItem<string>> items = [new("a", 1), new("b", 2), new("never", 0)];
        // Sorted because the order of selection is random. Selected items leave the list, so only
        // the one with weight 0 remains.
        Assert.Equal(["a", "b"], WeightedRandom.SelectRandom(items, 2).Order());
        Assert.Equal("never", items.Single().Item);
        Assert.Throws<ArgumentOutOfRangeException>(() => WeightedRandom.SelectRandom(items, 2));
        Assert.Single(items);
    }
}
