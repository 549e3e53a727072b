namespace Frameward.RandomBattles.Tests;

/// <summary>Chance of our own: the same on every machine and in every version of the runtime, since results are kept in a file.</summary>
/// <param name="number">The battle.</param>
/// <param name="purpose">Each purpose has its own throws, so that one more theme leaves the others as they are.</param>
public sealed class RandomSource(int number, string purpose)
{
    private ulong _state = purpose.Aggregate((ulong)number + 1, (state, letter) => (state ^ letter) * 0x100000001B3);

    /// <summary>From 0 to below the end.</summary>
    public int NextBelow(int end)
    {
        _state += 0x9E3779B97F4A7C15;
        ulong mix = (_state ^ _state >> 30) * 0xBF58476D1CE4E5B9;
        mix = (mix ^ mix >> 27) * 0x94D049BB133111EB;
        return (int)((mix ^ mix >> 31) % (ulong)end);
    }

    /// <summary>Both ends can come.</summary>
    public int NextInRange(int min, int max) => min + NextBelow(max - min + 1);

    /// <summary>In steps of a hundredth.</summary>
    public float NextFloat(float min, float max) => NextInRange((int)(min * 100), (int)(max * 100)) / 100f;

    public bool RollChance(int chance) => NextBelow(100) < chance;

    public T Choose<T>(params ReadOnlySpan<T> choices) => choices[NextBelow(choices.Length)];

    public T Choose<T>() where T : struct, Enum => ChooseByName(Enum.GetValues<T>(), value => value.ToString());

    /// <summary>Drawn among whatever the code has, by its name: what is added there later changes nothing where it is not drawn itself.</summary>
    public T ChooseByName<T>(IEnumerable<T> choices, Func<T, string> name)
    {
        int number = NextSeed();
        return choices.MaxBy(choice => new RandomSource(number, name(choice)).NextSeed())!;
    }

    /// <summary>The value of one of an enumeration's members.</summary>
    public int ChooseEnumValue(Type enumeration) => Convert.ToInt32(Enum.Parse(enumeration, ChooseByName(Enum.GetNames(enumeration), name => name)));

    /// <summary>For dice of their own, each with a name.</summary>
    public int NextSeed() => NextBelow(int.MaxValue);

    /// <summary>Between least and most of what is made.</summary>
    public T[] CreateMany<T>(int min, int max, Func<T> create)
    {
        var items = new T[NextInRange(min, max)];
        for (int i = 0; i < items.Length; i++)
            items[i] = create();
        return items;
    }
}
