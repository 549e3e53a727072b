namespace Frameward.Numbers;

/// <summary>Sine and cosine of 4096 steps round the circle, times 10000.</summary>
public static class SinCosLookupTable
{
    public const int BITS = 12;
    public const int MASK = (1 << BITS) - 1;
    public const int COUNT = MASK + 1;
    public const int FACTOR = 10000;
    public const int NOM_MUL = COUNT * FACTOR;

    // No entry comes near a half, so a last-bit difference between two machines' Math.Sin rounds away.
    public static readonly int[] sin_table = Table(Math.Sin);
    public static readonly int[] cos_table = Table(Math.Cos);

    private const int TwoPi = 62832;

    /// <summary>The step of an angle of nom / den radians, cut off towards zero and wrapped into one turn.</summary>
    public static int getIndex(long nom, long den)
    {
        // Nearly all angles are fractions over 10000, and dividing by a constant is several times faster.
        long steps = den == FACTOR
            ? nom * NOM_MUL / (FACTOR * (long)TwoPi)
            : FMath.Quotient(nom * NOM_MUL, den * TwoPi);
        return (int)steps & MASK;
    }

    private static int[] Table(Func<double, double> function)
    {
        var table = new int[COUNT];
        for (int i = 0; i < COUNT; i++)
            table[i] = (int)Math.Round(function(2 * Math.PI * i / COUNT) * FACTOR);
        return table;
    }
}
