using Frameward.App.Editor;
using Frameward.Game.Battle.Ai;

namespace Frameward.App.Tests.Editor;

public class EditorViewTests : EditorTest
{
    [Fact]
    public void ReloadKeepsMonstersAndHeroSetup()
    {
        PlayInput("+1 down D", "+20 up D", "+10 tap Minus");
        var place = AddMonster(1004).GetPosition();
        Assert.Equal(Hero.GetPosition(), place);
        Find<Dropdown>("ToolBar/Actor/Dropdown").SelectedIndex = 1;
        Click("ToolBar/BtnAddFriends");
        Assert.Equal([1, 2], Scene.GetAllHeros().Select(hero => hero.JobConfig!.id));

        SubmitField("ToolBar/Actor/InputWeapon", "102", "ToolBar/Actor/BtnEquip"); // the weapon is for the selected class, not for the current hero
        Click(ReloadButtonPath);
        RunFrames(5);
        Assert.Equal((2, 1f), (Assert.Single(Scene.GetAllHeros()).JobConfig!.id, Clock.TimeScale));
        Assert.Equal(102, ClientPlayer.BattleLevelInfo!.PlayerList.Single().Equips.Single().BaseInfo.ConfigId);
        Assert.Equal(place, Assert.Single(Scene.GetAllMonster()).GetPosition());
        Assert.Same(Hero, BattleView.Followed);
        PlayInput("+1 tap K", "+4 tap F12");
        Assert.True(Hero.SkillController.IsInSkillAction());

        Click("Settings/Back/BtnClearMonster", ReloadButtonPath);
        RunFrames(2);
        Assert.Equal(0, World.Find("UI/UIRoot/BattleView/BtnDodge/Plate/Wait")!.Get<Image>()!.FillAmount);
        Assert.Empty(Scene.GetAllMonster());
        Assert.Empty(Errors);
    }

    [Fact]
    public void AutoBattleContinuesAfterReload()
    {
        PlayInput("+2 press BattleView/BtnAuto");
        Click(ReloadButtonPath);
        RunFrames(5);
        Assert.Equal((true, true), (Hero.AIToggle, World.Find("UI/UIRoot/BattleView/BtnAuto/On")!.ActiveInScene));
    }

    [Fact]
    public void ReloadWithMissingClassUsesDefaultClass()
    {
        var classes = Find<Dropdown>("ToolBar/Actor/Dropdown");
        classes.Options = [.. classes.Options, "99_Removed"];
        classes.SelectedIndex = classes.Options.Count - 1;
        Click(ReloadButtonPath);
        RunFrames(5);
        Assert.Equal(1, Hero.JobConfig!.id);
        Assert.Empty(Errors);
    }

    [Fact]
    public void MonsterPanelFiltersMonstersAndAssignsSkill()
    {
        var editor = View.Get<BattleEditorView>()!;
        var monster = AddMonster(1101);
        RunFrames(4);
        editor.RefreshMonster("40");
        Assert.Equal([1401, 1402], editor.monsterIdList);
        Assert.Equal(1101, editor.selectMonsterId);

        SubmitField(EnemyPanelPath + "MonsterSkillObj/InputAISkill", "31200", EnemyPanelPath + "MonsterSkillObj/BtnMonsterSkill");
        Click(EnemyPanelPath + "MonsterTreeObj/AIList/Rows/Row0", EnemyPanelPath + "MonsterTreeObj/BtnMonsterTree");
        RunFrames(120);
        Assert.False(monster.IsOnFreeSkill());
        Click(EnemyPanelPath + "BtnRunAI");
        RunUntil(monster.IsOnFreeSkill);
        Assert.Equal(31200, monster.SkillController.m_CurFreeSkill!.RealSkillConfig!.id);

        string tree = BattleEditorView.EidtorAiTree;
        Assert.NotEqual("", tree);
        (BattleEditorView.EditorAiSkill, BattleEditorView.EidtorAiTree) = ("", ""); // as after a restart of the game
        Click(ReloadButtonPath);
        RunFrames(5);
        Assert.Equal(("31200", tree),
            (Find<TextField>(EnemyPanelPath + "MonsterSkillObj/InputAISkill").Text, Find<TextField>(EnemyPanelPath + "MonsterTreeObj/InputAISearch").Text));
        Assert.Empty(Errors);
    }

