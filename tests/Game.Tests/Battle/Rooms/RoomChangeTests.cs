/*
 * Moves two heroes between a plain room and a layered one and checks where they, their followers,
 * their buffs and the visible scenery end up. Some tests place portals with CreatePortal and run
 * steps until the level starts or finishes a transfer; others call EnterRoom, which changes the
 * room at once. _arena builds the battle with both rooms for each test case, and Level, Flow and
 * Global read its state through singletons. In the layered room the two heroes go to separate
 * layers, and which hero gets which is not fixed, so tests ask for the tag rather than assume it.
 */
using Netprotocol;

namespace Frameward.Game.Tests.Battle.Rooms;

/// <summary>Tests room changes and scene layers. The first room has no layers, and the second has two.</summary>
public class RoomChangeTests
{
    private const int PlainRoomId = 1, LayeredRoomId = 2, PortalConfigId = 201, FirstLayerBuffId = 1002, SecondLayerBuffId = 1003;

    /// <summary>
    /// Room 2 is offset by 100, so its birth positions at 2 become 102 in the scene: hero 0 arrives
    /// at (102, 0, 0) and hero 1 at (102, 0, 1). The buff ids in the scene file must stay equal to
    /// FirstLayerBuffId and SecondLayerBuffId, and SubPrefabPath gives the second layer.
    /// </summary>
    private readonly Arena _arena = new(new ArenaSetup
    {
        Heroes = ["Blade", "Lamplighter"],
        ModifyBattleInfo = battle => battle.LevelInfo.RoomInfos.Add(
            new BattleRoomInfo { RoomId = LayeredRoomId, SceneInfo = new() { SceneConfig = "Layered", NormalList = { new BattlePhaseInfo() } } }),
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
    public void PortalTransfersPartyBehindBlackScreen()
    {
        Global.sceneTranss = [300, 200, 300];
        CreatePortal(5, 3);
        Assert.True(_arena.RunStepsUntil(() => Level.IsSceneTransfer, 3));
        Assert.False(InputManager.Instance.Active);
        // A second request during a transfer is ignored; otherwise the party would not reach the
        // layered room below.
        Level.SceneTransfer(PlainRoomId, null);

        Assert.Equal(7, RunUntilAndCountSteps(() => Flow == BATTLE_FLOW_TYPE.Transition));
        // 15 steps are 480 ms and 16 are 512, so the room changes once the first fade and the
        // black time (300 + 200) have passed. The last fade of 300 ms takes the 10 steps counted
        // below.
        Assert.Equal(16, RunUntilAndCountSteps(() => _arena.Scene.ID == LayeredRoomId));
        Assert.True(InputManager.Instance.Active);
        Assert.Equal((new FVector3(102f, 0, 1), -1), (_arena.GetHero(1).GetPosition(), _arena.GetHero(1).StandDoorGlobalId));
        Assert.Equal(10, RunUntilAndCountSteps(() => !Level.IsSceneTransfer));
        Assert.Equal(BATTLE_FLOW_TYPE.Battle, Flow);
        Assert.Empty(_arena.Errors);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void RoomChangeWaitsForAllLivingHeroes(bool comesBackElsewhere, bool changesRoom)
    {
        var secondHero = _arena.GetHero(1);
        // In the first case the second hero stands apart and blocks the change until it dies. In
        // the second it dies on the portal and comes back at 25, so its earlier place on the
        // portal must no longer count when the other hero steps on.
        _arena.Hero.ForceSetPosition(comesBackElsewhere ? new FVector3(20f, 0, 0) : new FVector3(5f, 0, 0), true);
        secondHero.ForceSetPosition(comesBackElsewhere ? new FVector3(5f, 0, 0) : new FVector3(20f, 0, 0), true);
        CreatePortal(5, 1);
        _arena.RunSteps(3);
        Assert.False(Level.IsSceneTransfer);
        secondHero.ForceKill();
        if (comesBackElsewhere)
        {
            _arena.RunSteps(3);
            secondHero.ForceSetPosition(new FVector3(25f, 0, 0), true);
            secondHero.Rebirth();
            _arena.Hero.ForceSetPosition(new FVector3(5f, 0, 0), true);
        }
        Assert.Equal(changesRoom, _arena.RunStepsUntil(() => _arena.Scene.ID == LayeredRoomId || Level.IsSceneTransfer, 3));
    }

    [Theory]
    [InlineData(5, 8)]
    [InlineData(8, 5)]
    public void HeroUsesMostRecentlyEnteredPortal(int from, int to)
    {
        // Keeps this hero off both portals, so that the party does not leave before the checks.
        _arena.GetHero(1).ForceSetPosition(new FVector3(20f, 0, 0), true);
        CreatePortal(5, 1);
        CreatePortal(8, 1);
        foreach (int x in new[] { from, to })
        {
            _arena.Hero.ForceSetPosition(new FVector3((float)x, 0, 0), true);
            _arena.RunSteps(2);
            // Both portals lead to the same room, so the door's position has to tell them apart;
            // it is in ten-thousandths of a unit. Running the case in both directions rules out a
            // choice by creation order.
            Assert.Equal((LayeredRoomId, x * 10000), (_arena.Hero.StandDoorGlobalId, _arena.Hero.BattleDoor!.GetPosition().x));
        }
    }

    [Fact]
    public void LeavingExpiredPortalClearsCurrentPortal()
    {
        DataManager.GetContainer<SceneRegionsConfig>().GetData(PortalConfigId)!.validTimeLife = 100;
        _arena.GetHero(1).ForceSetPosition(new FVector3(20f, 0, 0), true);
        _arena.Hero.ForceSetPosition(new FVector3(5f, 0, 0), true);
        CreatePortal(5, 1);
        _arena.RunSteps(10);
        // Ten steps are 320 ms, well past the 100 ms limit, yet the hero keeps the portal until it
        // walks off.
        Assert.Equal(LayeredRoomId, _arena.Hero.StandDoorGlobalId);
        _arena.Hero.ForceSetPosition(new FVector3(10f, 0, 0), true);
        _arena.RunSteps();
        Assert.Equal((-1, null), (_arena.Hero.StandDoorGlobalId, _arena.Hero.BattleDoor));
    }

    [Theory]
    [InlineData(0.25f, false)]
    [InlineData(1, true)]
    public void AiHeroesEnterSmallPortalsAndRetryCancelledRoomChange(float radius, bool isCalledBack)
    {
        CreatePortal(12, radius);
        if (isCalledBack)
        {
            _arena.GetHero(1).ForceSetPosition(new FVector3(12f, 0, 0), true);
            _arena.RunSteps(2);
            // The second hero already stands on the portal at this point. The AI must still bring
            // about a new room change after the cancel, or the party would stay here.
            _arena.Scene.CancelShenYuanAgain();
        }
        _arena.Scene.SetAllHeroAiEnable(true);
        Assert.True(_arena.RunStepsUntil(() => _arena.Scene.ID == LayeredRoomId, 200));
    }

    [Theory]
    [InlineData(false, false, false)]
    [InlineData(true, false, true)]
    [InlineData(true, true, true)]
    public void AiHeroChoosesPortalOnlyIfLeaderIsDead(bool isLeaderDead, bool diesAtPortal, bool changesRoom)
    {
        // Both portals have the same target, so either will do for the AI hero. With the leader
        // alive and off the portals, no room change may follow within 200 steps. Once the leader
        // is dead it must come, also when the leader had stood on a portal before dying.
        CreatePortal(12, 1);
        CreatePortal(20, 1);
        _arena.GetHero(1).SetAIToggle(true);
        if (diesAtPortal)
        {
            _arena.Hero.ForceSetPosition(new FVector3(20f, 0, 0), true);
            _arena.RunSteps(2);
        }
        if (isLeaderDead)
            _arena.Hero.ForceKill();
        Assert.Equal(changesRoom, _arena.RunStepsUntil(() => _arena.Scene.ID == LayeredRoomId, 200));
    }

    [Fact]
    public void AiHeroFollowsPlayerToPortalBeforeBreakingCrates()
    {
        const int jarId = 1;
        _arena.Hero.ForceSetPosition(new FVector3(12f, 0, 0), true);
        CreatePortal(12, 1);
        _arena.RunSteps(2);
        var jar = _arena.Scene.CreateNeutralDestructible(jarId, new FVector3(5f, 0, 2), default)!;
        // The enemy camp makes the jar a target, close to where this room places its heroes. The
        // AI hero must still go to the leader at 12 and leave it whole.
        jar.SetCamp(UNIT_CAMP.Enemy);
        _arena.GetHero(1).SetAIToggle(true);
        Assert.True(_arena.RunStepsUntil(() => _arena.Scene.ID == LayeredRoomId, 200));
        Assert.Equal((false, false), (jar.IsBroken, Level.GetSceneByID(PlainRoomId)!.DestructibleNode!.Active));
        EnterRoom(PlainRoomId);
        Assert.True(_arena.Scene.DestructibleNode!.Active);
    }

    [Fact]
    public void RoomChangeWithoutFadesEndsImmediately()
    {
        // One value instead of three leaves nothing to fade, so the change is finished inside the
        // call, without a step.
        Global.sceneTranss = [300];
        Level.SceneTransfer(LayeredRoomId, null);
        Assert.Equal((LayeredRoomId, false, BATTLE_FLOW_TYPE.Battle), (_arena.Scene.ID, Level.IsSceneTransfer, Flow));

        Level.SetCurScene(9);
        Assert.Equal((LayeredRoomId, "Scene not exist! id: 9"), (_arena.Scene.ID, Assert.Single(_arena.Errors)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AirborneOrCastingHeroIsIdleAfterRoomChange(bool isAirborne)
    {
        if (isAirborne)
        {
            _arena.Hero.SetSpeedY(new FFactor(9000));
            _arena.Hero.ActionStateController.EnterState(ACTION_STATE.Float, [], true);
            _arena.RunSteps(3);
        }
        else
        {
            _arena.RunSteps(30);
            _arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = 0, Action = FREE_SKILL_ACTION.Press });
            Assert.True(_arena.Hero.SkillController.IsPlaySkillAction());
        }
        EnterRoom(LayeredRoomId);
        Assert.Equal((ACTION_STATE.Idle, false), (_arena.Hero.GetCurActionStateId(), _arena.Hero.SkillController.IsPlaySkillAction()));
        _arena.RunSteps(3);
        // Three more steps would show leftover upward speed or a resumed skill; the hero must
        // still be idle on the exact birth position.
        Assert.Equal((ACTION_STATE.Idle, new FVector3(102f, 0, 0)), (_arena.Hero.GetCurActionStateId(), _arena.Hero.GetPosition()));
    }

    [Fact]
    public void FollowersArriveAtOwnerPosition()
    {
        BattleMonster servant = _arena.CreateMonster(1201, 20), helper = _arena.CreateMonster(1201, 20);
        // The helper belongs to the servant and the servant to hero 1, so the helper has to end up
        // at (102, 0, 1), the place of hero 1, and not at hero 0's (102, 0, 0).
        servant.SetMasterId(_arena.GetHero(1).EntityIndex, ENTITY_TYPE.Hero);
        helper.SetMasterId(servant.EntityIndex, ENTITY_TYPE.Monster);
        // Keeps the follower through the room change instead of disposing of it.
        servant.SetSceneTransferDispose(false);
        helper.SetSceneTransferDispose(false);
        EnterRoom(LayeredRoomId);
        Assert.Equal(new FVector3(102f, 0, 1), helper.GetPosition());

        EnterRoom(PlainRoomId); // this room has only one hero spawn position
        Assert.Equal((new FVector3(5f, 0, 0), _arena.Hero.GetPosition()), (_arena.GetHero(1).GetPosition(), helper.GetPosition()));
    }

    [Fact]
    public void FollowerWithZeroHpDiesBeforeRoomChange()
    {
        var servant = _arena.CreateMonster(1201, 20);
        servant.SetSceneTransferDispose(false);
        // Must come before ForceKill: being grabbed is what holds off the death at zero HP, and
        // the room change has to complete it.
        servant.ActionStateController.EnterState(ACTION_STATE.BeGrabbed, [], false);
        servant.ForceKill();
        Assert.True(servant.IsAlive()); // it dies when the grab ends
        EnterRoom(LayeredRoomId);
        Assert.Equal((false, 0), (servant.IsAlive(), _arena.Scene.GetAllMonster().Count));
        Assert.Empty(Level.GetSceneByID(PlainRoomId)!.GetAllMonster()); // the body would be visible in all rooms at the same coordinates
        Assert.Empty(_arena.Errors);
    }

    [Fact]
    public void SummonsCreatedOnRoomEntryKeepTheirPosition()
    {
        BattleMonster? summon = null;
        // Runs inside EnterRoom. A summon made at this moment must stay at 110 and not be drawn to
        // a hero's position like a follower.
        _arena.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnEnterScene, (_, _) => summon = _arena.CreateMonster(1201, 110));
        EnterRoom(LayeredRoomId);
        Assert.Equal(new FVector3(110f, 0, 0), summon!.GetPosition());
    }

    [Fact]
    public void HeroesReceiveSceneLayerBuffs()
    {
        EnterRoom(LayeredRoomId);
        var (mainHero, secondHero) = (_arena.Hero, _arena.GetHero(1));
        Assert.NotEqual(mainHero.GetSceneTag(), secondHero.GetSceneTag());
        AssertHeroIsInLayer(mainHero, mainHero.GetSceneTag());
        AssertHeroIsInLayer(secondHero, secondHero.GetSceneTag());
        Assert.False(_arena.Scene.CheckHeroVisible(secondHero));

        var servant = _arena.CreateMonster(1201, 105);
        servant.SetMasterId(mainHero.EntityIndex, ENTITY_TYPE.Hero);
        // The servant must go with its owner into the new layer. From here both heroes share a
        // layer, so the second becomes visible.
        _arena.Scene.ApplyHeroToSceneLayer(mainHero, secondHero.GetSceneTag(), true);
        _arena.RunSteps();
        AssertHeroIsInLayer(mainHero, secondHero.GetSceneTag());
        Assert.Equal(secondHero.GetSceneTag(), servant.GetSceneTag());
        Assert.True(_arena.Scene.CheckHeroVisible(secondHero));

        // Reviving a hero assigns it to its current layer again, which must not remove the buff of that layer.
        _arena.Scene.ApplyHeroToSceneLayer(mainHero, mainHero.GetSceneTag(), false);
        _arena.RunSteps(2);
        AssertHeroIsInLayer(mainHero, secondHero.GetSceneTag());

        // Whichever layer the draw gave, this ends in Layer2, so the scenery checks below have
        // fixed answers.
        _arena.Scene.ApplyHeroToSceneLayer(mainHero, LayerSceneTag.Layer2, false);
        Assert.Equal((false, true), (IsShown("Scene2/Day"), IsShown("Scene2/Night")));
        EnterRoom(PlainRoomId);
        _arena.RunSteps();
        Assert.Equal((0, 0), CountLayerBuffs(mainHero));
        Assert.Equal((true, false), (IsShown("Scene1/Arena"), IsShown("Scene2/Night")));
        Assert.Empty(_arena.Errors);
    }

    [Fact]
    public void DeadPlayerSeesLayerOfFollowedHero()
    {
        var (own, friend) = (_arena.Hero, _arena.GetHero(1));
        own.ForceKill();
        Assert.True(_arena.RunStepsUntil(() => BattleView.Followed == friend));
        EnterRoom(LayeredRoomId);
        AssertLayerIsShown(friend.GetSceneTag());
        _arena.Scene.ApplyHeroToSceneLayer(friend, own.GetSceneTag(), false);
        AssertLayerIsShown(own.GetSceneTag());
        // The heroes share a layer at this point, so the dead one is moved to the other. The view
        // must stay with the friend until Rebirth gives it back to the player's own hero.
        _arena.Scene.ApplyHeroToSceneLayer(own, own.GetSceneTag() == LayerSceneTag.Layer1 ? LayerSceneTag.Layer2 : LayerSceneTag.Layer1, false);
        AssertLayerIsShown(friend.GetSceneTag());
        own.Rebirth();
        AssertLayerIsShown(own.GetSceneTag());
    }

    [Fact]
    public void SpectatorSeesLayerOfFollowedHero()
    {
        EnterRoom(LayeredRoomId);
        BattleManager.Instance.m_BattleEntrance = new WatchBattleEntrance();
        foreach (var hero in new[] { _arena.GetHero(1), _arena.Hero })
        {
            BattleManager.Instance.CameraFollowPlayer(hero.GetUid());
            AssertLayerIsShown(hero.GetSceneTag());
        }
        BattleManager.Instance.m_BattleEntrance = null;
    }

    [Fact]
    public void FollowersArriveInLayerOfOwner()
    {
        EnterRoom(LayeredRoomId);
        BattleMonster servant = _arena.CreateMonster(1201, 105), helper = _arena.CreateMonster(1201, 105);
        servant.SetMasterId(_arena.GetHero(1).EntityIndex, ENTITY_TYPE.Hero);
        helper.SetMasterId(servant.EntityIndex, ENTITY_TYPE.Monster);
        servant.SetSceneTransferDispose(false);
        helper.SetSceneTransferDispose(false);
        _arena.Scene.ApplyHeroToSceneLayer(_arena.GetHero(1), _arena.Hero.GetSceneTag(), true);
        int layerBuffId = _arena.Hero.GetSceneTag() == LayerSceneTag.Layer1 ? FirstLayerBuffId : SecondLayerBuffId;
        Assert.True(servant.BuffController.IsExitIdBuff(layerBuffId));

        EnterRoom(PlainRoomId);
        _arena.RunSteps();
        Assert.False(servant.BuffController.IsExitIdBuff(layerBuffId));
        (servant.BattleUnitSceneTagData.tag, helper.BattleUnitSceneTagData.tag) = (LayerSceneTag.Layer1, LayerSceneTag.Layer2);
        // The tags set above differ, so at least one is wrong for whichever layer hero 1 gets. Old
        // tags kept by the followers would therefore fail the check.
        EnterRoom(LayeredRoomId);
        Assert.Equal((_arena.GetHero(1).GetSceneTag(), servant.GetSceneTag()), (servant.GetSceneTag(), helper.GetSceneTag()));
    }

    [Fact]
    public void HeroesWhoseJobRequiresSeparateLayersNeverShareLayer()
    {
        EnterRoom(LayeredRoomId);
        _arena.Hero.UnitData.JobConfigData!.id = _arena.GetHero(1).UnitData.JobConfigData!.id = 8021;
        // One draw could separate the heroes by luck, so it is repeated.
        for (int draw = 0; draw < 8; draw++)
        {
            _arena.Scene.AssignHeroToScene(_arena.Scene.GetAllHeros());
            Assert.NotEqual(_arena.Hero.GetSceneTag(), _arena.GetHero(1).GetSceneTag());
        }
    }

    [Fact]
    public void ProgressAndBossHpAreReportedWhenRequested()
    {
        var reports = new List<string>();
        // Cuts a progress line down to its part from TotalRoom on; other log lines add nothing.
        Log.Received += line => reports.AddRange(line.Text.Contains("UploadBattleProgress TotalRoom") ? [line.Text[line.Text.IndexOf("TotalRoom")..]] : []);
        Level.SetSceneTransfer(false);
        Assert.Empty(reports);

        BattleMain.Instance.GetLevelConfig()!.levelType = (int)BATTLE_LEVEL_TYPE.Steam;
        ClientPlayer.BattleLevelInfo!.LevelInfo.NeedUploadStat = true;
        Level.SetSceneTransfer(false);
        EnterRoom(LayeredRoomId);
        var boss = _arena.CreateMonster(1101, 125);
        _arena.RunSteps(300);
        boss.Attr.SetHp(boss.Attr.GetMaxHp() / 2);
        _arena.RunSteps(100);
        // BossHpPer is in thousandths, so half HP gives 500, and the room without a boss reports
        // 1000. The value 500 shows that the second report was sent after the HP was lowered, and
        // the 400 steps may add no other line.
        Assert.Equal(["TotalRoom:2 CurrentRoom:1 IsBossRoom:False BossHpPer: 1000", "TotalRoom:2 CurrentRoom:2 IsBossRoom:True BossHpPer: 500"], reports);
    }

    [Fact]
    public void CutscenesStartHidden()
    {
        // The room's scene root is there before anyone enters the room. Gate comes from the cuts
        // list, and its clip of 500 ms gives the length of 0.5 s.
        var cut = Assert.Single(Level.GetSceneByID(LayeredRoomId)!.GetSceneRoot()!.cgTimelines)!;
        Assert.Equal((false, false, 0.5f), (cut.SceneObject.Active, cut.IsPlaying, cut.Length));
    }

    /// <summary>
    /// Relies on the lookup giving null for a layer that is not shown.
    /// </summary>
    private static bool IsShown(string path) => World.Find("SceneRoot/" + path) != null;
    private static void EnterRoom(int room) => Level.EnterRoom(Level.GetSceneByID(room)!);
    private static (int, int) CountLayerBuffs(BattleHero hero) =>
        (hero.BuffController.GetBuffCount(FirstLayerBuffId), hero.BuffController.GetBuffCount(SecondLayerBuffId));

    private static void AssertLayerIsShown(LayerSceneTag layer) =>
        Assert.Equal((layer == LayerSceneTag.Layer1, layer == LayerSceneTag.Layer2), (IsShown("Scene2/Day"), IsShown("Scene2/Night")));

    private static void AssertHeroIsInLayer(BattleHero hero, LayerSceneTag layer) =>
        Assert.Equal((layer, layer == LayerSceneTag.Layer1 ? (1, 0) : (0, 1)), (hero.GetSceneTag(), CountLayerBuffs(hero)));

    /// <summary>Creates a portal. Heroes who are already at this position enter it in the next step.</summary>
    private void CreatePortal(float x, float radius)
    {
        _arena.Scene.CreatePortal(
            new LevelBattlePortalData { ConfigId = PortalConfigId, To = LevelScenePortalDirType.Right, position = new(x, 0, 0), radius = radius });
        // Regions already in the scene forget the heroes, so one who stands inside counts as newly
        // entered in the next step. This covers portals made by earlier calls too.
        foreach (var portal in _arena.Scene.GetGlobalEntityList().OfType<BattleRegion>())
            _arena.Scene.GetAllHeros().ForEach(portal.RemoveTriggeredEntity);
    }

    private int RunUntilAndCountSteps(Func<bool> condition)
    {
        int before = _arena.StepCount;
        // The result is not checked: a condition that is not met within 100 steps gives that
        // number, and the caller's exact count then fails.
        _arena.RunStepsUntil(condition, 100);
        return _arena.StepCount - before;
    }
}
