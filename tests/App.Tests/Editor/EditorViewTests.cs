using Frameward.App.Editor;

namespace Frameward.App.Tests.Editor;

public class EditorViewTests : EditorTest
{
    [Fact]
    public void AReloadBringsTheChosenJobItsWeaponAndTheStoredMonsters()
    {
        Play("+1 down D", "+20 up D", "+10 tap Minus");
        var place = Add(1004).GetPosition();
        Assert.Equal(Hero.GetPosition(), place);
        Find<Dropdown>("ToolBar/Actor/Dropdown").SelectedIndex = 1;
        Click("ToolBar/BtnAddFriends");
        Assert.Equal([1, 2], Scene.GetAllHeros().Select(hero => hero.JobConfig!.id));

        Click(Reload);
        Enter("ToolBar/Actor/InputWeapon", "102", "ToolBar/Actor/BtnEquip");
        Click(Reload);
        Frames(5);
        Assert.Equal((2, 1f), (Assert.Single(Scene.GetAllHeros()).JobConfig!.id, Clock.TimeScale));
        Assert.Equal(102, ClientPlayer.BattleLevelInfo!.PlayerList.Single().Equips.Single().BaseInfo.ConfigId);
        Assert.Equal(place, Assert.Single(Scene.GetAllMonster()).GetPosition());
        Assert.Same(Hero, BattleView.Followed);
        Play("+1 tap K", "+4 tap F12");
        Assert.True(Hero.SkillController.IsInSkillAction());

        Click("Settings/Back/BtnClearMonster", Reload);
        Frames(2);
        Assert.Equal(0, World.Find("UI/UIRoot/BattleView/BtnDodge/Plate/Wait")!.Get<Image>()!.FillAmount);
        Assert.Empty(Scene.GetAllMonster());
        Assert.Empty(Errors);
    }

    [Fact]
    public void ASearchKeepsTheSelectedMonsterAndTheEditorsTreeCastsTheSkillThatIsSet()
    {
        var editor = View.Get<BattleEditorView>()!;
        var warden = Add(1101);
        Frames(4);
        editor.RefreshMonster("40");
        Assert.Equal([1401, 1402], editor.monsterIdList);
        Assert.Equal(1101, editor.selectMonsterId);

        Enter(Enemy + "MonsterSkillObj/InputAISkill", "31200", Enemy + "MonsterSkillObj/BtnMonsterSkill");
        Click(Enemy + "MonsterTreeObj/AIList/Rows/Row0", Enemy + "MonsterTreeObj/BtnMonsterTree");
        Frames(120);
        Assert.False(warden.IsOnFreeSkill());
        Click(Enemy + "BtnRunAI");
        FramesUntil(warden.IsOnFreeSkill);
        Assert.Equal(31200, warden.SkillController.m_CurFreeSkill!.RealSkillConfig!.id);
        Assert.Empty(Errors);
    }

    [Fact]
    public void TimeThatIsChangedInAPauseHoldsAfterItAndTypingChangesNone()
    {
        Play("+1 tap F1", "+1 tap Equals");
        Assert.Equal((0, "1.10"), (Clock.TimeScale, Find<Label>("ToolBar/TextTime").Text));
        Find<TextField>(Enemy + "InputSearch").Focus();
        Play("+1 tap Minus", "+1 tap F1");
        Assert.Equal(1.1f, Clock.TimeScale, 0.001f);
    }

    [Fact]
    public void ThePauseMenuHoldsTheTimeAndGivesItBackAsItWas()
    {
        Play("+1 tap Minus", "+1 tap Escape", "+20 tap F1", "+2 tap F1");
        Assert.Equal(0, Clock.TimeScale);
        Play("+1 press Pause/Panel/Resume");
        Assert.Equal(0.9f, Clock.TimeScale, 0.001f);

        Play("+1 tap F1", "+1 tap Escape", "+20 press Pause/Panel/Resume");
        Assert.Equal((0, false), (Clock.TimeScale, BattleMain.Instance.Battle!.IsPause));
    }

    [Fact]
    public void AReloadReadsTimelinesAnewAndTellsWhatIsWrongWithThem()
    {
        Directory.CreateDirectory(Home + "/saved/Config/SkillAction");
        File.WriteAllText(Home + "/saved/Config/SkillAction/Blade_Slash2.json", "{ oh");
        Assets.AddSource(new FolderSource(Home + "/saved"), first: true);
        Click(Reload);
        Frames(2);
        Assert.StartsWith("The skill action Blade_Slash2 cannot be read", Message);
    }

