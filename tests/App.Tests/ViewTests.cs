/*
 * Plays the real game by scripted keys and checks what its views show. A test calls Begin, with
 * "--battle" to skip the title, and then passes steps to Play: "+N" lets N frames go by before the
 * key, and "until X" waits for the view X. FramesUntil waits for states that no view announces,
 * above all for the battle to be under way, which Hero needs. Steps that end in F12 are there for
 * the frames they let pass. Where keys cannot bring a situation about, tests call the Lua bridge
 * or the battle's managers directly.
 */
using System.Text.RegularExpressions;

namespace Frameward.App.Tests;

/// <summary>The sample's scripts, played by keys.</summary>
public class ViewTests : AppTest
{
    /// <summary>
    /// Looked up at each use, because every battle has its own hero. It fails if there is no battle
    /// scene, so tests first wait for the flow to reach Battle.
    /// </summary>
    private static BattleHero Hero => BattleMain.Instance.BattleScene!.MainActor!;

    /// <summary>
    /// Null while there is no battle, which the first test uses to check that none is left behind
    /// at the title.
    /// </summary>
    private static BATTLE_FLOW_TYPE? Flow => BattleMain.Instance.Battle?.GetBattleFlow();

    [Fact]
    public void TheKeyboardAloneLeadsThroughABattleAndLeavesNothingOfIt()
    {
        Begin();
        Play("until Title", "+2 tap S", "+2 tap RightArrow", "+2 tap W");
        // Taken after the hero was chosen, so that the comparison at the end shows what the battle
        // left and not what the choice changed.
        string[] atTitle = AllNames(World.Roots);
        Play("+2 tap Return", "+12 tap Return"); // the second by an impatient player
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        string chosen = Preferences.GetString("TitleHero");
        // Makes sure that the keys above did change the hero; otherwise the check of the name
        // could pass without them.
        Assert.NotEqual("Blade", chosen);
        Assert.Equal(HeroRecords.Load(chosen)!.RoleBaseInfo.Name, Hero.PlayerData!.RoleName);

        int start = Hero.GetPosition().x;
        Play("+1 down LeftArrow", "+10 up LeftArrow", "+5 tap U", "+60 tap Escape");
        Assert.True(Hero.GetPosition().x < start);
        // The skill was used about 60 frames earlier, so its wait must be partly over: neither
        // just begun nor finished.
        Assert.InRange(Shown("BattleView/BtnSkill1/Plate/Wait").Get<Image>()!.FillAmount, 0.1, 0.99);
        Assert.Equal(BATTLE_FLOW_TYPE.Pause, Flow);

        Play("until Pause", "+2 tap W", "+2 tap Return", "+12 tap Return", "+2 tap F12"); // the second does not answer whether to give up
        Assert.Equal(BATTLE_FLOW_TYPE.Pause, Flow);
        Play("+12 tap Return", "until Result");
        Assert.Equal("WITHDRAWN", Shown("Result/Panel/Heading").Get<Label>()!.Text);
        Play("until Result", "+2 tap Return", "+12 tap Return", "+30 tap F12"); // the second does not set out anew
        // The names are sorted and repeated names are kept, so a single object left over from the
        // battle makes the lists differ.
        Assert.Equal(atTitle, AllNames(World.Roots));
        Assert.Null(Flow);
        Assert.Empty(Errors);
    }

    [Fact]
    public void AKeyThatIsLetGoInThePauseIsNotHeldAfterIt()
    {
        Begin("--battle", "Causeway");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Both keys go down before the pause and come up during it, when the battle is not
        // running. The 90 frames at the end leave time for the first attack to finish, so a skill
        // still in action would mean that J counts as held.
        Play("+1 down J", "+1 down A", "+10 tap Escape", "+5 up J", "+1 up A", "until Pause", "+5 tap Escape", "+90 tap F12");
        Assert.False(Hero.SkillController.IsInSkillAction());
        Assert.False(Hero.IsWillMove());
    }

