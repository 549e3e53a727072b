using Netprotocol;

namespace Frameward.Game.Tests.Battle.Rooms;

/// <summary>The way from a plain room to one with two layers, and what the layers do.</summary>
public class RoomChangeTests
{
    private const int Plain = 1, Layered = 2, Passage = 201, FirstBuff = 1002, SecondBuff = 1003;

    private readonly Arena _arena = new(new ArenaSetup
    {
        Heroes = ["Blade", "Lamplighter"],
        Server = battle => battle.LevelInfo.RoomInfos.Add(
            new BattleRoomInfo { RoomId = Layered, SceneInfo = new() { SceneConfig = "Layered", NormalList = { new BattlePhaseInfo() } } }),
        Files = new MemorySource
        {
            ["Config/LevelRoom/Arena.json"] = """
                { "Rooms": [{ "GlobalId": 1, "RightDestGlobalId": 2 }, { "GlobalId": 2, "LeftDestGlobalId": 1, "Pos": [100, 0, 0] }] }
                """,
            ["Config/LevelScene/Layered.json"] = """
                { "PrefabPath": "Scene/Day", "SubPrefabPath": "Scene/Night", "XSize": [0, 30], "YSize": [5, -5], "PhaseGroups": [{ "Phases": [{}] }],
                  "LeftBirthPosition": [{ "Position": [2, 0, 0] }, { "Position": [2, 0, 1] }], "AutoUseSceneVisible": true,
                  "SceneVisibleType": "day", "SceneVisibleAddBuffs": [1002], "SubSceneVisibleType": "night", "SubSceneVisibleAddBuffs": [1003] }
                """,
            ["Scene/Day.scene.json"] = """
                { "objects": [{ "name": "Obj", "add": [{ "type": "SceneRoot", "cuts": ["Gate"] }],
                  "children": [{ "name": "Gate", "clip": "Animation/Opens" }] }] }
                """,
            ["Animation/Opens.clip.json"] = """{ "ms": 500 }""",
            ["Scene/Night.scene.json"] = """{ "objects": [] }""",
        },
    });

