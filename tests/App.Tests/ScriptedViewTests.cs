/*
 * Plays the sample game from title screen to result through scripted keys, mouse presses and
 * bridge calls, and compares what the views show with the state of the battle. A typical test
 * starts the game, waits until a view or battle flow is reached, plays input steps and then
 * asserts. In a step, the number after the plus sign is a delay in frames, and "until" waits for a
 * UI object. Taps of F12 serve to let frames pass. The properties and helpers look objects up
 * again at each use, so they follow changes of scene, round and view.
 */
using System.Text.RegularExpressions;
using Frameward.Presentation.Tests.Battle;

namespace Frameward.App.Tests;

/// <summary>Tests the scripted views of the sample game with keyboard input.</summary>
public class ScriptedViewTests : AppTest
{
    /// <summary>
    /// Looked up at each access, so in a battle with several rounds it yields the hero of the
    /// current one; keep the result in a variable to go on using an earlier hero. Without a battle
    /// scene, the access throws.
    /// </summary>
    private static BattleHero Hero => BattleMain.Instance.BattleScene!.MainActor!;

    /// <summary>
    /// Null while there is no battle. Waiting for a certain flow can therefore begin during
    /// loading, and a null result shows that the battle is gone.
    /// </summary>
    private static BATTLE_FLOW_TYPE? Flow => BattleMain.Instance.Battle?.GetBattleFlow();

    private static string PauseHeading => FindUiObject("Pause/Panel/Heading").Get<Label>()!.Text;

    /// <summary>
    /// Goes once through the whole cycle of title, battle, pause, result and title, and checks at
    /// the end that nothing was left behind or loaded twice.
    /// </summary>
    [Fact]
    public void BattleCanBePlayedWithKeyboard()
    {
        StartGame();
        PlayInput("until Title", "+2 tap S", "+2 tap RightArrow", "+2 tap W");
        // Taken before the first battle, so that the comparison at the end finds objects that a
        // battle left in the world.
        string[] atTitle = GetNamesRecursively(World.Roots);
        PlayInput("+2 tap Return", "+12 tap Return"); // the second key press must be ignored
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // The taps on the title screen must have changed the choice. Otherwise the name check
        // below would also pass for a default hero.
        string chosen = Preferences.GetString("TitleHero");
        Assert.NotEqual("Blade", chosen);
        Assert.Equal(HeroFiles.Load(chosen)!.RoleBaseInfo.Name, Hero.PlayerData!.RoleName);

        int start = Hero.GetPosition().x;
        PlayInput("+1 down LeftArrow", "+10 up LeftArrow", "+5 tap U", "+60 tap Escape");
        Assert.True(Hero.GetPosition().x < start);
        // The skill was used about 60 frames before the pause, so its wait must have begun but not
        // be over. The limits exclude both a full and an empty plate.
        Assert.InRange(FindUiObject("BattleView/BtnSkill1/Plate/Wait").Get<Image>()!.FillAmount, 0.1, 0.99);
        Assert.Equal(BATTLE_FLOW_TYPE.Pause, Flow);

        // Giving up takes a second confirmation. The Return 25 frames after the first is ignored;
        // the one in the next steps, about 39 frames after the first (25 + 2 + 12), is accepted.
        PlayInput("until Pause", "+2 tap W", "+2 tap Return", "+25 tap Return", "+2 tap F12"); // a slow double press must not confirm giving up
        Assert.Equal(BATTLE_FLOW_TYPE.Pause, Flow);
        PlayInput("+12 tap Return", "until Result");
        Assert.Equal("WITHDRAWN", FindUiObject("Result/Panel/Heading").Get<Label>()!.Text);
        // The title scene is already there behind the result. Keeping the object allows the check
        // below that closing the result does not load the scene again.
        var titleScene = World.FindByTag("HeroStand");
        PlayInput("until Result", "+2 tap Return", "+12 tap Return", "+30 tap F12"); // the second key press must not start a new battle
        Assert.Equal(atTitle, GetNamesRecursively(World.Roots));
        Assert.Same(titleScene, World.FindByTag("HeroStand")); // otherwise, the music would start again
        Assert.Null(Flow);
        Assert.Empty(Errors);
    }

    [Fact]
    public void TextCanBeTypedWhileMenuIsOpen()
    {
        StartGame();
        PlayInput("until Title");
        TextField field = new SceneObject("Name", UIRoot.Instance!.Trans).Add<TextField>();
        field.SceneObject.GetOrAdd<LayoutBox>().Size = new(200, 40);
        // The tap on Space is a key press without text, so the expected text has no blank. Escape
        // must end the typing and leave the title open.
        PlayInput("+30 press Name", "+2 tap Space", "+1 type Ann", "+1 tap Escape", "+30 tap F12");
        Assert.Equal(("Ann", false), (field.Text, Ui.IsTyping));
        Assert.True(FindUiObject("Title").ActiveInScene);
    }

    [Fact]
    public void ErrorInViewIsLoggedAndDoesNotAffectOtherViews()
    {
        StartGame();
        PlayInput("until Title");
        GameLog.IsDebugLogEnable = false; // as in a released game
        // Replaces the update functions of two open views: one fails in each frame, the other
        // counts its calls. The count shows whether the failure stops the updates of other views.
        GameMain.Instance!.GetLua()!.DoString("""
            local Views = require 'Ui.Views'
            updates = 0
            Views.show('Title').update = function() error('broken') end
            Views.show('Notices').update = function() updates = updates + 1 end
            """);
        // The value is compared before it is reduced, so the checks with 40 down to 1 are false
        // and the 41st is true. That leaves 40 frames, the number of updates expected below.
        int errorFrames = 40;
        RunUntil(() => errorFrames-- == 0);
        Assert.Equal(40, GameMain.Instance.GetLua()!.Globals["updates"].Read<int>());
        Assert.Equal(10, Errors.Count(text => text.Contains("broken"))); // the log hides further repetitions
    }

    [Fact]
    public void TagsInPlayerNameAreShownLiterally()
    {
        const string name = "<size=99>Ren";
        string hero = File.ReadAllText($"{ContentPackage.FindContentSourceFolder()}/{HeroFiles.Folder}/Blade.json");
        // The changed hero file must be added before the game starts and loads it. As the first
        // source, it takes precedence over the file of the same path in the content.
        Assets.AddSource(new MemorySource { [$"{HeroFiles.Folder}/Blade.json"] = hero.Replace("\"Ren\"", $"\"{name}\"") }, first: true);
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Brings the name into a notice as well, so that more than one view has to escape it.
        GameLuaBridge.ShowDropEquip(1, Hero.PlayerData!.RoleName!);
        PlayInput("+2 tap F12");

        Assert.Equal((name, name), (Hero.PlayerData.RoleName, GameApi.GetPlayerName(Hero.GetRoleId())));
        string[] texts = [.. World.Roots.SelectMany(root => root.GetAll(typeof(Label), true)).Select(label => ((Label)label).Text)
            .Where(text => text.Contains("Ren"))];
        // Assert.All passes on an empty list, so the lower limit is needed to prove that at least
        // two labels with the name were found.
        Assert.InRange(texts.Length, 2, 10);
        Assert.All(texts, text => Assert.Contains(Label.EscapeTags(name), text));
    }

