using Frameward.Presentation.Tests.Battle;

namespace Frameward.Trials.Tests;

/// <summary>What random battles led to is kept in a file, so that a changed rule shows, also where two rules meet.</summary>
public sealed class DigestTests
{
    private const int Battles = 600, MostTold = 10;

    private const string Advice = """
        A rule has changed, or there is a new type of buff or of phase condition: the random content draws it too, and so goes another way in some battles.
        To see which unit and field differ first, play one of these battles before the change and after it:
          TRIALS=<number> TRACES_TO=<folder>   dotnet test --project tests/Trials.Tests --filter-class '*DigestTests'
          TRIALS=<number> TRACES_FROM=<folder> dotnet test --project tests/Trials.Tests --filter-class '*DigestTests'
        If nothing differs there, scripts get another answer: the last battles also keep what these can ask.
        If the rule was meant to change, or only the content has, write the file anew, and tell in the commit which rule or type it was and why:
          TRIALS=write dotnet test --project tests/Trials.Tests --filter-class '*DigestTests'
        """;

    private const string Broken = "battle ";

    private static readonly string Kept = Path.Combine(ContentPackage.FindSources()!, "../tests/Trials.Tests/digests.txt");
    private static readonly string? Order = Environment.GetEnvironmentVariable("TRIALS");

    [Fact]
    public void EveryBattleGoesAsItDid()
    {
        Assert.SkipUnless(Order is null or "write", "one battle is looked at closely");
        string[] now = [.. Enumerable.Range(0, Battles).Select(Play)];
        string[] broken = [.. now.Where(line => line.StartsWith(Broken, StringComparison.Ordinal))];
        Assert.True(broken.Length == 0, string.Join('\n', broken.Take(MostTold)));
        if (Order == "write")
            File.WriteAllLines(Kept, now);

        string[] kept = File.ReadAllLines(Kept);
        string[] changes = [.. now.Zip(kept).Select((lines, number) => Change(number, lines.Second, lines.First)).OfType<string>()];
        Assert.True(changes.Length == 0, $"{changes.Length} of {Battles} battles differ:\n{string.Join('\n', changes.Take(MostTold))}\n{Advice}");
        Assert.Equal(kept.Length, now.Length);
    }

    [Fact]
    public void ABattleIsHeldAgainstItsTrace()
    {
        Assert.SkipUnless(int.TryParse(Order, out int number), "TRIALS names no battle");
        var trial = new Trial(number);
        BattleComparer.AssertAgrees(trial.Setup, arena => trial.Play(arena), $"Trial{number}");
    }

    private static string Play(int number)
    {
        var digest = new Digest();
        var trial = new Trial(number);
        try
        {
            var arena = new Arena(trial.Setup);
            trial.Play(arena, digest);
            return arena.Errors.Count == 0 ? digest.Finish() : $"{Broken}{number} logs {arena.Errors[0]}";
        }
        catch (Exception e)
        {
            return $"{Broken}{number}: {e}";
        }
        finally
        {
            ProcessState.Reset();
        }
    }

    /// <summary>Where the battle first went another way; null when it did not.</summary>
    private static string? Change(int number, string kept, string now)
    {
        if (kept == now)
            return null;
        int part = kept.Split(' ').Zip(now.Split(' ')).TakeWhile(parts => parts.First == parts.Second).Count();
        return $"battle {number} from steps {part * Digest.StepsOfAPart + 1} to {(part + 1) * Digest.StepsOfAPart} on";
    }
}
