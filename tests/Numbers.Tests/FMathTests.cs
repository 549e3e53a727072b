/*
 * Fixes the rounding, clamping and overflow behavior of the integer math in FMath and of the
 * fixed-point types FInt, FPercent and FRate. An FInt stores ten-thousandths, so most tests
 * compare its raw field i. Square roots are compared with a simple bit-by-bit implementation at
 * the bottom of the class, for corner cases and for random numbers of all sizes. Other tests use
 * fixed examples, chosen mainly at halves, at zero and at the limits of the integer types.
 */
using Frameward.Numbers;

namespace Frameward.Numbers.Tests;

public class FMathTests
{
    /// <summary>
    /// The value is rounded once at a finer step and then to an integer. This is why 0.00004999,
    /// which is 0.4999 steps, ends at 1: the first rounding lifts it to one half.
    /// </summary>
    [Theory]
    [InlineData(1.5f, 15000)]
    [InlineData(0.1f, 1000)]
    [InlineData(-1f, -10000)]
    [InlineData(0.12345678f, 1235)]
    [InlineData(2.5e-5f, 0)]
    [InlineData(5e-5f, 1)] // slightly below one half, which the guard steps correct
    [InlineData(0.00004999f, 1)]
    public void FloatToFixedPointRoundsTwice(float f, int raw) => Assert.Equal(raw, new FInt(f).i);

    /// <summary>
    /// 0.00025 * 10000 is 2.5 and must give 3, so the ToEven argument does not decide the final
    /// half.
    /// </summary>
    [Fact]
    public void FloatToFixedPointRoundsHalvesAwayFromZero()
    {
        Assert.Equal(3, FMath.Float2LongWithFixed(0.00025, 10000, 100, MidpointRounding.ToEven));
        Assert.Equal(-3, FMath.Float2LongWithFixed(-0.00025, 10000, 100, MidpointRounding.ToEven));
    }

    /// <summary>
    /// The lower limit is -long.MaxValue, not long.MinValue. A zero denominator in NewVInt throws
    /// as well, while FMath.Divide returns 0 for a zero divisor.
    /// </summary>
    [Fact]
    public void HugeFloatsAreClampedAndNonFiniteFloatsThrow()
    {
        Assert.Equal(long.MaxValue, FMath.Float2Long(1e20, 1));
        Assert.Equal(-long.MaxValue, FMath.Float2Long(-1e20, 1));
        Assert.Equal(-(1L << 62), FMath.Float2Long(-(double)(1L << 62), 1));
        Assert.Throws<OverflowException>(() => FMath.Float2Long(double.NaN, 1));
        Assert.Throws<OverflowException>(() => FMath.Float2Int(float.PositiveInfinity));
        Assert.Throws<OverflowException>(() => FInt.NewVInt(1, 0));
    }

    [Theory]
    [InlineData(15000, 10000, 2)]
    [InlineData(-14999, 10000, -1)]
    [InlineData(-5000, 10000, -1)]
    [InlineData(-7, 2, -4)]
    [InlineData(7, -2, -4)]
    [InlineData(-7, -2, 4)]
    [InlineData(5, 3, 2)]
    [InlineData(7, 0, 0)]
    [InlineData(7, -1, -7)]
    public void DivideRoundsHalvesAwayFromZero(int a, int b, int expected)
    {
        Assert.Equal(expected, FMath.Divide(a, b));
        Assert.Equal(expected, FMath.Divide((long)a, (long)b));
    }

    /// <summary>
    /// Overflow must wrap silently instead of throwing.
    /// </summary>
    [Fact]
    public void DivideWrapsOnOverflow()
    {
        Assert.Equal(int.MinValue, FMath.Divide(int.MinValue, -1));
        Assert.Equal(long.MinValue, FMath.Divide(long.MinValue, -1L));
        // Adding half the divisor gives 2147483647 + 715827883 = 2863311530, which wraps to
        // -1431655766 and divides to -1. The long overload has room for the sum and returns 1.
        Assert.Equal(-1, FMath.Divide(int.MaxValue, 1431655766)); // the intermediate sum exceeds 2^31
        Assert.Equal(1, FMath.Divide((long)int.MaxValue, 1431655766));
    }

