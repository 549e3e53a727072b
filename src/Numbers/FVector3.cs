/*
 * Does vector arithmetic on three raw integers. Products with floats are rounded back to raw units
 * by RoundToInt, while products with fractions go through FMath.Divide and stay in integers.
 * Lengths run from DotLong through sqrMagnitudeLong and FMath.Sqrt to magnitude, on which
 * Normalized and the angle methods build; the 2D members take the same path without y. Operators
 * return new vectors, whereas DivBy2 and the indexer's setter change the vector itself.
 */
using System.Globalization;

namespace Frameward.Numbers;

/// <summary>
/// A 3D vector with fixed-point coordinates, where 10000 is one world unit. y is the height. Dot, Cross, unsafeSqrMagnitude and Angle overflow if the
/// vectors are longer than about 4 world units.
/// </summary>
public struct FVector3 : IEquatable<FVector3>
{
    public const int Precision = 1000;
    public const float FloatPrecision = 10000f;
    public const float PrecisionFactor = 0.0001f;
    public const int kValidBit = 1;
    public const int kFloatBit = 1000;

    public int x;
    public int y;
    public int z;

    public static FVector3 zero => default;
    public static FVector3 one => new(10000, 10000, 10000);
    public static FVector3 half => new(5000, 5000, 5000);
    public static FVector3 forward => new(0, 0, 10000);
    public static FVector3 up => new(0, 10000, 0);
    public static FVector3 right => new(10000, 0, 0);

    /// <summary>Creates a vector from raw coordinates.</summary>
    public FVector3(int x, int y, int z)
    {
        this.x = x;
        this.y = y;
        this.z = z;
    }

    public FVector3(float x, float y, float z)
        : this(FInt.Float2VIntValue(x), FInt.Float2VIntValue(y), FInt.Float2VIntValue(z))
    {
    }

    public FVector3(Vec3 v) : this(v.X, v.Y, v.Z)
    {
    }

    public readonly float fx => (float)x * PrecisionFactor;
    public readonly float fy => (float)y * PrecisionFactor;
    public readonly float fz => (float)z * PrecisionFactor;
    public readonly Vec3 vector3 => new(fx, fy, fz);
    /// <summary>
    /// The z coordinate becomes y of the 2D vector, and the height is dropped.
    /// </summary>
    public readonly FVector2 xz => new(x, z);

    public int this[int i]
    {
        // Any index other than 0 or 1 means z, so no index throws an exception. The setter follows
        // the same rule.
        readonly get => i switch { 0 => x, 1 => y, _ => z };
        set
        {
            if (i == 0)
                x = value;
            else if (i == 1)
                y = value;
            else
                z = value;
        }
    }

    public static explicit operator FVector3(Vec3 v) => new(v);
    public static explicit operator Vec3(FVector3 v) => v.vector3;
    public static implicit operator string(FVector3 v) => v.ToString();

    public static FVector3 operator +(FVector3 a, FVector3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);
    public static FVector3 operator -(FVector3 a, FVector3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);
    public static FVector3 operator -(FVector3 a) => new(-a.x, -a.y, -a.z);
    /// <summary>
    /// Does not rescale. Each product must fit in 32 bits, so a coordinate of 10000 allows factors
    /// up to 214748.
    /// </summary>
    public static FVector3 operator *(FVector3 a, int n) => new(a.x * n, a.y * n, a.z * n);

    /// <summary>Multiplies the raw fixed-point values component-wise, without rescaling the result.</summary>
    public static FVector3 operator *(FVector3 a, FVector3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);

    /// <summary>
    /// Halves go away from zero: raw 5 × 0.5f = 2.5 gives 3, and raw -5 gives -3. Coordinates
    /// beyond 2^24 can lose their lowest digits in the cast to float; the double overload keeps
    /// them.
    /// </summary>
    public static FVector3 operator *(FVector3 a, float f) => new(RoundToInt((float)a.x * f), RoundToInt((float)a.y * f), RoundToInt((float)a.z * f));
    public static FVector3 operator *(FVector3 a, double f) => new(RoundToInt((double)a.x * f), RoundToInt((double)a.y * f), RoundToInt((double)a.z * f));
    public static FVector3 operator *(FVector3 a, Vec3 v) => new(RoundToInt((float)a.x * v.X), RoundToInt((float)a.y * v.Y), RoundToInt((float)a.z * v.Z));
    /// <summary>
    /// Dividing by 0 produces infinity or NaN, for which RoundToInt throws an OverflowException.
    /// </summary>
    public static FVector3 operator /(FVector3 a, float f) => new(RoundToInt((float)a.x / f), RoundToInt((float)a.y / f), RoundToInt((float)a.z / f));
    public static FVector3 operator *(FVector3 a, FFactor f) => FMath.Divide(a, f.nom, f.den);
    /// <summary>
    /// Swaps numerator and denominator to multiply by the reciprocal. A zero numerator gives the
    /// zero vector, because FMath.Divide returns 0 for a zero divisor.
    /// </summary>
    public static FVector3 operator /(FVector3 a, FFactor f) => FMath.Divide(a, f.den, f.nom);

    public static bool operator ==(FVector3 a, FVector3 b) => a.x == b.x && a.y == b.y && a.z == b.z;
    public static bool operator !=(FVector3 a, FVector3 b) => !(a == b);

    public readonly bool IsEqualXZ(FVector3 rhs) => x == rhs.x && z == rhs.z;

    /// <summary>Halves this vector in place, rounding each component down, and returns the result.</summary>
    public FVector3 DivBy2()
    {
        // The shift differs from / 2 for negative odd values: -3 becomes -2, not -1.
        x >>= 1;
        y >>= 1;
        z >>= 1;
        return this;
    }

