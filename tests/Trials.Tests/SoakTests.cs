using Frameward.Presentation.Tests.Battle;

namespace Frameward.Trials.Tests;

/// <summary>Random battles in all pairings of the comparer, as bench/soak asks for them.</summary>
public sealed class SoakTests
{
    public static TheoryData<int> Numbers => [.. Enumerable.Range(Number("SOAK_FIRST") ?? 0, Number("SOAK_COUNT") ?? 20)];

    [Theory(Explicit = true), MemberData(nameof(Numbers))]
    public void NothingBreaks(int number)
    {
        Assert.SkipWhen(KnownFaults.Battles.TryGetValue(number, out string? reason), reason ?? "");
        var trial = new Trial(number);
        BattleComparer.AssertAgrees(trial.Setup, arena => trial.Play(arena), $"Trial{number}");
        Note("SOAK_TALLY", $"{number} trial {trial.Steps}");
        foreach (int step in trial.SlowSteps!)
            Note("SOAK_SLOW", $"{number} {step}");
    }

    private static int? Number(string variable) => int.TryParse(Environment.GetEnvironmentVariable(variable), out int number) ? number : null;

    private static void Note(string variable, string line)
    {
        if (Environment.GetEnvironmentVariable(variable) is { } file)
            File.AppendAllText(file, line + "\n");
    }
}
