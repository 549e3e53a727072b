namespace Frameward.Numbers;

/// <summary>Integer constants shared by the fixed-point types.</summary>
public static class GlobalConst
{
    public const int VALUE_1000 = 1000;
    public const int VALUE_10000 = 10000;
    public const int VALUE_100000 = 100000;

    /// <summary>
    /// The factor by which <see cref="FMath.Float2Long(float, int)"/> and similar methods multiply a value before rounding it to an integer.
    /// </summary>
    public const int FLOAT_CONVERSION_SCALE = 1;
}