    /// <summary>
    /// The float constructor scales by 10000, but the integer constructor takes the raw value. Thus
    /// 1 * 9999 raw is 9999 / 10000, truncated to 0.
    /// </summary>
    [Fact]
    public void FixedPointMultiplicationTruncatesAndIntegerRatioRounds()
    {
        Assert.Equal(-30000, FMath.Mutiple(new FInt(1.5f), new FInt(-2f)).i);
        Assert.Equal(0, FMath.Mutiple(new FInt(1), new FInt(9999)).i);
        Assert.Equal(10000, FMath.Divide(new FInt(15000), new FInt(10000)).i);
        Assert.Equal(30000, (new FInt(1f) * 3).i);
        Assert.Equal(3333, FInt.NewVInt(1L, 3L).i);
        Assert.Equal(6667, FInt.NewVInt(2, 3).i);
    }

    [Fact]
    public void SquareRootsMatchReference()
    {
        // 0xFFFFFFFE00000001 is the square of 2^32 - 1, the largest root possible; the number
        // below it must give a root that is one smaller.
        ulong[] corners = [0, 1, 99, 100, 1UL << 32, (1UL << 62) - 1, (1UL << 62), ulong.MaxValue, 0xFFFFFFFE00000001, 0xFFFFFFFE00000000];
        foreach (ulong a in corners)
            Assert.Equal(ComputeReferenceSquareRoot(a), FMath.Sqrt64(a));
        var random = new Random(1);
        for (int i = 0; i < 100_000; i++)
        {
            // The random shift yields numbers of every bit length. Perfect squares and their
            // predecessors are then tested, because an inexact root would be off by one there.
            ulong a = (ulong)random.NextInt64() >> random.Next(60);
            ulong root = ComputeReferenceSquareRoot(a);
            Assert.Equal(root, FMath.Sqrt64(a));
            Assert.Equal(root, FMath.Sqrt64(root * root));
            if (root > 0)
                Assert.Equal(root - 1, FMath.Sqrt64(root * root - 1));
            Assert.Equal((uint)ComputeReferenceSquareRoot((uint)a), FMath.Sqrt32((uint)a));
        }
        Assert.Equal(0, FMath.Sqrt(-5));
        Assert.Equal(2147483647, FMath.Sqrt((1L << 62) - 1));
    }

    /// <summary>
    /// Takes two bits of the input per round, from the top, and appends one bit to the root. The
    /// variable root holds twice the root found so far, so root + 1 is the amount to subtract for a
    /// new 1 bit. For 9, the last two rounds take rest 2 to 1 with root 2, then rest 5 to 0 with
    /// root 6, and half of that is 3.
    /// </summary>
    private static ulong ComputeReferenceSquareRoot(ulong a)
    {
        ulong root = 0, rest = 0;
        for (int i = 0; i < 32; i++)
        {
            root <<= 1;
            rest = (rest << 2) | (a >> 62);
            a <<= 2;
            if (root >= rest)
                continue;
            rest -= root + 1;
            root += 2;
        }
        return root >> 1;
    }

    [Theory]
    [InlineData(5, 8)]
    [InlineData(8, 8)]
    [InlineData(1, 1)]
    [InlineData(0, 0)]
    public void CeilPowerOfTwoRoundsUp(int x, int expected) => Assert.Equal(expected, FMath.CeilPowerOfTwo(x));

    /// <summary>
    /// FPercent counts in 1/100000 and FRate in 1/1000, so 1/3 becomes 333. 2.5 is rounded to 3 by
    /// Conver and to 2 by ConverFloor.
    /// </summary>
    [Fact]
    public void ConversionRoundsToNearestAndFloorConversionRoundsDown()
    {
        Assert.Equal("50000:100000", new FPercent(50f).precent.ToString());
        Assert.Equal("250:1000", new FRate(0.25f).factor.ToString());
        Assert.Equal(3, FPercent.Conver(0.25f, 10));
        Assert.Equal(2, FRate.ConverFloor(0.25f, 10));
        Assert.Equal(333, FRate.Conver2VInt(1, 3).i);
        Assert.Equal(0, FRate.Conver2VInt(1, 0).i);
    }
}
