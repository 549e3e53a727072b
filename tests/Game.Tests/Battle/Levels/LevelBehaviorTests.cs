using Netprotocol;
using static Frameward.Game.Tests.Battle.Levels.PhaseFixture;
using Condition = Frameward.Game.LevelFiles.LevelScenePhaseConditionType;

namespace Frameward.Game.Tests.Battle.Levels;

public class LevelBehaviorTests
{
    private const string ScriptCallActionListJson = "'actionList': [{ 'actionType': 'CsharpbridgeFunc', 'stringParams': ['Mark'] }]";

    private static readonly string _bossSpawnJson = CreateSpawnJson(1, 20, CreateWaveJson([1101]) + CreateWaveJson([], "'SwapDelay': 999000"));

    [Theory]
    [InlineData(Condition.RangeEnter, "[7]", new[] { 8 }, new[] { 7 })]
    [InlineData(Condition.RangeExit, "[7]", new int[0], new[] { 7 })]
    [InlineData(Condition.MonsterHp, "[7, 500]", new[] { 7, 501 }, new[] { 7, 500 })]
    [InlineData(Condition.MonsterHp, "[7, 500]", new[] { 8, 100 }, new[] { 7, 100 })]
    [InlineData(Condition.FinishDialog, "[7]", new[] { 8 }, new[] { 7 })]
    [InlineData(Condition.FinishGuideTip, "[7]", new[] { 7, 7 }, new[] { 7 })]
    [InlineData(Condition.PhaseExit, "[]", null, new int[0])]
    [InlineData(Condition.FinishSceneTransform, "[]", null, new int[0])]
    [InlineData(Condition.ConfirmNextSteps, "[]", null, new int[0])]
    [InlineData(Condition.SelfFreeSkillSlot, "[1]", new[] { 1 }, null)]
    public void ActionRunsOnceWhenConditionIsMet(Condition type, string parameters, int[]? unmatchedArgs, int[]? matchingArgs)
    {
        var fixture = new PhaseFixture(
            behaviorsJson: $"{{ 'conditions': [{{ 'conditionType': '{type}', 'intParams': {parameters} }}], {ScriptCallActionListJson} }}");
        fixture.Arena.RunSteps(3);
        Assert.Equal("", SendEvent(unmatchedArgs));
        Assert.Equal(matchingArgs == null ? "" : "Mark", SendEvent(matchingArgs));
        Assert.Equal("", SendEvent(matchingArgs));

        string SendEvent(int[]? args)
        {
            if (args != null)
                fixture.Scene.CheckActionCondition(type, [.. args.Select(number => (EventArg)number)]);
            return fixture.TakeRecordedCalls();
        }
    }