    [Fact]
    public void KeyReleasedDuringPauseIsNotHeldAfterwards()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Both keys go down in the battle and up after Escape, when the battle no longer runs. The
        // final 90 frames give an attack that was under way time to end, so what remains would
        // come from a key still taken as held.
        PlayInput("+1 down J", "+1 down A", "+10 tap Escape", "+5 up J", "+1 up A", "until Pause", "+5 tap Escape", "+90 tap F12");
        Assert.False(Hero.SkillController.IsInSkillAction());
        Assert.False(Hero.IsWillMove());
    }

    [Fact]
    public void AimedSkillCanBeCastWithKeyHeldSincePause()
    {
        const int frostSkillId = 20401, frostAimType = 2;
        StartGame("--battle", "Causeway:Lamplighter");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Announces an aim type for the frost skill to the battle view, so that J has to be
        // treated as the key of an aimed skill in the steps that follow.
        GameMain.Instance!.GetLua()!.DoString($"require('Ui.Views').notify('BattleViewUpdateSkillJoystick', 0, {frostSkillId}, 0, {frostAimType})");
        // J goes down while the menu is open and up 10 frames after the menu is closed. The cast
        // must work although the press itself did not happen during the battle.
        PlayInput("+2 tap Escape", "until Pause", "+5 down J", "+20 tap Escape", "+10 up J", "+10 tap F12");
        Assert.True(Hero.SkillController.IsInSkillAction());
        Assert.Empty(Errors);
    }

    /// <summary>
    /// J stays down while the second key is pressed and held. The named timeline comes only if the
    /// attack does not displace the skill during its charge or cast time.
    /// </summary>
    [Theory]
    [InlineData("Blade", "L", "Blade_FlameFull")]
    [InlineData("Lamplighter", "O", "Lamp_Frost")]
    public void HeldAttackKeyDoesNotInterruptChargeOrCastTime(string hero, string key, string timeline)
    {
        StartGame("--battle", "Causeway:" + hero);
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        PlayInput("+1 down J", $"+35 down {key}");
        // This wait is the check: the test fails if the timeline does not begin within the limit.
        RunUntil(() => Hero.SkillController.GetSkillActionName() == timeline, maxFrames: 150);
    }

    [Theory]
    [InlineData("Blade", "I", "Blade_Whirl")]
    [InlineData("Lamplighter", "U", "Lamp_Fireflies")]
    public void HeldAttackKeyDoesNotReplaceSkillPressedDuringDodge(string hero, string key, string timeline)
    {
        StartGame("--battle", "Causeway:" + hero);
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // K starts a dodge, and the skill key follows 8 frames later, while the dodge is still
        // going on. When it ends, the remembered skill must win over the held attack key.
        PlayInput("+1 down J", "+35 tap K", $"+8 tap {key}");
        RunUntil(() => Hero.SkillController.GetSkillActionName() == timeline, maxFrames: 60);
    }

    /// <summary>
    /// J goes down in the pause menu, 5 frames before Escape closes it, and is not pressed again.
    /// The attack must start from the held key and stop once it is released.
    /// </summary>
    [Fact]
    public void AttackKeyPressedDuringPauseCountsWhenBattleResumes()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        PlayInput("+1 tap Escape", "until Pause", "+20 down J", "+5 tap Escape");
        RunUntil(() => Hero.SkillController.IsInSkillAction());
        PlayInput("+1 up J", "+90 tap F12");
        Assert.False(Hero.SkillController.IsInSkillAction());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AttackStopsIfKeyIsReleasedWhileBattleViewIsHidden(bool isReleased)
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        PlayInput("+1 down J", "+20 tap F12");
        GameLuaBridge.BattleViewPhaseActionShow(false);
        // Both cases let the same number of frames pass; they differ only in whether J goes up.
        // The attack has to end in both, since the hidden view does not pass the held key on.
        PlayInput(isReleased ? "+5 up J" : "+5 tap F12", "+90 tap F12");
        Assert.False(Hero.SkillController.IsInSkillAction());
        GameLuaBridge.BattleViewPhaseActionShow(true);
        PlayInput("+15 tap F12");
        // After the view returns, the attack resumes without a new press if J is still down, and
        // stays off if J was released in the meantime.
        Assert.Equal(!isReleased, Hero.SkillController.IsInSkillAction());
    }

    [Fact]
    public void PauseMenuDoesNotMoveBattleViewInFrontOfSkillAnimation()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        _ = new SceneObject("Daybreak", UIRoot.Instance!.Trans);
        PlayInput("+1 tap Escape", "until Pause");
        string[] expectedOrder = ["BattleView", "Daybreak", "Pause"];
        // Intersect keeps the order of its first sequence, here the children of the UI root, and
        // drops other views. The comparison therefore concerns just the relative order of these
        // three.
        Assert.Equal(expectedOrder, UIRoot.Instance.Trans.Children.Select(child => child.Name).Intersect(expectedOrder));
    }

    [Fact]
    public void PauseMenuOpensAndClosesWithServerPause()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        GameMain.Instance!.GetLua()!.DoString("require('Ui.Views').notify('Battle_StartAngry', GameApi.GetLocalRoleId())");
        Assert.Contains("GuideTip", GetViewNames()); // a hint does not prevent the menu
        SetServerPause(true);
        // Escape must not close a menu that the server's pause has opened, so the flow is still
        // Pause afterwards.
        PlayInput("until Pause", "+20 tap Escape", "+5 tap F12");
        Assert.Equal((BATTLE_FLOW_TYPE.Pause, "PAUSED BY THE SERVER"), (Flow, PauseHeading));
        SetServerPause(false);
        // There are no frames between the end of the server's pause and this check, so the menu
        // must close within the call.
        Assert.Equal((BATTLE_FLOW_TYPE.Battle, false), (Flow, GetViewNames().Contains("Pause")));

        // After the server's pause, the player's own pause must work as usual: Escape opens the
        // menu and Escape closes it.
        PlayInput("+2 tap Escape", "until Pause", "+20 tap Escape", "+5 tap F12");
        Assert.Equal(BATTLE_FLOW_TYPE.Battle, Flow);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The player's menu is open before the server pauses. If Return is pressed during that pause,
    /// the menu is gone once the server resumes; if not, it stays open and returns to its earlier
    /// heading.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PauseMenuOpenedByPlayerFollowsServerPause(bool isResumePressed)
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        ClientPlayer.GameSyncMode = FRAMESYNC_MODE.ServerFrameSync; // the player cannot pause online battles
        PlayInput("+2 tap Escape", "until Pause", "+20 tap F12");
        Assert.Equal("PLAY GOES ON", PauseHeading);
        SetServerPause(true);
        Assert.Equal("PAUSED BY THE SERVER", PauseHeading);
        if (isResumePressed)
            PlayInput("+2 tap Return");
        SetServerPause(false);
        Assert.Equal(!isResumePressed, GetViewNames().Contains("Pause"));
        if (!isResumePressed)
            Assert.Equal("PLAY GOES ON", PauseHeading);
    }

    [Fact]
    public void SwitchingAutoBattleOffRestoresOwnTeaSetting()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        var manager = BattleManager.Instance;
        // The player's own limit is 30 percent and auto battle uses 40, so the two values tell
        // which setting is in force.
        manager.SetAutoUseHpItem(true, 30);
        PlayInput("+2 press BattleView/BtnAuto");
        GameLuaBridge.SendLuaLogicEvent("PauseBattleViewTicking", false); // the end of a dialogue
        Assert.Equal((true, 40), (manager.CanAutoUseHpItem(), manager.GetAutoUsePercent()));
        // The event sent in between must not make the view take 40 for the player's own setting.
        // If it did, switching auto battle off would leave 40 instead of restoring 30.
        PlayInput("+2 press BattleView/BtnAuto");
        Assert.Equal((true, 30), (manager.CanAutoUseHpItem(), manager.GetAutoUsePercent()));
    }

    [Fact]
    public void HiddenSkillButtonsStayHiddenUntilLevelShowsThem()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        GameMain.Instance!.GetLua()!.DoString("require('CsharpBridge').HideSkillSlots()");
        // Shows the attack button alone. The reset in the next line rebuilds the skills and must
        // not bring back buttons that the level has not shown yet.
        GameLuaBridge.ShowBattleViewSlot(0);
        GameLuaBridge.BattleViewResetSkills();
        Assert.Equal((true, false), (IsShown("BattleView/BtnAttack"), IsShown("BattleView/BtnSkill1")));
    }

    [Fact]
    public void LessonGoesOnIfBarklingDiesBeforeHeroReachesLineOfLight()
    {
        StartGame("--battle", "Lesson:Lamplighter");
        PlayInput("until Dialogue", "+20 tap Return", "until GuideTip");
        // Single throws unless there is exactly one monster, so this line also checks that the
        // lesson has placed its barkling. Killing it here skips the step the tip asks for, and the
        // lesson has to move on to the dodge button by itself.
        BattleMain.Instance.BattleScene!.GetAllMonster().Single().ForceKill();
        RunUntil(() => IsShown("BattleView/BtnDodge"));
        Assert.Equal((true, false), (IsShown("BattleView/BtnAttack"), GetViewNames().Contains("GuideTip")));
    }

    [Fact]
    public void FogFadesDuringSkillThatDarkensScene()
    {
        StartGame("--battle", "Lesson:Blade");
        PlayInput("until Dialogue", "+20 tap Return", "until BattleView/BtnItem");
        GameLuaBridge.ShowView("BattleFogView");
        // The three waits follow the opacity in order: fully visible first, then below 0.2 during
        // the skill, then exactly 1 again. Without the first, a fog that is still fading in could
        // satisfy the second.
        RunUntil(() => GetAlpha() == 1);
        Hero.FreeSingleSkillBySkillId(10701); // Daybreak
        RunUntil(() => GetAlpha() < 0.2f);
        RunUntil(() => GetAlpha() == 1);

        static float GetAlpha() => FindUiObject("Fog").Get<UiGroup>()!.Alpha;
    }

    [Fact]
    public void AttackKeyPressedBeforeRevivalAttacksAfterwards()
    {
        StartGame("--battle", "Causeway:Lamplighter");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        Hero.ForceKill();
        // J goes down while the revival panel is open and is not released. Return then accepts the
        // revival, and the held key must lead to the attack.
        PlayInput("until Rebirth", "+2 down J", "+20 tap Return");
        // The pattern is also false while there is no current skill, so the wait can start before
        // the hero has revived.
        RunUntil(() => Hero.SkillController.m_CurFreeSkill is { RealSkillId: 20101 });
    }

    /// <summary>
    /// The key goes down once during loading and stays down. A fight that begins at once, one with
    /// a countdown and one with several rounds must all take the key into account.
    /// </summary>
    [Theory]
    [InlineData("Causeway", "J")]
    [InlineData("Causeway", "U")]
    [InlineData("Duel", "J")]
    [InlineData("Duel", "K")]
    [InlineData("Tavern", "J")]
    public void KeyHeldSinceLoadingCountsWhenFightStarts(string battle, string key)
    {
        StartGame("--battle", battle + ":Blade");
        PlayInput("+1 down " + key);
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle, maxFrames: 2000);
        // The limit of 8 frames is the real check: the reaction must come with the start of the
        // fight and not some time later.
        RunUntil(() => IsCasting(key), maxFrames: 8);
    }

    [Fact]
    public void NextHeroReactsToKeysPressedBeforeItsRound()
    {
        StartGame("--battle", "Tavern:Blade");
        PlayInput("+1 down J");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle, maxFrames: 2000);
        // Hero changes with the round, so the first one has to be kept to detect the change.
        var firstHero = Hero;
        PlayInput("+60 tap F12");
        firstHero.ForceKill();
        RunUntil(() => Hero != firstHero && BTimerManager.Instance.CountDountWaitTime > 0, maxFrames: 2000);
        // K is tapped within the last 300 of the countdown, short enough before the start to be
        // remembered.
        RunUntil(() => BTimerManager.Instance.CountDountWaitTime <= 300);
        PlayInput("+1 tap K");
        // The order matters: the tapped dodge comes first, then the attack, because J has been
        // held since loading.
        RunUntil(() => IsCasting("K"), maxFrames: 24);
        RunUntil(() => IsCasting("J"), maxFrames: 60);
    }

    /// <summary>
    /// A key tapped up to 300 ms before the hero can act is still carried out, and one tapped 700
    /// ms before is forgotten. A null cast key stands for the second outcome.
    /// </summary>
    [Theory]
    [InlineData("countdown", 300, "U")]
    [InlineData("pause", 300, "U")]
    [InlineData("dialogue", 300, "K")]
    [InlineData("revival", 200, "U")]
    [InlineData("countdown", 700, null)]
    [InlineData("pause", 700, null)]
    public void KeyTappedShortlyBeforeFightCounts(string interruption, int ms, string? castKey)
    {
        // Converts milliseconds to frames at 60 per second: 200 gives 12, 300 gives 18 and 700
        // gives 42. If nothing is to be cast, U is tapped nonetheless.
        string tap = "+1 tap " + (castKey ?? "U"), wait = $"+{ms * 60 / 1000} tap F12";
        StartGame("--battle", (interruption == "countdown" ? "Duel" : "Causeway") + ":Blade");
        if (interruption == "countdown")
        {
            // The countdown must first be seen above zero. Before it starts, a value of zero would
            // satisfy the next condition at once, and the tap would come too early.
            RunUntil(() => BTimerManager.Instance.CountDountWaitTime > 0, maxFrames: 2000);
            RunUntil(() => BTimerManager.Instance.CountDountWaitTime <= ms);
            PlayInput(tap);
        }
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        if (interruption == "pause")
        {
            // The menu is closed with the Escape at the end, so the time between tap and fight is
            // the wait and not the 20 frames before the tap.
            PlayInput("+1 tap Escape", "until Pause", "+20 tap F12", tap, wait, "+1 tap Escape");
        }
        else if (interruption == "dialogue")
        {
            // The talk state keeps the battle from going on while the dialogue is open. The first
            // Return leads to the last line, the second closes the dialogue after the wait.
            BattleManager.Instance.SetTalk(true);
            GameMain.Instance!.GetLua()!.DoString("require('CsharpBridge').ShowDialogView(1)");
            PlayInput("until Dialogue", "+20 tap Return", tap, wait, "+1 tap Return");
        }
        else if (interruption == "revival")
        {
            Hero.ForceKill();
            PlayInput("until Rebirth", "+30 tap F12", tap, wait, "+1 tap Return");
        }
        // The flow is also Battle while the hero lies dead, so the second condition is needed for
        // the revival case.
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle && Hero.IsAlive());
        // Advances one frame at a time, for at most 20, and stops at the first action. A later
        // look could find the held-over skill already finished.
        for (int frame = 0; frame < 20 && !Hero.SkillController.IsInSkillAction(); frame++)
            PlayInput("+1 tap F12");
        // With a key, that key's skill must be running. Without one, both sides are false only if
        // the hero is doing nothing at all.
        Assert.Equal(castKey != null, castKey == null ? Hero.SkillController.IsInSkillAction() : IsCasting(castKey));
    }

    [Theory]
    [InlineData("J")]
    [InlineData("U")]
    public void TypingTextDoesNotCastSkills(string key)
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        new SceneObject("Name", UIRoot.Instance!.Trans).Add<TextField>().SceneObject.GetOrAdd<LayoutBox>().Size = new(200, 40);
        // The key goes down and up while the field has the focus. Escape ends the typing, and the
        // last 5 frames would reveal a press that was remembered for the battle.
        PlayInput("+5 press Name", "+2 down " + key, "+5 up " + key, "+1 tap Escape", "+5 tap F12");
        Assert.Equal((false, false), (Ui.IsTyping, Hero.SkillController.IsInSkillAction()));
    }

    [Fact]
    public void AttackButtonHeldWhileInputIsOffAttacksAfterwards()
    {
        var window = new FakeWindow();
        MainLoop.Attach(window);
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        InputManager.Instance.Active = false; // as during a room change
        // The mouse counts as held at this position until the value is set to null, so no further
        // press happens in this test.
        window.MousePress = FindUiObject("BattleView/BtnAttack").Get<LayoutBox>()!.ScreenRect.Center;
        PlayInput("+10 tap F12");
        Assert.False(Hero.SkillController.IsInSkillAction());
        InputManager.Instance.Active = true;
        // Input is on again but the button was not pressed anew, so the attack must come from the
        // press that began while input was off.
        RunUntil(() => Hero.SkillController.IsInSkillAction(), maxFrames: 60);

        // Repeats the check for a hidden view: the attack stops, then starts again by itself when
        // the view returns under the held mouse.
        GameLuaBridge.BattleViewPhaseActionShow(false);
        PlayInput("+90 tap F12");
        Assert.False(Hero.SkillController.IsInSkillAction());
        GameLuaBridge.BattleViewPhaseActionShow(true);
        RunUntil(() => Hero.SkillController.IsInSkillAction(), maxFrames: 60);
        window.MousePress = null;
        PlayInput("+90 tap F12");
        Assert.False(Hero.SkillController.IsInSkillAction());
    }

    /// <summary>
    /// The button is held by mouse and key together, and one of them is released. The attack must
    /// go on until the other is released too, in either order.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AttackContinuesIfKeyOrMouseStillHoldsButton(bool isKeyReleasedFirst)
    {
        var window = new FakeWindow();
        MainLoop.Attach(window);
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        window.MousePress = FindUiObject("BattleView/BtnAttack").Get<LayoutBox>()!.ScreenRect.Center;
        PlayInput("+1 tap F12", "+30 down J", "+30 tap F12");
        ReleaseAttack(isKeyReleasedFirst);
        PlayInput("+90 tap F12");
        // After 90 frames an attack begun before the release would be over, so an action seen now
        // comes from the remaining press.
        RunUntil(() => Hero.SkillController.IsInSkillAction(), maxFrames: 60);
        ReleaseAttack(!isKeyReleasedFirst);
        PlayInput("+90 tap F12");
        Assert.False(Hero.SkillController.IsInSkillAction());

        void ReleaseAttack(bool isKey)
        {
            if (isKey)
                PlayInput("+1 up J");
            else
                window.MousePress = null;
        }
    }

    /// <param name="isPressedEarly">Whether the button is pressed while the battle does not accept input yet.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SingleMouseMovementAimsSkill(bool isPressedEarly)
    {
        // The third combo slot, which belongs to BtnSkill3 and to the key O.
        const int frostSlot = 3;
        var window = new FakeWindow();
        MainLoop.Attach(window);
        StartGame("--battle", "Causeway:Lamplighter");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        Vec2 center = FindUiObject("BattleView/BtnSkill3").Get<LayoutBox>()!.ScreenRect.Center;
        InputManager.Instance.Active = !isPressedEarly;
        window.MousePress = center;
        PlayInput("+5 tap F12");
        InputManager.Instance.Active = true;
        // The cursor has a meaningful position only once the skill is being aimed, so the start is
        // read after this.
        RunUntil(() => Hero.GetComboSkill(frostSlot)!.IsMovingJoyCursorSkill);
        var start = Hero.GetComboSkill(frostSlot)!.CursorPosition.x;
        // Jumps 100 to the left in one step, with no movement after it. The cursor must follow
        // although the pointer then rests.
        window.MousePress = center - new Vec2(100, 0);
        PlayInput("+10 tap F12");
        Assert.True(Hero.GetComboSkill(frostSlot)!.CursorPosition.x < start);
    }

    [Theory]
    [InlineData("BattleView/Hero", 0)]
    [InlineData("Versus/Rival", 1)]
    public void ProtectionMarkIsHiddenOnlyWhenItsProtectionEnds(string status, int heroIndex)
    {
        StartGame("--battle", "Duel");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle, maxFrames: 2000);
        // True sorts above false, so the descending order puts the player's own hero first. Index
        // 0 is then the own hero and index 1 the rival.
        int hero = BattleMain.Instance.BattleScene!.GetAllHeros().OrderByDescending(one => one == Hero).ElementAt(heroIndex).EntityIndex;
        GameLuaBridge.SetBattleViewProtectSign(hero, 0, true, 0.5f);
        // Ends a protection of another kind that was not active. The mark belongs to kind 0 and
        // has to stay until kind 0 ends.
        GameLuaBridge.SetBattleViewProtectSign(hero, 2, false, 0);
        Assert.True(IsShown(status + "/Hp/Guard"));
        GameLuaBridge.SetBattleViewProtectSign(hero, 0, false, 0);
        Assert.False(IsShown(status + "/Hp/Guard"));
    }

    [Fact]
    public void ClockOfRoundStopsAtZero()
    {
        StartGame("--battle", "Team");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle, maxFrames: 2000);
        BattleMain.Instance.LevelData!.LevelLimitTime = 5000; // one second after the countdown
        RunUntil(() => BattleManager.Instance.IsBattleTimeOver());
        // Lets the battle run a little past its limit, where a clock that goes on counting would
        // leave zero.
        PlayInput("+5 tap F12");
        Assert.Equal("0", FindUiObject("Versus/Clock/Seconds").Get<Label>()!.Text);
    }

    /// <summary>
    /// A second press after 8 frames counts as part of a double press and is ignored. After 40
    /// frames it is deliberate and breaks off the whirl.
    /// </summary>
    [Theory]
    [InlineData(8, true)]
    [InlineData(40, false)]
    public void DoublePressDoesNotBreakOffWhirl(int framesBetweenPresses, bool continues)
    {
        StartGame("--battle", "Causeway:Blade");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        PlayInput("+20 tap I", $"+{framesBetweenPresses} tap I", "+10 tap F12");
        Assert.Equal(continues, Hero.GetCurActionStateId() == ACTION_STATE.GuideSpellSkill);
    }

    [Fact]
    public void MoveKeysControlSkillCursorOnlyWhileAiming()
    {
        const int frostSlot = 3;
        StartGame("--battle", "Causeway:Lamplighter");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        GameLuaBridge.ResetPvpUIData(); // the start of a round does not change which skills can be aimed
        int start = Hero.GetPosition().x;
        // Both keys stay down to the end. While O aims, D must move the cursor to the right of its
        // first position and leave the hero where he stands.
        PlayInput("+1 down O", "+5 down D", "+20 tap F12");
        Assert.True(Hero.GetComboSkill(frostSlot)!.CursorPosition.x > Hero.GetComboSkill(frostSlot)!.GetInitPos().x);
        Assert.Equal(start, Hero.GetPosition().x);

        // Once the skill is over, D is still held and must move the hero again without a new
        // press.
        RunUntil(() => !Hero.SkillController.IsInSkillAction());
        PlayInput("+20 tap F12");
        Assert.True(Hero.GetPosition().x > start);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Shows the hint in several situations. As long as something cuts it short or covers it, a new
    /// request shows it again; after it has been visible for its full time, further requests are
    /// ignored.
    /// </summary>
    [Fact]
    public void RageHintIsRepeatedOnlyIfInterrupted()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        const string showRageHintScript = "require('Ui.Views').notify('Battle_StartAngry', GameApi.GetLocalRoleId())";
        Do(showRageHintScript);
        Assert.Contains("GuideTip", GetViewNames());
        Do("require('CsharpBridge').ShowDialogView(1)");
        Assert.DoesNotContain("GuideTip", GetViewNames());

        // Closes the dialogue, so that the next request is not blocked by it.
        PlayInput("until Dialogue", "+2 tap Return", "+20 tap Return", "+20 tap F12");
        Do(showRageHintScript);
        Assert.Contains("GuideTip", GetViewNames());
        GameLuaBridge.ShowPvpWait(0);
        Assert.DoesNotContain("GuideTip", GetViewNames());

        Do(showRageHintScript);
        GameLuaBridge.HideView("BattleView"); // as in the slow motion after a victory
        PlayInput("+2 tap F12");
        Assert.DoesNotContain("GuideTip", GetViewNames());
        GameLuaBridge.BattleViewPhaseActionShow(true);

        Do(showRageHintScript);
        Do("require('Ui.Views').show('ConfirmNextStepsView')");
        // 450 frames are 7.5 seconds at 60 per second. Time spent under the dialog must not count
        // as time shown.
        PlayInput("+450 tap F12");
        Do("require('Ui.Views').close('ConfirmNextStepsView')");
        Assert.Contains("GuideTip", GetViewNames()); // the dialog covered the hint

        // The same 450 frames, now with the hint in view, are enough to count it as read, so the
        // next request has no effect.
        PlayInput("+450 tap F12");
        Do(showRageHintScript);
        Assert.DoesNotContain("GuideTip", GetViewNames());

        // Runs the script and lets two frames pass, so the views have reacted before the next
        // check.
        void Do(string script)
        {
            GameMain.Instance!.GetLua()!.DoString(script);
            PlayInput("+2 tap F12");
        }
    }

    [Fact]
    public void BattleResumesAfterDialoguesAndTips()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Adds a dialogue and a tip under the id -1, so the test does not depend on the texts of
        // the game. The speaker "Hero" is to be replaced by the player's name, hence "Ren" below.
        GameMain.Instance!.GetLua()!.DoString("""
            require("Language.Dialogues")[-1] = { { who = "Warden", text = "Halt." }, { who = "Hero", text = "No." } }
            require("Language.GuideTips")[-1] = { text = "Press {dodge}.", completedBy = "dodge" }
            require("CsharpBridge").ShowDialogView(-1)
            BattleManager.Instance:SetTalk(true)
            """);
        PlayInput("until Dialogue", "+2 tap Return");
        Assert.Equal(("Ren", BATTLE_FLOW_TYPE.Talking), (FindUiObject("Dialogue/Panel/Name").Get<Label>()!.Text, Flow));
        PlayInput("+2 tap Return", "+4 tap F12");
        Assert.Equal(BATTLE_FLOW_TYPE.Battle, Flow);

        BattleManager.Instance.Pause(true);
        GameLuaBridge.ShowGuideTip(true, -1);
        // The tip waits for a dodge, so an attack must not complete it. Opening and closing the
        // pause menu must not end the tip's own pause either, which is why the flow is still
        // Pause.
        PlayInput("+5 tap J", "+2 tap Escape", "until Pause", "+2 tap Escape");
        Assert.Equal(BATTLE_FLOW_TYPE.Pause, Flow);
        // K does two things at once: it completes the tip, which resumes the battle, and it makes
        // the hero dodge.
        PlayInput("+2 tap K", "+4 tap F12");
        Assert.True(Hero.SkillController.IsInSkillAction());
        Assert.DoesNotContain("GuideTip", GetViewNames());
        Assert.Empty(Errors);
    }

    [Fact]
    public void DialogueContinuesAfterServerPause()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        GameMain.Instance!.GetLua()!.DoString("require('CsharpBridge').ShowDialogView(1) BattleManager.Instance:SetTalk(true)");
        PlayInput("until Dialogue", "+2 tap F12");
        SetServerPause(true);
        PlayInput("until Pause", "+2 tap F12");
        Assert.Equal(BATTLE_FLOW_TYPE.Pause, Flow);
        SetServerPause(false);
        // The flow has to go back to Talking and not to Battle, as the dialogue below the pause
        // menu is not finished.
        Assert.Equal(BATTLE_FLOW_TYPE.Talking, Flow);
        PlayInput("+20 tap Return", "+20 tap Return", "+20 tap F12");
        Assert.Equal(BATTLE_FLOW_TYPE.Battle, Flow);
        Assert.Empty(Errors);
    }

    [Fact]
    public void ScriptCanUseItemByType()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        var tea = Hero.GetItem(BATTLEITEM_MAINTYPE.Medicine)!;
        int count = tea.Count;
        // Sets a low, known health, so that the effect of the tea can be seen as a value above
        // 1000.
        Hero.Attr.SetHp(1000);
        GameMain.Instance!.GetLua()!.DoString("BattleManager.Instance:UseItemOfType(6)");
        // Both conditions must hold in the same frame: one item is used up, and the health has
        // risen.
        RunUntil(() => tea.Count == count - 1 && Hero.Attr.HP > 1000);
    }

    [Fact]
    public void DialoguesAreQueuedAndTipsAreStacked()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Creates dialogues and tips with the ids -1 to -3. Just the third tip can be completed by
        // dodging; for the others, the expression yields nil.
        GameMain.Instance!.GetLua()!.DoString("""
            for id, text in ipairs { "One", "Two", "Three" } do
              require("Language.Dialogues")[-id] = { { who = "Warden", text = text } }
              require("Language.GuideTips")[-id] = { text = text, completedBy = id == 3 and "dodge" or nil }
            end
            """);
        foreach (int id in (int[])[-1, -2, -3])
        {
            GameLuaBridge.ShowDialogView(id);
            GameLuaBridge.ShowGuideTip(true, id);
        }
        // All three of each were requested. The dialogue shows the first because later ones queue
        // up, while the tip shows the last because each new one covers those before it.
        Assert.Equal(("One", "Three"), (Text("Dialogue"), Text("GuideTip")));
        // Takes the middle entry out of the queue and out of the stack. Neither is visible at this
        // moment, so the texts must not change.
        GameLuaBridge.HideDialogView(-2);
        GameLuaBridge.ShowGuideTip(false, -2);
        Assert.Equal(("One", "Three"), (Text("Dialogue"), Text("GuideTip")));

        PlayInput("until Dialogue", "+2 tap Return", "+2 tap F12");
        // "Two" was withdrawn while waiting, so "Three" follows directly on "One".
        Assert.Equal("Three", Text("Dialogue"));
        GameLuaBridge.HideDialogView(-3);
        Assert.DoesNotContain("Dialogue", GetViewNames());
        PlayInput("+2 tap K", "+4 tap F12");
        // The dodge completes the third tip. The second has been removed, so the first comes to
        // light again.
        Assert.Equal("One", Text("GuideTip"));
        GameLuaBridge.ShowGuideTip(false, -1);
        Assert.DoesNotContain("GuideTip", GetViewNames());
        Assert.Empty(Errors);

        static string Text(string view) => FindUiObject(view + "/Panel/Text").Get<Label>()!.Text;
    }

    [Fact]
    public void SkillButtonsBrightenAfterChannelingEnds()
    {
        StartGame("--battle", "Causeway:Blade");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        PlayInput("+20 tap I");
        // The dimmed state has to be seen first. Otherwise the final check would also pass if the
        // buttons had not reacted to the channeling at all.
        RunUntil(() => !IsBright());
        RunUntil(() => Hero.GetCurActionStateId() == ACTION_STATE.GuideSpellSkill);
        RunUntil(() => !Hero.SkillController.IsInSkillState());
        // No frames pass after the state has ended, so the icons must already be bright again.
        Assert.True(IsBright());

        bool IsBright() => FindUiObject("BattleView/BtnSkill1/Plate/Icon").Get<Image>()!.Color == new Color(1, 1, 1);
    }

    [Fact]
    public void FollowUpSkillButtonIsInitiallyLocked()
    {
        StartGame("--battle", "Causeway:Blade");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        PlayInput("+20 tap L");
        var button = FindUiObject("BattleView/BtnSkill4");
        RunUntil(() => button.Find("Glow")!.Active);
        // The follow-up is announced by the glow but cannot be used yet: the bar is shown, and the
        // time window is still full.
        Assert.True(button.Find("Plate/Barred")!.Active);
        Assert.Equal(1, button.Find("Window")!.Get<Image>()!.FillAmount);
    }

    [Fact]
    public void BuffIconStopsBlinkingWhenBuffIsRefreshed()
    {
        const int poisonBuffId = 1009;
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        AddPoison();
        // The poison was added last, so its icon is taken to be the last active one.
        var icon = FindUiObject("BattleView/Hero/Buffs").Children.Last(child => child.Active).Get<UiGroup>()!;
        // Low opacity shows that the icon has begun to blink. Only from this state can the refresh
        // prove that it stops.
        RunUntil(() => icon.Alpha < 0.5f);
        AddPoison();
        PlayInput("+2 tap F12");
        Assert.Equal(1, icon.Alpha);
        RunUntil(() => icon.Alpha < 0.5f); // when the new duration ends

        static void AddPoison() => BuffControl.TryAddBuff(poisonBuffId, 0, 0, Hero, Hero, false, null);
    }

    [Fact]
    public void MechanicIconSetBeforeViewOpensCanBeChangedAndHiddenWhilePressed()
    {
        const int hash = 7;
        StartGame("--battle", "Causeway");
        RunUntil(() => BattleMain.Instance.BattleScene?.MainActor != null);
        // Makes sure the mark is set before the view exists, so the view has to pick it up when it
        // opens.
        Assert.DoesNotContain("BattleView", GetViewNames());
        BattleManager.Instance.SetEntityBuffSysMech(Hero.EntityIndex, hash, null, "Old");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        var icon = FindUiObject("BattleView/Hero/Buffs").Children.Last(child => child.Active);
        // The same hash addresses the existing mark, so its text is replaced.
        BattleManager.Instance.SetEntityBuffSysMech(Hero.EntityIndex, hash, null, "New");
        // Presses the icon without releasing it. The explanation is therefore open when the mark
        // is hidden, and both have to disappear.
        icon.Get<PointerEvents>()!.Down.Emit(default);
        Assert.Equal("New", FindUiObject("Notices/Mechanism/Text").Get<Label>()!.Text);
        BattleManager.Instance.ShowEntityBuffSysMech(Hero.EntityIndex, hash, false);
        Assert.Equal((false, false), (icon.Active, IsShown("Notices/Mechanism")));
        Assert.Empty(Errors);
    }

    [Fact]
    public void LastMinuteIsAnnouncedWhenItBeginsDuringRoomTimer()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Leaves 61 seconds, so the last minute begins after about one second, while the room
        // timer of 5 seconds set in the next line is running.
        BattleMain.Instance.LevelData!.LevelLimitTime = BattleMain.Instance.Battle!.GetBattlePastTime() + 61_000;
        GameLuaBridge.SendLuaLogicEvent("SetRoomDownTime", true, 5000);
        PlayInput("+90 tap F12");
        // 90 frames are 1.5 seconds. The room timer has 3.5 seconds left and shows them rounded up
        // as 00:04, while the banner for the last minute is already there.
        Assert.Equal((true, "00:04"), (IsShown("BattleView/Banner"), FindUiObject("BattleView/Timer").Get<Label>()!.Text));
        PlayInput("+120 tap F12");
        GameLuaBridge.SendLuaLogicEvent("SetRoomDownTime", false, 0);
        PlayInput("+2 tap F12");
        // The announcement has run its course during the room timer and must not start again when
        // the timer is taken away.
        Assert.False(IsShown("BattleView/Banner"));
    }

    [Fact]
    public void HudShowsOneHpAfterLethalDamageInTraining()
    {
        StartGame("--battle", "Training");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Deals exactly as much damage as the hero has health. In training one point has to
        // remain.
        Hero.Attr.ChangeHp(-Hero.Attr.HP, 0, default, true, true, false);
        // The blank after the 1 excludes values such as 10 or 1000.
        Assert.StartsWith("1 ", FindUiObject("BattleView/Hero/Hp/Text").Get<Label>()!.Text);
    }

    [Fact]
    public void NoticesShowPlayerNamesAsPlainText()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        PlayInput("+2 tap H");
        // The braces look like a placeholder in a text, such as {dodge} in a tip, and have to
        // appear unchanged.
        GameLuaBridge.SendLuaLogicEvent("Battle_HeroLeave", 2, "{Ash}");
        Assert.Equal(
            ["You are unhurt. Keep the tea for later.", "{Ash} has left the battle."],
            FindUiObject("Notices/Tips").Children.Skip(1).Select(tip => tip.Find("Text")!.Get<Label>()!.Text));
        Assert.Empty(Errors);
    }

    [Fact]
    public void BossWarningDisappearsWhenRoomIsCleared()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        GameLuaBridge.ShowBossTip1("Tip_Flood");
        GameLuaBridge.ShowNormalTip("Tip_WayOut");
        Assert.Equal(3, CountNotices()); // includes the template
        GameLuaBridge.BattleViewShowMonsterClearTip();
        // The template and the tip about the way out remain; the boss warning alone is removed.
        Assert.Equal(2, CountNotices());

        static int CountNotices() => FindUiObject("Notices/Tips").Children.Count;
    }

    [Fact]
    public void DamageNumbersCanBeDisabledInSettings()
    {
        StartGame();
        PlayInput("until Title", "+2 press Title/Menu/Settings", "+20 tap D");
        // The setting must be on beforehand, or the press on its row would not show that it can be
        // switched off.
        Assert.True(BattleQualitySetting.IsShowSelfJumpFont);
        PlayInput("+2 press Settings/Panel/Rows/IsShowSelfJumpFont", "+2 press Settings/Panel/Done");
        Assert.False(BattleQualitySetting.IsShowSelfJumpFont);
        Assert.DoesNotContain("Settings", GetViewNames());
        Assert.Empty(Errors);
    }

    [Fact]
    public void CountdownNeverShowsNumberOfPreviousCountdown()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        GameLuaBridge.ShowPvpWait(1000);
        PlayInput("+2 tap F12");
        GameLuaBridge.ShowPvpWait(3000);
        // Read directly after the call, with no frame in between, so a number left from the first
        // countdown would be seen.
        Assert.Equal("3", FindUiObject("BattleView/Countdown/Seconds").Get<Label>()!.Text);
    }

    [Fact]
    public void SettingsChangedInRoomWithOwnPostProcessingAlsoApplyToTitleScreen()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Gives the camera another profile, as a room with its own look does. The setting is then
        // changed while this profile is in use.
        FindVolume().Profile = ResourcesManager.Instance.LoadProfile("Deep");
        PlayInput("+2 tap Escape", "until Pause", "+20 press Pause/Panel/Settings", "until Settings", "+20 press Settings/Panel/Rows/HighPostEnabled",
            "+2 press Settings/Panel/Done", "+20 press Pause/Panel/GiveUp", "+2 press Pause/Panel/GiveUp", "until Result", "+2 tap Return", "until Title");
        // The title screen uses a profile that was not active when the setting was changed, so the
        // setting has to be applied again on the way back.
        Assert.False(FindVolume().Profile!.Find("vignette")!.Enabled);

        // Goes through the current main camera each time, as the title screen may have a different
        // one from the battle.
        static PostProcessingVolume FindVolume() => World.MainCamera!.SceneObject.Get<PostProcessingVolume>()!;
    }

    [Fact]
    public void DeadPlayerCanReviveWhileSpectating()
    {
        const string declineButtonPath = "Rebirth/Panel/Refuse";
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        BattlePlayerManager.Instance.SetIsMultiply(true);
        Hero.ForceKill();
        PlayInput("until Rebirth", "+20 tap F12");
        // In a team battle, refusing is not offered at first; it appears once the countdown for a
        // fully dead team is withdrawn.
        Assert.False(IsShown(declineButtonPath));

        GameLuaBridge.TeamAllDeadCountdown(0); // simulates the revival of a teammate
        PlayInput($"until {declineButtonPath}", $"+2 press {declineButtonPath}", "+20 tap F12");
        Assert.Equal((false, false), (IsShown(declineButtonPath), IsShown("BattleView/Stick")));
        // Opens the panel again with the button shown to spectators, then refuses a second time,
        // now by keyboard. Refusing must not be final while the team still fights.
        PlayInput("until RebirthButton/Rise", "+2 tap Return", $"until {declineButtonPath}", "+2 tap S", "+2 tap Return", "until RebirthButton/Rise",
            "+2 tap F12");

        GameLuaBridge.TeamAllDeadCountdown(10);
        // The countdown brings the panel back without the button, and accepting has to work after
        // two refusals.
        PlayInput("until Rebirth", "+2 press Rebirth/Panel/Rise");
        RunUntil(() => Hero.IsAlive() && IsShown("BattleView/Stick"));
        Assert.DoesNotContain("Rebirth", GetViewNames());
        Assert.Empty(Errors);
    }

    [Fact]
    public void KeyPressesForOtherMenusDoNotRevive()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        Hero.ForceKill();
        PlayInput("until Rebirth");
        GameLuaBridge.ShowDialogView(1);
        BattleManager.Instance.SetTalk(true);
        // More taps on Return than the dialogue has lines. The surplus ones must not reach the
        // revival panel that lies behind it.
        PlayInput("until Dialogue", "+2 tap Return", "+12 tap Return", "+12 tap Return", "+12 tap Return", "+12 tap Return");
        Assert.Equal((true, false, BATTLE_FLOW_TYPE.Battle), (Hero.IsDead(), IsShown("Dialogue"), Flow));

        // The same for the pause menu: the first Return closes it, and those that follow 12 frames
        // apart must not revive the hero.
        PlayInput("until Rebirth", "+2 tap Escape", "until Pause", "+2 tap Return", "+12 tap Return", "+12 tap Return");
        Assert.Equal((true, false), (Hero.IsDead(), IsShown("Pause")));

        BattlePlayerManager.Instance.SetIsMultiply(true);
        // Selects the button for refusing, which the countdown then removes. Neither the Return
        // without it nor the one after its return may fall through to the button for reviving.
        PlayInput("until Rebirth", "+2 tap S");
        GameLuaBridge.TeamAllDeadCountdown(10); // removes the selected button
        PlayInput("+2 tap Return");
        GameLuaBridge.TeamAllDeadCountdown(0);
        PlayInput("+2 tap Return", "+20 tap F12");
        Assert.True(Hero.IsDead());
        Assert.Empty(Errors);
    }

    [Fact]
    public void RevivalPanelCoversGiftMenu()
    {
        StartGame("--battle", "Endless");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        GameLuaBridge.SendLuaToOpenView(ViewEvents.ShowRevivePopView, "RevivePopView", true);
        PlayInput("until Rebirth");
        // Opened after the revival panel, yet it must not cover it.
        GameLuaBridge.SendLuaToOpenView(ViewEvents.ShowConfirmNextStepsView, "ConfirmNextStepsView");
        PlayInput("until NextSteps", "+60 tap F12");
        Assert.True(IsShown("Rebirth"));
    }

    [Fact]
    public void SecondConfirmKeyPressDoesNotReachMenuBehindClosedOne()
    {
        StartGame("--battle", "Endless");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        GameLuaBridge.SendLuaToOpenView(ViewEvents.ShowConfirmNextStepsView, "ConfirmNextStepsView");
        // The first Return closes the pause menu, and the second comes 6 frames later, too soon to
        // be meant for the menu behind it.
        PlayInput("until NextSteps", "+60 tap Escape", "until Pause", "+30 tap Return", "+6 tap Return", "+6 tap F12");
        Assert.Equal((false, true), (IsShown("Pause"), IsShown("NextSteps")));
        // After 30 frames, Return is a new decision and closes the remaining menu.
        PlayInput("+30 tap Return", "+6 tap F12");
        Assert.False(IsShown("NextSteps"));
    }

    [Fact]
    public void BattleContinuesOnlyIfRevivalIsAccepted()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        Hero.ForceKill();
        PlayInput("until Rebirth", "+2 tap Return");
        RunUntil(() => Hero.IsAlive() && !GetViewNames().Contains("Rebirth"));
        PlayInput("+240 tap F12"); // wait until the hero is no longer invincible
        Hero.ForceKill();
        // Moves to the button for refusing and confirms, which must end the battle as a defeat.
        PlayInput("until Rebirth", "+2 tap S", "+2 tap Return", "until Result");
        Assert.Equal("DEFEAT", FindUiObject("Result/Panel/Heading").Get<Label>()!.Text);
        Assert.Empty(Errors);
    }

    [Fact]
    public void LessonResultListsDropsLeftOnGroundAndRewards()
    {
        StartGame("--battle", "Lesson");
        PlayInput("until Dialogue", "+12 tap Return");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle && BattleMain.Instance.BattleScene!.GetAllMonster().Count > 0);
        BattleMain.Instance.BattleScene!.GetAllMonster()[0].ForceKill();
        PlayInput("+60 tap F12");
        // Ends the battle while the drops still lie on the ground, so the result has to add them
        // itself.
        BattleManager.Instance.ReqWinBattle();
        PlayInput("until Result", "+2 tap F12");
        string[] items = FindUiObject("Result/Panel/Drops").Get<Label>()!.Text.Split('·', StringSplitOptions.TrimEntries);
        // The non-breaking spaces keep name and number on one line. Sorting in descending order
        // makes the check independent of the order in the label and puts the coin before the tea.
        Assert.Equal(["Paper\u00A0coin\u00A0<color=gold>×2</color>", "Lantern\u00A0tea\u00A0<color=gold>×3</color>"], items.Order().Reverse());
        Assert.Empty(Errors);
    }

    [Fact]
    public void InterruptedHealingItemStillHeals()
    {
        StartGame("--battle", "Causeway:Blade");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        Hero.Attr.ChangeHp(-Hero.Attr.HP / 2, 0, default, true, true, false);
        var hurt = Hero.Attr.HP;
        PlayInput("+20 tap H");
        RunUntil(Hero.SkillController.IsInSkillAction);
        // Breaks off the action as soon as it has begun, before healing that depends on its end
        // could take place.
        Hero.SkillController.ForceBreak();
        PlayInput("+60 tap F12");
        Assert.True(Hero.Attr.HP > hurt);
    }

    [Fact]
    public void InteractionMarkerIsAboveModelHead()
    {
        StartGame("--battle", "Causeway");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        SceneObject model = Hero.Avatar.m_ModelObj!, head = model.Find("Node_Head")!;
        // The marker may be requested for the model or for its head. Both must place it 20 to 60
        // above the head on screen.
        foreach (SceneObject given in new[] { model, head })
        {
            GameLuaBridge.BattleViewShowInteractionKeyTip(given, 0);
            PlayInput("+2 tap F12");
            Assert.InRange(FindUiObject("BattleView/Near").Get<LayoutBox>()!.ScreenRect.Y - World.MainCamera!.WorldToScreen(head.WorldPosition).Y, 20, 60);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void RejectedBattleShowsMessage()
    {
        StartGame("--battle", "Causeway:Nobody");
        // While the loading view does not exist, the expression is null, and the comparison with
        // true makes that a plain false.
        RunUntil(() => World.Find("UI/UIRoot/Loading/State")?.Get<Label>()!.Text.Contains("has refused") == true);
        PlayInput("until Loading", "+2 tap Return", "until Title");
    }

    [Fact]
    public void RecordedBattleCanBeReplayed()
    {
        StartGame();
        PlayInput("until Title", "+2 press Title/Menu/Settings", "+20 press Settings/Panel/Rows/SyncWriteRecord", "+2 tap Escape", "+2 press Title/Menu/Play");
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        PlayInput("+1 down A", "+20 up A", "+10 tap Escape");
        var place = Hero.GetPosition();
        PlayInput("+20 press Pause/Panel/GiveUp", "+2 press Pause/Panel/GiveUp", "until Result", "+2 tap Escape", "until Title");
        // The second line of this record breaks off, so the list must show it as damaged and still
        // offer the good one.
        File.WriteAllText(GameUtil.GetRecordPath() + "/19990101000000.record.log", "{\"roleId\":1}\n{");

        PlayInput("+2 press Title/Menu/Look/Records", "until Records");
        Assert.Equal(
            [("Lantern Causeway", "Ren"), ("Damaged record", "")],
            FindUiObject("Records/Panel/Rows").Children.Skip(1).Select(row => (row.Find("Text")!.Get<Label>()!.Text, row.Find("Players")!.Get<Label>()!.Text)));
        PlayInput("+12 tap RightArrow", "+12 tap Return"); // there is no second page, so the first record stays selected
        RunUntil(() => Flow == BATTLE_FLOW_TYPE.Battle);
        // Uses the same delays as the recorded battle (1, 20 and 10 frames), so the pause falls on
        // the same moment. The equal position shows that the recorded movement is replayed and
        // that W has no effect.
        PlayInput("+1 down W", "+20 up W", "+10 tap Escape");
        Assert.Equal((place, BATTLE_FLOW_TYPE.Pause), (Hero.GetPosition(), Flow));
        PlayInput("+20 press Pause/Panel/GiveUp", "until Title", "+2 press Title/Menu/Look/Watch");
        RunUntil(() => World.Find("UI/UIRoot/Loading/State")?.Get<Label>()!.Text.Contains("nothing to watch") == true);
        PlayInput("until Loading", "+2 tap Return", "until Title");
        Assert.Empty(Errors);
    }

    [Fact]
    public void LoadingCanBeCancelledAtAnyTime()
    {
        StartGame();
        // The delays let Escape fall into different stages of loading. Each round begins by
        // waiting for the title, so it also proves that the previous cancellation led back there.
        foreach (int frames in new[] { 1, 4, 30, 90, 130 })
            PlayInput("until Title", "+2 tap Return", $"+{frames} tap Escape", "+5 tap F12");
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Causeway:Lamplighter", null)]
    [InlineData("Nowhere", "Available setups: ")]
    [InlineData("Causeway:Nobody", "Nobody")]
    public void UnknownBattleIsReportedBeforeStart(string token, string? expectedError)
    {
        Assert.Equal(expectedError == null, Startup.IsBattleOptionValid(CommandLineOptions.Parse(["--battle", token])));
        // The messages are joined, so the expected part may stand in any of them.
        Assert.Contains(expectedError ?? "", string.Concat(Errors));
    }

    [Fact]
    public void LuaBridgeDefinesEveryFunctionCalledByGame()
    {
        string folder = $"{ContentPackage.FindContentSourceFolder()}/../src/Game/Shell/LuaHost/Bridge";
        string sources = string.Concat(Directory.GetFiles(folder).Select(File.ReadAllText));
        // Collects the first text argument of the calls that lead to Lua. For example,
        // Send("SomeName" yields SomeName.
        string[] names = [.. Regex.Matches(sources, """(?:CallLua|Send|Query<.+?>)\("(\w+)""").Select(match => match.Groups[1].Value)];
        // Assert.All accepts an empty list, so this makes sure that the pattern still matches the
        // sources.
        Assert.True(names.Length > 100);
        StartGame();
        // The Lua table is looked up after the title has appeared, when the game's scripts have
        // been loaded.
        PlayInput("until Title");
        Assert.All(names, name => Assert.True(LuaFunctionCaller.Instance.GetLuaTable(GameLuaBridge.TableName)!.ContainsKey(name)));
    }

    /// <summary>
    /// Applies the server's pause message directly, without a connection, so the tests can check
    /// its effect right after the call.
    /// </summary>
    private static void SetServerPause(bool isPaused) => new BattlePauseFrame { IsPaused = isPaused }.PauseOrResumeBattle();

    /// <summary>Returns whether the hero is casting the skill of the given key.</summary>
    private static bool IsCasting(string key) => Hero.SkillController.CurFreeComboSkill?.SlotId == key switch { "J" => 0, "U" => 1, _ => 8 };

    /// <summary>
    /// False both for a missing object and for one that is hidden itself or through a parent.
    /// </summary>
    private static bool IsShown(string path) => UIRoot.Instance!.Trans.Find(path) is { ActiveInScene: true };

    /// <summary>
    /// The result is null if nothing has this path, so using it before the view is open throws.
    /// </summary>
    private static SceneObject FindUiObject(string path) => World.Find("UI/UIRoot/" + path)!;

    /// <summary>
    /// Lists just the direct children of the UI root, which tells whether a view exists, not
    /// whether it can be seen.
    /// </summary>
    private static string[] GetViewNames() => [.. UIRoot.Instance!.Trans.Children.Select(view => view.Name)];

    /// <summary>
    /// Sorted, so the order of siblings does not matter. Duplicates are kept, so a second copy of
    /// an object shows up as a difference.
    /// </summary>
    private static string[] GetNamesRecursively(IEnumerable<SceneObject> objects) =>
        [.. objects.SelectMany(one => GetNamesRecursively(one.Children).Append(one.Name)).Order()];
}
