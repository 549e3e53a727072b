namespace Frameward.Numbers;

/// <summary>A lookup table for the arccosine, from -1 to 1 in steps of 1/512. Angles are in units of 1/10000 radian.</summary>
public static class AcosLookupTable
{
    public const int COUNT = 1024;
    public const int HALF_COUNT = COUNT >> 1;

    public static readonly int[] table = BuildTable();

    private static int[] BuildTable()
    {
        var table = new int[COUNT + 1];
        for (int i = 0; i <= COUNT; i++)
            table[i] = (int)Math.Round(Math.Acos((i - HALF_COUNT) / (double)HALF_COUNT) * 10000);
        return table;
    }
}
