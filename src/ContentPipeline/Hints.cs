using System.Numerics;

namespace Frameward.ContentPipeline;

/// <summary>Ends of sentences that tell what may be meant instead of what is wrong.</summary>
internal static class Hints
{
    /// <summary>An enumeration with more is not told in a sentence.</summary>
    private const int MostValues = 12;

    /// <summary>What is longer is no name, and would take long to compare.</summary>
    private const int MostLetters = 200;

    public static string ValuesOf(Type enumeration) => Enum.GetValues(enumeration) is { Length: <= MostValues } values
        ? $": there are {string.Join(", ", values.Cast<Enum>().Select(value => $"{value:D} {value}"))}" : "";

    /// <summary>The name that is the fewest changed letters away, if one is near. Of numbers it can be two.</summary>
    public static string Nearest(string name, IEnumerable<string> names, int most = int.MaxValue) =>
        name.Length > 0 && name.All(char.IsAsciiDigit) ? NearestNumbers(name, names)
            : NearestName(name, names, most) is { } nearest ? $"; perhaps {nearest}" : "";

    private static string? NearestName(string name, IEnumerable<string> names, int most)
    {
        if (name.Length > MostLetters)
            return null;
        string? nearest = null;
        int least = Math.Min(most, Math.Max(1, name.Length / 4)) + 1;
        uint letters = LettersOf(name);
        foreach (string other in names)
        {
            // Most differ in far more letters than those changes could explain, and to count is quick.
            if (Math.Abs(other.Length - name.Length) >= least || BitOperations.PopCount(letters ^ LettersOf(other)) > 2 * (least - 1)
                || Distance(name, other) is var distance && distance >= least)
                continue;
            (nearest, least) = (other, distance);
        }
        return nearest;
    }

    /// <summary>The numbers that differ in one digit, else those with one more or less. Nobody can tell which of many was meant.</summary>
    private static string NearestNumbers(string number, IEnumerable<string> numbers)
    {
        var near = numbers.Where(other => Math.Abs(other.Length - number.Length) <= 1 && other.All(char.IsAsciiDigit) && Distance(number, other) == 1).Distinct().ToLookup(other => other.Length == number.Length);
        string[] nearest = [.. near[near.Contains(true)]];
        return nearest.Length is 1 or 2 ? $"; perhaps {string.Join(" or ", nearest)}" : "";
    }

    private static uint LettersOf(string name)
    {
        uint letters = 0;
        foreach (char letter in name)
            letters |= 1u << letter;
        return letters;
    }

    /// <summary>How many letters are to be changed, added, left out or exchanged with their neighbour.</summary>
    private static int Distance(string a, string b)
    {
        var steps = new int[a.Length + 1, b.Length + 1];
        for (int i = 0; i <= a.Length; i++)
        {
            for (int j = 0; j <= b.Length; j++)
            {
                if (i == 0 || j == 0)
                {
                    steps[i, j] = i + j;
                    continue;
                }
                int change = a[i - 1] == b[j - 1] ? 0 : 1;
                steps[i, j] = Math.Min(steps[i - 1, j - 1] + change, Math.Min(steps[i - 1, j], steps[i, j - 1]) + 1);
                if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1])
                    steps[i, j] = Math.Min(steps[i, j], steps[i - 2, j - 2] + 1);
            }
        }
        return steps[a.Length, b.Length];
    }
}