    [Fact]
    public void AKeySteersTheMarkOfAnAimedSkillOnlyWhileThereIsOne()
    {
        const int frost = 3;
        Begin("--battle", "Causeway:Lamplighter");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        int start = Hero.GetPosition().x;
        // O is held to aim and D is pressed during it, so D must move the mark and leave the hero
        // where it stands.
        Play("+1 down O", "+5 down D", "+20 tap F12");
        Assert.True(Hero.GetComboSkill(frost)!.CursorPosition.x > Hero.GetComboSkill(frost)!.GetInitPos().x);
        Assert.Equal(start, Hero.GetPosition().x);

        FramesUntil(() => !Hero.SkillController.IsInSkillAction());
        // D has not been released since. Now that the skill is over, the same key has to move the
        // hero.
        Play("+20 tap F12");
        Assert.True(Hero.GetPosition().x > start);
        Assert.Empty(Errors);
    }

    [Fact]
    public void DialoguesAndCountDownsComeBeforeTheHintOnRageWhichIsReadOnce()
    {
        Begin("--battle", "Causeway");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        const string rage = "require('Ui.Views').tell('Battle_StartAngry', Content.OwnRole())";
        Do(rage);
        Assert.Contains("GuideTip", ViewNames());
        Do("require('CsharpBridge').ShowDialogView(1)");
        Assert.DoesNotContain("GuideTip", ViewNames());

        // The first hint was cut off by the dialogue and does not count as read, so the same call
        // shows it again once the dialogue is answered.
        Play("until Dialogue", "+2 tap Return", "+20 tap Return", "+20 tap F12");
        Do(rage);
        Assert.Contains("GuideTip", ViewNames());
        GameLuaBridge.ShowPvpWait(0);
        Assert.DoesNotContain("GuideTip", ViewNames());

        Do(rage);
        // This time nothing interrupts the hint. After 450 frames it counts as read, and the next
        // call shows nothing.
        Play("+450 tap F12");
        Do(rage);
        Assert.DoesNotContain("GuideTip", ViewNames());

        // The two frames after the script give the views time to react before they are checked.
        void Do(string script)
        {
            GameMain.Instance!.GetLua()!.DoString(script);
            Play("+2 tap F12");
        }
    }

    [Fact]
    public void ADialogueAndAGuideTipHoldTheBattleUntilThePlayerHasAnswered()
    {
        Begin("--battle", "Causeway");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // The negative number keeps the test's texts apart from those of the game. SetTalk is what
        // puts the battle on hold for the dialogue.
        GameMain.Instance!.GetLua()!.DoString("""
            require("Language.Dialogues")[-1] = { { who = "Warden", text = "Halt." }, { who = "Hero", text = "No." } }
            require("Language.GuideTips")[-1] = { text = "Press {dodge}.", ends = "dodge" }
            require("CsharpBridge").ShowDialogView(-1)
            BattleManager.Instance:SetTalk(true)
            """);
        Play("until Dialogue", "+2 tap Return");
        // The first Return has led to the second line. Its speaker is given as "Hero" and shown
        // under the name of the hero in play.
        Assert.Equal(("Ren", BATTLE_FLOW_TYPE.Talking), (Shown("Dialogue/Panel/Name").Get<Label>()!.Text, Flow));
        Play("+2 tap Return", "+4 tap F12");
        Assert.Equal(BATTLE_FLOW_TYPE.Battle, Flow);

        BattleManager.Instance.Pause(true);
        GameLuaBridge.ShowGuideTip(true, -1);
        // J is not the key that the tip asks for, and Escape opens and closes the pause menu.
        // Neither may end the hold, so the flow is still Pause afterwards.
        Play("+5 tap J", "+2 tap Escape", "until Pause", "+2 tap Escape");
        Assert.Equal(BATTLE_FLOW_TYPE.Pause, Flow);
        Play("+2 tap K", "+4 tap F12");
        // The key that answers the tip also carries out the dodge, so the player does not have to
        // press it twice.
        Assert.True(Hero.SkillController.IsInSkillAction());
        Assert.DoesNotContain("GuideTip", ViewNames());
        Assert.Empty(Errors);
    }

