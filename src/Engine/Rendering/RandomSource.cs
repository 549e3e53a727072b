namespace Frameward.Engine;

/// <summary>Chance for what is only seen or heard. Battles have a random source of their own and never come here.</summary>
[Scripted]
public static class RandomSource
{
    private static Random _random = new();
    private static int _seed;

    /// <summary>The same seed gives the same throws.</summary>
    public static int Seed
    {
        get => _seed;
        set
        {
            _seed = value;
            _random = new Random(value);
        }
    }

    /// <summary>From the first number up to, but without, the second.</summary>
    public static int Int(int from, int below) => below > from ? _random.Next(from, below) : from;

    public static float Float(float from, float to) => from + (to - from) * _random.NextSingle();

    internal static void Reset() => Seed = Environment.TickCount;
}
