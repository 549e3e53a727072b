using Frameward.Presentation.Tests.Battle;

namespace Frameward.RandomBattles.Tests;

/// <summary>Random battles in all pairings of the comparer, as bench/soak asks for them.</summary>
public sealed class SoakTests
{
    /// <summary>By themselves some of every kind.</summary>
    public static TheoryData<int> Numbers => ReadNumber("SOAK_FIRST") is { } first
        ? [.. Enumerable.Range(first, ReadNumber("SOAK_COUNT") ?? 1)] : [.. Enumerable.Range(0, 24).Select(part => part * 25)];

    [Theory(Explicit = true), MemberData(nameof(Numbers))]
    public void RandomBattleAgreesInAllPairings(int number)
    {
        var trial = new Trial(number);
        BattleComparer.AssertSameResults(trial.Setup, Play, $"Trial{number}");
        ProcessState.Reset();
        trial.PlayWithLocalPlayer();
        AppendLine("SOAK_TALLY", $"{number} trial {trial.Steps}");
        foreach (int step in trial.SlowSteps!)
            AppendLine("SOAK_SLOW", $"{number} {step}");

        void Play(Arena arena)
        {
            (Log.Enabled, Log.ReportsErrorsWhenDisabled) = (false, true); // errors fail the battle, and nobody reads the rest
            trial.Play(arena);
        }
    }

    [Fact]
    public void HeroFollowsStickInRandomBattles()
    {
        for (int number = 0; number < 50; number++)
        {
            new Trial(number).PlayWithLocalPlayer();
            ProcessState.Reset();
        }
    }

    private static int? ReadNumber(string variable) => int.TryParse(Environment.GetEnvironmentVariable(variable), out int number) ? number : null;

    private static void AppendLine(string variable, string line)
    {
        if (Environment.GetEnvironmentVariable(variable) is { } file)
            File.AppendAllText(file, line + "\n");
    }
}
