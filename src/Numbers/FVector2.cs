using System.Globalization;

namespace Frameward.Numbers;

/// <summary>
/// A 2D vector with fixed-point coordinates, where 10000 is one world unit. To avoid 32-bit overflows, use the members whose names contain Long.
/// </summary>
public struct FVector2 : IEquatable<FVector2>
{
    /// <summary>The row-major 2 x 2 matrices for clockwise rotations by 0, 90, 180 and 270 degrees.</summary>
    public static readonly int[] Rotations = [1, 0, 0, 1, 0, 1, -1, 0, -1, 0, 0, -1, 0, -1, 1, 0];

    public int x;
    public int y;

    public static FVector2 zero => default;

    // These direction vectors have a length of 1 raw unit, unlike those in FVector3, which have a length of 10000 raw units (1.0).
    public static FVector2 left => new(-1, 0);
    public static FVector2 right => new(1, 0);
    public static FVector2 up => new(0, 1);
    public static FVector2 down => new(0, -1);

    /// <summary>Creates a vector from raw coordinates.</summary>
    public FVector2(int x, int y)
    {
        this.x = x;
        this.y = y;
    }

    public FVector2(float x, float y) : this(FInt.Float2VIntValue(x), FInt.Float2VIntValue(y))
    {
    }

    public FVector2(Vec2 v) : this(v.X, v.Y)
    {
    }

    public readonly float fx => (float)x * 0.0001f;
    public readonly float fy => (float)y * 0.0001f;
    public readonly Vec2 vector2 => new(fx, fy);

    public static explicit operator FVector2(Vec2 v) => new(v);
    public static explicit operator Vec2(FVector2 v) => v.vector2;

    public static FVector2 FromInt3XZ(FVector3 o) => new(o.x, o.z);
    public static FVector3 ToInt3XZ(FVector2 o) => new(o.x, 0, o.y);

    public static FVector2 operator +(FVector2 a, FVector2 b) => new(a.x + b.x, a.y + b.y);
    public static FVector2 operator -(FVector2 a, FVector2 b) => new(a.x - b.x, a.y - b.y);
    public static FVector2 operator -(FVector2 a) => new(-a.x, -a.y);
    public static FVector2 operator *(FVector2 a, int n) => new(a.x * n, a.y * n);
    public static FVector2 operator *(FVector2 a, FFactor f) => FMath.Divide(a, f.nom, f.den);
    public static FVector2 operator /(FVector2 a, FFactor f) => FMath.Divide(a, f.den, f.nom);

    public static bool operator ==(FVector2 a, FVector2 b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(FVector2 a, FVector2 b) => a.x != b.x || a.y != b.y;

    public readonly int sqrMagnitude => x * x + y * y;
    public readonly long sqrMagnitudeLong => (long)x * x + (long)y * y;
    public readonly int magnitude => FMath.Sqrt(sqrMagnitudeLong);

    public static int Dot(FVector2 a, FVector2 b) => a.x * b.x + a.y * b.y;
    public static long DotLong(FVector2 a, FVector2 b) => (long)a.x * b.x + (long)a.y * b.y;
    public static long DetLong(FVector2 a, FVector2 b) => (long)a.x * b.y - (long)a.y * b.x;

    /// <summary>Returns the unsigned angle between two vectors in radians, or π/2 if either vector is zero.</summary>
    public static FFactor AngleInt(FVector2 lhs, FVector2 rhs) => FMath.acos(Dot(lhs, rhs), lhs.magnitude * rhs.magnitude);

    /// <summary>Rotates v clockwise by r × 90 degrees. r must not be negative.</summary>
    public static FVector2 Rotate(FVector2 v, int r)
    {
        int m = r % 4 * 4;
        return new FVector2(
            Rotations[m] * v.x + Rotations[m + 1] * v.y,
            Rotations[m + 2] * v.x + Rotations[m + 3] * v.y);
    }

    public static FVector2 Min(FVector2 a, FVector2 b) => new(FMath.Min(a.x, b.x), FMath.Min(a.y, b.y));
    public static FVector2 Max(FVector2 a, FVector2 b) => new(FMath.Max(a.x, b.x), FMath.Max(a.y, b.y));
    public void Min(ref FVector2 r) => this = Min(this, r);
    public void Max(ref FVector2 r) => this = Max(this, r);

    /// <summary>The vector scaled to a length of 1000.</summary>
    public readonly FVector2 normalized
    {
        get
        {
            FVector2 copy = this;
            return copy.NormalizeTo(1000);
        }
    }

    /// <summary>Scales this vector to a length of 1000. Leaves a zero vector unchanged.</summary>
    public void Normalize() => NormalizeTo(1000);

    /// <summary>Scales this vector to the given length and returns it. Leaves a zero vector unchanged.</summary>
    public FVector2 NormalizeTo(int newMagn)
    {
        // Scale up the vector first, because lengths are rounded to integers.
        var fine = new FVector2(x * 100, y * 100);
        if (fine.sqrMagnitudeLong != 0)
            this = FMath.Divide(fine, newMagn, fine.magnitude);
        return this;
    }

    /// <summary>Returns v, shortened to maxLength if it is longer.</summary>
    public static FVector2 ClampMagnitude(FVector2 v, int maxLength)
    {
        if ((long)maxLength * maxLength >= v.sqrMagnitudeLong)
            return v;
        int length = v.magnitude;
        return new FVector2(FMath.Divide(maxLength * v.x, length), FMath.Divide(maxLength * v.y, length));
    }

    public readonly bool Equals(FVector2 other) => this == other;
    public override readonly bool Equals(object? other) => other is FVector2 o && this == o;
    public override readonly int GetHashCode() => x * 49157 + y * 98317;
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x},{y})");
}