    [Fact]
    public void HeroesCannotActDuringCountdown()
    {
        var fixture = new PhaseFixture(behaviorsJson: "{ 'actionList': [{ 'actionType': 'CountDownTime', 'intParams': [1000], 'delayTime': 100 }] }");
        var hero = fixture.Arena.Hero;
        var start = hero.GetPosition();
        hero.FreeSkillBySlotId((int)SKILL_SLOT.Normal, 0, null);
        fixture.Arena.RunSteps(10);
        BattleManager.Instance.SetTalk(true);
        BattleManager.Instance.SetTalk(false); // a dialogue must not end the countdown early
        hero.FreeSkillBySlotId((int)SKILL_SLOT.Normal, 0, null);
        BattleManager.Instance.ActorMove(new Vec2(1, 0));
        fixture.Arena.RunSteps(20);
        Assert.Equal((BATTLE_FLOW_TYPE.Transition, false, start), (BattleMain.Instance.Battle!.GetBattleFlow(), hero.SkillController.IsInSkillAction(), hero.GetPosition()));

        fixture.Arena.RunSteps(10);
        Assert.True(hero.GetPosition().x > start.x);
        Assert.False(hero.GetComboSkill(4)!.m_IsCoolDown); // its initial cooldown only applies in PvP battles
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void HeroStandsStillDuringCountdownDespiteAutoBattleAndLateCommands(bool isAuto)
    {
        var fixture = new PhaseFixture(behaviorsJson: "{ 'actionList': [{ 'actionType': 'CountDownTime', 'intParams': [1000], 'delayTime': 100 }] }");
        var hero = fixture.Arena.Hero;
        fixture.Arena.CreateMonster(1001, 20);
        hero.SetAIToggle(isAuto);
        Assert.True(fixture.Arena.RunStepsUntil(() => BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Transition, 10));
        int x = hero.GetPosition().x;
        if (!isAuto)
            fixture.Arena.SendCommand(0, new MoveFrame { Degree = 90_000, IsRun = true });
        fixture.Arena.RunSteps(30);
        Assert.Equal(x, hero.GetPosition().x);

        if (!isAuto)
            BattleManager.Instance.ActorMove(new Vec2(1, 0));
        fixture.Arena.RunSteps(20);
        Assert.True(hero.GetPosition().x > x);
    }

    [Theory]
    [InlineData("'SceneOver'", true)] // the level can continue, for example with an escape through traps
    [InlineData("'SceneOver'", true, LevelSceneType.Npc)]
    [InlineData("'SceneOver', 'intParams': [1]", false)]
    [InlineData("'DialogView', 'intParams': [1]", false)]
    [InlineData("'CountDownTime', 'intParams': [5000]", false)]
    [InlineData("'CountDownTime', 'intParams': [5000]", true, LevelSceneType.Normal, true)]
    public void HeroesCanLoseHpUnlessFightIsInterruptedOrWon(string action, bool canLoseHp, LevelSceneType room = LevelSceneType.Normal, bool hasEnemy = false)
    {
        const int poisonBuffId = 1009;
        var fixture = new PhaseFixture(behaviorsJson: $"{{ 'actionList': [{{ 'actionType': {action} }}] }}", changeServerInfo: battle =>
        {
            var scene = battle.LevelInfo.RoomInfos[0].SceneInfo;
            scene.SceneType = (BattleSceneType)room;
            scene.NpcList.Add(scene.NormalList);
        });
        var hero = fixture.Arena.Hero;
        if (hasEnemy)
            fixture.Arena.CreateMonster(1001, 20);
        BuffControl.TryAddBuff(poisonBuffId, 0, 0, hero, hero, false, null);
        fixture.Arena.RunSteps(2);
        Assert.True(hero.BuffController.IsExitIdBuff(poisonBuffId)); // levels can use debuffs as handicaps
        hero.ForceKill();
        Assert.Equal(canLoseHp, hero.IsDead());
    }

    [Fact]
    public void WonLevelCannotBeLost()
    {
        var fixture = new PhaseFixture(behaviorsJson: "{ 'actionList': [{ 'actionType': 'SceneOver', 'intParams': [1] }] }");
        fixture.Arena.RunSteps(2);
        BattleManager.Instance.AllDeadLoseFight();
        Assert.True(BattleMain.Instance.Statistics!.IsWinBattle());
    }

    [Fact]
    public void DefeatInSameStepPreventsVictorySlowMotion()
    {
        var fixture = new PhaseFixture(behaviorsJson: "{ 'actionList': [{ 'actionType': 'BulletTime', 'intParams': [1000, 300], 'delayTime': 100 }] }");
        fixture.Arena.RunSteps(4); // the victory takes effect in the next step
        BattleManager.Instance.AllDeadLoseFight();
        fixture.Arena.RunSteps(2);
        Assert.Equal((false, 1f), (BattleManager.Instance.IsBattlePlayBubblettime(), Clock.TimeScale));
    }

    [Theory]
    [InlineData("PhaseEnter", "CloseUIFogEffect", "BattleFogViewSetHide")] // the action is waiting for its delay
    [InlineData("PhaseEnter", "DialogView", "")]
    [InlineData("PhaseEnter", "CountDownTime", "")]
    [InlineData("PhaseEnter", "AddEntity", "")]
    [InlineData("ConfirmNextSteps", "CloseUIFogEffect", "")]
    public void OnlyHarmlessActionsOfStartedBehaviorRunAfterBattleIsDecided(string condition, string action, string expectedCall)
    {
        var fixture = new PhaseFixture(CreateSpawnJson(100, 20, CreateWaveJson([1001])), $$"""
            { 'conditions': [{ 'conditionType': '{{condition}}' }], 'actionList': [{ 'actionType': '{{action}}', 'intParams': [100], 'delayTime': 100 }] }
            """);
        fixture.Arena.RunSteps(2);
        BattleMain.Instance.LevelData!.IsPlayedBubbletTime = true;
        BattleManager.Instance.ReqWinBattle();
        fixture.TakeRecordedCalls();
        fixture.Scene.CheckActionCondition(Condition.ConfirmNextSteps);
        fixture.Arena.RunSteps(50);
        Assert.Equal((expectedCall, 0), (fixture.TakeRecordedCalls(), fixture.LivingMonsters.Count));
    }

    [Theory]
    [InlineData("'enterCondition': [{ 'enterCondition': 'MonstersClean' }]", true)]
    [InlineData("'enterCondition': [{ 'enterCondition': 'MonstersCleanRightNow' }]", false)]
    [InlineData("'enterCondition': [{ 'enterCondition': 'ConfirmNextSteps' }]", false)]
    [InlineData("'enterCondition': [{ 'enterCondition': 'SceneBossDead' }]", false)]
    [InlineData("'enterCondition': [{ 'enterCondition': 'MonsterHp', 'intParams': [1, 0] }]", false)]
    [InlineData("'conditions': [{ 'conditionType': 'MonstersClean' }, { 'conditionType': 'PhaseEnter' }]", true)]
    [InlineData("'conditions': [{ 'conditionType': 'MonsterDead', 'intParams': [1] }]", true)]
    [InlineData("'conditions': [{ 'conditionType': 'MonstersCleanRightNow', 'negate': true }]", false)]
    [InlineData("'conditions': [{ 'conditionType': 'SceneBossDead' }, { 'conditionType': 'FinishBattleBlackScreen' }]", false)]
    public void SomeDeathConditionsWaitForDeathAnimation(string conditions, bool waitsForDeathAnimation)
    {
        var fixture = new PhaseFixture(_bossSpawnJson, $"{{ {conditions}, {ScriptCallActionListJson} }}");
        fixture.Arena.RunSteps(100);
        Assert.Equal("", fixture.TakeRecordedCalls());
        fixture.KillAllMonsters();
        fixture.Arena.RunSteps(2);
        Assert.Equal(waitsForDeathAnimation ? "" : "Mark", fixture.TakeRecordedCalls());
        fixture.Arena.RunSteps(500);
        Assert.Equal(waitsForDeathAnimation ? "Mark" : "", fixture.TakeRecordedCalls());
    }

    [Fact]
    public void LevelCanWaitForDeathOfMonsterInRoomWithNpcs()
    {
        var fixture = new PhaseFixture(_bossSpawnJson, $"{{ 'conditions': [{{ 'conditionType': 'MonsterDead', 'intParams': [1] }}], {ScriptCallActionListJson} }}",
            changeServerInfo: static battle =>
            {
                var scene = battle.LevelInfo.RoomInfos[0].SceneInfo;
                scene.SceneType = (BattleSceneType)LevelSceneType.Npc;
                scene.NpcList.Add(scene.NormalList);
            });
        fixture.Arena.RunSteps(100);
        Assert.Equal("", fixture.TakeRecordedCalls());
        fixture.KillAllMonsters();
        fixture.Arena.RunSteps(500);
        Assert.Equal("Mark", fixture.TakeRecordedCalls());
    }

    [Fact]
    public void MonsterDeadWaitsForMonstersOfSamePhase()
    {
        var fixture = new PhaseFixture(CreateSpawnJson(1, 20, CreateWaveJson([1001])),
            $"{{ 'conditions': [{{ 'conditionType': 'MonsterDead', 'intParams': [1] }}], {ScriptCallActionListJson} }}",
            changeServerInfo: static battle =>
            {
                var phases = battle.LevelInfo.RoomInfos[0].SceneInfo.NormalList;
                phases[0].EntityList.Add(phases[1].EntityList); // both phases contain the spawn point
            });
        foreach (int phase in new[] { 0, 1 })
        {
            fixture.Room.GotoDestPhase(phase);
            fixture.Arena.RunSteps(20);
            Assert.DoesNotContain("Mark", fixture.TakeRecordedCalls());
            Assert.Single(fixture.LivingMonsters).ForceKill();
            fixture.Arena.RunSteps(500);
        }
        Assert.Contains("Mark", fixture.TakeRecordedCalls());
    }

    [Fact]
    public void BehaviorEventsTriggerDelayedActions()
    {
        var fixture = new PhaseFixture(behaviorsJson: """
            { 'GlobalId': 6, 'enterCondition': [{ 'enterCondition': 'RunDestBehavior' }], 'actionList': [{ 'actionType': 'SceneOver' }] },
            { 'GlobalId': 7, 'enterCondition': [{ 'enterCondition': 'RunDestBehavior' }, { 'isCustom': true, 'customEvent': 'bell' }], 'actionList': [
              { 'actionType': 'GotoDestPhase', 'intParams': [0], 'delayTime': 64 }, { 'actionType': 'GotoDestPhase', 'intParams': [5] }] },
            { 'enterCondition': [{ 'enterCondition': 'PhaseEnter' }], 'actionList': [
              { 'actionType': 'SendCustomBehaviorEvent', 'stringParams': ['bell'], 'delayTime': 96 },
              { 'actionType': 'SendBehaviorEvent', 'intParams': [1, 7] }, { 'actionType': 'SendBehaviorEvent', 'intParams': [2, 6] }] }
            """);
        fixture.Arena.RunSteps(3);
        Assert.Empty(fixture.Arena.Errors);
        fixture.Arena.RunSteps();
        Assert.Equal(["scene data enter : current phase is null, next phaseId: 5"], fixture.Arena.Errors);
        Assert.Equal(1, fixture.Room.currentPhase!.globalId);
        fixture.Arena.RunSteps();
        Assert.Equal((0, false), (fixture.Room.currentPhase.globalId, fixture.Room.isVia));
    }

    [Theory]
    [InlineData("ShowBattleView", "", "", "BattleViewPhaseActionShow true")]
    [InlineData("HideBattleView", "", "", "BattleViewPhaseActionShow false")]
    [InlineData("OpenUIFogEffect", "", "", "ShowView BattleFogView")]
    [InlineData("CloseUIFogEffect", "", "", "BattleFogViewSetHide")]
    [InlineData("GuideMove", "2", "", "GuideMove false")]
    [InlineData("GuideMove", "1, 1", "", "")]
    [InlineData("GuideCombo", "3", "", "GuideCombo 3")]
    [InlineData("SendGuideEvent", "", "'jump'", "SendGuideEvent jump nil")]
    [InlineData("ShowGuideTip", "1, 4", "", "ShowGuideTip true 4")]
    [InlineData("ShowBattleViewSlot", "2", "", "BattleViewShowSlot 2")]
    [InlineData("BubbleShowSlot", "2", "", "BubbletShowSlot 2")]
    [InlineData("EnableViewInteraction", "0", "'Bag'", "SetViewInteractable Bag false")]
    [InlineData("CsharpbridgeFuncVerifyEnable", "", "'Mark', 'it'", "Mark it")]
    [InlineData("CsharpbridgeFunc", "", "'Mark', 'it', 'well'", "")]
    [InlineData("CountDownTime", "5000", "", "ShowPvpWait 4999")]
    [InlineData("DialogView", "12", "", "ShowDialogView 12")]
    [InlineData("PlayCg", "0", "", "")]
    public void ActionsCallScriptsOnlyWithValidParameters(string action, string numbers, string texts, string expectedNotes)
    {
        var fixture = new PhaseFixture(
            behaviorsJson: $"{{ 'actionList': [{{ 'actionType': '{action}', 'intParams': [{numbers}], 'stringParams': [{texts}] }}] }}");
        Assert.Equal(expectedNotes, fixture.TakeRecordedCalls());
        Assert.Empty(fixture.Arena.Errors);
    }

    [Theory]
    [InlineData("GuideMove")]
    [InlineData("GuideCombo")]
    public void TutorialStopsHeroUntilStickMovesAgain(string guide)
    {
        var fixture = new PhaseFixture(behaviorsJson: $"{{ 'actionList': [{{ 'actionType': '{guide}', 'intParams': [0], 'delayTime': 320 }}] }}");
        foreach (var (way, expected) in new[] { (1, ACTION_STATE.Run), (1, ACTION_STATE.Idle), (0, ACTION_STATE.Idle), (1, ACTION_STATE.Run) })
        {
            for (int step = 0; step < 8; step++)
            {
                BattleManager.Instance.ActorMove(new Vec2(way, 0)); // the battle view does this every frame
                fixture.Arena.RunSteps();
            }
            Assert.Equal(expected, fixture.Arena.Hero.GetCurActionStateId());
        }
    }

    [Fact]
    public void PlayerMoveActionMakesStoppedHeroRun()
    {
        var fixture = new PhaseFixture(behaviorsJson: """
            { 'actionList': [{ 'actionType': 'GuideMove', 'intParams': [0], 'delayTime': 320 }, { 'actionType': 'PlayerMove', 'intParams': [0], 'delayTime': 640 }] }
            """);
        BattleManager.Instance.ActorMove(new Vec2(1, 0));
        fixture.Arena.RunSteps(15);
        Assert.Equal(ACTION_STATE.Idle, fixture.Arena.Hero.GetCurActionStateId());
        fixture.Arena.RunSteps(15);
        Assert.Equal(ACTION_STATE.Run, fixture.Arena.Hero.GetCurActionStateId());
    }

    [Fact]
    public void BossSummonsMonstersAtHalfHp()
    {
        var warden = new MonsterInfo { ConfigId = 1101, BaseInfo = new EntityBaseInfo() };
        var spawn = new BattleEntityInfo { Id = 301, MonsterGroupList = { new MonsterGroupInfo { MonsterList = { warden } } } };
        var phase = new BattlePhaseInfo { Id = 1, EntityList = { spawn } };
        var gate = new BattleSceneInfo { SceneConfig = "Scene_CausewayGate", SceneType = BattleSceneType.Boss, BossList = { phase } };
        gate.BossList.Add(new BattlePhaseInfo { Id = 2 });
        var arena = new Arena(new ArenaSetup { ModifyBattleInfo = info => info.LevelInfo.RoomInfos[0].SceneInfo = gate });
        arena.RunSteps(40); // wait until the spawn animation has ended, because the boss cannot be damaged before that
        Assert.Equal([1], BattleMain.Instance.Battle!.OpenDialogIds);
        arena.SendCommand(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.AllMonsterAiEnable });
        arena.RunSteps(40);
        var monsters = arena.Scene.GetAllMonster();
        var boss = Assert.Single(monsters);

        for (int hit = 0; hit < 20 && boss.Attr.HP * 2 > boss.Attr.GetMaxHp(); hit++)
        {
            Assert.Equal(0, boss.Agent!.Condition_GetCustomField("roused"));
            new TestHit(boss.Attr.GetMaxHp() / 10).Apply(arena.Hero, boss);
        }
        Assert.InRange(boss.Attr.HP, 1, boss.Attr.GetMaxHp() / 2);
        arena.RunSteps();
        Assert.Equal(1, boss.Agent!.Condition_GetCustomField("roused"));
        Assert.Equal([301, 302, 302], monsters.Select(monster => monster.monsterData.m_SpawnId));

        var level = BattleMain.Instance.LevelData!;
        boss.ForceKill();
        Assert.True(arena.RunStepsUntil(() => level.IsPlayedBubbletTime, 5));
        Assert.Equal((0.3f, true), (Clock.TimeScale, arena.Scene.Room.SceneData.isVia));
        BTimerManager.Instance.GraphicUpdate(1500);
        Assert.Equal((1f, false), (Clock.TimeScale, level.IsPlayedBubbletTime));
        Assert.Empty(arena.Errors);
    }

