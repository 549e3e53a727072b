using System.Globalization;
using System.Runtime.CompilerServices;

namespace Frameward.Numbers;

/// <summary>A fraction for attribute values, rates, probabilities, scales and angles.</summary>
/// <remarks>
/// Fractions are never reduced, because the battle checksum includes the numerator and the denominator. Arithmetic operators on two fractions first round both
/// operands to four decimal places. The result has the larger of the two denominators.
/// </remarks>
public struct FFactor : IEquatable<FFactor>
{
    public const long mask_ = 0x7FFFFFFFFFFFFFFF;
    public const long upper_ = 0xFFFFFF;

    public long nom;
    public long den;

    public static FFactor zero => new(0, 1);
    public static FFactor half => new(500, 1000);
    public static FFactor one => new(10, 10);
    public static FFactor pi => new(31416, 10000);
    public static FFactor twoPi => new(62832, 10000);
    public static FFactor threeToTen => new(300, 1000);
    public static FFactor oneToHundred => new(10, GlobalConst.VALUE_1000);
    public static FFactor oneToTenThousand => new(1, GlobalConst.VALUE_10000);
    public static FFactor oneToHundredThousand => new(1, GlobalConst.VALUE_100000);
    public static FFactor two => new(2, 1);
    public static FFactor speedReducedValue => new(1600, 1000);
    public static FFactor speedCompareValue => new(400, 1000);
    public static FFactor speedDecValue => new(2400, 1000);
    public static FFactor FF1p5 => new(15, 10);

    public FFactor(long n, long d)
    {
        nom = n;
        den = d;
    }

    /// <summary>Creates the fraction n / 1000.</summary>
    public FFactor(long n) : this(n, 1000)
    {
    }

    public static FFactor NewVFactor(int n, int d) => new(n, d);
    public static FFactor NewVFactor(long n, long d) => new(n, d);
    public static FFactor NewVFactorF(float value, int d) => new(FMath.Float2Long(value, d), d);
    public static FFactor NewVFactorD(double value, long d) => new(FMath.Float2Long(value, d), d);
    public static FFactor NewVFactorF1000(float value) => NewVFactorF(value, 1000);

    /// <summary>The value as a float, rounded to four decimal places.</summary>
    public readonly float single
    {
        get
        {
            // Fast path for the most common denominators. For all others, the value is NaN, and the slow path is used.
            double value = nom * GetPowerOfTenReciprocal(den);
            return Math.Abs(value) < 700 ? (float)value : RoundToFourDecimals(ToFloat(nom) / ToFloat(den));
        }
    }

    /// <summary>The value truncated towards zero, or 0 if the denominator is 0.</summary>
    public readonly int integer => (int)longValue;

    /// <summary>The value truncated towards zero, or 0 if the denominator is 0.</summary>
    public readonly long longValue => FMath.DivideOrZero(nom, den);

    /// <summary>The value rounded to an integer. Halves are rounded away from zero.</summary>
    public readonly int roundInt => (int)FMath.Divide(nom, den);

    public readonly FInt vint => new((int)FMath.DivideOrZero(nom * 10000, den));

    /// <summary>The value truncated towards zero. If it is greater than int.MaxValue, logs an error and returns int.MaxValue.</summary>
    /// <remarks>Values below int.MinValue wrap around silently.</remarks>
    public readonly int safeInteger
    {
        get
        {
            long value = longValue;
            if (value <= int.MaxValue)
                return (int)value;
            // Known bug: the limit has the wrong sign if the denominator is negative.
            int limit = nom > 0 ? int.MaxValue : int.MinValue;
            NumbersLog.Error?.Invoke($"数值溢出，取值为：{limit}");
            return limit;
        }
    }

    public readonly bool IsZero => nom == 0;
    public readonly bool IsPositive => nom != 0 && den > 0 != nom < 0;
    public readonly bool IsNegative => nom != 0 && den > 0 != nom > 0;
    public readonly FFactor Inverse => new(den, nom);
    public readonly FFactor Clone() => this;

    /// <summary>Repeatedly halves the numerator and the denominator until at least one of them fits in 24 bits. This can change the value slightly.</summary>
    public void strip()
    {
        while (ExceedsLimit(nom) && ExceedsLimit(den))
        {
            nom >>= 1;
            den >>= 1;
        }

        static bool ExceedsLimit(long n) => n > upper_ || n < -upper_;
    }

    // A denominator of 0 counts as negative.
    public static bool operator <(FFactor a, FFactor b) =>
        a.den > 0 == b.den > 0 ? a.nom * b.den < a.den * b.nom : a.den * b.nom < a.nom * b.den;

    public static bool operator >(FFactor a, FFactor b) =>
        a.den > 0 == b.den > 0 ? a.nom * b.den > a.den * b.nom : a.den * b.nom > a.nom * b.den;

    public static bool operator <=(FFactor a, FFactor b) =>
        a.den > 0 == b.den > 0 ? a.nom * b.den <= a.den * b.nom : a.den * b.nom <= a.nom * b.den;

