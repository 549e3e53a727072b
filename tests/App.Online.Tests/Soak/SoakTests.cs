using Frameward.App.Tests.Online;
using Frameward.App.Tests.Records;
using Frameward.LocalServer;
using Frameward.Presentation.Tests.Battle;
using Newtonsoft.Json.Linq;

namespace Frameward.App.Tests.Soak;

/// <summary>Plays battles with random heroes and random input. The battle number is the random seed.</summary>
public sealed class SoakTests : IDisposable
{
    private const double FrameSeconds = 1.0 / TestSession.TicksPerSecond;

    /// <summary>The attribute set of a boss. Strong allies use it, so that they outlive the players.</summary>
    private const int StrongAllyAttributeSetId = 1101;

    /// <summary>The maximum one-way delay of a datagram on a slow connection, in ms. Applies in both directions.</summary>
    private const int SlowConnectionMaxDelayMs = 1500;

    private static readonly string[] HeroNames = ["Blade", "Lamplighter", "Veteran"];

    private static readonly string[] SetupNames =
        [.. Directory.GetFiles($"{ContentPackage.FindContentSourceFolder()}/{BattleSetup.Folder}").Select(Path.GetFileNameWithoutExtension).OfType<string>()
            .Order()];

    // Applies the current auto-battle setting to the hero at the start of each fight. In the full game, the UI does this.
    private const string ReapplyAutoFightScript =
        "function CsharpBridge.CheckAutoFightKey() local it = BattleManager.Instance; it:SetAutoFight(it.IsAutoFight) end";

    // Each client loads the test assembly separately, so it has its own copy of these static fields.
    private static RandomPlayer? _randomPlayer;
    private static BattleMonitor? _battleMonitor;
    private static int _maxRoundTripMs;

    /// <summary>A summary of all players' actions.</summary>
    private string _summary = "";

    private readonly string _tempFolder = Directory.CreateTempSubdirectory("soak-").FullName;

    /// <summary>Returns one battle for each setup, or the battles selected by SOAK_FIRST and SOAK_COUNT.</summary>
    public static TheoryData<int, string> Battles =>
        [.. Enumerable.Range(ReadIntEnvironmentVariable("SOAK_FIRST") ?? 0, ReadIntEnvironmentVariable("SOAK_COUNT")
            ?? (RecordFile == null ? SetupNames.Length : 1))
        .Select(battle => (battle, SetupNames[battle % SetupNames.Length]))];

    private static string? RecordFile => Environment.GetEnvironmentVariable("SOAK_RECORD");

    // Deletes the recordings of passed tests. Those of failed tests are kept, because the failures may not be reproducible.
    public void Dispose()
    {
        if (TestContext.Current.TestState?.Result == TestResult.Failed)
            Console.Error.WriteLine($"The records of the failed battle are kept in {_tempFolder}");
        else
            Directory.Delete(_tempFolder, recursive: true);
    }

    [Theory(Explicit = true), MemberData(nameof(Battles))]
    public void RandomBattleIsDeterministic(int battle, string name)
    {
        var random = new Random(battle);
        string setupText = CreateSetupVariant(name, random);
        var files = random.Next(2) == 0 ? [] : RandomObstacleGenerator.CreateSceneVariants(random);
        files[BattleSetup.Folder + name] = setupText;
        foreach (var (path, text) in files) // stored with the recordings, because replays need the same rooms
        {
            Directory.CreateDirectory(Path.GetDirectoryName($"{_tempFolder}/{path}")!);
            File.WriteAllText($"{_tempFolder}/{path}.json", text);
        }
        var setup = BattleSetup.Read(name, path => files.GetValueOrDefault(path) ?? SampleFiles.Read(path));
        // These setups use commands that are not recorded, so they cannot be replayed.
        int steps = name is "Lesson" or "Training" ? PlayAndCheckDeterminism(battle, setup) : PlayAndCheckReplays(battle, name, setup, files);
        if (Environment.GetEnvironmentVariable("SOAK_TALLY") is { } resultFile)
            File.AppendAllText(resultFile, $"{battle} {name} {steps} {_summary}\n");
    }

