/*
 * Takes a BaseBattle through loading, start and updates to check time limits, spawn positions,
 * pausing and the reset between battles. The constructor fills the global managers with in-memory
 * config and a level of one room, and Dispose takes the battle down again for the next test. A
 * test that needs players adds them to ClientPlayer.BattleLevelInfo before it calls StartBattle,
 * because loading reads them from there.
 */
using Netprotocol;

namespace Frameward.Game.Tests.Battle.Flow;

public class BaseBattleTests : IDisposable
{
    private readonly TimeoutRecordingBattle _battle = new();

    public BaseBattleTests()
    {
        MainLoop.Reset();
        var files = new MemorySource();
        files["Config/Json/BattleGlobalConfig.json"] = "{}";
        files["Config/Json/JobsConfig.json"] = """[{ "id": 1 }]""";
        files["Config/LevelRoom/Hall.json"] = """{ "Rooms": [{ "GlobalId": 1 }] }""";
        files["Config/LevelScene/Floor.json"] = """{ "BirthPosition": [{ "Position": [0.5, 0, 0.5] }] }""";
        Assets.AddSource(files);
        // Both flags are cleared before InitConfig so that the configs come from the files above.
        DataManager.IsUseDbLoad = GameUtil.ASSETBUNDLE_LOAD = false;
        DataManager.Instance.InitConfig();
        ClientPlayer.BattleLevelInfo = new BattleInfo
        {
            LevelInfo = new BattleLevelInfo
            {
                RoomConfig = "Hall",
                RoomInfos = { new BattleRoomInfo { RoomId = 1, SceneInfo = new BattleSceneInfo { SceneConfig = "Floor" } } },
                StartRoomId = 1,
            },
        };
    }

    public void Dispose()
    {
        BattleManager.Instance.Dispose();
        GameUtil.ASSETBUNDLE_LOAD = true;
        MainLoop.Reset();
    }

    [Theory]
    [InlineData(1, new[] { 1024 })]
    [InlineData(0, new int[0])] // levels that do not show the time have no time limit
    public void TimeLimitAppliesOnlyIfTimerIsShown(int showTime, int[] expectedMs)
    {
        StartBattle(FRAMESYNC_MODE.LocalFrameSync, new LevelConfig { showTime = showTime, limitTime = 1 });
        // This single update covers 93 steps. The limit of one second is passed in step 32, at
        // 1024 ms, and must be reported once.
        _battle.Update(3000);
        Assert.Equal(expectedMs, _battle.TimeoutTimestampsMs);
    }

    [Fact]
    public void HeroSpawnsAtServerPosition()
    {
        // One server unit equals 10 position units, so -750 becomes -7500. A direction of 270000
        // gives the face direction -1.
        ClientPlayer.BattleLevelInfo!.PlayerList.Add(new BattlePlayerInfo
        {
            RoleBaseInfo = new BattleRoleBaseInfo { JobId = 1, Level = 1 },
            EntityBaseInfo = new EntityBaseInfo { PosInfo = new MapPosInfo { X = -750, Z = 250, Dir = 270000 } },
        });
        StartBattle(FRAMESYNC_MODE.LocalFrameSync);
        var hero = Assert.Single(_battle.GetBattleScene()!.GetAllHeros());
        Assert.Equal((new FVector3(-7500, 0, 2500), -1), (hero.GetPosition(), hero.GetFaceDirection()));
    }

    [Fact]
    public void PauseFrameIsAppliedOnArrival()
    {
        StartBattle(FRAMESYNC_MODE.ServerFrameSync);
        ReceivePauseFrame(1, isPaused: true);
        // 320 ms would allow ten steps, but a battle synchronised by the server runs just the
        // frames it has received. After the second frame BTime is therefore 64, or two steps.
        _battle.Update(320);
        Assert.Equal(0, BTimerManager.Instance.BTime);
        ReceivePauseFrame(2, isPaused: false);
        _battle.Update(320);
        Assert.Equal((64, BATTLE_FLOW_TYPE.Battle), (BTimerManager.Instance.BTime, _battle.GetBattleFlow()));
    }

    [Theory]
    [InlineData(FRAMESYNC_MODE.LocalFrameSync, true)]
    [InlineData(FRAMESYNC_MODE.ServerFrameSync, false)] // the server would continue to send frames
    public void LevelCanPauseOnlyLocalBattles(FRAMESYNC_MODE mode, bool isPaused)
    {
        StartBattle(mode);
        _battle.PauseAfterStep();
        ((IBattleLogic)_battle).UpdateLogic(Arena.StepMs);
        Assert.Equal(isPaused, _battle.IsPause);
    }

    [Fact]
    public void PauseAndCountdownDoNotAffectNextBattle()
    {
        // Time scale and countdown are global and outlive the battle object, so they have to be
        // reset for the next one.
        StartBattle(FRAMESYNC_MODE.LocalFrameSync);
        BTimerManager.Instance.CountDountWaitTime = 4000;
        _battle.PauseBattle();
        BattleManager.Instance.Dispose();
        new BaseBattle().Init(BATTLE_TYPE.PVE, FRAMESYNC_MODE.LocalFrameSync, null);
        Assert.Equal((1, 0), (Clock.TimeScale, BTimerManager.Instance.CountDountWaitTime));
    }

    private void StartBattle(FRAMESYNC_MODE mode, LevelConfig? level = null)
    {
        BattleMain.Instance.Battle = _battle;
        _battle.Init(BATTLE_TYPE.PVE, mode, level);
        // LoadBattle is an iterator whose code runs only during MoveNext, so this loop completes
        // the loading before StartBattle.
        for (var loading = _battle.LoadBattle(); loading.MoveNext();)
        { }
        _battle.StartBattle();
        _battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        FrameSyncMgr.Instance.MaxLogicMsPerUpdate = int.MaxValue; // makes the test independent of the CPU load
    }

    private static void ReceivePauseFrame(uint id, bool isPaused) =>
        FrameSyncMgr.Instance.PushNetFrameCommand(new FrameSyncRspNet { Id = id, Package = { new BattlePauseFrame { IsPaused = isPaused }.ToPackage(0, 0) } });

    private sealed class TimeoutRecordingBattle : BaseBattle
    {
        public readonly List<int> TimeoutTimestampsMs = [];

        /// <summary>
        /// Records the time instead of running the base method, so a repeated timeout would show up
        /// as a second entry.
        /// </summary>
        protected override void OnBattleTimeOver() => TimeoutTimestampsMs.Add(GetBattlePastTime());
    }
}