    private static BattleLevel Level => BattleMain.Instance.BattleLevel!;
    private static BATTLE_FLOW_TYPE Flow => BattleMain.Instance.Battle!.GetBattleFlow();
    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    [Fact]
    public void ThePartyWalksThroughAPortalAndArrivesBehindABlackScreen()
    {
        Global.sceneTranss = [300, 200, 300];
        OpenDoor(5, 3);
        Assert.True(_arena.StepsUntil(() => Level.IsSceneTransfer, 3));
        Assert.False(InputManager.Instance.Active);
        Level.SceneTransfer(Plain, null);

        Assert.Equal(7, StepsUntil(() => Flow == BATTLE_FLOW_TYPE.Transition));
        Assert.Equal(16, StepsUntil(() => _arena.Scene.ID == Layered));
        Assert.True(InputManager.Instance.Active);
        Assert.Equal((new FVector3(102f, 0, 1), -1), (_arena.HeroAt(1).GetPosition(), _arena.HeroAt(1).StandDoorGlobalId));
        Assert.Equal(10, StepsUntil(() => !Level.IsSceneTransfer));
        Assert.Equal(BATTLE_FLOW_TYPE.Battle, Flow);
        Assert.Empty(_arena.Errors);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void AHeroAtADoorWaitsForAllWhoLive(bool comesBackElsewhere, bool leaves)
    {
        var friend = _arena.HeroAt(1);
        _arena.Hero.ForceSetPosition(comesBackElsewhere ? new FVector3(20f, 0, 0) : new FVector3(5f, 0, 0), true);
        friend.ForceSetPosition(comesBackElsewhere ? new FVector3(5f, 0, 0) : new FVector3(20f, 0, 0), true);
        OpenDoor(5, 1);
        _arena.Steps(3);
        Assert.False(Level.IsSceneTransfer);
        friend.ForceKill();
        if (comesBackElsewhere)
        {
            _arena.Steps(3);
            friend.ForceSetPosition(new FVector3(25f, 0, 0), true);
            friend.Rebirth();
            _arena.Hero.ForceSetPosition(new FVector3(5f, 0, 0), true);
        }
        Assert.Equal(leaves, _arena.StepsUntil(() => _arena.Scene.ID == Layered || Level.IsSceneTransfer, 3));
    }

    [Theory]
    [InlineData(5, 8)]
    [InlineData(8, 5)]
    public void WhoStepsFromOneDoorIntoAnotherStandsInThatOne(int from, int to)
    {
        _arena.HeroAt(1).ForceSetPosition(new FVector3(20f, 0, 0), true);
        OpenDoor(5, 1);
        OpenDoor(8, 1);
        foreach (int x in new[] { from, to })
        {
            _arena.Hero.ForceSetPosition(new FVector3((float)x, 0, 0), true);
            _arena.Steps(2);
            Assert.Equal((Layered, x * 10000), (_arena.Hero.StandDoorGlobalId, _arena.Hero.BattleDoor!.GetPosition().x));
        }
    }

    [Fact]
    public void WhoHasLeftADoorThatReactsNoMoreStandsAtNone()
    {
        DataManager.GetContainer<SceneRegionsConfig>().GetData(Passage)!.validTimeLife = 100;
        _arena.HeroAt(1).ForceSetPosition(new FVector3(20f, 0, 0), true);
        _arena.Hero.ForceSetPosition(new FVector3(5f, 0, 0), true);
        OpenDoor(5, 1);
        _arena.Steps(10);
        Assert.Equal(Layered, _arena.Hero.StandDoorGlobalId);
        _arena.Hero.ForceSetPosition(new FVector3(10f, 0, 0), true);
        _arena.Steps();
        Assert.Equal((-1, null), (_arena.Hero.StandDoorGlobalId, _arena.Hero.BattleDoor));
    }

    [Theory]
    [InlineData(0.25f, false)]
    [InlineData(1, true)]
    public void WhoFightsByThemselvesGoThroughANarrowDoorAndOneTheyWereCalledBackFrom(float radius, bool isCalledBack)
    {
        OpenDoor(12, radius);
        if (isCalledBack)
        {
            _arena.HeroAt(1).ForceSetPosition(new FVector3(12f, 0, 0), true);
            _arena.Steps(2);
            _arena.Scene.CancelShenYuanAgain();
        }
        _arena.Scene.SetAllHeroAiEnable(true);
        Assert.True(_arena.StepsUntil(() => _arena.Scene.ID == Layered, 200));
    }

    [Theory]
    [InlineData(false, false, false)]
    [InlineData(true, false, true)]
    [InlineData(true, true, true)]
    public void OnlyTheLivingChooseBetweenTwoExits(bool isLeaderDead, bool diesAtDoor, bool goesOn)
    {
        OpenDoor(12, 1);
        OpenDoor(20, 1);
        _arena.HeroAt(1).SetAIToggle(true);
        if (diesAtDoor)
        {
            _arena.Hero.ForceSetPosition(new FVector3(20f, 0, 0), true);
            _arena.Steps(2);
        }
        if (isLeaderDead)
            _arena.Hero.ForceKill();
        Assert.Equal(goesOn, _arena.StepsUntil(() => _arena.Scene.ID == Layered, 200));
    }

    [Fact]
    public void WithoutFadesTheTransferEndsAtOnce()
    {
        Global.sceneTranss = [300];
        Level.SceneTransfer(Layered, null);
        Assert.Equal((Layered, false, BATTLE_FLOW_TYPE.Battle), (_arena.Scene.ID, Level.IsSceneTransfer, Flow));

        Level.SetCurScene(9);
        Assert.Equal((Layered, "Scene not exist! id: 9"), (_arena.Scene.ID, Assert.Single(_arena.Errors)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AHeroWhoIsThrownOrCastsArrivesOnItsFeet(bool isThrown)
    {
        if (isThrown)
        {
            _arena.Hero.SetSpeedY(new FFactor(9000));
            _arena.Hero.ActionStateController.EnterState(ACTION_STATE.Float, [], true);
            _arena.Steps(3);
        }
        else
        {
            _arena.Steps(30);
            _arena.Command(0, new FreeSkillFrame { SkillSlotId = 0, Action = FREE_SKILL_ACTION.Press });
            Assert.True(_arena.Hero.SkillController.IsPlaySkillAction());
        }
        Enter(Layered);
        Assert.Equal((ACTION_STATE.Idle, false), (_arena.Hero.GetCurActionStateId(), _arena.Hero.SkillController.IsPlaySkillAction()));
        _arena.Steps(3);
        Assert.Equal((ACTION_STATE.Idle, new FVector3(102f, 0, 0)), (_arena.Hero.GetCurActionStateId(), _arena.Hero.GetPosition()));
    }

    [Fact]
    public void WhoHasNoPlaceOfItsOwnArrivesWithTheParty()
    {
        BattleMonster servant = _arena.Monster(1201, 20), helper = _arena.Monster(1201, 20);
        servant.SetMasterId(_arena.HeroAt(1).EntityIndex, ENTITY_TYPE.Hero);
        helper.SetMasterId(servant.EntityIndex, ENTITY_TYPE.Monster);
        servant.SetSceneTransferDispose(false);
        helper.SetSceneTransferDispose(false);
        Enter(Layered);
        Assert.Equal(new FVector3(102f, 0, 1), helper.GetPosition());

        Enter(Plain); // which has a place for one hero only
        Assert.Equal((new FVector3(5f, 0, 0), _arena.Hero.GetPosition()), (_arena.HeroAt(1).GetPosition(), helper.GetPosition()));
    }

    [Fact]
    public void AFollowerWhoseHpIsGoneDiesBeforeThePartyLeaves()
    {
        var servant = _arena.Monster(1201, 20);
        servant.SetSceneTransferDispose(false);
        servant.ActionStateController.EnterState(ACTION_STATE.BeGrabbed, [], false);
        servant.ForceKill();
        Assert.True(servant.IsAlive()); // until it is let go
        Enter(Layered);
        Assert.Equal((false, 0), (servant.IsAlive(), _arena.Scene.GetAllMonster().Count));
        Assert.Empty(_arena.Errors);
    }

    [Fact]
    public void HeroesPartOverTheLayersAndCarryTheirBuffsWhileTheyAreThere()
    {
        Enter(Layered);
        var (own, other) = (_arena.Hero, _arena.HeroAt(1));
        Assert.NotEqual(own.GetSceneTag(), other.GetSceneTag());
        AssertInLayer(own, own.GetSceneTag());
        AssertInLayer(other, other.GetSceneTag());
        Assert.False(_arena.Scene.CheckHeroVisible(other));

        var servant = _arena.Monster(1201, 105);
        servant.SetMasterId(own.EntityIndex, ENTITY_TYPE.Hero);
        _arena.Scene.ApplyHeroToSceneLayer(own, other.GetSceneTag(), true);
        _arena.Steps();
        AssertInLayer(own, other.GetSceneTag());
        Assert.Equal(other.GetSceneTag(), servant.GetSceneTag());
        Assert.True(_arena.Scene.CheckHeroVisible(other));

        // As at a rebirth: the buff that has just ended must not swallow its successor.
        _arena.Scene.ApplyHeroToSceneLayer(own, own.GetSceneTag(), false);
        _arena.Steps(2);
        AssertInLayer(own, other.GetSceneTag());

        _arena.Scene.ApplyHeroToSceneLayer(own, LayerSceneTag.Layer2, false);
        Assert.Equal((false, true), (IsShown("Scene2/Day"), IsShown("Scene2/Night")));
        Enter(Plain);
        _arena.Steps();
        Assert.Equal((0, 0), Buffs(own));
        Assert.Equal((true, false), (IsShown("Scene1/Arena"), IsShown("Scene2/Night")));
        Assert.Empty(_arena.Errors);

        static bool IsShown(string path) => World.Find("SceneRoot/" + path) != null;
    }

    [Fact]
    public void HeroesOfTheSeparatedJobNeverMeet()
    {
        Enter(Layered);
        _arena.Hero.UnitData.JobConfigData!.id = _arena.HeroAt(1).UnitData.JobConfigData!.id = 8021;
        for (int draw = 0; draw < 8; draw++)
        {
            _arena.Scene.AssignHeroToScene(_arena.Scene.GetAllHeros());
            Assert.NotEqual(_arena.Hero.GetSceneTag(), _arena.HeroAt(1).GetSceneTag());
        }
    }

    [Fact]
    public void TheServerHearsOfTheWayAndOfTheBossWhereItAsks()
    {
        var reports = new List<string>();
        Log.Received += line => reports.AddRange(line.Text.Contains("UploadBattleProgress TotalRoom") ? [line.Text[line.Text.IndexOf("TotalRoom")..]] : []);
        Level.SetSceneTransfer(false);
        Assert.Empty(reports);

        BattleMain.Instance.GetLevelConfig()!.levelType = (int)BATTLE_LEVEL_TYPE.Steam;
        ClientPlayer.BattleLevelInfo!.LevelInfo.NeedUploadStat = true;
        Level.SetSceneTransfer(false);
        Enter(Layered);
        var boss = _arena.Monster(1101, 125);
        _arena.Steps(300);
        boss.Attr.SetHp(boss.Attr.GetMaxHp() / 2);
        _arena.Steps(100);
        Assert.Equal(["TotalRoom:2 CurrentRoom:1 IsBossRoom:False BossHpPer: 1000", "TotalRoom:2 CurrentRoom:2 IsBossRoom:True BossHpPer: 500"], reports);
    }

    [Fact]
    public void CutScenesWaitUnseen()
    {
        var cut = Assert.Single(Level.GetSceneByID(Layered)!.GetSceneRoot()!.cgTimelines);
        Assert.Equal((false, false, 0.5f), (cut.Object.Active, cut.IsPlaying, cut.Length));
    }

    private static void Enter(int room) => Level.EnterRoom(Level.GetSceneByID(room)!);
    private static (int, int) Buffs(BattleHero hero) => (hero.BuffController.GetBuffCount(FirstBuff), hero.BuffController.GetBuffCount(SecondBuff));

    private static void AssertInLayer(BattleHero hero, LayerSceneTag layer) =>
        Assert.Equal((layer, layer == LayerSceneTag.Layer1 ? (1, 0) : (0, 1)), (hero.GetSceneTag(), Buffs(hero)));

    private void OpenDoor(float x, float radius) => _arena.Scene.CreatePortal(
        new LevelBattlePortalData { ConfigId = Passage, To = LevelScenePortalDirType.Right, position = new(x, 0, 0), radius = radius });

    private int StepsUntil(Func<bool> holds)
    {
        int before = _arena.StepsRun;
        _arena.StepsUntil(holds, 100);
        return _arena.StepsRun - before;
    }
}
