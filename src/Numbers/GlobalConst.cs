namespace Frameward.Numbers;

/// <summary>Whole numbers that the fixed-point types agree on.</summary>
public static class GlobalConst
{
    public const int VALUE_1000 = 1000;
    public const int VALUE_10000 = 10000;
    public const int VALUE_100000 = 100000;

    /// <summary>Steps per whole of the results of <see cref="FMath.Float2Long(float, int)"/> and its kin.</summary>
    public const int RESULT_SCALE = 1;
}
