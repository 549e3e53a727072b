namespace Frameward.Numbers;

/// <summary>
/// The deterministic random number generator for everything that affects the battle state. It is static, so a process can only run one battle at a time.
/// </summary>
public static class BattleRandom
{
    /// <summary>Unused. <see cref="SetSeed"/> clears the list, but nothing adds to it.</summary>
    public static List<string> m_FrameRandomInfo = [];

    /// <summary>Returns a random integer from the first argument (inclusive) to the second (exclusive). Only for visuals.</summary>
    public static Func<int, int, int> NonDeterministicRandomRange = System.Random.Shared.Next;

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

    /// <summary>Returns how many random numbers have been generated since the seed was set.</summary>
    public static int GetRandomNum() => m_RandomNum;

    /// <summary>
    /// Returns a random integer from 0 (inclusive) to max (exclusive). If max is negative, the result is 0 or negative. If max is 0, returns 0 without
    /// advancing the random sequence.
    /// </summary>
    public static int Random(int max)
    {
        if (max == 0)
            return 0;
        m_RandomNum++;
        m_HoldSeed = (m_HoldSeed * 1103515245 + 12345) % 2147483647;
        if (m_HoldSeed < 1)
            NumbersLog.Error?.Invoke("BattleRandom error. holdseed is equal 0");

        // Use 32-bit division, which is faster than 64-bit division. The conversion is safe, because the state always fits into 32 bits.
        uint state = (uint)m_HoldSeed;
        return max > 0 ? (int)(state % (uint)max) : -(int)(state % (uint)-max);
    }

    /// <summary>
    /// Returns a random integer from min (inclusive) to max (exclusive). If they are equal, returns min and does not advance the random sequence.
    /// </summary>
    public static int RandomRange(int min, int max) => min + Random(max - min);

    /// <summary>Returns true with the given probability, with a precision of 1/1000. Always consumes exactly one random number.</summary>
    public static bool RandomRate(FFactor value) => new FFactor(RandomRange(0, 1000), 1000) < value;

    /// <summary>
    /// Returns a random index into the list, weighted by the list's values. The first index is 0, so add 1 for a Lua table. Returns -1 if the list is empty, or
    /// if all values are 0.
    /// </summary>
    public static int RandomWeight(List<int>? weights)
    {
        if (weights == null || weights.Count == 0)
            return -1;
        if (weights.Count == 1)
            return weights[0] == 0 ? -1 : 0; // a single element is never selected if its weight is 0

        int sum = 0;
        foreach (int weight in weights)
            sum += weight;
        int roll = RandomRange(1, sum + 1);
        int cumulativeWeight = 0;
        for (int i = 0; i < weights.Count; i++)
        {
            cumulativeWeight += weights[i];
            if (cumulativeWeight >= roll)
                return i;
        }
        return -1;
    }

    /// <summary>
    /// Returns a random point in a ring around the origin, truncated to whole units. The radii are in thousandths of a unit. If isBattleRandom is false, the
    /// point is not deterministic, so use it only for visuals.
    /// </summary>
    public static FVector2 InsideUnitCircle(int minR, int maxR, bool isBattleRandom)
    {
        int distance = isBattleRandom ? RandomRange(minR, maxR) : NonDeterministicRandomRange(minR, maxR);
        int degrees = isBattleRandom ? Random(360) : NonDeterministicRandomRange(0, 360);
        FMath.sincos(out FFactor sin, out FFactor cos, FFactor.pi * degrees / 180);
        var radius = new FFactor(distance);
        return new FVector2((radius * sin).integer, (radius * cos).integer);
    }
}
