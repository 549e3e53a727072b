namespace Frameward.Numbers;

/// <summary>Integer constants that the fixed-point types share.</summary>
public static class GlobalConst
{
    public const int VALUE_1000 = 1000;
    public const int VALUE_10000 = 10000;
    public const int VALUE_100000 = 100000;

    /// <summary>
    /// The scale that <see cref="FMath.Float2Long(float, int)"/> and similar methods apply to a value before they round it. 1 leaves the value unscaled.
    /// </summary>
    public const int FLOAT_CONVERSION_SCALE = 1;
}
