using System.Globalization;

namespace Frameward.Numbers;

/// <summary>A 3D point or direction with single-precision coordinates. The x axis points right, the y axis up and the z axis forward.</summary>
public readonly record struct Vec3(float X, float Y, float Z)
{
    public readonly float X = X;
    public readonly float Y = Y;
    public readonly float Z = Z;

    public static Vec3 Zero => default;
    public static Vec3 One => new(1, 1, 1);
    public static Vec3 Right => new(1, 0, 0);
    public static Vec3 Up => new(0, 1, 0);
    public static Vec3 Forward => new(0, 0, 1);

    public float Length => MathF.Sqrt(Dot(this, this));

    /// <summary>The vector scaled to a length of 1, or the zero vector if it is too short to be normalised.</summary>
    public Vec3 Normalized
    {
        get
        {
            float length = Length;
            return length < 1e-5f ? Zero : this / length;
        }
    }

    public static Vec3 operator +(Vec3 a, Vec3 b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);
    public static Vec3 operator -(Vec3 a, Vec3 b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);
    public static Vec3 operator -(Vec3 a) => new(-a.X, -a.Y, -a.Z);
    public static Vec3 operator *(Vec3 a, float factor) => new(a.X * factor, a.Y * factor, a.Z * factor);
    public static Vec3 operator *(float factor, Vec3 a) => a * factor;
    public static Vec3 operator /(Vec3 a, float divisor) => new(a.X / divisor, a.Y / divisor, a.Z / divisor);

    public static float Dot(Vec3 a, Vec3 b) => a.X * b.X + a.Y * b.Y + a.Z * b.Z;
    public static float Distance(Vec3 a, Vec3 b) => (a - b).Length;

    /// <summary>Returns the cross product. Cross(Right, Up) is Forward.</summary>
    public static Vec3 Cross(Vec3 a, Vec3 b) =>
        new(a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X);

    /// <summary>Interpolates from a to b by the fraction <paramref name="t"/>. Values below 0 or above 1 extrapolate.</summary>
    public static Vec3 Lerp(Vec3 a, Vec3 b, float t) => a + (b - a) * t;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({X}, {Y}, {Z})");
}
