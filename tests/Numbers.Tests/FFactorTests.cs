/*
 * Checks FFactor arithmetic, comparison and conversion, partly with fixed examples and partly
 * against a slow reference. Parse builds the operands from text without reducing them, so that the
 * tests can see which numerator and denominator an operation returns. The random test feeds the
 * same operands to the operators and to the formulas in ReferenceMath, and requires identical
 * fields, not just equal values. The remaining tests fix the sign, tie, zero-denominator and
 * overflow cases.
 */
using Frameward.Numbers;

namespace Frameward.Numbers.Tests;

public class FFactorTests
{
    /// <summary>
    /// Either part may carry a sign and the denominator may be 0; both reach the constructor as
    /// written. Results print with ':' instead of '/'.
    /// </summary>
    private static FFactor Parse(string text)
    {
        string[] parts = text.Split('/');
        return new FFactor(long.Parse(parts[0]), long.Parse(parts[1]));
    }

    /// <summary>
    /// Operands are first rounded to four decimals. Sums and differences are then truncated to the
    /// larger denominator, while products and quotients are rounded: 1/3 + 1/3 is 0.6666, times 3
    /// is 1.9998, giving 1:3, but 1/3 / 1/2 is also 0.6666 and gives 2:3. A zero divisor or zero
    /// denominator yields 0.
    /// </summary>
    [Theory]
    [InlineData("1/3", "+", "1/3", "1:3")]
    [InlineData("500/1000", "+", "1/4", "750:1000")]
    [InlineData("300/1000", "+", "700/1000", "1000:1000")]
    [InlineData("1234/1000", "+", "1/10000", "12341:10000")]
    [InlineData("1/3", "-", "1/3", "0:3")]
    [InlineData("0/1", "-", "500/1000", "-500:1000")]
    [InlineData("500/1000", "*", "-1/3", "-167:1000")]
    [InlineData("1/3", "/", "1/2", "2:3")]
    [InlineData("7/3", "/", "0/5", "0:5")]
    [InlineData("7/0", "*", "1/5", "0:5")]
    public void FractionOperationsKeepLargerDenominator(string a, string operation, string b, string expected)
    {
        FFactor result = operation switch
        {
            "+" => Parse(a) + Parse(b),
            "-" => Parse(a) - Parse(b),
            "*" => Parse(a) * Parse(b),
            _ => Parse(a) / Parse(b),
        };
        Assert.Equal(expected, result.ToString());
    }

    [Fact]
    public void FastOperationsMatchReference()
    {
        // The fixed seed makes a failing pair reproducible.
        var random = new Random(7);
        long[] commonDens = [1, 3, 10, 100, 1000, 10000, 100000];
        for (int i = 0; i < 1_000_000; i++)
        {
            FFactor a = Any(), b = Any();
            long den = Math.Max(a.den, b.den);
            float x = ReferenceMath.ToSingle(a), y = ReferenceMath.ToSingle(b);
            Check(a, b, '+', a + b, new FFactor((long)(ReferenceMath.Round(x + y) * (float)den), den));
            Check(a, b, '-', a - b, new FFactor((long)(ReferenceMath.Round(x - y) * (float)den), den));
            Check(a, b, '*', a * b, new FFactor(ReferenceMath.RoundToInteger((double)den * ReferenceMath.Round(x * y)), den));
            // Also skips small nonzero divisors that round to 0. Division by zero is covered by
            // the fixed example 7/3 / 0/5.
            if (y != 0)
                Check(a, b, '/', a / b, new FFactor(ReferenceMath.RoundToInteger((double)den * ReferenceMath.Round(x / y)), den));
        }

        FFactor Any()
        {
            // Picking the bit count first spreads the numerators over all magnitudes below 2^38,
            // instead of mostly large ones.
            long nom = random.NextInt64(1L << random.Next(1, 39));
            long den = random.Next(4) == 0 ? random.NextInt64(1, 1L << random.Next(1, 28)) : commonDens[random.Next(commonDens.Length)];
            return new FFactor(random.Next(2) == 0 ? nom : -nom, den);
        }

        static void Check(FFactor a, FFactor b, char operation, FFactor fast, FFactor reference)
        {
            // Compares the fields because == treats 1/2 and 500/1000 as equal. The message is
            // built only on a mismatch.
            if (fast.nom != reference.nom || fast.den != reference.den)
                Assert.Fail($"{a} {operation} {b} = {fast}, not {reference}");
        }
    }

    private static class ReferenceMath
    {
        public static float ToSingle(FFactor a) => Round(Round((double)a.nom) / Round((double)a.den));

