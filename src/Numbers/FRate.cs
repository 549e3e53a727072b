/*
 * Stores a rate as a whole number of thousandths in i, so comparing, adding and hashing are plain
 * integer operations. Floats enter through Conver, which relies on the rounding in FMath, and
 * leave through scalar; factor passes the value on as a fraction without using floats. Nothing
 * limits a rate to the range from 0 to 1 unless the caller uses Clamp.
 */
using System.Globalization;

namespace Frameward.Numbers;

/// <summary>A rate in steps of 1/1000.</summary>
public struct FRate : IEquatable<FRate>
{
    public const long kValidBit = 1000;
    public const long kFloatBit = 100;

    public int i;

    public static FRate zero => new(0);
    public static FRate one => new(1000);
    public static FRate half => new(500);

    public FRate(float f) => i = Conver(f);

    /// <summary>Creates a rate from a raw value, where 1000 means 1.</summary>
    public FRate(int i) => this.i = i;

    public readonly float f => scalar;
    /// <summary>
    /// The product is only the nearest float or close to it, so use i or factor where exactness
    /// matters.
    /// </summary>
    public readonly float scalar => (float)i * 0.001f;

    public readonly FFactor factor => new(i, 1000);

    public static FFactor Factor(int v) => new(v, 1000);

    /// <summary>
    /// Rounds to 1/100 of a raw step first, then to a whole step with halves away from zero:
    /// 1.2345f becomes 123450, then 1235. NaN and infinity throw an OverflowException.
    /// </summary>
    public static int Conver(float f) => FMath.Float2IntWithFixed(f, kValidBit, kFloatBit, MidpointRounding.ToEven);

    /// <summary>Returns d × n, rounded. The product is computed in single precision.</summary>
    public static int Conver(float n, int d) => FMath.Float2IntWithFixed((float)d * n, 1, kFloatBit, MidpointRounding.ToEven);

    /// <summary>Returns d × n, rounded down. The product is computed in single precision.</summary>
    public static int ConverFloor(float n, int d) => FMath.DoubleFloor2Int((float)d * n);

    /// <summary>Returns n / d, truncated to three decimals. Returns 0 if d is 0.</summary>
    public static FRate Conver2VInt(long n, long d) => new((int)FMath.DivideOrZero(n * 1000, d));

    /// <summary>
    /// The integer is taken as raw thousandths: assigning 1 gives 0.001.
    /// </summary>
    public static implicit operator FRate(int raw) => new(raw);
    public static explicit operator FRate(float f) => new(f);
    public static explicit operator float(FRate a) => a.scalar;
    /// <summary>
    /// Returns raw thousandths, unlike the float cast: one gives 1000 here and 1 there.
    /// </summary>
    public static explicit operator long(FRate a) => a.i;

    public static FRate operator +(FRate a, FRate b) => new(a.i + b.i);
    public static FRate operator -(FRate a, FRate b) => new(a.i - b.i);
    public static FRate operator -(FRate a) => new(-a.i);

    public static bool operator ==(FRate a, FRate b) => a.i == b.i;
    public static bool operator !=(FRate a, FRate b) => a.i != b.i;
    public static bool operator <(FRate a, FRate b) => a.i < b.i;
    public static bool operator <=(FRate a, FRate b) => a.i <= b.i;
    public static bool operator >(FRate a, FRate b) => a.i > b.i;
    public static bool operator >=(FRate a, FRate b) => a.i >= b.i;

    public static FRate Min(FRate a, FRate b) => b.i < a.i ? b : a;
    public static FRate Max(FRate a, FRate b) => a.i > b.i ? a : b;
    public static FRate Clamp(FRate a, FRate min, FRate max) => a.i < min.i ? min : a.i > max.i ? max : a;

    public readonly bool Equals(FRate other) => i == other.i;
    public override readonly bool Equals(object? other) => other is FRate o && o.i == i;
    public override readonly int GetHashCode() => i;
    public override readonly string ToString() => scalar.ToString(CultureInfo.InvariantCulture);
}