    public static bool operator >=(FFactor a, FFactor b) =>
        a.den > 0 == b.den > 0 ? a.nom * b.den >= a.den * b.nom : a.den * b.nom >= a.nom * b.den;

    public static bool operator ==(FFactor a, FFactor b) => a.nom * b.den == a.den * b.nom;
    public static bool operator !=(FFactor a, FFactor b) => a.nom * b.den != a.den * b.nom;

    public static bool operator <(FFactor a, long n) => a.den <= 0 ? a.den * n < a.nom : a.nom < a.den * n;
    public static bool operator >(FFactor a, long n) => a.den <= 0 ? a.nom < a.den * n : a.den * n < a.nom;
    public static bool operator <=(FFactor a, long n) => a.den <= 0 ? a.nom >= a.den * n : a.den * n >= a.nom;
    public static bool operator >=(FFactor a, long n) => a.den <= 0 ? a.den * n >= a.nom : a.nom >= a.den * n;
    public static bool operator ==(FFactor a, long n) => a.nom == a.den * n;
    public static bool operator !=(FFactor a, long n) => a.nom != a.den * n;

    public static FFactor operator +(FFactor a, long n) => new(a.nom + a.den * n, a.den);
    public static FFactor operator -(FFactor a, long n) => new(a.nom - a.den * n, a.den);
    public static FFactor operator *(FFactor a, long n) => new(a.nom * n, a.den);
    public static FFactor operator /(FFactor a, long n) => new(a.nom, a.den * n);
    public static FFactor operator -(FFactor a) => new(-a.nom, a.den);

    /// <summary>Multiplies an integer by a fraction and rounds the result to an integer.</summary>
    public static int operator *(int i, FFactor a) => (int)FMath.Divide(a.nom * i, a.den);

    public static FFactor operator +(FFactor a, FFactor b) => FromFloatTruncated(a.single + b.single, Math.Max(a.den, b.den));
    public static FFactor operator -(FFactor a, FFactor b) => FromFloatTruncated(a.single - b.single, Math.Max(a.den, b.den));
    public static FFactor operator *(FFactor a, FFactor b) => FromFloatRounded(a.single * b.single, Math.Max(a.den, b.den));

    /// <summary>Returns the quotient, or 0 if b is 0.</summary>
    public static FFactor operator /(FFactor a, FFactor b) => FromFloatRounded(a.single / b.single, Math.Max(a.den, b.den));

    /// <summary>Returns the larger of the two values, or <paramref name="a"/> if they are equal.</summary>
    public static FFactor Max(FFactor a, FFactor b) => a >= b ? a : b;

    /// <summary>Returns the smaller value, or b if they are equal.</summary>
    public static FFactor Min(FFactor a, FFactor b) => a < b ? a : b;

    public static FFactor Abs(FFactor a) => a < zero ? zero - a : a;

    public readonly bool Equals(FFactor other) => this == other;
    public override readonly bool Equals(object? other) => other is FFactor o && this == o;
    public override readonly int GetHashCode() => nom.GetHashCode() * 397 ^ den.GetHashCode();
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"{nom}:{den}");

    private static FFactor FromFloatTruncated(float value, long den) => new((long)(RoundToFourDecimals(value) * (float)den), den);

    /// <summary>Rounds the value to a fraction with the given denominator. Returns 0 for infinite values and NaN.</summary>
    private static FFactor FromFloatRounded(float value, long den)
    {
        double decimals = RoundToFourDecimals(value), scaled = decimals * den;

        // Fast path for small denominators, where floating-point errors cannot change the result.
        if (den is > 0 and <= 100_000 && Math.Abs(scaled) < 1e11)
            return new FFactor(double.ConvertToIntegerNative<long>(scaled + Math.CopySign(0.50005, value)), den); // like Float2Long, rounds 0.49995 to 1
        return new FFactor(float.IsFinite(value) ? FMath.Float2Long(decimals, den) : 0, den);
    }

    /// <summary>Returns 1 / den for powers of ten from 1 to 10000, and NaN for other denominators.</summary>
    private static double GetPowerOfTenReciprocal(long den) =>
        den switch { 1000 => 1e-3, 10000 => 1e-4, 10 => 0.1, 100 => 0.01, 1 => 1, _ => double.NaN };

    private static float ToFloat(long n) =>
        n is > -90_000_000_000 and < 90_000_000_000 ? (float)n : RoundToFourDecimals((double)n);

    /// <summary>Rounds x to five decimals and then to four. Skips the first rounding if it cannot affect the result.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static float RoundToFourDecimals(double x)
    {
        double steps = x * 1e4, whole = Math.Round(steps);
        return Math.Abs(steps - whole) < 0.449 && Math.Abs(whole) < 1e10 ? (float)(whole * 1e-4) : RoundToFiveThenFourDecimals(x);
    }

    private static float RoundToFiveThenFourDecimals(double x)
    {
        if (Math.Abs(x) < 1e16)
            x = Math.Round(x * 1e5) / 1e5;
        if (Math.Abs(x) < 1e16)
            x = Math.Round(x * 1e4) / 1e4;
        return (float)x;
    }
}
