namespace Frameward.App.Tests;

public class LessonEndTests : AppTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LessonIsWonIfLastMonstersDieAfterHero(bool isRevivalDeclined)
    {
        StartGame("--battle", "Lesson");
        PlayInput("until Dialogue");
        while (Find("GuideTip/Panel/Text")?.Get<Label>()!.Text.StartsWith("Now all") != true)
        {
            BattleManager.Instance.SetAutoFight(BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle);
            PlayInput(Find("Dialogue") != null ? "+20 tap Return" : "+20 tap K", "+20 tap U"); // the tips ask for these keys
        }
        BattleManager.Instance.SetAutoFight(false);
        PlayInput("+200 tap F12"); // until the monsters have appeared
        BattleScene scene = BattleMain.Instance.BattleScene!;
        scene.MainActor!.ForceKill();
        PlayInput("until Rebirth");
        scene.GetAllMonster().FindAll(monster => monster.IsAlive()).ForEach(monster => monster.ForceKill());

        if (isRevivalDeclined)
            PlayInput("+20 press Rebirth/Panel/Refuse");
        int embers = BattleManager.Instance.GetRebirthCoinNum();
        PlayInput("until Dialogue");
        while (Find("Dialogue") != null)
            PlayInput("+20 tap Return");
        Assert.Equal((embers, true), (BattleManager.Instance.GetRebirthCoinNum(), scene.MainActor!.IsDead()));
        PlayInput("until Result");
        Assert.Equal("VICTORY", Find("Result/Panel/Heading")!.Get<Label>()!.Text);
        Assert.Empty(Errors);
    }

    private static SceneObject? Find(string path) => World.Find("UI/UIRoot/" + path);
}
