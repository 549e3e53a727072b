using System.Globalization;

namespace Frameward.Numbers;

/// <summary>A fixed-point percentage with three decimal places. The raw value of 1% is 1000.</summary>
public struct FPercent : IEquatable<FPercent>
{
    public const long kValidBit = 1000;
    public const long kFloatBit = 100;

    public int i;

    public static FPercent zero => new(0);
    public static FPercent one => new(1000);
    public static FPercent half => new(500);

    public FPercent(float f) => i = Conver(f);

    /// <summary>Creates a percentage from a raw value, where 1000 means 1%.</summary>
    public FPercent(int i) => this.i = i;

    public readonly float f => scalar;
    public readonly float scalar => (float)i * 0.001f;

    public readonly FFactor factor => new(i, 1000);

    /// <summary>The percentage as a fraction. For example, 50% becomes 1/2.</summary>
    public readonly FFactor precent => new(i, 100000);

    /// <summary>Converts an integer percentage to a raw value.</summary>
    public static int interPercent2VPercent(int p) => p * 1000;

    public static int Conver(float f) => FMath.Float2IntWithFixed(f, kValidBit, kFloatBit, MidpointRounding.ToEven);

    /// <summary>Returns d × n, rounded to an integer. The product is computed in double precision.</summary>
    public static int Conver(float n, int d) => FMath.Float2IntWithFixed((double)n * d, 1, kFloatBit, MidpointRounding.ToEven);

    /// <summary>Returns d × n, rounded down. The product is computed in single precision.</summary>
    public static int ConverFloor(float n, int d) => FMath.DoubleFloor2Int((float)d * n);

    /// <summary>Returns n / d percent, truncated to three decimal places, or 0 if d is 0. For example, 1 / 2 gives 0.5%, not 50%.</summary>
    public static FPercent Conver2VInt(long n, long d) => new((int)FMath.DivideOrZero(n * 1000, d));

    public static implicit operator FPercent(int raw) => new(raw);
    public static explicit operator FPercent(float f) => new(f);
    public static explicit operator float(FPercent a) => a.scalar;
    public static explicit operator long(FPercent a) => a.i;

    public static FPercent operator +(FPercent a, FPercent b) => new(a.i + b.i);
    public static FPercent operator -(FPercent a, FPercent b) => new(a.i - b.i);
    public static FPercent operator -(FPercent a) => new(-a.i);

    public static bool operator ==(FPercent a, FPercent b) => a.i == b.i;
    public static bool operator !=(FPercent a, FPercent b) => a.i != b.i;
    public static bool operator <(FPercent a, FPercent b) => a.i < b.i;
    public static bool operator <=(FPercent a, FPercent b) => a.i <= b.i;
    public static bool operator >(FPercent a, FPercent b) => a.i > b.i;
    public static bool operator >=(FPercent a, FPercent b) => a.i >= b.i;

    public static FPercent Min(FPercent a, FPercent b) => b.i < a.i ? b : a;
    public static FPercent Max(FPercent a, FPercent b) => a.i > b.i ? a : b;
    public static FPercent Clamp(FPercent a, FPercent min, FPercent max) => a.i < min.i ? min : a.i > max.i ? max : a;

    public readonly bool Equals(FPercent other) => i == other.i;
    public override readonly bool Equals(object? other) => other is FPercent o && o.i == i;
    public override readonly int GetHashCode() => i;
    public override readonly string ToString() => scalar.ToString(CultureInfo.InvariantCulture);
}
