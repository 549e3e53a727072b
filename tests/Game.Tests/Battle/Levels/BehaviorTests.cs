using Netprotocol;
using static Frameward.Game.Tests.Battle.Levels.PhaseStage;
using Condition = Frameward.Game.LevelFiles.LevelScenePhaseConditionType;

namespace Frameward.Game.Tests.Battle.Levels;

public class BehaviorTests
{
    private const string Mark = "'actionList': [{ 'actionType': 'CsharpbridgeFunc', 'stringParams': ['Mark'] }]";

    private static readonly string _boss = Spawn(1, 20, Wave([1101]) + Wave([], "'SwapDelay': 999000"));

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
    public void AnEventThatMeetsTheLastConditionActsAtOnceAndOnlyOnce(Condition type, string parameters, int[]? other, int[]? awaited)
    {
        var stage = new PhaseStage(behaviors: $"{{ 'conditions': [{{ 'conditionType': '{type}', 'intParams': {parameters} }}], {Mark} }}");
        stage.Arena.Steps(3);
        Assert.Equal("", Raise(other));
        Assert.Equal(awaited == null ? "" : "Mark", Raise(awaited));
        Assert.Equal("", Raise(awaited));

        string Raise(int[]? args)
        {
            if (args != null)
                stage.Scene.CheckActionCondition(type, [.. args.Select(number => (EventArg)number)]);
            return stage.Notes();
        }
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
    public void ConditionsNoticeADeathAtOnceOrWhenItHasFinishedDying(string conditions, bool waits)
    {
        var stage = new PhaseStage(_boss, $"{{ {conditions}, {Mark} }}");
        stage.Arena.Steps(100);
        Assert.Equal("", stage.Notes());
        stage.KillAll();
        stage.Arena.Steps(2);
        Assert.Equal(waits ? "" : "Mark", stage.Notes());
        stage.Arena.Steps(500);
        Assert.Equal(waits ? "Mark" : "", stage.Notes());
    }

    [Fact]
    public void BehavioursWakeEachOtherAndEachActionCountsItsOwnDelay()
    {
        var stage = new PhaseStage(behaviors: """
            { 'GlobalId': 6, 'enterCondition': [{ 'enterCondition': 'RunDestBehavior' }], 'actionList': [{ 'actionType': 'SceneOver' }] },
            { 'GlobalId': 7, 'enterCondition': [{ 'enterCondition': 'RunDestBehavior' }, { 'isCustom': true, 'customEvent': 'bell' }], 'actionList': [
              { 'actionType': 'GotoDestPhase', 'intParams': [0], 'delayTime': 64 }, { 'actionType': 'GotoDestPhase', 'intParams': [5] }] },
            { 'enterCondition': [{ 'enterCondition': 'PhaseEnter' }], 'actionList': [
              { 'actionType': 'SendCustomBehaviorEvent', 'stringParams': ['bell'], 'delayTime': 96 },
              { 'actionType': 'SendBehaviorEvent', 'intParams': [1, 7] }, { 'actionType': 'SendBehaviorEvent', 'intParams': [2, 6] }] }
            """);
        stage.Arena.Steps(3);
        Assert.Empty(stage.Arena.Errors);
        stage.Arena.Steps();
        Assert.Equal(["scene data enter : current phase is null, next phaseId: 5"], stage.Arena.Errors);
        Assert.Equal(1, stage.Room.currentPhase!.globalId);
        stage.Arena.Steps();
        Assert.Equal((0, false), (stage.Room.currentPhase.globalId, stage.Room.isVia));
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
    public void ActionsTellTheScriptsUnlessTheirParametersDoNotFit(string action, string numbers, string texts, string told)
    {
        var stage = new PhaseStage(behaviors: $"{{ 'actionList': [{{ 'actionType': '{action}', 'intParams': [{numbers}], 'stringParams': [{texts}] }}] }}");
        Assert.Equal(told, stage.Notes());
        Assert.Empty(stage.Arena.Errors);
    }

    [Theory]
    [InlineData("GuideMove")]
    [InlineData("GuideCombo")]
    public void AGuideStopsTheHeroUntilItsPlayerMovesTheStick(string guide)
    {
        var stage = new PhaseStage(behaviors: $"{{ 'actionList': [{{ 'actionType': '{guide}', 'intParams': [0], 'delayTime': 320 }}] }}");
        foreach (var (way, expected) in new[] { (1, ACTION_STATE.Run), (1, ACTION_STATE.Idle), (0, ACTION_STATE.Idle), (1, ACTION_STATE.Run) })
        {
            for (int step = 0; step < 8; step++)
            {
                BattleManager.Instance.ActorMove(new Vec2(way, 0)); // the view does so in every frame
                stage.Arena.Steps();
            }
            Assert.Equal(expected, stage.Arena.Hero.GetCurActionStateId());
        }
    }

    [Fact]
    public void ALevelCanWalkAHeroWhomAGuideStoppedWhileItsPlayerHeldTheStick()
    {
        var stage = new PhaseStage(behaviors: """
            { 'actionList': [{ 'actionType': 'GuideMove', 'intParams': [0], 'delayTime': 320 }, { 'actionType': 'PlayerMove', 'intParams': [0], 'delayTime': 640 }] }
            """);
        BattleManager.Instance.ActorMove(new Vec2(1, 0));
        stage.Arena.Steps(15);
        Assert.Equal(ACTION_STATE.Idle, stage.Arena.Hero.GetCurActionStateId());
        stage.Arena.Steps(15);
        Assert.Equal(ACTION_STATE.Run, stage.Arena.Hero.GetCurActionStateId());
    }

    [Fact]
    public void AtHalfHealthTheWardenIsRousedAndCallsHelpAndItsFallSlowsTime()
    {
        var warden = new MonsterInfo { ConfigId = 1101, BaseInfo = new EntityBaseInfo() };
        var spawn = new BattleEntityInfo { Id = 301, MonsterGroupList = { new MonsterGroupInfo { MonsterList = { warden } } } };
        var phase = new BattlePhaseInfo { Id = 1, EntityList = { spawn } };
        var gate = new BattleSceneInfo { SceneConfig = "Scene_CausewayGate", SceneType = BattleSceneType.Boss, BossList = { phase } };
        gate.BossList.Add(new BattlePhaseInfo { Id = 2 });
        var arena = new Arena(new ArenaSetup { Server = info => info.LevelInfo.RoomInfos[0].SceneInfo = gate });
        arena.Steps(40); // its birth, in which nothing hurts it
        Assert.Equal([1], BattleMain.Instance.Battle!.OpenDialogs);
        arena.Command(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.AllMonsterAiEnable });
        arena.Steps(40);
        var monsters = arena.Scene.GetAllMonster();
        var boss = Assert.Single(monsters);

        for (int blow = 0; blow < 20 && boss.Attr.HP * 2 > boss.Attr.GetMaxHp(); blow++)
        {
            Assert.Equal(0, boss.Agent!.Condition_GetCustomField("roused"));
            new Punch(boss.Attr.GetMaxHp() / 10).Strike(arena.Hero, boss);
        }
        Assert.InRange(boss.Attr.HP, 1, boss.Attr.GetMaxHp() / 2);
        arena.Steps();
        Assert.Equal(1, boss.Agent!.Condition_GetCustomField("roused"));
        Assert.Equal([301, 302, 302], monsters.Select(monster => monster.monsterData.m_SpawnId));

        var level = BattleMain.Instance.LevelData!;
        boss.ForceKill();
        Assert.True(arena.StepsUntil(() => level.IsPlayedBubbletTime, 5));
        Assert.Equal((0.3f, true), (Clock.TimeScale, arena.Scene.Room.SceneData.isVia));
        BTimerManager.Instance.GraphicUpdate(1500);
        Assert.Equal((1f, false), (Clock.TimeScale, level.IsPlayedBubbletTime));
        Assert.Empty(arena.Errors);
    }

    [Theory]
    [InlineData("PauseGame", BATTLE_FLOW_TYPE.Pause)]
    [InlineData("DialogView", BATTLE_FLOW_TYPE.Talking)]
    public void AnAddedPortalStandsAtOnceEvenInTheStepThatHaltsTheBattle(string action, BATTLE_FLOW_TYPE flow)
    {
        var stage = new PhaseStage("{ 'Globalid': 190, 'Type': 3, 'RegionType': 2, 'Dir': 'Right', 'Resid': 201, 'Position': [20, 0, 0] }", $$"""
            { 'actionList': [{ 'actionType': '{{action}}', 'intParams': [1], 'delayTime': 32 },
              { 'actionType': 'AddEntity', 'intParams': [555, 190], 'delayTime': 32 }] }
            """);
        stage.Arena.Steps();
        Assert.Equal(flow, BattleMain.Instance.Battle!.GetBattleFlow());
        Assert.Equal(LevelScenePortalDirType.Right, stage.Scene.GetRegionWithType(LevelSceneRegionConfigType.BattlePortal)!.GetDir());
        Assert.Empty(stage.Arena.Errors);
    }

    [Fact]
    public void APhaseThatComesBackBringsItsRegionsAnewAndEachIsThereOnce()
    {
        var stage = new PhaseStage("{ 'Globalid': 1, 'Type': 3, 'RegionType': 2, 'Resid': 201 }, { 'Globalid': 2, 'Type': 3, 'RegionType': 4, 'Resid': 202 }");
        BattleRegion[] Regions() => [.. stage.Scene.GetGlobalEntityList().OfType<BattleRegion>()];
        var before = Regions();
        stage.Room.GotoDestPhase(0);
        stage.Arena.Steps();
        Assert.Equal(before, Regions());
        stage.Room.GotoDestPhase(1);
        Assert.DoesNotContain(stage.Scene.GetPlayerAIPortalPos(), before);
        stage.Arena.Steps();
        Assert.Equal([201, 202], Regions().Select(region => region.RegionConfig.id));
        Assert.Empty(before.Intersect(Regions()));
    }

    [Fact]
    public void EachDialogueEndsWithTheCommandThatNamesItAndALateOneDoesNothing()
    {
        var stage = new PhaseStage(Spawn(1, 20, Wave([1001])), """
            { 'actionList': [{ 'actionType': 'DialogView', 'intParams': [1] }, { 'actionType': 'DialogView', 'intParams': [2] }, { 'actionType': 'DialogView', 'intParams': [3] }] },
            { 'conditions': [{ 'conditionType': 'FinishDialog', 'intParams': [1] }], 'actionList': [{ 'actionType': 'CsharpbridgeFunc', 'stringParams': ['Mark', '1'] }] },
            { 'conditions': [{ 'conditionType': 'FinishDialog', 'intParams': [2] }], 'actionList': [{ 'actionType': 'CsharpbridgeFunc', 'stringParams': ['Mark', '2'] }] },
            { 'conditions': [{ 'conditionType': 'FinishDialog', 'intParams': [3] }], 'actionList': [{ 'actionType': 'EnableAllMonsterAI', 'intParams': [0] }] }
            """);
        stage.Arena.Steps();
        Assert.Equal("ShowDialogView 1, ShowDialogView 2, ShowDialogView 3", stage.Notes());
        var monster = Assert.Single(stage.Living);
        foreach (var (read, told, isOver, wakes) in ((string, string, bool, bool)[])
            [("2", "Mark 2", false, false), ("2", "", false, false), ("", "Mark 1", false, false), ("3", "", true, false), ("1", "", true, false), ("", "", true, true)])
        {
            stage.Arena.Command(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.AllMonsterAiEnable, Args = read });
            stage.Arena.Steps();
            Assert.Equal((told, isOver, wakes), (stage.Notes(), BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle, monster.AIEnable));
        }
    }

