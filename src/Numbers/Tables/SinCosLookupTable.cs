namespace Frameward.Numbers;

/// <summary>The sines and cosines of 4096 evenly spaced angles in a full circle, multiplied by 10000.</summary>
public static class SinCosLookupTable
{
    public const int BITS = 12;
    public const int MASK = (1 << BITS) - 1;
    public const int COUNT = MASK + 1;
    public const int FACTOR = 10000;
    public const int NOM_MUL = COUNT * FACTOR;

    // The tables are the same on all machines, because rounding removes the small differences in Math.Sin.
    public static readonly int[] sin_table = BuildTable(Math.Sin);
    public static readonly int[] cos_table = BuildTable(Math.Cos);

    private const int ScaledTwoPi = 62832;

    /// <summary>Returns the table index for an angle of nom / den radians. Angles outside the range from 0 to 2π wrap around.</summary>
    public static int getIndex(long nom, long den)
    {
        // Fast path for the most common denominator, because dividing by a constant is several times faster.
        long steps = den == FACTOR
            ? nom * NOM_MUL / (FACTOR * (long)ScaledTwoPi)
            : FMath.DivideOrZero(nom * NOM_MUL, den * ScaledTwoPi);
        return (int)steps & MASK;
    }

    private static int[] BuildTable(Func<double, double> function)
    {
        var table = new int[COUNT];
        for (int i = 0; i < COUNT; i++)
            table[i] = (int)Math.Round(function(2 * Math.PI * i / COUNT) * FACTOR);
        return table;
    }
}
