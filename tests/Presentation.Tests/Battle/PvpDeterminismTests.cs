/*
 * Plays each PvP mode to its end and compares the traces seen from different local seats. Both
 * sides are driven by AI, which Play switches on by command, so no player input is needed.
 */
namespace Frameward.Presentation.Tests.Battle;

public sealed class PvpDeterminismTests
{
    /// <summary>Checks that a PvP battle has the same result on the clients of both teams. All heroes start with low health to keep the test short.</summary>
    [Theory]
    [InlineData("Duel", 1)]
    [InlineData("Team", 3)]
    [InlineData("Tavern", 3)]
    [InlineData("DuelDuo", 1)]
    [InlineData("TeamDuo", 3)]
    [InlineData("TavernDuo", 3)]
    public void PvpBattleIsDeterministic(string name, int rivalSeat)
    {
        var setup = PvpFixture.CreateSetup(name, keepsBotAi: true) with { Mode = FRAMESYNC_MODE.LocalTest };
        // LocalSeat is a product: seat 0 stays 0, and seat 1 becomes rivalSeat, such as 3 in
        // "Team". The second delegate is a run cut off after at most 200 steps.
        BattleDeterminismAssert.AssertSameResults(seat => Play(setup with { LocalSeat = seat * rivalSeat }, rivalSeat, 6000), () => Play(setup, rivalSeat, 200),
            name);
    }

    private static BattleTrace Play(ArenaSetup setup, int rivalSeat, int maxSteps)
    {
        var arena = new Arena(setup) { Trace = new BattleTrace() };
        while (arena.StepCount < maxSteps && !BattleManager.Instance.IsSendFinishBattle())
        {
            // Read before the step and again after it, so the code below runs only when the
            // countdown ends within that step.
            bool isCounting = BTimerManager.Instance.CountDountWaitTime > 0;
            arena.RunSteps();
            if (!isCounting || BTimerManager.Instance.CountDountWaitTime > 0)
                continue;
            foreach (var hero in arena.Scene.GetAllHeros())
                hero.Attr.SetHp(hero.Attr.GetMaxHp() / 12);
            arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
            arena.SendCommand(rivalSeat, new ToggleAIFrame { IsToggle = true });
        }
        // Only the 6000-step runs must reach the end.
        Assert.True(maxSteps < 1000 || BattleManager.Instance.IsSendFinishBattle());
        Assert.Empty(arena.Errors);
        arena.LeaveBattle();
        return arena.Trace;
    }
}
