namespace Frameward.Numbers;

/// <summary>
/// The one random source of the battle. Everything that reaches battle state draws from it, in the order in which the
/// simulation visits things, so every machine draws the same numbers. It is shared by the process: one battle at a time.
/// </summary>
public static class BattleRandom
{
    /// <summary>Lines about the current frame's draws, which the checksum details take over.</summary>
    public static List<string> m_FrameRandomInfo = [];

    /// <summary>A random whole number from the first argument to below the second, for what only the player sees.</summary>
    public static Func<int, int, int> FreeRange = System.Random.Shared.Next;

    private static uint m_Seed = 1;
    private static long m_HoldSeed = 1;
    private static int m_RandomNum;

    public static void SetSeed(uint seed)
    {
        m_Seed = seed;
        m_HoldSeed = seed;
        m_RandomNum = 0;
        m_FrameRandomInfo = [];
    }

    public static uint GetSeed() => m_Seed;

    /// <summary>The number of draws since the last seeding.</summary>
    public static int GetRandomNum() => m_RandomNum;

    /// <summary>One draw from 0 to below max, or from above a negative max to 0; 0 without a draw when max is 0.</summary>
    public static int Random(int max)
    {
        if (max == 0)
            return 0;
        m_RandomNum++;
        m_HoldSeed = (m_HoldSeed * 1103515245 + 12345) % 2147483647;
        if (m_HoldSeed < 1)
            NumbersLog.Error?.Invoke("BattleRandom error. holdseed is equal 0");

        // The state fits 31 bits, where dividing is cheaper.
        uint state = (uint)m_HoldSeed;
        return max > 0 ? (int)(state % (uint)max) : -(int)(state % (uint)-max);
    }

    /// <summary>A number from min to below max, without a draw when they are equal.</summary>
    public static int RandomRange(int min, int max) => min + Random(max - min);

    /// <summary>True with the given probability, in steps of 1/1000. Always draws once.</summary>
    public static bool RandomRate(FFactor value) => new FFactor(RandomRange(0, 1000), 1000) < value;

    /// <summary>An index chosen by weight, or -1 when none is. The first index also gets the lowest ticket of all, and the last is one short.</summary>
    public static int RandomWeight(List<int>? weights)
    {
        if (weights == null || weights.Count == 0)
            return -1;
        if (weights.Count == 1)
            return weights[0] == 0 ? -1 : 0;

        int sum = 0;
        foreach (int weight in weights)
            sum += weight;
        int ticket = RandomRange(1, sum);
        if (ticket == 1)
            return 0;

        int upTo = 0;
        for (int i = 0; i < weights.Count; i++)
        {
            upTo += weights[i];
            if (weights[i] != 0 && upTo >= ticket)
                return i;
        }
        return -1;
    }

    /// <summary>
    /// A point at a random whole-degree angle, as far from the centre as a thousandth of a random number from minR to
    /// below maxR. Without isBattleRandom the battle's sequence stays untouched.
    /// </summary>
    public static FVector2 InsideUnitCircle(int minR, int maxR, bool isBattleRandom)
    {
        int distance = isBattleRandom ? RandomRange(minR, maxR) : FreeRange(minR, maxR);
        int degrees = isBattleRandom ? Random(360) : FreeRange(0, 360);
        FMath.sincos(out FFactor sin, out FFactor cos, FFactor.pi * degrees / 180);
        var radius = new FFactor(distance);
        return new FVector2((radius * sin).integer, (radius * cos).integer);
    }
}
