using Netprotocol;

namespace Frameward.Game.Tests.Support;

/// <summary>
/// A running test battle. Time only passes in <see cref="RunSteps"/>. The default room covers x = 0 to 30 and z = -5 to 5. Heroes start at x = 5 and face right
/// (+x).
/// </summary>
public sealed class Arena
{
    public const int StepMs = 32;

    private const int RoomId = 1;
    private const ulong FirstPlayerUid = 10001;

    private ulong _lastMonsterUid = 20000;

    public Arena(ArenaSetup? setup = null)
    {
        setup ??= new ArenaSetup();
        Log.Received += OnLogLine;
        if (!DataManager.Instance.IsInit)
            LoadTestContent(setup.Files, setup.BaseAssetSource);
        if (ApplicationHost.Instance is TestScriptHost host && host.GetLua() == null)
            host.CreateLua(withBridge: false);
        var level = DataManager.GetContainer<LevelsConfig>().GetData(setup.LevelId)!;
        if (level.battleType == (int)BATTLE_TYPE.PVE)
            level.showTime = 0; // tests have no time limit
        if (setup.ModifyLevelConfig is { } change)
            change(level = BattleHelper.DeepClone(level));
        ClientPlayer.BattleLevelInfo = CreateBattleInfo(setup);
        setup.ModifyBattleInfo?.Invoke(ClientPlayer.BattleLevelInfo);
        ClientPlayer.PlayerId = FirstPlayerUid + (ulong)setup.LocalSeat;
        ClientPlayer.LevelConfigId = setup.LevelId;
        ClientPlayer.RandomSeed = setup.Seed;
        ClientPlayer.BattleType = (BATTLE_TYPE)level.battleType;
        ClientPlayer.AttrDiscountType = (AttrDiscountType)level.attrDisType;
        ClientPlayer.GameSyncMode = setup.Mode;
        Preferences.Set("GameSoundToggle", 1);
        BattleMain.Instance.CreateBattleObject(ClientPlayer.BattleType, setup.Mode, level);
        for (int frame = 0; BattleMain.Instance.Battle?.IsBattleStart() != true; frame++)
        {
            if (frame == 1000)
                throw new InvalidOperationException("The battle does not start: " + string.Join('\n', Errors));
            MainLoop.RunFrame(0.01);
        }
        if (!setup.ShowInitialBlackScreen)
            SkipInitialBlackScreen();
    }

    /// <summary>All errors and exceptions that have been logged so far.</summary>
    public List<string> Errors { get; } = [];

    /// <summary>If set, records the battle state after every step.</summary>
    public BattleTrace? Trace { get; set; }

    /// <summary>The maximum number of steps. <see cref="RunSteps"/> throws an <see cref="OperationCanceledException"/> if it is exceeded.</summary>
    public int MaxSteps { get; init; } = int.MaxValue;

    public int StepCount { get; private set; }

    public BattleScene Scene => BattleMain.Instance.BattleScene!;

    /// <summary>The hero of the player in seat 0.</summary>
    public BattleHero Hero => GetHero(0);

    public BattleHero GetHero(int seat) => BattlePlayerManager.Instance.GetAllPlayers()[seat].Hero!;

    /// <summary>Creates a monster from the sample game's config tables. It faces left (-x).</summary>
    public BattleMonster CreateMonster(int configId, float x, float z = 0, bool isAiEnabled = false) => Scene.CreateMonster(
        new LevelMonsterData(DataManager.GetContainer<MonstersConfig>().GetData(configId)!) { uid = ++_lastMonsterUid },
        null, new FVector3(x, 0, z), new FVector3(0f, 270, 0), isAiEnabled);

    /// <summary>Executes a player command immediately, without sending it over the network.</summary>
    public void SendCommand(int seat, FrameSyncCmd command)
    {
        command.SetSeat(seat);
        command.FireCommand();
    }

