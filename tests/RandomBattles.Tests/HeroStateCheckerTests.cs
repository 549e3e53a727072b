namespace Frameward.RandomBattles.Tests;

public sealed class HeroStateCheckerTests
{
    /// <summary>Heroes ignore commands until a countdown ends, so the checks must not start earlier.</summary>
    [Fact]
    public void ChecksStartAfterCountdown()
    {
        var battle = new RandomBattle(0);
        var checker = new HeroStateChecker(new RandomBattleRun(new Arena(battle.Setup), battle.Content, 0), 0);
        BTimerManager.Instance.CountDountWaitTime = 1000;
        checker.CheckAll("during a countdown");
        Assert.Empty(checker.Errors);
    }
}
