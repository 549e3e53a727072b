using System.Globalization;

namespace Frameward.Numbers;

/// <summary>A rotation. Euler angles are in degrees and are applied in the order z, x, y.</summary>
public readonly record struct Quat(float X, float Y, float Z, float W)
{
    public readonly float X = X;
    public readonly float Y = Y;
    public readonly float Z = Z;
    public readonly float W = W;

    public static Quat Identity => new(0, 0, 0, 1);

    /// <summary>Combines two rotations. b is applied first, then a.</summary>
    public static Quat operator *(Quat a, Quat b) => new(
        a.W * b.X + a.X * b.W + a.Y * b.Z - a.Z * b.Y,
        a.W * b.Y + a.Y * b.W + a.Z * b.X - a.X * b.Z,
        a.W * b.Z + a.Z * b.W + a.X * b.Y - a.Y * b.X,
        a.W * b.W - a.X * b.X - a.Y * b.Y - a.Z * b.Z);

    /// <summary>Rotates a vector.</summary>
    public Vec3 Rotate(Vec3 v)
    {
        var axis = new Vec3(X, Y, Z);
        Vec3 t = 2 * Vec3.Cross(axis, v);
        return v + W * t + Vec3.Cross(axis, t);
    }

    public static Quat FromEuler(Vec3 degrees)
    {
        var (sx, cx) = Angles.SinCos(degrees.X / 2);
        var (sy, cy) = Angles.SinCos(degrees.Y / 2);
        var (sz, cz) = Angles.SinCos(degrees.Z / 2);
        return new Quat(0, sy, 0, cy) * new Quat(sx, 0, 0, cx) * new Quat(0, 0, sz, cz);
    }

    /// <summary>The rotation as Euler angles, each from 0 (inclusive) to 360 (exclusive). This is the inverse of <see cref="FromEuler"/>.</summary>
    public Vec3 EulerAngles
    {
        get
        {
            double x = X, y = Y, z = Z, w = W;
            double square = x * x + y * y + z * z + w * w;
            if (square == 0)
                return Vec3.Zero;

            // Calculate pitch and yaw from the rotated z axis, and roll from the rotated x and y axes.
            double aheadX = 2 * (x * z + w * y) / square;
            double aheadY = 2 * (y * z - w * x) / square;
            double aheadZ = (w * w + z * z - x * x - y * y) / square;
            double level = Math.Sqrt(aheadX * aheadX + aheadZ * aheadZ);
            double rightX = (w * w + x * x - y * y - z * z) / square;
            if (level < 1e-6)
            {
                // Gimbal lock: yaw and roll rotate about the same axis. Return their combined angle as yaw, and a roll of 0.
                double rightZ = 2 * (x * z - w * y) / square;
                return new Vec3(aheadY > 0 ? 270 : 90, Angles.Atan2Degrees((float)-rightZ, (float)rightX), 0);
            }
            double rightY = 2 * (x * y + w * z) / square;
            double upY = (w * w + y * y - x * x - z * z) / square;
            return new Vec3(
                Angles.Atan2Degrees((float)-aheadY, (float)level),
                Angles.Atan2Degrees((float)aheadX, (float)aheadZ),
                Angles.Atan2Degrees((float)rightY, (float)upY));
        }
    }

    /// <summary>Returns the rotation that points the z axis in the given direction, without roll. Returns the identity for a zero vector.</summary>
    public static Quat LookRotation(Vec3 direction)
    {
        float level = new Vec2(direction.X, direction.Z).Length;
        return FromEuler(new Vec3(Angles.Atan2Degrees(-direction.Y, level), Angles.Yaw(direction), 0));
    }

    /// <summary>Interpolates between two rotations along the shorter path. The result is normalized.</summary>
    public static Quat Lerp(Quat a, Quat b, float t)
    {
        float near = a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W;
        float s = 1 - t, u = near < 0 ? -t : t;
        var q = new Quat(a.X * s + b.X * u, a.Y * s + b.Y * u, a.Z * s + b.Z * u, a.W * s + b.W * u);
        float length = MathF.Sqrt(q.X * q.X + q.Y * q.Y + q.Z * q.Z + q.W * q.W);
        return length < 1e-5f ? a : new Quat(q.X / length, q.Y / length, q.Z / length, q.W / length);
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({X}, {Y}, {Z}, {W})");
}