    [Fact]
    public void TimeScaleKeysAreIgnoredWhileTyping()
    {
        PlayInput("+1 tap F1", "+1 tap Equals");
        Assert.Equal((0, "1.10"), (Clock.TimeScale, Find<Label>("ToolBar/TextTime").Text));
        Find<TextField>(EnemyPanelPath + "InputSearch").Focus();
        PlayInput("+1 tap Minus", "+1 tap F1");
        Assert.Equal(1.1f, Clock.TimeScale, 0.001f);
    }

    [Fact]
    public void PauseMenuStopsTimeAndRestoresTimeScale()
    {
        PlayInput("+1 tap Minus", "+1 tap Escape", "+20 tap F1", "+2 tap F1");
        Assert.Equal(0, Clock.TimeScale);
        PlayInput("+1 press Pause/Panel/Resume");
        Assert.Equal(0.9f, Clock.TimeScale, 0.001f);

        PlayInput("+1 tap F1", "+1 tap Escape", "+20 press Pause/Panel/Resume");
        Assert.Equal((0, false), (Clock.TimeScale, BattleMain.Instance.Battle!.IsPause));
    }

    [Fact]
    public void ReloadShowsErrorsInChangedTimelines()
    {
        Directory.CreateDirectory(UserDataFolder + "/saved/Config/SkillAction");
        File.WriteAllText(UserDataFolder + "/saved/Config/SkillAction/Blade_Slash2.json", "{ oh");
        Assets.AddSource(new FolderSource(UserDataFolder + "/saved"), first: true);
        Click(ReloadButtonPath);
        RunFrames(2);
        Assert.StartsWith("The skill action Blade_Slash2 cannot be read", MessageText);
    }

    [Fact]
    public void ReloadReadsChangedBehaviorTrees()
    {
        const string tree = "Monster/BattleEditor/UseSkill";
        Assert.NotNull(AgentBlackboard.Instance.GetTree(tree));
        Directory.CreateDirectory($"{UserDataFolder}/saved/{BattleEditorView.TreePath}");
        File.WriteAllText($"{UserDataFolder}/saved/{BattleEditorView.TreePath}/UseSkill.xml", "no tree");
        Assets.AddSource(new FolderSource(UserDataFolder + "/saved"), first: true);
        Click(ReloadButtonPath);
        Assert.Null(AgentBlackboard.Instance.GetTree(tree));
    }

    [Fact]
    public void InvalidFieldTextShowsMessage()
    {
        int exceptions = 0;
        Log.Received += line => exceptions += line.Severity == LogSeverity.Exception ? 1 : 0;
        AddMonster(1001);
        Click("ToolBar/BtnSkillSettings", "ToolBar/BtnPassiveSkillSettings", "SkillSettings/Toggles/ToggleTiled", TiledModePath + "Skills/Slot1");
        (string Field, string? Button, bool TakesAnyNumber)[] fields =
        [
            ("ToolBar/Actor/InputWeapon", "ToolBar/Actor/BtnEquip", false),
            (EnemyPanelPath + "InputSearch", null, false),
            (EnemyPanelPath + "MonsterSkillObj/InputAISkill", EnemyPanelPath + "MonsterSkillObj/BtnMonsterSkill", false),
            (EnemyPanelPath + "MonsterTreeObj/InputAISearch", EnemyPanelPath + "MonsterTreeObj/BtnMonsterTree", false),
            (GroupRowPathPrefix + "1/InputValue", GroupRowPathPrefix + "1/BtnRefresh", false),
            (TiledModePath + "InputValue", TiledModePath + "BtnRefresh", false),
            (TiledModePath + "QteInput", null, false),
            ("PassiveSkillSettings/PassiveInput", "PassiveSkillSettings/BtnOK", false),
            (TiledModePath + "SkillPauseInput", null, true),
            ("SkillSettings/SkillPausePanel/AllPauseInput", "SkillSettings/SkillPausePanel/BtnApplyAllPause", true),
        ];
        foreach (string text in new[] { "x", "../../x", "<b>{0}", "99999999999", "a:b", "1:777", "*", "-5", "777" })
        {
            foreach (var (field, button, takesAnyNumber) in fields)
            {
                Find<Label>("Message/Text").Text = "";
                SubmitField(field, text, button);
                Assert.True(MessageText != "" || takesAnyNumber && int.TryParse(text, out _), $"{field} accepts {text} without a message");
            }
            Click(ReloadButtonPath);
            RunFrames(2);
        }
        Assert.Equal(0, exceptions);
    }