    [Fact(Explicit = true)]
    public void SavedRecordingCanBeReplayed()
    {
        Assert.SkipWhen(RecordFile == null, "Set SOAK_RECORD to the path of a record");
        Replay(RecordFile!, 0, lastStep: 30_000);
    }

    private static int? ReadIntEnvironmentVariable(string variable) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), out int number) ? number : null;

    internal static string CreateSetupVariant(string name, Random random)
    {
        var setup = JObject.Parse(SampleFiles.Read(BattleSetup.Folder + name)!);
        foreach (var seat in setup["seats"]!.Where(seat => HeroNames.Contains((string?)seat["hero"])))
            seat["hero"] = HeroNames[random.Next(HeroNames.Length)];
        var allies = setup["seats"]!.Where(seat => (string?)seat["hero"] == "Ally").ToList();
        var level = setup["levelInfo"]!;
        // Make monsters much stronger in some of the battles, so that heroes die more often.
        if (random.Next(allies.Count > 0 ? 4 : 2) > 0)
        {
            level["monsterAtkFactor"] = ((int?)level["monsterAtkFactor"] ?? 0) + 8000;
            allies.ForEach(seat => seat["robot"] = StrongAllyAttributeSetId);
        }
        return setup.ToString();
    }

    private static int PlayAndCheckDeterminism(int battle, BattleSetup setup)
    {
        BattleTrace? last = null;
        BattleDeterminismAssert.AssertSameResults(_ => last = Play(battle, int.MaxValue), () => Play(battle + 1, 100), $"Soak{battle}");
        return last!.Count;

        BattleTrace Play(int seed, int lastStep)
        {
            var arena = new Arena(ArenaSetupFactory.Create(setup) with { Seed = (uint)seed + 1 });
            FrameSyncMgr.IsCheckSync = true;
            var randomPlayer = new RandomPlayer(seed);
            var recorder = new BattleMonitor(randomPlayer) { Trace = new BattleTrace(last), LastStepToRecord = lastStep };
            for (; !recorder.IsFinished && arena.Errors.Count == 0; arena.RunSteps())
                randomPlayer.Update();
            Assert.True(arena.Errors.Count == 0, string.Join('\n', arena.Errors));
            arena.LeaveBattle();
            return recorder.Trace;
        }
    }

    private int PlayAndCheckReplays(int battle, string name, BattleSetup setup, Dictionary<string, string> files)
    {
        var played = Play(battle, name, setup, files);
        // The recording of a player who gives up ends early, so use the longest recording.
        var (trace, record) = played.MaxBy(client => client.Trace.Count);
        if (trace.Count == 0)
            return 0;
        foreach (var other in played)
            BattleDeterminismAssert.AssertEqualTraces("one client vs. the other", trace.CopyFirstSteps(other.Trace.Count), other.Trace);

        int otherSeat = setup.HeroesBySeat.Count / 2;
        BattleDeterminismAssert.AssertSameResults(ReplayAndCompare, () => Replay(record, 0, Math.Min(100, trace.Count), trace), $"Soak{battle}");
        return trace.Count;

        BattleTrace ReplayAndCompare(int side)
        {
            var replayed = Replay(record, side * otherSeat, trace.Count, trace);
            BattleDeterminismAssert.AssertEqualTraces($"battle vs. replay from seat {side * otherSeat}{(BattleView.IsShown ? ", displayed" : "")}", trace,
                replayed);
            return replayed;
        }
    }

    /// <summary>Plays a battle with one client per player. The quality of each connection is random, and one connection may be very slow.</summary>
    private List<(BattleTrace Trace, string Record)> Play(int battle, string name, BattleSetup setup, Dictionary<string, string> files)
    {
        using var session = new TestSession(files, seed: battle + 1);
        var clients = Enumerable.Range(0, setup.HumanPlayerCount).Select(_ => session.ConnectClient()).ToList();
        var random = new Random(battle);
        string contentFolder = _tempFolder; // clients can only use copies of local variables
        var slowClient = clients.Count == 2 && random.Next(3) == 0 ? clients[random.Next(2)] : null;
        int maxRoundTripMs = slowClient == null ? 0 : 2 * SlowConnectionMaxDelayMs;
        foreach (var client in clients)
        {
            int seed = random.Next();
            (client.Network.LossRate, client.Network.JitterMs) = (random.Next(3) * 0.04, client == slowClient ? SlowConnectionMaxDelayMs : random.Next(3) * 30);
            client.Run(() => StartRandomPlayer(seed, contentFolder, maxRoundTripMs));
        }
        session.EnterBattle(name, setup.LevelInfo.LevelId, [.. clients]);
        session.RunUntil(() => clients.TrueForAll(client => client.Get(() => _battleMonitor is { IsFinished: true }))
            || clients.Exists(client => client.Errors.Count > 0), 1200);

        _summary = string.Join("; ", clients.Select(client => client.Get(() => _randomPlayer!.Summary)));
        List<(BattleTrace, string)> played = [.. clients.Select((client, i) => EndBattleAndSaveFiles(client, $"{_tempFolder}/{i}"))];
        var errors = clients.SelectMany(client => client.Errors)
            .Concat(session.ServerLog.Where(line => line.Severity is LogSeverity.Error or LogSeverity.Exception).Select(line => line.Text)).ToList();
        Assert.True(errors.Count == 0, string.Join('\n', errors));
        return played;
    }

    private static void StartRandomPlayer(int seed, string contentFolder, int maxRoundTripMs)
    {
        Assets.AddSource(new FolderSource(contentFolder), first: true);
        Preferences.Set("SyncWriteRecord", 1);
        ((TestScriptHost)ApplicationHost.Instance!).GetLua()!.DoString(ReapplyAutoFightScript);
        Assets.KeepUnusedAssets = true; // otherwise, garbage collection would take a third of the time
        (_randomPlayer, _battleMonitor, _maxRoundTripMs) = (new RandomPlayer(seed), null, maxRoundTripMs);
        new SceneObject("Monkey") { KeepOnSceneChange = true }.Add<RandomPlayerComponent>();
    }

    private static (BattleTrace, string) EndBattleAndSaveFiles(Client client, string path)
    {
        client.Run(() =>
        {
            _battleMonitor!.Trace.Save(path + ".trace");
            BattleManager.Instance.ClearBattle();
            File.Copy(Recording.Latest.RecordPath, path + ".record");
        });
        return (BattleTrace.Load(path + ".trace"), path + ".record");
    }

    private BattleTrace Replay(string record, int seat, int lastStep, BattleTrace? first = null)
    {
        if (ApplicationHost.Instance == null)
        {
            HeadlessGame.StartOfflineGame(_tempFolder);
            Assets.AddSource(new FolderSource(Path.GetDirectoryName(record)!), first: true);
        }
        File.Copy(record, Directory.CreateDirectory(GameUtil.GetRecordPath()).FullName + "/soak.log", overwrite: true);
        Assets.KeepUnusedAssets = true;
        FrameSyncMgr.RecordPlayType = RecordPlayType.ClientRecord;
        BattleHelper.SetRecordPlayerIndex(seat);
        BattleManager.Instance.PlayBattleRecord("soak.log");
        while (FrameSyncMgr.Instance.m_BattleLogic == null)
        {
            Assert.True(BattleManager.Instance.m_BattleEntrance != null, "The record could not be played");
            MainLoop.RunFrame(FrameSeconds);
        }

        var recorder = new BattleMonitor(null) { Trace = new BattleTrace(first), LastStepToRecord = lastStep };
        for (int frame = 0; !recorder.IsFinished && frame < 2 * lastStep + 100; frame++)
            MainLoop.RunFrame(0.04); // runs one or two logic steps
        Assert.True(HeadlessGame.Errors.Count == 0, string.Join('\n', HeadlessGame.Errors));
        BattleManager.Instance.Dispose();
        return recorder.Trace;
    }

    private sealed class RandomPlayerComponent : Component
    {
        protected override void OnLateUpdate()
        {
            if (FrameSyncMgr.Instance.m_BattleLogic == null)
                return;
            _battleMonitor ??= new BattleMonitor(_randomPlayer, _maxRoundTripMs);
            _randomPlayer!.Update();
            // Do not wait for the other player, who may keep playing for a long time.
            if (BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish)
                BattleManager.Instance.ClearBattle();
        }
    }
}
