using Frameward.Presentation.Tests.Battle;

namespace Frameward.Trials.Tests;

/// <summary>Random battles in all pairings of the comparer, as bench/soak asks for them.</summary>
public sealed class SoakTests
{
    /// <summary>By themselves some of every kind.</summary>
    public static TheoryData<int> Numbers => Number("SOAK_FIRST") is { } first
        ? [.. Enumerable.Range(first, Number("SOAK_COUNT") ?? 1)] : [.. Enumerable.Range(0, 24).Select(part => part * 25)];

    [Theory(Explicit = true), MemberData(nameof(Numbers))]
    public void NothingBreaks(int number)
    {
        var trial = new Trial(number);
        BattleComparer.AssertAgrees(trial.Setup, Play, $"Trial{number}");
        ProcessState.Reset();
        trial.PlayByHand();
        Note("SOAK_TALLY", $"{number} trial {trial.Steps}");
        foreach (int step in trial.SlowSteps!)
            Note("SOAK_SLOW", $"{number} {step}");

        void Play(Arena arena)
        {
            (Log.Enabled, Log.ReportsErrorsWhenDisabled) = (false, true); // errors fail the battle, and nobody reads the rest
            trial.Play(arena);
        }
    }

    [Fact]
    public void AFreeHeroDoesWhatItsPlayerHolds()
    {
        for (int number = 0; number < 50; number++)
        {
            new Trial(number).PlayByHand();
            ProcessState.Reset();
        }
    }

    private static int? Number(string variable) => int.TryParse(Environment.GetEnvironmentVariable(variable), out int number) ? number : null;

    private static void Note(string variable, string line)
    {
        if (Environment.GetEnvironmentVariable(variable) is { } file)
            File.AppendAllText(file, line + "\n");
    }
}