    [Fact]
    public void ReplayReachesRecordedState()
    {
        PlayInput("+1 down D", "+20 up D", "+10 tap F12");
        AddMonster(1006);
        SubmitField(EnemyPanelPath + "InputSearch", "");
        Click("ToolBar/BtnPassiveSkillSettings");
        SubmitField("PassiveSkillSettings/PassiveInput", "40101", "PassiveSkillSettings/BtnOK");
        Click("ToolBar/ToggleRecord", "ToolBar/Control/BtnReplay");
        PlayInput("until Title/Editor");
        Assert.False(GameUtil.BATTLE_EDITOR);
        PlayInput("+2 press Title/Editor");
        WaitForBattle();
        PlayInput("+1 down J", "+60 up J", "+20 tap I", "+200 tap F12");
        var (time, recordedState) = (BTimerManager.Instance.BTime, State());
        Assert.True(Scene.GetAllMonster()[0].Attr.HP < Scene.GetAllMonster()[0].Attr.GetMaxHp());
        Assert.EndsWith(".record.log", Assert.Single(BattleHelper.GetRecordFiles()!)); // scripts can play every file in this folder

        Click("Settings/Back/BtnClearMonster", "ToolBar/BtnPlayRecord"); // the replay has the monsters of the recording
        AssertReplayed();
        Click("ToolBar/Control/BtnReplay");
        PlayInput("until Title/Editor", "+15 press Title/Menu/Look/Records", "+20 tap Return");
        AssertReplayed();
        Assert.Empty(Errors);

        void AssertReplayed()
        {
            WaitForBattle();
            Assert.True(ClientPlayer.IsPlayRecord);
            RunUntil(() => BTimerManager.Instance.BTime == time);
            Assert.Equal(recordedState, State());
        }

        static object State() => (Hero.GetPosition(), Hero.Attr.GetMaxHp(), Scene.GetAllMonster()[0].GetPosition(), Scene.GetAllMonster()[0].Attr.HP);
    }

    [Fact]
    public void GivingUpClosesEditorAndAllowsNextBattle()
    {
        PlayInput("+1 tap Escape", "+20 press Pause/Panel/GiveUp", "until Title", "+2 tap Return");
        WaitForBattle();
        Assert.Null(World.FindComponent<BattleEditorView>());
        PlayInput("+1 tap Escape", "+20 press Pause/Panel/GiveUp", "+2 press Pause/Panel/GiveUp", "until Result");
        Assert.Empty(Errors);
    }

    [Fact]
    public void UnitStateMonitorLogsStateChanges()
    {
        var inspector = Hero.Avatar.m_RootTransform!.Add<BattleEditorPlayer>();
        inspector.SetHero(Hero);
        inspector.EnableShowState("Ren");
        inspector.IsLogState = true;
        PlayInput("+1 down D", "+5 tap F12");
        inspector.Destroy();
        PlayInput("+2 up D", "+10 tap F12");
        Assert.Equal("hero: Ren change state from [Idle] to [Run], changeNum: 1", Assert.Single(NonErrorLogLines, line => line.StartsWith("hero:")));
    }
}