    [Theory]
    [InlineData("PauseGame", BATTLE_FLOW_TYPE.Pause)]
    [InlineData("DialogView", BATTLE_FLOW_TYPE.Talking)]
    public void PortalAppearsDespitePauseInSameStep(string action, BATTLE_FLOW_TYPE flow)
    {
        var fixture = new PhaseFixture("{ 'Globalid': 190, 'Type': 3, 'RegionType': 2, 'Dir': 'Right', 'Resid': 201, 'Position': [20, 0, 0] }", $$"""
            { 'actionList': [{ 'actionType': '{{action}}', 'intParams': [1], 'delayTime': 32 },
              { 'actionType': 'AddEntity', 'intParams': [555, 190], 'delayTime': 32 }] }
            """);
        fixture.Arena.RunSteps();
        Assert.Equal(flow, BattleMain.Instance.Battle!.GetBattleFlow());
        Assert.Equal(LevelScenePortalDirType.Right, fixture.Scene.GetRegionWithType(LevelSceneRegionConfigType.BattlePortal)!.GetDir());
        Assert.Empty(fixture.Arena.Errors);
    }

    [Fact]
    public void ReenteringPhaseRecreatesRegions()
    {
        var fixture = new PhaseFixture(
            "{ 'Globalid': 1, 'Type': 3, 'RegionType': 2, 'Resid': 201 }, { 'Globalid': 2, 'Type': 3, 'RegionType': 4, 'Resid': 202 }");
        BattleRegion[] GetRegions() => [.. fixture.Scene.GetGlobalEntityList().OfType<BattleRegion>()];
        var before = GetRegions();
        fixture.Room.GotoDestPhase(0);
        fixture.Arena.RunSteps();
        Assert.Equal(before, GetRegions());
        fixture.Room.GotoDestPhase(1);
        Assert.DoesNotContain(fixture.Scene.GetPlayerAIPortalPos(), before);
        fixture.Arena.RunSteps();
        Assert.Equal([201, 202], GetRegions().Select(region => region.RegionConfig.id));
        Assert.Empty(before.Intersect(GetRegions()));
    }

