/*
 * Checks that the Lesson battle is won however closely the deaths of the hero and the last
 * monsters follow each other. PlayUntilLastFight works through the tutorial, the test then kills
 * both sides in its own order, and AssertVictory waits for the result.
 */
namespace Frameward.App.Tests;

public class LessonEndTests : AppTest
{
    private static BattleScene Scene => BattleMain.Instance.BattleScene!;
    private static BattleHero Hero => Scene.MainActor!;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LessonIsWonIfLastMonstersDieAfterHero(bool isRevivalDeclined)
    {
        PlayUntilLastFight();
        Hero.ForceKill();
        PlayInput("until Rebirth");
        // The monsters die while the offer of a revival is still open. In one case it is then
        // refused, in the other it is left unanswered.
        KillMonsters();

        if (isRevivalDeclined)
            PlayInput("+20 press Rebirth/Panel/Refuse");
        // Read before the closing dialogue and compared after it: no coin may be spent, and the
        // hero must still be dead.
        int embers = BattleManager.Instance.GetRebirthCoinNum();
        PlayInput("until Dialogue");
        while (Find("Dialogue") != null)
            PlayInput("+20 tap Return");
        Assert.Equal((embers, true), (BattleManager.Instance.GetRebirthCoinNum(), Hero.IsDead()));
        AssertVictory();
    }

    /// <summary>A puffcap can poison the hero even after its death.</summary>
    [Fact]
    public void HeroCannotDieAfterLastMonster()
    {
        PlayUntilLastFight();
        KillMonsters();
        // Tries to kill the hero after every five frames until the dialogue opens, then throughout
        // the dialogue and once after it. The hero must survive each attempt.
        while (Find("Dialogue") == null)
            PlayInputAndTryToKillHero("+5 tap F12");
        while (Find("Dialogue") != null)
            PlayInputAndTryToKillHero("+5 tap Return");
        PlayInputAndTryToKillHero("+5 tap F12");
        AssertVictory();

        void PlayInputAndTryToKillHero(string input)
        {
            PlayInput(input);
            Hero.ForceKill();
            Assert.True(Hero.IsAlive());
        }
    }

    private static SceneObject? Find(string path) => World.Find("UI/UIRoot/" + path);

    private static void KillMonsters() => Scene.GetAllMonster().FindAll(monster => monster.IsAlive()).ForEach(monster => monster.ForceKill());

    private void PlayUntilLastFight()
    {
        StartGame("--battle", "Lesson");
        PlayInput("until Dialogue");
        // Without a tip the expression is null, which also differs from true, so the loop
        // continues until the wanted tip is shown.
        while (Find("GuideTip/Panel/Text")?.Get<Label>()!.Text.StartsWith("Now all") != true)
        {
            // Fights automatically only while the battle is running; dialogues and pauses are
            // handled by the key presses below.
            BattleManager.Instance.SetAutoFight(BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle);
            PlayInput(Find("Dialogue") != null ? "+20 tap Return" : "+20 tap K", "+20 tap U"); // the tips ask for these keys
        }
        BattleManager.Instance.SetAutoFight(false);
        PlayInput("+200 tap F12"); // until the monsters have appeared
    }

    private void AssertVictory()
    {
        PlayInput("until Result");
        Assert.Equal("VICTORY", Find("Result/Panel/Heading")!.Get<Label>()!.Text);
        Assert.Empty(Errors);
    }
}