    [Fact]
    public void OfTwoDialoguesOrTipsEachHasItsTurnAndOnlyTheOneThatIsOverGoes()
    {
        Begin("--battle", "Causeway");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Only the third tip gets a key that ends it; for the others the expression gives nil, and
        // they stay until they are hidden.
        GameMain.Instance!.GetLua()!.DoString("""
            for id, text in ipairs { "One", "Two", "Three" } do
              require("Language.Dialogues")[-id] = { { who = "Warden", text = text } }
              require("Language.GuideTips")[-id] = { text = text, ends = id == 3 and "dodge" or nil }
            end
            """);
        foreach (int id in (int[])[-1, -2, -3])
        {
            GameLuaBridge.ShowDialogView(id);
            GameLuaBridge.ShowGuideTip(true, id);
        }
        // Dialogues wait behind the first, while of the tips the third is in front.
        Assert.Equal(("One", "Three"), (Text("Dialogue"), Text("GuideTip")));
        // Neither of the two is on screen, so nothing visible changes, but they must not have a
        // turn later.
        GameLuaBridge.HideDialogView(-2);
        GameLuaBridge.ShowGuideTip(false, -2);
        Assert.Equal(("One", "Three"), (Text("Dialogue"), Text("GuideTip")));

        Play("until Dialogue", "+2 tap Return", "+2 tap F12");
        // "Two" was hidden while it waited, so "Three" follows "One" directly.
        Assert.Equal("Three", Text("Dialogue"));
        GameLuaBridge.HideDialogView(-3);
        Assert.DoesNotContain("Dialogue", ViewNames());
        // K ends the third tip, and the first comes back because the second was withdrawn.
        Play("+2 tap K", "+4 tap F12");
        Assert.Equal("One", Text("GuideTip"));
        GameLuaBridge.ShowGuideTip(false, -1);
        Assert.DoesNotContain("GuideTip", ViewNames());
        Assert.Empty(Errors);

        static string Text(string view) => Shown(view + "/Panel/Text").Get<Label>()!.Text;
    }

    [Fact]
    public void ReadyButtonsAreBrightAgainAfterAChannel()
    {
        Begin("--battle", "Causeway:Blade");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        Play("+20 tap I");
        // The button must first be seen to go dim. Without this wait, the check at the end could
        // pass on a button that never changed.
        FramesUntil(() => !IsBright());
        FramesUntil(() => Hero.GetCurActionStateId() == ACTION_STATE.GuideSpellSkill);
        FramesUntil(() => !Hero.SkillController.IsInSkillState());
        Assert.True(IsBright());

        bool IsBright() => Shown("BattleView/BtnSkill1/Plate/Icon").Get<Image>()!.Color == new Color(1, 1, 1);
    }

    [Fact]
    public void AFollowUpIsBarredFromTheFrameInWhichItIsOffered()
    {
        Begin("--battle", "Causeway:Blade");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        Play("+20 tap L");
        var button = Shown("BattleView/BtnSkill4");
        // FramesUntil stops at the first frame with the glow, so the two checks below look at that
        // same frame and not at a later one.
        FramesUntil(() => button.Find("Glow")!.Active);
        Assert.True(button.Find("Plate/Barred")!.Active);
        Assert.Equal(1, button.Find("Window")!.Get<Image>()!.FillAmount);
    }

    [Fact]
    public void WhoIsBeatenInTrainingIsSeenToHaveOneHpLeft()
    {
        Begin("--battle", "Training");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Takes away exactly as much as the hero has, which would leave 0 if training did not keep
        // one point.
        Hero.Attr.ChangeHp(-Hero.Attr.HP, 0, default, true, true, false);
        // The space after the 1 matters: without it, a text that begins with 1500 would pass as
        // well.
        Assert.StartsWith("1 ", Shown("BattleView/Hero/Hp/Text").Get<Label>()!.Text);
    }

