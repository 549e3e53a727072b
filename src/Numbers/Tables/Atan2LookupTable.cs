namespace Frameward.Numbers;

/// <summary>A lookup table for atan2(y, x) with x and y from 0 to 127. Angles are in units of 1/10000 radian.</summary>
public static class Atan2LookupTable
{
    public const int BITS = 7;
    public const int BITS2 = BITS << 1;
    public const int MASK = (1 << BITS2) - 1;
    public const int COUNT = MASK + 1;
    public const int DIM = 1 << BITS;

    public static readonly int[] table = BuildTable();

    private static int[] BuildTable()
    {
        var table = new int[COUNT];
        for (int y = 0; y < DIM; y++)
            for (int x = 0; x < DIM; x++)
                table[y * DIM + x] = (int)Math.Round(Math.Atan2(y, x) * 10000);
        return table;
    }
}
