namespace Frameward.Numbers;

/// <summary>The angles in 1/10000 radians for cosines from -1 to 1, in steps of 1/512.</summary>
public static class AcosLookupTable
{
    public const int COUNT = 1024;
    public const int HALF_COUNT = COUNT >> 1;

    public static readonly int[] table = Table();

    private static int[] Table()
    {
        var table = new int[COUNT + 1];
        for (int i = 0; i <= COUNT; i++)
            table[i] = (int)Math.Round(Math.Acos((i - HALF_COUNT) / (double)HALF_COUNT) * 10000);
        return table;
    }
}