    [Fact]
    public void NoticesAreWordsWhateverAPlayerIsCalled()
    {
        Begin("--battle", "Causeway");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        Play("+2 tap H");
        // Braces mark a key in texts such as "Press {dodge}.". A player's name in braces must come
        // out unchanged instead of being filled in.
        GameLuaBridge.SendLuaLogicEvent("Battle_HeroLeave", 2, "{Ash}");
        Assert.Equal(
            ["You are unhurt. Keep the tea for later.", "{Ash} has left the battle."],
            Shown("Notices/Tips").Children.Skip(1).Select(tip => tip.Find("Text")!.Get<Label>()!.Text));
        Assert.Empty(Errors);
    }

    [Fact]
    public void AFirstStartHasEverythingOnAndASettingHoldsAtOnce()
    {
        Begin();
        Play("until Title", "+2 press Title/Menu/Settings", "+20 tap D");
        Assert.True(BattleQualitySetting.IsShowSelfJumpFont);
        Play("+2 press Settings/Panel/Rows/IsShowSelfJumpFont", "+2 press Settings/Panel/Done");
        // Read right after the view is closed, so the change must have reached the game without a
        // restart.
        Assert.False(BattleQualitySetting.IsShowSelfJumpFont);
        Assert.DoesNotContain("Settings", ViewNames());
        Assert.Empty(Errors);
    }

    [Fact]
    public void WhoWatchesCanThinkAgainAndIsAskedWhenNobodyIsLeftToWatch()
    {
        const string refuse = "Rebirth/Panel/Refuse";
        Begin("--battle", "Causeway");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Marks the battle as one of several players, so that a fallen hero may watch the others
        // instead of losing at once.
        BattlePlayerManager.Instance.SetIsMultiply(true);
        Hero.ForceKill();
        Play("until Rebirth", "+20 tap F12");
        Assert.False(IsShown(refuse));

        GameLuaBridge.TeamAllDeadCountdown(0); // as if a friend had come back
        Play($"until {refuse}", $"+2 press {refuse}", "+20 tap F12");
        // After refusing, the player watches: the question is gone, and so are the controls of the
        // battle.
        Assert.Equal((false, false), (IsShown(refuse), IsShown("BattleView/Stick")));
        // Changes the mind once by keyboard: Rise leads back to the question, and refusing there
        // leads back to watching.
        Play("until Watching/Rise", "+2 tap Return", $"until {refuse}", "+2 tap S", "+2 tap Return", "until Watching/Rise", "+2 tap F12");

        // With a countdown running for the whole team, the question must come again even though it
        // was refused before.
        GameLuaBridge.TeamAllDeadCountdown(10);
        Play("until Rebirth", "+2 press Rebirth/Panel/Rise");
        FramesUntil(() => Hero.IsAlive() && IsShown("BattleView/Stick"));
        Assert.DoesNotContain("Rebirth", ViewNames());
        Assert.Empty(Errors);

        // A path that does not exist counts as not shown, whereas Shown would give null. An object
        // under an inactive parent does not count as shown either.
        static bool IsShown(string path) => UIRoot.Instance!.Trans.Find(path) is { ActiveInScene: true };
    }

    [Fact]
    public void AFallenHeroRisesByAnEmberAndRefusingLosesTheBattle()
    {
        Begin("--battle", "Causeway");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        Hero.ForceKill();
        Play("until Rebirth", "+2 tap Return");
        FramesUntil(() => Hero.IsAlive() && !ViewNames().Contains("Rebirth"));
        Play("+240 tap F12"); // until it can be hurt again
        Hero.ForceKill();
        // S moves from the first choice, which raised the hero above, to the refusal. With no one
        // else in the battle, that ends it.
        Play("until Rebirth", "+2 tap S", "+2 tap Return", "until Result");
        Assert.Equal("DEFEAT", Shown("Result/Panel/Heading").Get<Label>()!.Text);
        Assert.Empty(Errors);
    }

