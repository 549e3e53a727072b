using System.Globalization;

namespace Frameward.Numbers;

/// <summary>
/// A fixed-point number with four decimal places. The value 1 is stored as the integer 10000. To multiply two of these numbers, use <see cref="FMath.Mutiple"/>
/// instead of the * operator.
/// </summary>
public struct FInt : IEquatable<FInt>
{
    public int i;

    public static FInt zero => new(0);
    public static FInt one => new(10000);
    public static FInt half => new(5000);
    public static FInt onehalf => new(15000);
    public static FInt negativeOne => new(-10000);
    public static FInt zeroDotOne => new(1000);

    public FInt(float f) => i = Float2VIntValue(f);

    /// <summary>Creates a number from a raw value, where 10000 means 1.</summary>
    public FInt(int i) => this.i = i;

    public readonly float scalar => (float)i * 0.0001f;

    public readonly FFactor factor => new(i, 10000);

    public static int Float2VIntValue(float f) => FMath.Float2IntWithFixed(f, 10000, 100, MidpointRounding.ToEven);

    /// <summary>Returns n / d, rounded.</summary>
    public static FInt NewVInt(int n, int d) =>
        new(FMath.Float2IntWithFixed((double)n / d, 10000, 100, MidpointRounding.ToEven));

    /// <summary>Returns n / d, truncated to four decimal places. Returns 0 if d is 0.</summary>
    public static FInt NewVInt(long n, long d) => new((int)FMath.DivideOrZero(n * 10000, d));

    /// <summary>Converts a raw value, where 10000 represents 1. The integer 3 therefore becomes 0.0003.</summary>
    public static implicit operator FInt(int raw) => new(raw);
    public static explicit operator FInt(float f) => new(f);
    public static explicit operator float(FInt a) => a.scalar;
    public static explicit operator long(FInt a) => a.i;

    public static FInt operator +(FInt a, FInt b) => new(a.i + b.i);
    public static FInt operator -(FInt a, FInt b) => new(a.i - b.i);
    public static FInt operator -(FInt a) => new(-a.i);

    /// <summary>
    /// Multiplies the raw values without rescaling, so one operand must be a plain integer, as in x * 3. To multiply two fixed-point numbers, use
    /// <see cref="FMath.Mutiple"/>.
    /// </summary>
    public static FInt operator *(FInt a, FInt b) => new(a.i * b.i);

    public static bool operator ==(FInt a, FInt b) => a.i == b.i;
    public static bool operator !=(FInt a, FInt b) => a.i != b.i;
    public static bool operator <(FInt a, FInt b) => a.i < b.i;
    public static bool operator <=(FInt a, FInt b) => a.i <= b.i;
    public static bool operator >(FInt a, FInt b) => a.i > b.i;
    public static bool operator >=(FInt a, FInt b) => a.i >= b.i;

    public static FInt Min(FInt a, FInt b) => b.i < a.i ? b : a;
    public static FInt Max(FInt a, FInt b) => a.i > b.i ? a : b;
    public static FInt Clamp(FInt a, FInt min, FInt max) => a.i < min.i ? min : a.i > max.i ? max : a;

    public readonly bool Equals(FInt other) => i == other.i;
    public override readonly bool Equals(object? other) => other is FInt o && o.i == i;
    public override readonly int GetHashCode() => i;
    public override readonly string ToString() => i.ToString(CultureInfo.InvariantCulture);
}
