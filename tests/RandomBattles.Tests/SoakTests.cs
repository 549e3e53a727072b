using Frameward.Presentation.Tests.Battle;

namespace Frameward.RandomBattles.Tests;

/// <summary>Checks that each random battle has the same result on different clients, with and without rendering. Started by bench/soak.</summary>
public sealed class SoakTests
{
    /// <summary>The numbers of the battles to run. The default numbers cover every battle type.</summary>
    public static TheoryData<int> BattleNumbers => ReadIntEnvironmentVariable("SOAK_FIRST") is { } first
        ? [.. Enumerable.Range(first, ReadIntEnvironmentVariable("SOAK_COUNT") ?? 1)] : [.. Enumerable.Range(0, 24).Select(part => part * 25)];

    [Theory(Explicit = true), MemberData(nameof(BattleNumbers))]
    public void RandomBattleIsDeterministic(int number)
    {
        var battle = new RandomBattle(number);
        BattleDeterminismAssert.AssertSameResults(battle.Setup, Play, $"RandomBattle{number}");
        GlobalStateResetter.Reset();
        battle.PlayWithLocalPlayerAndCheckCommandRate();
        AppendLine("SOAK_TALLY", $"{number} random {battle.StepCount}");
        foreach (int step in battle.ConsistentlySlowSteps!)
            AppendLine("SOAK_SLOW", $"{number} {step}");

        void Play(Arena arena)
        {
            (Log.Enabled, Log.ReportErrorsWhenDisabled) = (false, true); // only report errors, because they make the test fail
            battle.Play(arena);
        }
    }

    [Fact]
    public void LocalPlayerDoesNotSendCommandsEveryStep()
    {
        for (int number = 0; number < 50; number++)
        {
            new RandomBattle(number).PlayWithLocalPlayerAndCheckCommandRate();
            GlobalStateResetter.Reset();
        }
    }

    private static int? ReadIntEnvironmentVariable(string variable) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), out int number) ? number : null;

    private static void AppendLine(string variable, string line)
    {
        if (Environment.GetEnvironmentVariable(variable) is { } file)
            File.AppendAllText(file, line + "\n");
    }
}
