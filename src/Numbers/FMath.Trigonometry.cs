namespace Frameward.Numbers;

// Trigonometric functions based on lookup tables. Angles are in radians. Results are fractions with a denominator of 10000.
public static partial class FMath
{
    public static FFactor sin(FFactor angle) => sin(angle.nom, angle.den);
    public static FFactor cos(FFactor angle) => cos(angle.nom, angle.den);

    public static FFactor sin(long nom, long den) =>
        new(SinCosLookupTable.sin_table[SinCosLookupTable.getIndex(nom, den)], SinCosLookupTable.FACTOR);

    public static FFactor cos(long nom, long den) =>
        new(SinCosLookupTable.cos_table[SinCosLookupTable.getIndex(nom, den)], SinCosLookupTable.FACTOR);

    public static void sincos(out FFactor s, out FFactor c, FFactor angle) => sincos(out s, out c, angle.nom, angle.den);

    public static void sincos(out FFactor s, out FFactor c, long nom, long den)
    {
        int index = SinCosLookupTable.getIndex(nom, den);
        s = new FFactor(SinCosLookupTable.sin_table[index], SinCosLookupTable.FACTOR);
        c = new FFactor(SinCosLookupTable.cos_table[index], SinCosLookupTable.FACTOR);
    }

    /// <summary>Returns the angle from 0 to π whose cosine is nom / den.</summary>
    public static FFactor acos(long nom, long den)
    {
        int index = AcosLookupTable.HALF_COUNT + (int)Divide(nom * AcosLookupTable.HALF_COUNT, den);
        return new FFactor(AcosLookupTable.table[Math.Clamp(index, 0, AcosLookupTable.COUNT)], 10000);
    }

    /// <summary>Returns the angle of the point (x, y) in the range (-π, π].</summary>
    public static FFactor atan2(int y, int x)
    {
        // Convert to 64 bits, because Math.Abs throws an exception for int.MinValue.
        long ay = Math.Abs((long)y), ax = Math.Abs((long)x), larger = Math.Max(ay, ax);
        const int last = Atan2LookupTable.DIM - 1;
        int angle = Atan2LookupTable.table[Divide(last * ay, larger) * Atan2LookupTable.DIM + Divide(last * ax, larger)];
        if (x < 0)
            angle = 31416 - angle;
        return new FFactor(y < 0 ? -angle : angle, 10000);
    }
}
