namespace Frameward.Numbers;

/// <summary>Deterministic trigonometric functions for floats, in degrees. The results of the standard library can differ between machines.</summary>
public static class Angles
{
    private const double RadiansPerDegree = 0.017453292519943295;
    private const double DegreesPerRadian = 57.29577951308232;
    private const double Tan22Point5Degrees = 0.41421356237309503;

    /// <summary>Returns the sine and cosine of an angle. They are exact at multiples of 90 degrees.</summary>
    public static (float Sin, float Cos) SinCos(float degrees)
    {
        // Reduce the angle to the range from -45 to 45 degrees, where a short Taylor series is accurate enough.
        double turn = degrees % 360.0;
        double quarter = Math.Floor(turn / 90 + 0.5);
        double x = (turn - 90 * quarter) * RadiansPerDegree, y = x * x;
        double sin = x * (1 - y / 6 * (1 - y / 20 * (1 - y / 42 * (1 - y / 72 * (1 - y / 110 * (1 - y / 156))))));
        double cos = 1 - y / 2 * (1 - y / 12 * (1 - y / 30 * (1 - y / 56 * (1 - y / 90 * (1 - y / 132 * (1 - y / 182))))));
        (sin, cos) = ((int)quarter & 3) switch
        {
            0 => (sin, cos),
            1 => (cos, -sin),
            2 => (-sin, -cos),
            _ => (-cos, sin),
        };
        // Add 0, because this converts -0 to +0.
        return ((float)sin + 0f, (float)cos + 0f);
    }

    /// <summary>Returns atan2(across, along) in degrees, in the range [0, 360). Returns 0 for (0, 0).</summary>
    public static float Atan2Degrees(float across, float along)
    {
        float degrees = (float)ComputeAtan2Degrees(across, along);
        return degrees >= 360 ? 0 : degrees;
    }

    /// <summary>Returns the arccosine of the given value in radians, from 0 to π.</summary>
    internal static double AcosRadians(double cosine) =>
        ComputeAtan2Degrees(Math.Sqrt(1 - cosine * cosine), cosine) * RadiansPerDegree;

    private static double ComputeAtan2Degrees(double across, double along)
    {
        double a = Math.Abs(across), b = Math.Abs(along);
        if (a == 0 && b == 0)
            return 0;
        double ratio = a <= b ? a / b : b / a, turn = 0;
        if (ratio > Tan22Point5Degrees)
        {
            ratio = (ratio - 1) / (ratio + 1);
            turn = 45;
        }
        double square = ratio * ratio, sum = 0;
        for (int n = 31; n >= 1; n -= 2)
            sum = 1.0 / n - square * sum;
        double degrees = turn + ratio * sum * DegreesPerRadian;
        if (a > b)
            degrees = 90 - degrees;
        if (along < 0)
            degrees = 180 - degrees;
        if (across < 0)
            degrees = 360 - degrees;
        return degrees;
    }

    /// <summary>Returns the unsigned angle between two directions in degrees, from 0 to 180.</summary>
    public static float GetAngleBetween(Vec2 a, Vec2 b) => Atan2Degrees(MathF.Abs(a.X * b.Y - a.Y * b.X), Vec2.Dot(a, b));

    /// <summary>Returns the yaw of a direction in degrees: 0 is +z, 90 is +x, and 270 is -x.</summary>
    public static float Yaw(Vec3 direction) => Atan2Degrees(direction.X, direction.Z);
}
