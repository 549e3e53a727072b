/*
 * Turns a case number into a battle setup, a hero and a ContentCorrupter seed, then plays the
 * battle in a CorruptedContentRun. The corrupted files reach the game either directly, with the
 * corrupter as asset source, or through a package built from a corrupted copy of the content
 * folder. A case passes if the packer rejects the content, if the battle starts, or if the game
 * quits with a logged error. Only corrupted startup scripts excuse a battle that does neither.
 */
using System.Diagnostics;

namespace Frameward.App.Tests.CorruptedContent;

/// <summary>Plays battles with randomly corrupted content. The case number determines the battle and the corruption.</summary>
public sealed class CorruptedContentTests
{
    private const int FrameCount = 900;

    /// <summary>In every eighth case, the packer checks the corrupted files. In all other cases, the game loads them unchecked.</summary>
    private const int PackerCheckInterval = 8;

    private static readonly string ContentFolder = ContentPackage.FindContentSourceFolder()!;
    private static readonly string[] HeroNames = ["Blade", "Lamplighter", "Veteran"];

    /// <summary>
    /// Sorting is needed because GetFiles guarantees no order, and the case number is an index into
    /// this list. A new setup therefore changes which battle a number stands for.
    /// </summary>
    private static readonly string[] SetupNames = [.. Directory.GetFiles($"{ContentFolder}/{BattleSetup.Folder}")
        .Select(Path.GetFileNameWithoutExtension).OfType<string>().Where(name => !name.EndsWith("Duo")).Order()];

    /// <summary>
    /// Runs the test cases that the bench/damage script selects through environment variables. Stops at the first failure, because the failure may leave the
    /// process in an invalid state.
    /// </summary>
    [Fact(Explicit = true)]
    public void GameSurvivesCorruptedContent()
    {
        // Without the variables, only case 0 runs.
        foreach (int number in Enumerable.Range(ReadIntEnvironmentVariable("DAMAGE_FIRST") ?? 0, ReadIntEnvironmentVariable("DAMAGE_COUNT") ?? 1))
            RunTestCase(number, FrameCount);
    }

    /// <summary>
    /// Case 0 is divisible by PackerCheckInterval, so the short run also covers the packer.
    /// </summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(3)]
    public void GameSurvivesCorruptedContentInShortRun(int number) => RunTestCase(number, 200);

    private static int? ReadIntEnvironmentVariable(string variable) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), out int number) ? number : null;

    private static void RunTestCase(int number, int frames)
    {
        // The setup changes with each number and the hero after each full round of setups. With
        // five setups, case 7 takes setup 7 % 5 = 2 and hero 7 / 5 % 3 = 1, which is Lamplighter.
        string token = $"{SetupNames[number % SetupNames.Length]}:{HeroNames[number / SetupNames.Length % HeroNames.Length]}";
        var time = Stopwatch.StartNew();
        Report($"begins {token}");
        var corrupter = new ContentCorrupter(number) { ReportChange = Report };
        using var run = new CorruptedContentRun();
        // The package lies in the user data folder, so disposing the run deletes it too.
        string? package = number % PackerCheckInterval == 0 ? $"{run.UserDataFolder}/content.zip" : null;
        if (package != null && ContentPacker.Pack(WriteCorruptedContent(corrupter, $"{run.UserDataFolder}/content"), package)
            .Where(contentError => !contentError.IsWarning)
            .ToList() is [var contentError, ..])
        {
            Report($"rejected by the packer: {contentError}");
            return;
        }
        // A package already contains the corrupted files, so the additional source stays empty.
        run.PlayBattle(token, package == null ? corrupter : new MemorySource(), frames, package);
        foreach (var line in run.Errors.DistinctBy(line => line.Text).Take(3))
            Report($"logs {line.Text.Split('\n')[0]} {(line.Severity == LogSeverity.Exception ? line.StackTrace.Split('\n')[0].Trim() : "")}");
        Assert.True(run.HasBattleStarted || run is { HasQuit: true, Errors.Count: > 0 } || corrupter.AffectsStartup,
            "The battle neither started nor logged an error");
        Report($"ends after {run.StepCount} steps, {run.Errors.Count} errors and {time.ElapsedMilliseconds} ms");

        // Write each line immediately, because the process may crash.
        void Report(string text)
        {
            TestContext.Current.TestOutputHelper?.WriteLine(text);
            if (Environment.GetEnvironmentVariable("DAMAGE_TALLY") is { } tally)
                File.AppendAllText(tally, $"{number} {text.ReplaceLineEndings(" ")}\n");
        }
    }

    private static string WriteCorruptedContent(ContentCorrupter corrupter, string folder)
    {
        foreach (string file in Directory.EnumerateFiles(ContentFolder, "*", SearchOption.AllDirectories))
        {
            // The corrupter's patterns expect names relative to the content folder, with forward
            // slashes on every platform.
            string name = Path.GetRelativePath(ContentFolder, file).Replace('\\', '/');
            Directory.CreateDirectory(Path.GetDirectoryName($"{folder}/{name}")!);
            // A null result means that the file is not a target, so the original bytes are copied.
            File.WriteAllBytes($"{folder}/{name}", corrupter.Read(name) ?? File.ReadAllBytes(file));
        }
        return folder;
    }
}