    [Fact]
    public void TheEndOfAScriptsOwnTalkLeavesTheDialogueUnreadThatItSetsOff()
    {
        var stage = new PhaseStage(behaviors: """
            { 'conditions': [{ 'conditionType': 'FinishDialog', 'intParams': [7] }], 'actionList': [{ 'actionType': 'DialogView', 'intParams': [2] }] }
            """);
        stage.Arena.Steps();
        BattleManager.Instance.SetTalk(true);
        BattleManager.Instance.FinishDialog(7);
        stage.Arena.Steps(3);
        Assert.Equal([2], BattleMain.Instance.Battle!.OpenDialogs);
    }

    [Fact]
    public void ADialogueThatIsOpenOnTheWayToAnotherRoomKeepsThatOneStill()
    {
        var stage = new PhaseStage(behaviors: "{ 'actionList': [{ 'actionType': 'DialogView', 'intParams': [1] }] }");
        stage.Arena.Steps();
        BattleMain.Instance.BattleLevel!.SetCurScene(stage.Scene.ID);
        stage.Arena.Steps(150);
        Assert.Equal(BATTLE_FLOW_TYPE.Talking, BattleMain.Instance.Battle!.GetBattleFlow());
    }

    [Fact]
    public void APauseThatEndsInItsOwnStepIsNone()
    {
        var stage = new PhaseStage(behaviors: "{ 'actionList': [{ 'actionType': 'PauseGame', 'intParams': [1] }, { 'actionType': 'PauseGame', 'intParams': [0] }] }");
        stage.Arena.Steps();
        Assert.False(BattleMain.Instance.Battle!.IsPause);
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("{ 'conditions': [{ 'conditionType': 'SelfFreeSkillSlot' }], 'actionList': [{ 'actionType': 'CountDownTime', 'intParams': [100] }] }", false)]
    public void ARobotSleepsOnlyWhereACountDownCanWakeIt(string behavior, bool isAwake)
    {
        var stage = new PhaseStage("", behavior, server: info => info.PlayerList[1].BattleRobotInfo = new());
        Assert.Equal((false, isAwake), (stage.Arena.Hero.AIEnable, stage.Arena.HeroAt(1).AIEnable));
    }

    [Fact]
    public void ActionsWakeAndKillMonstersAndStopEveryPlayer()
    {
        var stage = new PhaseStage(Spawn(1, 20, Wave([1001]) + Wave([], "'SwapDelay': 999000")), """
            { 'actionList': [{ 'actionType': 'EnableAllMonsterAI', 'intParams': [1], 'delayTime': 64 },
              { 'actionType': 'PlayerMove', 'intParams': [1], 'delayTime': 96 }, { 'actionType': 'KillAllSceneMonster', 'delayTime': 96 }] }
            """);
        var friend = stage.Arena.HeroAt(1);
        friend.OnMoveCommand(90_000, true);
        stage.Arena.Steps(2);
        Assert.True(Assert.Single(stage.Living).AIEnable);
        Assert.Equal(ACTION_STATE.Run, friend.GetCurActionStateId());
        stage.Arena.Steps(3);
        Assert.Empty(stage.Living);
        Assert.Equal(ACTION_STATE.Idle, friend.GetCurActionStateId());
    }
}
