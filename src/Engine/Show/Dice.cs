namespace Frameward.Engine;

/// <summary>Chance for what is only seen or heard. Battles have a random source of their own and never come here.</summary>
[Scripted]
public static class Dice
{
    private static Random random = new();
    private static int seed;

    /// <summary>The same seed gives the same throws.</summary>
    public static int Seed
    {
        get => seed;
        set
        {
            seed = value;
            random = new Random(value);
        }
    }

    /// <summary>From the first number up to, but without, the second.</summary>
    public static int Whole(int from, int below) => below > from ? random.Next(from, below) : from;

    public static float Number(float from, float to) => from + (to - from) * random.NextSingle();

    internal static void Reset() => Seed = Environment.TickCount;
}