        /// <summary>
        /// Rounds to five decimals and then to four, which is not the same as rounding once:
        /// 0.12344996 becomes 0.12345 and is then a halfway case. Values from 1e16 up are left
        /// alone.
        /// </summary>
        public static float Round(double x)
        {
            double y = Math.Abs(x) < 1e16 ? Math.Round(x * 1e5) / 1e5 : x;
            return (float)(Math.Abs(y) < 1e16 ? Math.Round(y * 1e4) / 1e4 : y);
        }

        /// <summary>
        /// Rounds halves away from zero after snapping to ten-thousandths: 166.6 becomes 1666000
        /// steps, quotient 166, remainder 6000, so 167. Int128 is needed because the steps can
        /// exceed long; the result is limited to ±long.MaxValue.
        /// </summary>
        public static long RoundToInteger(double x)
        {
            Int128 steps = (Int128)Math.Round(10000 * x), n = Int128.Abs(steps);
            Int128 q = Int128.Min(n / 10000 + (n % 10000 >= 5000 ? 1 : 0), long.MaxValue);
            return (long)(steps < 0 ? -q : q);
        }
    }

    [Fact]
    public void ComparisonsAreExactForAllSigns()
    {
        Assert.True(Parse("1/2") < Parse("2/3"));
        Assert.True(Parse("1/-2") < Parse("1/3"));
        Assert.True(Parse("-1/-2") > Parse("1/3"));
        Assert.True(Parse("1/2") >= Parse("500/1000") && Parse("1/2") <= Parse("500/1000") && Parse("1/2") == Parse("500/1000"));
        Assert.True(Parse("5/-10") < 0 && Parse("5/10") < 1 && Parse("-5/-10") > 0 && Parse("10/10") == 1 && Parse("-10/-5") >= 2);
        // On a tie, Max returns its first argument and Min its second.
        Assert.Equal("1:2", FFactor.Max(Parse("1/2"), Parse("500/1000")).ToString());
        Assert.Equal("500:1000", FFactor.Min(Parse("1/2"), Parse("500/1000")).ToString());
        // 1/3 is slightly greater, but both are 0.3333 at four decimals, so FMath.Max does not
        // compare exactly.
        Assert.Equal("3333:10000", FMath.Max(Parse("1/3"), Parse("3333/10000")).ToString());
        Assert.Equal("0:3", FFactor.Abs(Parse("-1/3")).ToString());
        Assert.Equal("1:3", FMath.Abs(Parse("-1/-3")).ToString());
    }

    [Fact]
    public void OperationsWithIntegersGiveExactFractions()
    {
        Assert.Equal("7:3", (Parse("1/3") + 2).ToString());
        Assert.Equal("-5:3", (Parse("1/3") - 2).ToString());
        Assert.Equal("2:3", (Parse("1/3") * 2).ToString());
        Assert.Equal("1:6", (Parse("1/3") / 2).ToString());
    }

    /// <summary>
    /// With the integer on the left the result is an integer, not a fraction: -1.5 becomes -2.
    /// </summary>
    [Fact]
    public void IntegerTimesFactorIsRoundedToInteger() => Assert.Equal(-2, 3 * Parse("-1/2"));

    [Theory]
    [InlineData("1500/1000", 1, 2, 15000)]
    [InlineData("-1500/1000", -1, -2, -15000)]
    [InlineData("-1499/1000", -1, -1, -14990)]
    [InlineData("1/3", 0, 0, 3333)]
    [InlineData("123/0", 0, 0, 0)]
    public void IntegerConversionsTruncateOrRound(string a, int integer, int rounded, int raw)
    {
        Assert.Equal(integer, Parse(a).integer);
        Assert.Equal(rounded, Parse(a).roundInt);
        Assert.Equal(raw, Parse(a).vint.i);
    }

    [Fact]
    public void SafeIntegerLogsOverflow()
    {
        string? line = null;
        // The handler is static, so it must be removed even if the assertion fails.
        NumbersLog.Error = text => line = text;
        try
        {
            Assert.Equal(int.MaxValue, Parse("3000000000/1").safeInteger);
        }
        finally
        {
            NumbersLog.Error = null;
        }
        Assert.Equal("数值溢出，取值为：2147483647", line);
    }

    /// <summary>
    /// strip changes the variable in place. It must bring the numerator within the bound without
    /// changing the value, even when both parts are negative.
    /// </summary>
    [Fact]
    public void StripPreservesValueWithNegativeDenominator()
    {
        FFactor small = Parse("-4000000000/-8000000000");
        small.strip();
        Assert.True(small == Parse("1/2") && small.nom >= -FFactor.upper_);
    }
}
