/*
 * Fights battles between two sides and has BattleComparer compare their traces. Play starts each
 * round by wounding all heroes and handing both heads to the AI.
 */
namespace Frameward.Presentation.Tests.Battle;

public sealed class PvpAgreementTests
{
    /// <summary>The second seat of the pairings is the head of the other side. Everybody enters a round wounded, so that rounds are short.</summary>
    [Theory]
    [InlineData("Duel", 1)]
    [InlineData("Team", 3)]
    [InlineData("Tavern", 3)]
    [InlineData("DuelDuo", 1)]
    [InlineData("TeamDuo", 3)]
    [InlineData("TavernDuo", 3)]
    public void OppositeSidesAgreeInAllPairings(string name, int rivalSeat)
    {
        var setup = Court.Setup(name, robots: true) with { Mode = FRAMESYNC_MODE.LocalTest };
        // The compared seats 0 and 1 become 0 and rivalSeat, so in "Team" seat 1 is seat 3. The
        // second kind of run stops after 200 steps.
        BattleComparer.AssertAgrees(seat => Play(setup with { Seat = seat * rivalSeat }, rivalSeat, 6000), () => Play(setup, rivalSeat, 200), name);
    }

    private static BattleTrace Play(ArenaSetup setup, int rivalSeat, int mostSteps)
    {
        var arena = new Arena(setup) { Trace = new BattleTrace() };
        while (arena.StepsRun < mostSteps && !BattleManager.Instance.IsSendFinishBattle())
        {
            bool isCounting = BTimerManager.Instance.CountDountWaitTime > 0;
            arena.Steps();
            // Goes on only in the step in which the countdown reaches zero, which happens once per
            // round.
            if (!isCounting || BTimerManager.Instance.CountDountWaitTime > 0)
                continue;
            foreach (var hero in arena.Scene.GetAllHeros())
                hero.Attr.SetHp(hero.Attr.GetMaxHp() / 12);
            arena.Command(0, new ToggleAIFrame { IsToggle = true });
            arena.Command(rivalSeat, new ToggleAIFrame { IsToggle = true });
        }
        // Only the long runs must reach the end of the battle.
        Assert.True(mostSteps < 1000 || BattleManager.Instance.IsSendFinishBattle());
        Assert.Empty(arena.Errors);
        arena.Leave();
        return arena.Trace;
    }
}