    public readonly FVector3 abs => new(x < 0 ? -x : x, y < 0 ? -y : y, z < 0 ? -z : z);

    public static int Dot(FVector3 lhs, FVector3 rhs) => lhs.x * rhs.x + lhs.y * rhs.y + lhs.z * rhs.z;

    /// <summary>
    /// The cast on the first factor makes each product 64-bit; casting only the finished sum would
    /// come too late.
    /// </summary>
    public static long DotLong(FVector3 lhs, FVector3 rhs) =>
        (long)lhs.x * rhs.x + (long)lhs.y * rhs.y + (long)lhs.z * rhs.z;

    public static long DotXZLong(FVector3 lhs, FVector3 rhs) => (long)lhs.x * rhs.x + (long)lhs.z * rhs.z;

    /// <summary>Returns the cross product, divided by 10000 to keep the fixed-point scale.</summary>
    public static FVector3 Cross(FVector3 lhs, FVector3 rhs) => new(
        FMath.Divide(lhs.y * rhs.z - lhs.z * rhs.y, 10000),
        FMath.Divide(lhs.z * rhs.x - lhs.x * rhs.z, 10000),
        FMath.Divide(lhs.x * rhs.y - lhs.y * rhs.x, 10000));

    public readonly long sqrMagnitudeLong => DotLong(this, this);
    public readonly long sqrMagnitudeLong2D => DotXZLong(this, this);
    public readonly int unsafeSqrMagnitude => Dot(this, this);
    public readonly double sqrMagnitude => (double)x * x + (double)y * y + (double)z * z;
    /// <summary>
    /// Rounded down to a whole raw unit: (10000, 10000, 0) gives 14142.
    /// </summary>
    public readonly int magnitude => FMath.Sqrt(sqrMagnitudeLong);
    public readonly int costMagnitude => magnitude;
    public readonly int magnitude2D => FMath.Sqrt(sqrMagnitudeLong2D);

    /// <summary>The length in world units.</summary>
    public readonly float worldMagnitude => safeMagnitude * PrecisionFactor;

    /// <summary>The length in raw units.</summary>
    public readonly float safeMagnitude => (float)Math.Sqrt(sqrMagnitude);

    /// <summary>The squared length in world units.</summary>
    public readonly float safeSqrMagnitude => fx * fx + fy * fy + fz * fz;

    public readonly int Distance2D(FVector3 pos) => (this - pos).magnitude2D;
    public readonly int Distance3D(FVector3 pos) => (this - pos).magnitude;
    public readonly long XZSqrMagnitude(FVector3 rhs) => (this - rhs).sqrMagnitudeLong2D;

    /// <summary>The vector scaled to a length of 10000, with each component rounded to a multiple of 10. A zero vector stays zero.</summary>
    public readonly FVector3 Normalized
    {
        get
        {
            int length = magnitude;
            // Keeps a zero length from becoming the divisor below.
            if (length == 0)
                return this;
            var divisor = new FFactor(length);
            return new FVector3(
                (new FFactor(x) / divisor).vint.i, (new FFactor(y) / divisor).vint.i, (new FFactor(z) / divisor).vint.i);
        }
    }

    /// <summary>Returns the unsigned angle between two directions in radians.</summary>
    public static float Angle(FVector3 lhs, FVector3 rhs)
    {
        // The magnitudes are rounded down, so the quotient can exceed 1: (1, 1, 0) with itself
        // gives 2 / (1 × 1) = 2. The next line therefore limits it to the range of a cosine.
        double cosine = (double)Dot(lhs, rhs) / (lhs.magnitude * rhs.magnitude);
        // A zero vector makes the cosine NaN, which fails the comparison and is treated as -1.
        return (float)Angles.AcosRadians(cosine >= -1 ? Math.Min(cosine, 1) : -1);
    }

    /// <summary>Returns the unsigned angle between two directions in radians, or 0 if one of them is zero.</summary>
    public static FFactor AngleInt(FVector3 lhs, FVector3 rhs)
    {
        long lengths = (long)lhs.magnitude * rhs.magnitude;
        // Without the zero check, the division in FMath.acos would yield 0, the cosine of a right
        // angle, instead of an angle of 0.
        return lengths == 0 ? FFactor.zero : FMath.acos(DotLong(lhs, rhs), lengths);
    }

    public static FVector3 Lerp(FVector3 a, FVector3 b, float f)
    {
        float t = 1 - f;
        return new FVector3(LerpCoordinate(a.x, b.x), LerpCoordinate(a.y, b.y), LerpCoordinate(a.z, b.z));

        // Rounds both shares separately, with halves to even: 5 and 7 at f = 0.5 give 2 + 4 = 6. f
        // is not limited to 0 to 1, so values outside extrapolate.
        int LerpCoordinate(int from, int to) => (int)MathF.Round(t * from) + (int)MathF.Round(to * f);
    }

    /// <summary>
    /// Uses integer arithmetic, unlike the float overload. A fraction of 1 gives exactly b, and a
    /// zero denominator gives a.
    /// </summary>
    public static FVector3 Lerp(FVector3 a, FVector3 b, FFactor f) => a + (b - a) * f;

    public readonly bool Equals(FVector3 other) => this == other;
    public override readonly bool Equals(object? other) => other is FVector3 o && this == o;
    public override readonly int GetHashCode() => x * 73856093 ^ y * 19349663 ^ z * 83492791;
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x},{y},{z})");

    /// <summary>
    /// The input is already in raw units, so it is not scaled. It is first rounded to thousandths,
    /// so that 2.4999999 counts as 2.5 and gives 3.
    /// </summary>
    private static int RoundToInt(double coordinate) =>
        FMath.Float2IntWithFixed(coordinate, kValidBit, kFloatBit, MidpointRounding.ToEven);
}