    public void RunSteps(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            if (StepCount++ == MaxSteps)
                throw new OperationCanceledException();
            if (BattleView.IsShown)
            {
                RunFrame(StepMs / 2);
                RunFrame(StepMs / 2);
            }
            else
            {
                BattleMain.Instance.Update(StepMs);
            }
            Trace?.Add(Scene);
        }
    }

    /// <summary>Runs steps until the condition is met. Returns false if <paramref name="maxSteps"/> steps are not enough.</summary>
    public bool RunStepsUntil(Func<bool> condition, int maxSteps = 1000)
    {
        for (int i = 0; i < maxSteps && !condition(); i++)
            RunSteps();
        return condition();
    }

    /// <summary>Ends the battle as if the player had left it. The config tables stay loaded for the next battle.</summary>
    public void LeaveBattle()
    {
        BattleManager.Instance.ClearBattle();
        Log.Received -= OnLogLine;
    }

    /// <summary>Ends the initial black screen, and resets the battle time to 0.</summary>
    private static void SkipInitialBlackScreen()
    {
        BTimerManager.Instance.LogicUpdate(DataManager.GetContainer<BattleGlobalsConfig>().Global.battleEnterBlackTime + StepMs);
        BTimerManager.Instance.BTime = 0;
    }

    private static void RunFrame(int ms)
    {
        BattleMain.Instance.Update(ms);
        MainLoop.RunFrame(ms / 1000.0);
    }

    internal static void LoadTestContent(MemorySource? files, IAssetSource? sample = null)
    {
        Assets.AddSource(sample ?? new FolderSource(ContentPackage.FindContentSourceFolder()!));
        Assets.AddSource(new MemorySource
        {
            ["Config/LevelRoom/Arena.json"] = $$"""{ "Rooms": [{ "GlobalId": {{RoomId}} }] }""",
            ["Config/LevelScene/Arena.json"] = """
                {
                  "PrefabPath": "Scene/Arena", "XSize": [0, 30], "YSize": [5, -5], "BirthPosition": [{ "Position": [5, 0, 0] }],
                  "PhaseGroups": [{ "Phases": [{}] }]
                }
                """,
            ["Scene/Arena.scene.json"] = """{ "objects": [{ "name": "Arena" }] }""",
        }, first: true);
        if (files != null)
            Assets.AddSource(files, first: true);
        DataManager.IsUseDbLoad = GameUtil.ASSETBUNDLE_LOAD = false;
        GameLog.IsDebugLogEnable = true;
        if (ApplicationHost.Instance == null)
            new SceneObject("Application").Add<TestScriptHost>();
        DataManager.Instance.InitConfig();
    }

    private static BattleInfo CreateBattleInfo(ArenaSetup setup) => new()
    {
        LevelInfo = new BattleLevelInfo
        {
            LevelId = setup.LevelId,
            RoomConfig = "Arena",
            RoomInfos = { new BattleRoomInfo { RoomId = RoomId,
            SceneInfo = new BattleSceneInfo { SceneConfig = "Arena", NormalList = { new BattlePhaseInfo() } } } },
            StartRoomId = RoomId,
            RandomSeed = setup.Seed,
        },
        PlayerList = { setup.Heroes.Select(CreatePlayerInfo) },
    };

    private static BattlePlayerInfo CreatePlayerInfo(string hero, int seat)
    {
        var player = HeroFiles.Load(hero) ?? throw new ArgumentException($"There is no hero {hero}");
        player.Seat = seat;
        player.RoleBaseInfo.RoleId = FirstPlayerUid + (ulong)seat;
        player.EntityBaseInfo = new EntityBaseInfo { Uid = FirstPlayerUid + (ulong)seat, PosInfo = new MapPosInfo { X = 5000, Z = seat * 1000, Dir = 90_000 } };
        return player;
    }

    private void OnLogLine(LogLine line)
    {
        if (line.Severity is LogSeverity.Error or LogSeverity.Exception)
            Errors.Add(line.Text);
    }
}

/// <summary>The settings for an <see cref="Arena"/>: heroes, level, local player and content.</summary>
public sealed record ArenaSetup
{
    /// <summary>The names of the sample game's hero files, indexed by seat.</summary>
    public string[] Heroes { get; init; } = ["Blade"];

    /// <summary>The id of the level config, which determines the battle mode.</summary>
    public int LevelId { get; init; } = 1001;

    public int LocalSeat { get; init; }
    public uint Seed { get; init; } = 20;
    public FRAMESYNC_MODE Mode { get; init; } = FRAMESYNC_MODE.LocalFrameSync;

    /// <summary>Whether to show the black screen at the start of the battle instead of skipping it.</summary>
    public bool ShowInitialBlackScreen { get; init; }

    /// <summary>Modifies the level config for this battle only.</summary>
    public Action<LevelConfig>? ModifyLevelConfig { get; init; }

    /// <summary>Files to add to the sample game. They replace existing files with the same path.</summary>
    public MemorySource? Files { get; init; }

    /// <summary>If set, this asset source replaces the assets of the sample game.</summary>
    public IAssetSource? BaseAssetSource { get; init; }

    /// <summary>Modifies the battle info from the server, for example its rooms, phases and entities.</summary>
    public Action<BattleInfo>? ModifyBattleInfo { get; init; }
}