    [Fact]
    public void WrongTextInAnyFieldGetsAMessageAndThrowsNothing()
    {
        int exceptions = 0;
        Log.Received += line => exceptions += line.Kind == LogKind.Exception ? 1 : 0;
        Add(1001);
        Click("ToolBar/BtnSkillSettings", "ToolBar/BtnPassiveSkillSettings", "SkillSettings/Toggles/ToggleTiled", Tiled + "Skills/Slot1");
        (string Field, string? Button, bool TakesAnyNumber)[] fields =
        [
            ("ToolBar/Actor/InputWeapon", "ToolBar/Actor/BtnEquip", false),
            (Enemy + "InputSearch", null, false),
            (Enemy + "MonsterSkillObj/InputAISkill", Enemy + "MonsterSkillObj/BtnMonsterSkill", false),
            (Enemy + "MonsterTreeObj/InputAISearch", Enemy + "MonsterTreeObj/BtnMonsterTree", false),
            (Rows + "1/InputValue", Rows + "1/BtnRefresh", false),
            (Tiled + "InputValue", Tiled + "BtnRefresh", false),
            (Tiled + "QteInput", null, false),
            ("PassiveSkillSettings/PassiveInput", "PassiveSkillSettings/BtnOK", false),
            (Tiled + "SkillPauseInput", null, true),
            ("SkillSettings/SkillPausePanel/AllPauseInput", "SkillSettings/SkillPausePanel/BtnApplyAllPause", true),
        ];
        foreach (string text in new[] { "x", "../../x", "<b>{0}", "99999999999", "a:b", "1:777", "*", "-5", "777" })
        {
            foreach (var (field, button, takesAnyNumber) in fields)
            {
                Find<Label>("Message/Text").Text = "";
                Enter(field, text, button);
                Assert.True(Message != "" || takesAnyNumber && int.TryParse(text, out _), $"{field} is silent about {text}");
            }
            Click(Reload);
            Frames(2);
        }
        Assert.Equal(0, exceptions);
    }

    [Fact]
    public void ARecordedFightIsPlayedBackToTheSameState()
    {
        Play("+1 down D", "+20 up D", "+10 tap F12");
        Add(1006);
        Enter(Enemy + "InputSearch", "");
        Click("ToolBar/BtnPassiveSkillSettings");
        Enter("PassiveSkillSettings/PassiveInput", "40101", "PassiveSkillSettings/BtnOK");
        Click("ToolBar/ToggleRecord", "ToolBar/Control/BtnReplay");
        Play("until Title/Editor");
        Assert.False(GameUtil.BATTLE_EDITOR);
        Play("+2 press Title/Editor");
        AwaitBattle();
        Play("+1 down J", "+60 up J", "+20 tap I", "+200 tap F12");
        var (time, fought) = (BTimerManager.Instance.BTime, State());
        Assert.True(Scene.GetAllMonster()[0].Attr.HP < Scene.GetAllMonster()[0].Attr.GetMaxHp());

        Click("ToolBar/BtnPlayRecord");
        AssertReplayed();
        Click("ToolBar/Control/BtnReplay");
        Play("until Title/Editor", "+15 press Title/Menu/Look/Records", "+20 tap Return");
        AssertReplayed();
        Assert.Empty(Errors);

        void AssertReplayed()
        {
            AwaitBattle();
            Assert.True(ClientPlayer.IsPlayRecord);
            FramesUntil(() => BTimerManager.Instance.BTime == time);
            Assert.Equal(fought, State());
        }

        static object State() => (Hero.GetPosition(), Hero.Attr.GetMaxHp(), Scene.GetAllMonster()[0].GetPosition(), Scene.GetAllMonster()[0].Attr.HP);
    }

    [Fact]
    public void GivingUpLeavesTheEditorAndTheNextBattleCanEnd()
    {
        Play("+1 tap Escape", "+20 press Pause/Panel/GiveUp", "until Title", "+2 tap Return");
        AwaitBattle();
        Assert.Null(World.FindComponent<BattleEditorView>());
        Play("+1 tap Escape", "+20 press Pause/Panel/GiveUp", "+2 press Pause/Panel/GiveUp", "until Result");
        Assert.Empty(Errors);
    }

    [Fact]
    public void AnInspectorCountsAndLogsTheStatesOfItsUnitUntilItIsDestroyed()
    {
        var inspector = Hero.Avatar.m_RootTransform!.Add<BattleEditorPlayer>();
        inspector.SetHero(Hero);
        inspector.EnableShowState("Ren");
        inspector.IsLogState = true;
        Play("+1 down D", "+5 tap F12");
        inspector.Destroy();
        Play("+2 up D", "+10 tap F12");
        Assert.Equal("hero: Ren change state from [Idle] to [Run], changeNum: 1", Assert.Single(Lines, line => line.StartsWith("hero:")));
    }
}
