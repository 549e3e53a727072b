/*
 * Starts the game with launch options, steers it with scripted key presses and compares the labels
 * on screen with the state of the battle. StartGame must come first; PlayInput and RunUntil then
 * advance the frames until a view or a battle state is reached, and RunUntil can be given a frame
 * limit. Scene reads the current battle through BattleMain, so it can be used only once a battle
 * has a scene. KillAllMonsters shortens fights, while Find and Text look up UI objects below a
 * common root.
 */
namespace Frameward.App.Tests;

/// <summary>Tests the training mode and the endless battle, including their UI screens, which are written in Lua.</summary>
public class GameModeTests : AppTest
{
    private static BattleScene Scene => BattleMain.Instance.BattleScene!;

    [Theory]
    [InlineData("Training", "GiveUp", "TrainingReport")]
    [InlineData("Endless:Lamplighter", "Win", "NextSteps")]
    public void AutoPlayFinishesBattle(string token, string outcome, string view)
    {
        StartGame("--battle", token, "--auto");
        RunUntil(() => Find(view) != null, maxFrames: 5000);
        // The view and the sent result are separate events, so the log is checked only after both
        // have happened.
        RunUntil(BattleManager.Instance.IsSendFinishBattle, maxFrames: 5000);
        Assert.Contains(NonErrorLogLines, line => line.Contains("finishResult:" + outcome));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Hits during the countdown must have no effect, and the report must agree with both the
    /// battle statistics and the labels shown during the trial.
    /// </summary>
    [Fact]
    public void HitTrialCountsOnlyHitsAfterCountdown()
    {
        StartGame("--battle", "Training");
        PlayInput("until TrainingChoice");
        // Taken before any choice is made, to prove later that the hero has not moved.
        var start = Scene.MainActor!.GetPosition();
        // The taps pick and start the trial. J is then held for 220 frames, yet the partner must
        // still have full health and the hero must stand where it stood.
        PlayInput("+2 tap S", "+2 tap S", "+2 tap D", "+2 tap D", "+2 tap W", "+2 tap W", "+2 tap Return", "+1 down J", "+220 up J");
        var partner = Assert.Single(Scene.GetAllMonster());
        Assert.Equal((partner.Attr.GetMaxHp(), start), (partner.Attr.HP, Scene.MainActor!.GetPosition()));

        // The inner assignment sets the property and also passes true to the method, so both are
        // switched on.
        BattleManager.Instance.SetAutoFight(BattleManager.Instance.IsAutoFight = true);
        PlayInput("until TrainingReport");
        Assert.Equal("HIT TRIAL", Text("TrainingReport/Panel/Heading"));
        // The first child of Counters is skipped. The values that remain are the hits, the time,
        // the total and the rate, in this order.
        string[] counters = [.. Find("TrainingReport/Panel/Counters")!.Children.Skip(1).Select(counter => counter.Find("Value")!.Get<Label>()!.Text)];
        Assert.InRange(int.Parse(counters[0]), 5, 200);
        Assert.Equal(BattleMain.Instance.Statistics!.GetAttackCount(Scene.GetAllHeros()[0].GetRoleId()), int.Parse(counters[0])); // without burning
        Assert.Equal(["15.0 s", Text("Training/Slate/Total"), Text("Training/Slate/Rate")], counters[1..]);
        // The running hit counter must be gone by the time the report is shown.
        Assert.Null(Find("HitCount"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void StoppingFreePracticeRemovesAddedOpponents()
    {
        StartGame("--battle", "Training");
        // T brings the choice back during practice. After the choice is confirmed below, there are
        // two opponents.
        PlayInput("until TrainingChoice", "+2 tap S", "+2 tap S", "+2 tap A", "+2 tap W", "+2 tap W", "+2 tap Return", "+5 tap T", "until TrainingChoice",
            "+5 tap X");
        Scene.MainActor!.ForceSetPosition(Scene.MainActor.GetPosition() with { y = 90_000 }, true); // the hero can be in the air
        PlayInput("+5 tap Return");
        // The expected list checks the number of opponents as well as their height: both stand at
        // 0 although the hero is at 90,000.
        Assert.Equal([0, 0], Scene.GetAllMonster().Select(monster => monster.GetPosition().y));
        // Shows that the hero was still in the air, without which the height check above would
        // prove nothing.
        Assert.True(Scene.MainActor.IsAboveBirthY());
        PlayInput("+5 tap R", "until TrainingReport", "+2 tap Escape", "+5 tap X", "until TrainingChoice");
        // Looks for living opponents only, since bodies may still be in the list.
        Assert.DoesNotContain(Scene.GetAllMonster(), monster => monster.IsAlive());
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Endless", "Endless/Slate")]
    [InlineData("Dragon", "Conference/Ladder")]
    public void StatusBarsOfAlliesAreBelowPanelOfMode(string battle, string panel)
    {
        StartGame("--battle", battle);
        // The battle view and the panel of the mode open separately, and both must exist before
        // their rectangles can be compared.
        PlayInput("until BattleView/BtnAttack", "until " + panel);
        Assert.True(Find("BattleView/Team")!.Get<LayoutBox>()!.ScreenRect.Top <= Find(panel)!.Get<LayoutBox>()!.ScreenRect.Y);
    }

    /// <summary>
    /// Both ways of losing must end with the same reward of 10, so the heading is the only expected
    /// value that differs.
    /// </summary>
    [Theory]
    [InlineData("DEFEAT")]
    [InlineData("WITHDRAWN")]
    public void DefeatAndGivingUpInEndlessBattleHalveReward(string heading)
    {
        StartGame("--battle", "Endless");
        // Clearing depths 1 and 2 brings the battle to depth 3, where the greed is 25 of 60 and
        // its interval is 90.
        for (int depth = 1; depth <= 2; depth++)
        {
            // The condition also does the work: it kills whatever is alive at every check, which
            // covers monsters that appear later in the same depth.
            RunUntil(() =>
            {
                KillAllMonsters();
                return Find("NextSteps") != null;
            }, maxFrames: 2000);
            PlayInput("until NextSteps", "+2 tap Return", "+10 tap F12");
        }
        Assert.Equal(("DEPTH 3", "25 / 60"), (Text("Endless/Slate/Heading"), Text("Endless/Slate/Greed")));
        Assert.Equal(90, BattleManager.Instance.GetGreedIntervalTime());

        if (heading == "DEFEAT")
            Scene.MainActor!.ForceKill();
        else
            PlayInput("+2 tap Escape", "until Pause", "+2 press Pause/Panel/GiveUp", "+2 press Pause/Panel/GiveUp");
        PlayInput("until Result");
        // The label contains non-breaking spaces, so a comparison with ordinary spaces would fail.
        Assert.Equal((heading, "Paper\u00A0coin\u00A0<color=gold>×10</color>"), (Text("Result/Panel/Heading"), Text("Result/Panel/Drops")));
        Assert.Empty(Errors);
    }

    [Fact]
    public void TimeoutInEndlessBattleIsExplained()
    {
        StartGame("--battle", "Endless");
        PlayInput("until BattleView");
        // Refills the hero's health at every check, so that time is what ends the battle and not a
        // defeat.
        RunUntil(() =>
        {
            Scene.MainActor!.Attr.SetHp(int.MaxValue);
            return Find("Result") != null;
        }, maxFrames: 6000);
        Assert.EndsWith("The time was up after <color=gold>01:00</color>", Text("Result/Panel/Place"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void LostConferenceIsReportedAsFailure()
    {
        StartGame("--battle", "Dragon");
        PlayInput("until Conference");
        // The hero is killed only once the fight itself is running, after the conference view has
        // opened.
        RunUntil(() => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle);
        Scene.MainActor!.SuperKill(false, true);
        PlayInput("until Result");
        Assert.Equal(("DEFEAT", "Failure"), (Text("Result/Panel/Heading"), GameMain.Instance!.LaunchOptions.BattleOutcome));
    }

    /// <summary>
    /// The hero and the champion of the given round die together. After round 2 another round
    /// follows that the dead hero cannot fight, but round 3 is the last one, so the conference is
    /// won.
    /// </summary>
    [Theory]
    [InlineData(2, "DEFEAT")] // the dead hero cannot fight in the last round
    [InlineData(3, "VICTORY")]
    public void HeroWhoDiesWithLastChampionWinsConference(int round, string heading)
    {
        StartGame("--battle", "Dragon");
        PlayInput("until Conference");
        RunUntil(() =>
        {
            // Kills champions only in earlier rounds, so the champion of the wanted round is still
            // alive when the loop ends.
            if (Scene.Room.SceneData.normalPhaseIndex < round)
                KillAllMonsters();
            return Scene.Room.SceneData.normalPhaseIndex == round && Scene.GetAllMonster().Exists(monster => monster.IsAlive());
        }, maxFrames: 5000);
        // No frame runs between the two kills, and the hero dies first. This order is the case
        // under test.
        Scene.MainActor!.ForceKill();
        KillAllMonsters();
        PlayInput("until Result");
        Assert.Equal(heading, Text("Result/Panel/Heading"));
    }

    [Fact]
    public void LoadingBarHasNoNameInSinglePlayerBattle()
    {
        StartGame("--battle", "Causeway");
        BattlePlayerManager.Instance.SetIsMultiply(true); // as after a battle with several heroes
        // Counts the frames in which the bars existed. Without this the test would also pass if
        // the bars were never found.
        int checkedFrames = 0;
        RunUntil(() =>
        {
            if (Find("Loading/Fighters") is { } bars)
            {
                checkedFrames++;
                // Inactive bars are skipped, as their names are not visible.
                Assert.All(bars.Children.Where(bar => bar.Active), bar => Assert.Equal("", bar.Find("Name")!.Get<Label>()!.Text));
            }
            return Find("BattleView") != null;
        }, maxFrames: 2000);
        Assert.True(checkedFrames > 0);
    }

    [Fact]
    public void VictoryShowsFallOfLastConferenceChampion()
    {
        StartGame("--battle", "Dragon");
        PlayInput("until Conference");
        // Kept in a variable so that its cards can still be examined after the ladder has become
        // inactive.
        var ladder = Find("Conference/Ladder")!;
        RunUntil(() =>
        {
            KillAllMonsters();
            return BattleManager.Instance.IsSendFinishBattle();
        }, maxFrames: 5000);
        Assert.NotEmpty(Scene.GetAllMonster()); // the slow motion begins before the body disappears
        // The ladder must disappear within two frames of the sent result, and the third card must
        // be marked as out by then.
        RunUntil(() => !ladder.Active, maxFrames: 2);
        Assert.True(ladder.Find("Card3")!.Find("Out")!.Active);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The tip must not outlive the hero: it has two frames to close after the death.
    /// </summary>
    [Fact]
    public void HintClosesWhenHeroDies()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle);
        GameLuaBridge.ShowGuideTip(true, 102);
        PlayInput("until GuideTip");
        Scene.MainActor!.SuperKill(false, true);
        RunUntil(() => Find("GuideTip") == null, maxFrames: 2);
        Assert.Empty(Errors);
    }

    [Fact]
    public void SoulPartnersShowNameAndHealthBar()
    {
        StartGame("--battle", "Cindral");
        PlayInput("until BattleView");
        // The partners are in the list of monsters and are recognised by having the hero as
        // master.
        var partners = Scene.GetAllMonster().FindAll(monster => monster.GetMaster() == Scene.MainActor);
        Assert.Equal(2, partners.Count);
        // The names are compared as a whole list, so any further active part of the display would
        // fail the test too.
        Assert.All(partners, partner => Assert.Equal(["Name", "HP"], partner.HudManager.HudRoot!.Children.Where(part => part.Active)
            .Select(part => part.Name)));
    }

    [Theory]
    [InlineData(30507)]
    [InlineData(30517)]
    public void AttackOfSoulPartnerShowsNoWarning(int skillId)
    {
        const int lancerId = 1212;
        StartGame("--battle", "Cindral");
        RunUntil(() => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle);
        var lancer = Scene.GetAllMonster().Find(monster => monster.monsterData.config.id == lancerId)!;
        RunUntil(() =>
        {
            // Switched off again at every check, so that no monster starts another attack while
            // the test waits for the running ones to end.
            Scene.SetAllMonsterAiEnable(false);
            // The attacks of enemies show warnings, so wait until they have ended.
            return lancer.GetCurActionStateId() == ACTION_STATE.Idle && !Scene.GetAllMonster().Exists(monster => monster.IsOnFreeSkill());
        });
        lancer.FreeSkillBySkillId(skillId, 0, null);
        RunUntil(() =>
        {
            Scene.SetAllMonsterAiEnable(false);
            // Searches all roots, including their children, because an effect need not hang below
            // the lancer.
            var effects = World.Roots.SelectMany(root => root.GetAll(typeof(EffectInstance), includeChildren: true)).Cast<EffectInstance>();
            // Runs at every check until the skill ends, so a warning that is shown only briefly is
            // caught as well.
            Assert.DoesNotContain(effects, effect => effect.HasAttackWarning);
            return !lancer.IsOnFreeSkill();
        });
    }

    /// <summary>
    /// The button is pressed once during a pause, which turns automatic fighting on, and once
    /// during a transition, which turns it off. The result is checked after the fight has resumed.
    /// </summary>
    [Fact]
    public void AutoButtonWorksWhileBattleIsPaused()
    {
        StartGame("--battle", "Causeway:Blade");
        RunUntil(() => GetFlow() == BATTLE_FLOW_TYPE.Battle);
        BattleManager.Instance.Pause(true);
        GameLuaBridge.ShowGuideTip(true, 2);
        PressAuto(BATTLE_FLOW_TYPE.Pause);
        BattleManager.Instance.Pause(false);
        AssertAuto(true);

        RunUntil(() => GetFlow() == BATTLE_FLOW_TYPE.Transition, maxFrames: 5000);
        PressAuto(BATTLE_FLOW_TYPE.Transition);
        RunUntil(() => GetFlow() == BATTLE_FLOW_TYPE.Battle);
        AssertAuto(false);
        Assert.Empty(Errors);

        static BATTLE_FLOW_TYPE? GetFlow() => BattleMain.Instance.Battle?.GetBattleFlow();

        void PressAuto(BATTLE_FLOW_TYPE expectedFlow)
        {
            PlayInput("+2 press BattleView/BtnAuto");
            // Confirms that the press happened in the intended flow and did not change it.
            Assert.Equal(expectedFlow, GetFlow());
        }

        void AssertAuto(bool isOn)
        {
            // Lets four frames pass so that the button and the hero can take over the new state.
            PlayInput("+4 tap F12");
            // The icon, the hero's toggle and the AI that is really enabled must agree.
            Assert.Equal((isOn, isOn, isOn), (Find("BattleView/BtnAuto/On") != null, Scene.MainActor!.AIToggle, Scene.MainActor.AIEnable));
        }
    }

    /// <summary>
    /// Does nothing while there is no scene yet, so it can be called from the first frame. FindAll
    /// builds a separate list, so a kill that changes the scene's list cannot disturb the loop.
    /// </summary>
    private static void KillAllMonsters() =>
        BattleMain.Instance.BattleScene?.GetAllMonster().FindAll(monster => monster.IsAlive()).ForEach(monster => monster.ForceKill());

    private static SceneObject? Find(string path) => World.Find("UI/UIRoot/" + path);

    /// <summary>
    /// Requires that the object exists and has a label. Wait for the view first, or this throws.
    /// </summary>
    private static string Text(string path) => Find(path)!.Get<Label>()!.Text;
}
