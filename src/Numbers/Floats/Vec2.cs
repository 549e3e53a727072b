using System.Globalization;

namespace Frameward.Numbers;

/// <summary>A point or direction in 2D, in single precision.</summary>
public readonly record struct Vec2(float X, float Y)
{
    public readonly float X = X;
    public readonly float Y = Y;

    public static Vec2 Zero => default;
    public static Vec2 One => new(1, 1);

    public float Length => MathF.Sqrt(Dot(this, this));

    /// <summary>This vector scaled to a length of 1, or the zero vector if it is too short to normalize.</summary>
    public Vec2 Normalized
    {
        get
        {
            float length = Length;
            return length < 1e-5f ? Zero : this / length;
        }
    }

    public static Vec2 operator +(Vec2 a, Vec2 b) => new(a.X + b.X, a.Y + b.Y);
    public static Vec2 operator -(Vec2 a, Vec2 b) => new(a.X - b.X, a.Y - b.Y);
    public static Vec2 operator -(Vec2 a) => new(-a.X, -a.Y);
    public static Vec2 operator *(Vec2 a, float factor) => new(a.X * factor, a.Y * factor);
    public static Vec2 operator *(float factor, Vec2 a) => a * factor;
    public static Vec2 operator /(Vec2 a, float divisor) => new(a.X / divisor, a.Y / divisor);

    public static float Dot(Vec2 a, Vec2 b) => a.X * b.X + a.Y * b.Y;
    public static float Distance(Vec2 a, Vec2 b) => (a - b).Length;

    /// <summary>Interpolates from a to b by the fraction <paramref name="t"/>. Values below 0 or above 1 extrapolate.</summary>
    public static Vec2 Lerp(Vec2 a, Vec2 b, float t) => a + (b - a) * t;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({X}, {Y})");
}
