/*
 * Plays a fixed set of numbered random battles and compares the digest of each with its line in a
 * saved file. The environment variable DIGEST chooses the mode: unset compares, "write" saves the
 * digests first, and a number runs only the determinism check for that battle. PlayBattle turns
 * each battle into one line, either a digest or a failure message, and FindFirstDifference turns
 * two unequal digests into a range of steps.
 */
using Frameward.Presentation.Tests.Battle;

namespace Frameward.RandomBattles.Tests;

/// <summary>Plays random battles and compares their digests with the saved ones. This detects most changes to the battle rules.</summary>
public sealed class DigestTests
{
    private const int BattleCount = 600, MaxReportedBattles = 10;

    private const string FailureInstructions = """
        Either a rule has changed, or there is a new type of buff or phase condition, which the random content also uses in some battles.
        To find the first unit and field that differ, play one of these battles before and after the change:
          DIGEST=<number> TRACES_TO=<folder>   dotnet test --project tests/RandomBattles.Tests --filter-class '*DigestTests'
          DIGEST=<number> TRACES_FROM=<folder> dotnet test --project tests/RandomBattles.Tests --filter-class '*DigestTests'
        If there is no difference, the result of a query method has changed. The digests of battles 500 to 599 include these results.
        If the change is intended, write the file again, and explain the changed rule or the new type in the commit message:
          DIGEST=write dotnet test --project tests/RandomBattles.Tests --filter-class '*DigestTests'
        """;

    /// <summary>
    /// Marks a line as a failure. A digest cannot start like this, because it consists of
    /// hexadecimal digits and spaces, and "t" is not one of them.
    /// </summary>
    private const string FailurePrefix = "battle ";

    /// <summary>
    /// The path starts at the content source folder, so that "write" changes the file in the source
    /// tree.
    /// </summary>
    private static readonly string DigestFile = Path.Combine(ContentPackage.FindContentSourceFolder()!, "../tests/RandomBattles.Tests/digests.txt");
    private static readonly string? DigestSetting = Environment.GetEnvironmentVariable("DIGEST");

    [Fact]
    public void BattlesMatchSavedDigests()
    {
        Assert.SkipUnless(DigestSetting is null or "write", "Skipped, because DIGEST selects a single battle");
        string[] currentDigests = [.. Enumerable.Range(0, BattleCount).Select(PlayBattle)];
        // Failures are checked before anything is written, so that an error message cannot end up
        // in the file as a digest.
        string[] failures = [.. currentDigests.Where(line => line.StartsWith(FailurePrefix, StringComparison.Ordinal))];
        Assert.True(failures.Length == 0, string.Join('\n', failures.Take(MaxReportedBattles)));
        if (DigestSetting == "write")
            File.WriteAllLines(DigestFile, currentDigests);

        string[] savedDigests = File.ReadAllLines(DigestFile);
        // The line number in the file is the number of the battle. Equal lines give null, which
        // OfType removes.
        string[] changes = [.. currentDigests.Zip(savedDigests).Select((lines, number) => FindFirstDifference(number, lines.Second, lines.First))
            .OfType<string>()];
        Assert.True(changes.Length == 0,
            $"{changes.Length} of {BattleCount} battles differ:\n{string.Join('\n', changes.Take(MaxReportedBattles))}\n{FailureInstructions}");
        // Zip stops at the end of the shorter list, so a file with missing or surplus lines is
        // noticed only here.
        Assert.Equal(savedDigests.Length, currentDigests.Length);
    }

    [Fact]
    public void SelectedBattleIsDeterministic()
    {
        // Parsing fails for "write" and for an unset variable, so this test and the one above do
        // not run together.
        Assert.SkipUnless(int.TryParse(DigestSetting, out int number), "Set DIGEST to the number of a battle");
        var battle = new RandomBattle(number);
        BattleDeterminismAssert.AssertSameResults(battle.Setup, arena => battle.Play(arena), $"RandomBattle{number}");
    }

    /// <summary>
    /// Exceptions and logged errors become the returned line, so one broken battle does not keep
    /// the others from being played.
    /// </summary>
    private static string PlayBattle(int number)
    {
        var digest = new BattleDigest();
        var battle = new RandomBattle(number);
        try
        {
            var arena = new Arena(battle.Setup);
            battle.Play(arena, digest);
            return arena.Errors.Count == 0 ? digest.Finish() : $"{FailurePrefix}{number} logs {arena.Errors[0]}";
        }
        catch (Exception e)
        {
            return $"{FailurePrefix}{number}: {e}";
        }
        finally
        {
            // Battles share global state. It is reset even after an exception, so that a failed
            // battle does not influence the next one.
            GlobalStateResetter.Reset();
        }
    }

    /// <summary>Returns a message that describes the first range of steps whose digests differ, or null if all digests are equal.</summary>
    private static string? FindFirstDifference(int number, string savedDigests, string currentDigests)
    {
        if (savedDigests == currentDigests)
            return null;
        // Counts the equal hashes at the start. If "a1b2c3 d4e5f6" becomes "a1b2c3 000fff", the
        // count is 1 and the message names steps 101 to 200. If one digest is only longer than the
        // other, the range follows the last shared hash.
        int part = savedDigests.Split(' ').Zip(currentDigests.Split(' ')).TakeWhile(parts => parts.First == parts.Second).Count();
        return $"battle {number} differs, first between steps {part * BattleDigest.StepsPerHash + 1} and {(part + 1) * BattleDigest.StepsPerHash}";
    }
}
