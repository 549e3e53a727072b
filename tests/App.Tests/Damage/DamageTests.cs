using System.Diagnostics;

namespace Frameward.App.Tests.Damage;

/// <summary>The game on content that is damaged at random. A number is a case: it chooses the set-up, the hero, the files and what is done to them.</summary>
public sealed class DamageTests
{
    private const int Frames = 900;

    /// <summary>One case in so many goes through the packer. The others come in unchecked, as a bundle can.</summary>
    private const int PackedShare = 8;

    private static readonly string Sources = ContentPackage.FindSources()!;
    private static readonly string[] Heroes = ["Blade", "Lamplighter", "Veteran"];

    private static readonly string[] SetUps = [.. Directory.GetFiles($"{Sources}/{BattleSetup.Folder}")
        .Select(Path.GetFileNameWithoutExtension).OfType<string>().Where(name => !name.EndsWith("Duo")).Order()];

    /// <summary>The cases that bench/damage asks for, in their order. The first failure ends the run: it may have left the process unfit.</summary>
    [Fact(Explicit = true)]
    public void TheGameStaysOnItsFeet()
    {
        foreach (int number in Enumerable.Range(Number("DAMAGE_FIRST") ?? 0, Number("DAMAGE_COUNT") ?? 1))
            Play(number, Frames);
    }

    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(3)]
    public void TheGameStaysOnItsFeetInAShortRun(int number) => Play(number, 200);

    private static int? Number(string variable) => int.TryParse(Environment.GetEnvironmentVariable(variable), out int number) ? number : null;

    private static void Play(int number, int frames)
    {
        string token = $"{SetUps[number % SetUps.Length]}:{Heroes[number / SetUps.Length % Heroes.Length]}";
        var time = Stopwatch.StartNew();
        Tell($"begins {token}");
        var vandal = new Vandal(number) { Tell = Tell };
        using var ordeal = new Ordeal();
        string? package = number % PackedShare == 0 ? $"{ordeal.Home}/content.zip" : null;
        if (package != null && ContentPacker.Pack(Copy(vandal, $"{ordeal.Home}/content"), package).Where(mistake => !mistake.IsWarning).ToList() is [var mistake, ..])
        {
            Tell($"ends at the packer: {mistake}");
            return;
        }
        ordeal.Play(token, package == null ? vandal : new MemorySource(), frames, package);
        foreach (var line in ordeal.Errors.DistinctBy(line => line.Text).Take(3))
            Tell($"logs {line.Text.Split('\n')[0]} {(line.Kind == LogKind.Exception ? line.StackTrace.Split('\n')[0].Trim() : "")}");
        Assert.True(ordeal.HasBegun || ordeal is { HasQuit: true, Errors.Count: > 0 } || vandal.MisleadsTheGame,
            "The battle neither begins nor is refused with a reason");
        Tell($"ends after {ordeal.Steps} steps, {ordeal.Errors.Count} errors and {time.ElapsedMilliseconds} ms");

        // At once and into a file: the process may not live to tell it later.
        void Tell(string text)
        {
            TestContext.Current.TestOutputHelper?.WriteLine(text);
            if (Environment.GetEnvironmentVariable("DAMAGE_TALLY") is { } tally)
                File.AppendAllText(tally, $"{number} {text.ReplaceLineEndings(" ")}\n");
        }
    }

    private static string Copy(Vandal vandal, string folder)
    {
        foreach (string file in Directory.EnumerateFiles(Sources, "*", SearchOption.AllDirectories))
        {
            string name = Path.GetRelativePath(Sources, file).Replace('\\', '/');
            Directory.CreateDirectory(Path.GetDirectoryName($"{folder}/{name}")!);
            File.WriteAllBytes($"{folder}/{name}", vandal.Read(name) ?? File.ReadAllBytes(file));
        }
        return folder;
    }
}
