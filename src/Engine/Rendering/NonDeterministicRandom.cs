namespace Frameward.Engine;

/// <summary>Provides random numbers for visuals and audio. Battle logic must not use them, because they differ between machines.</summary>
[ScriptAccessible]
public static class NonDeterministicRandom
{
    private static Random _random = new();
    private static int _seed;

    /// <summary>The seed of the random sequence. Setting it restarts the sequence.</summary>
    public static int Seed
    {
        get => _seed;
        set
        {
            _seed = value;
            _random = new Random(value);
        }
    }

    /// <summary>Returns a random integer in the range [from, exclusiveMax), or <paramref name="from"/> if the range is empty.</summary>
    public static int Int(int from, int exclusiveMax) => exclusiveMax > from ? _random.Next(from, exclusiveMax) : from;

    public static float Float(float from, float to) => from + (to - from) * _random.NextSingle();

    internal static void Reset() => Seed = Environment.TickCount;
}