    [Fact]
    public void LessonResultCountsDropsThatStillLayOnTheGround()
    {
        Begin("--battle", "Lesson");
        Play("until Dialogue", "+12 tap Return");
        // The flow alone is not enough, because the monster to be beaten may appear later than the
        // battle starts.
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle && BattleMain.Instance.BattleScene!.GetAllMonster().Count > 0);
        BattleMain.Instance.BattleScene!.GetAllMonster()[0].ForceKill();
        Play("+60 tap F12");
        // Wins the battle while the drop still lies on the ground; the result has to list it all
        // the same.
        BattleManager.Instance.ReqWinBattle();
        Play("until Result", "+2 tap F12");
        // The spaces are non-breaking, so that the name and the count stay on one line, and the
        // expected text has to contain the same characters.
        Assert.Equal("Paper\u00A0coin\u00A0<color=gold>×2</color>", Shown("Result/Panel/Drops").Get<Label>()!.Text);
        Assert.Empty(Errors);
    }

    [Fact]
    public void TeaHealsEvenIfTheDrinkIsInterruptedAtOnce()
    {
        Begin("--battle", "Causeway:Blade");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Takes half of the health, so that there is something to heal; an unhurt hero is told to
        // keep the tea.
        Hero.Attr.ChangeHp(-Hero.Attr.HP / 2, 0, default, true, true, false);
        var hurt = Hero.Attr.HP;
        Play("+20 tap H");
        // Stops at the first frame of the drinking, so the break comes as early as it can.
        FramesUntil(Hero.SkillController.IsInSkillAction);
        Hero.SkillController.ForceBreak();
        Play("+60 tap F12");
        Assert.True(Hero.Attr.HP > hurt);
    }

    [Fact]
    public void InteractionMarkIsJustAboveTheHeadOfTheGivenModel()
    {
        Begin("--battle", "Causeway");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        SceneObject model = Hero.Avatar.m_ModelObj!, head = model.Find("Node_Head")!;
        // The mark may be given the whole model or the head itself and has to end up in the same
        // place for both.
        foreach (SceneObject given in new[] { model, head })
        {
            GameLuaBridge.BattleViewShowInteractionKeyTip(given, 0);
            Play("+2 tap F12");
            Assert.InRange(Shown("BattleView/Near").Get<LayoutBox>()!.ScreenRect.Y - World.MainCamera!.WorldToScreen(head.WorldPosition).Y, 20, 60);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void ABattleThatIsRefusedIsToldInWordsAndLeadsBackToTheTitle()
    {
        Begin("--battle", "Causeway:Nobody");
        // The view may not exist yet, and the search then gives null. Comparing with true makes
        // that count as "not yet" instead of failing.
        FramesUntil(() => World.Find("UI/UIRoot/Loading/State")?.Get<Label>()!.Text.Contains("could not be entered") == true);
        Play("until Loading", "+2 tap Return", "until Title");
    }

    [Fact]
    public void ABattleThatWasRecordedIsListedAndReplayedWithoutThePlayersHand()
    {
        Begin();
        Play("until Title", "+2 press Title/Menu/Settings", "+20 press Settings/Panel/Rows/SyncWriteRecord", "+2 tap Escape", "+2 press Title/Menu/Play");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        Play("+1 down A", "+20 up A", "+10 tap Escape");
        // Taken while the battle is paused, so the hero cannot move between this line and the end
        // of the recording.
        var place = Hero.GetPosition();
        // Giving up takes two presses here, because the first one asks for confirmation.
        Play("+20 press Pause/Panel/GiveUp", "+2 press Pause/Panel/GiveUp", "until Result", "+2 tap Escape", "until Title");
        // A record that breaks off after its first line. It has to be listed as damaged instead of
        // emptying or breaking the list, and by its name it comes after the new record.
        File.WriteAllText(GameUtil.GetRecordPath() + "/19990101000000.record.log", "{\"roleId\":1}\n{");

        Play("+2 press Title/Menu/Look/Records", "until Records");
        Assert.Equal(
            [("Lantern Causeway", "Ren"), ("Damaged record", "")],
            Shown("Records/Panel/Rows").Children.Skip(1).Select(row => (row.Find("Text")!.Get<Label>()!.Text, row.Find("Players")!.Get<Label>()!.Text)));
        Play("+2 tap Return");
        FramesUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // The steps have the same lengths as those of the recording, so the pause falls at the
        // same point. W is pressed in place of A, and the hero must still end where A had led it.
        Play("+1 down W", "+20 up W", "+10 tap Escape");
        Assert.Equal((place, BATTLE_FLOW_TYPE.Pause), (Hero.GetPosition(), Flow));
        // One press is enough to leave a replay, and it leads to the title without a result.
        Play("+20 press Pause/Panel/GiveUp", "until Title", "+2 press Title/Menu/Look/Watch");
        FramesUntil(() => World.Find("UI/UIRoot/Loading/State")?.Get<Label>()!.Text.Contains("nothing to watch") == true);
        Play("until Loading", "+2 tap Return", "until Title");
        Assert.Empty(Errors);
    }

    [Fact]
    public void LoadingCanBeCancelledAtAnyMoment()
    {
        Begin();
        // The numbers of frames spread the cancellation over different stages of loading. Each
        // round begins by waiting for the title, so a cancellation that does not lead back there
        // stops the next one.
        foreach (int frames in new[] { 1, 4, 30, 90, 130 })
            Play("until Title", "+2 tap Return", $"+{frames} tap Escape", "+5 tap F12");
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Causeway:Lamplighter", null)]
    [InlineData("Nowhere", "These are known: ")]
    [InlineData("Causeway:Nobody", "Nobody")]
    public void ABattleIsLookedForBeforeTheGameBegins(string token, string? complaint)
    {
        // The check runs without Begin, so a wrong name is reported before the game is started.
        Assert.Equal(complaint == null, Startup.FindsBattle(Switches.Read(["--battle", token])));
        Assert.Contains(complaint ?? "", string.Concat(Errors));
    }

    [Fact]
    public void TheBridgeHasEveryFunctionThatTheProgramCalls()
    {
        string folder = $"{ContentPackage.FindSources()}/../src/Game/Shell/LuaHost/Bridge";
        string sources = string.Concat(Directory.GetFiles(folder).Select(File.ReadAllText));
        // Finds the names of the Lua functions in the source code: a call such as
        // Ask<bool>("IsReady") gives "IsReady". A name that is not written as plain text in the
        // call is not found.
        string[] names = [.. Regex.Matches(sources, """(?:Notify|Send|Ask<.+?>)\("(\w+)""").Select(match => match.Groups[1].Value)];
        // Guards against a moved folder or a changed way of calling: with no names found, the
        // check of all of them would pass without testing anything.
        Assert.True(names.Length > 100);
        Begin();
        Play("until Title");
        Assert.All(names, name => Assert.True(LuaFunctionCaller.Instance.GetLuaTable(GameLuaBridge.TableName)!.ContainsKey(name)));
    }

    /// <summary>
    /// For views that must be there: a wrong path gives null, and the test then fails at the next
    /// access.
    /// </summary>
    private static SceneObject Shown(string path) => World.Find("UI/UIRoot/" + path)!;

    /// <summary>
    /// Lists the views that exist directly under the root, whether they are visible or not.
    /// </summary>
    private static string[] ViewNames() => [.. UIRoot.Instance!.Trans.Children.Select(view => view.Name)];

    /// <summary>
    /// Collects the names of whole trees, sorted so that the order of creation does not matter.
    /// Objects are compared by name only.
    /// </summary>
    private static string[] AllNames(IEnumerable<SceneObject> objects) => [.. objects.SelectMany(one => AllNames(one.Children).Append(one.Name)).Order()];
}