    [Fact]
    public void FinishDialogCommandClosesGivenOrOldestDialog()
    {
        var fixture = new PhaseFixture(CreateSpawnJson(1, 20, CreateWaveJson([1001])), """
            { 'actionList': [{ 'actionType': 'DialogView', 'intParams': [1] }, { 'actionType': 'DialogView', 'intParams': [2] }, { 'actionType': 'DialogView', 'intParams': [3] }] },
            { 'conditions': [{ 'conditionType': 'FinishDialog', 'intParams': [1] }], 'actionList': [{ 'actionType': 'CsharpbridgeFunc', 'stringParams': ['Mark', '1'] }] },
            { 'conditions': [{ 'conditionType': 'FinishDialog', 'intParams': [2] }], 'actionList': [{ 'actionType': 'CsharpbridgeFunc', 'stringParams': ['Mark', '2'] }] },
            { 'conditions': [{ 'conditionType': 'FinishDialog', 'intParams': [3] }], 'actionList': [{ 'actionType': 'EnableAllMonsterAI', 'intParams': [0] }] }
            """);
        fixture.Arena.RunSteps();
        Assert.Equal("ShowDialogView 1, ShowDialogView 2, ShowDialogView 3", fixture.TakeRecordedCalls());
        var monster = Assert.Single(fixture.LivingMonsters);
        foreach (var (finishedDialog, expectedNotes, isOver, enablesAi) in ((string, string, bool, bool)[])
            [("2", "Mark 2", false, false), ("2", "", false, false), ("", "Mark 1", false, false), ("3", "", true, false), ("1", "", true, false),
                ("", "", true, true)])
        {
            fixture.Arena.SendCommand(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.AllMonsterAiEnable, Args = finishedDialog });
            fixture.Arena.RunSteps();
            Assert.Equal((expectedNotes, isOver, enablesAi),
                (fixture.TakeRecordedCalls(), BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle, monster.AIEnable));
        }
    }

    [Fact]
    public void FinishingDialogDoesNotCloseFollowUpDialog()
    {
        var fixture = new PhaseFixture(behaviorsJson: """
            { 'conditions': [{ 'conditionType': 'FinishDialog', 'intParams': [7] }], 'actionList': [{ 'actionType': 'DialogView', 'intParams': [2] }] }
            """);
        fixture.Arena.RunSteps();
        BattleManager.Instance.SetTalk(true);
        BattleManager.Instance.FinishDialog(7);
        fixture.Arena.RunSteps(3);
        Assert.Equal([2], BattleMain.Instance.Battle!.OpenDialogIds);
    }

    [Fact]
    public void OpenDialogKeepsBattlePausedAfterRoomChange()
    {
        var fixture = new PhaseFixture(behaviorsJson: "{ 'actionList': [{ 'actionType': 'DialogView', 'intParams': [1] }] }");
        fixture.Arena.RunSteps();
        BattleMain.Instance.BattleLevel!.SetCurScene(fixture.Scene.ID);
        fixture.Arena.RunSteps(150);
        Assert.Equal(BATTLE_FLOW_TYPE.Talking, BattleMain.Instance.Battle!.GetBattleFlow());
    }

    [Fact]
    public void PauseAndResumeInSameStepHasNoEffect()
    {
        var fixture = new PhaseFixture(
            behaviorsJson: "{ 'actionList': [{ 'actionType': 'PauseGame', 'intParams': [1] }, { 'actionType': 'PauseGame', 'intParams': [0] }] }");
        fixture.Arena.RunSteps();
        Assert.False(BattleMain.Instance.Battle!.IsPause);
    }

    [Theory]
    [InlineData(null, false, true)]
    [InlineData("FinishSceneTransform", true, true)]
    [InlineData("FinishSceneTransform", false, false)]
    [InlineData("MonstersClean", false, true)] // the bot must also fight before the countdown
    public void BotAiStartsDisabledOnlyIfFirstPhaseStartsWithCountdown(string? countdownCondition, bool hasEarlierPhase, bool isAiEnabled)
    {
        string countdown = $"{{ 'conditions': [{{ 'conditionType': '{countdownCondition}' }}], 'actionList': [{{ 'actionType': 'CountDownTime', 'intParams': [9] }}] }}";
        var fixture = new PhaseFixture("", countdownCondition != null ? countdown : "", changeServerInfo: info =>
        {
            info.PlayerList[1].BattleRobotInfo = new();
            if (!hasEarlierPhase)
                info.LevelInfo.RoomInfos[0].SceneInfo.NormalList.RemoveAt(0);
        });
        Assert.Equal((false, isAiEnabled), (fixture.Arena.Hero.AIEnable, fixture.Arena.GetHero(1).AIEnable));
    }

    [Fact]
    public void LevelActionsAffectAllMonstersAndPlayers()
    {
        var fixture = new PhaseFixture(CreateSpawnJson(1, 20, CreateWaveJson([1001]) + CreateWaveJson([], "'SwapDelay': 999000")), """
            { 'actionList': [{ 'actionType': 'EnableAllMonsterAI', 'intParams': [1], 'delayTime': 64 },
              { 'actionType': 'PlayerMove', 'intParams': [1], 'delayTime': 96 }, { 'actionType': 'KillAllSceneMonster', 'delayTime': 96 }] }
            """);
        var secondHero = fixture.Arena.GetHero(1);
        secondHero.OnMoveCommand(90_000, true);
        fixture.Arena.RunSteps(2);
        Assert.True(Assert.Single(fixture.LivingMonsters).AIEnable);
        Assert.Equal(ACTION_STATE.Run, secondHero.GetCurActionStateId());
        fixture.Arena.RunSteps(3);
        Assert.Empty(fixture.LivingMonsters);
        Assert.Equal(ACTION_STATE.Idle, secondHero.GetCurActionStateId());
    }
}
