namespace Frameward.RandomBattles.Tests;

/// <summary>A random number generator that returns the same numbers on all machines and .NET versions. The saved digests depend on this.</summary>
/// <param name="number">The seed.</param>
/// <param name="purpose">The name of the random number stream. Streams with different names return different numbers.</param>
public sealed class RandomSource(int number, string purpose)
{
    private ulong _state = purpose.Aggregate((ulong)number + 1, (state, letter) => (state ^ letter) * 0x100000001B3);

    /// <summary>Returns a number from 0 to <c>end</c> - 1.</summary>
    public int NextBelow(int end)
    {
        _state += 0x9E3779B97F4A7C15;
        ulong mix = (_state ^ _state >> 30) * 0xBF58476D1CE4E5B9;
        mix = (mix ^ mix >> 27) * 0x94D049BB133111EB;
        return (int)((mix ^ mix >> 31) % (ulong)end);
    }

    /// <summary>Returns a random number between <c>min</c> and <c>max</c> (inclusive).</summary>
    public int NextInRange(int min, int max) => min + NextBelow(max - min + 1);

    /// <summary>Returns a number in the given range, in steps of 0.01.</summary>
    public float NextFloat(float min, float max) => NextInRange((int)(min * 100), (int)(max * 100)) / 100f;

    public bool RollPercentChance(int chance) => NextBelow(100) < chance;

    public T Choose<T>(params ReadOnlySpan<T> choices) => choices[NextBelow(choices.Length)];

    public T Choose<T>() where T : struct, Enum => ChooseByStableHash(Enum.GetValues<T>(), value => value.ToString());

    /// <summary>Returns a random element. For the same seed, adding more choices rarely changes the result.</summary>
    public T ChooseByStableHash<T>(IEnumerable<T> choices, Func<T, string> name)
    {
        int number = NextSeed();
        return choices.MaxBy(choice => new RandomSource(number, name(choice)).NextSeed())!;
    }

    /// <summary>Returns the value of a random enum member.</summary>
    public int ChooseEnumValue(Type enumeration) => Convert.ToInt32(Enum.Parse(enumeration, ChooseByStableHash(Enum.GetNames(enumeration), name => name)));

    /// <summary>Returns a seed for another random number generator.</summary>
    public int NextSeed() => NextBelow(int.MaxValue);

    /// <summary>Creates an array of random length, from <c>min</c> to <c>max</c> elements.</summary>
    public T[] CreateArray<T>(int min, int max, Func<T> create)
    {
        var items = new T[NextInRange(min, max)];
        for (int i = 0; i < items.Length; i++)
            items[i] = create();
        return items;
    }
}
