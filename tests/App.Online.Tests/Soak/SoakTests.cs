using Frameward.App.Tests.Online;
using Frameward.App.Tests.Records;
using Frameward.LocalServer;
using Frameward.Presentation.Tests.Battle;
using Newtonsoft.Json.Linq;

namespace Frameward.App.Tests.Soak;

/// <summary>Random heroes with random input in every set-up. A number is a battle: it chooses all of that.</summary>
public sealed class SoakTests : IDisposable
{
    private const double Frame = 1.0 / Party.TurnsPerSecond;

    /// <summary>The attributes of the warden, for an ally who outlives his player.</summary>
    private const int Sturdy = 1101;

    /// <summary>The longest way of a datagram on a slow line: an order is heard up to twice as late.</summary>
    private const int SlowWayMs = 1500;

    private static readonly string[] Heroes = ["Blade", "Lamplighter", "Veteran"];

    private static readonly string[] SetUps =
        [.. Directory.GetFiles($"{ContentPackage.FindSources()}/{BattleSetup.Folder}").Select(Path.GetFileNameWithoutExtension).OfType<string>().Order()];

    // As the views do when a fight begins: a new hero knows nothing of the button.
    private const string RepeatAuto = "function CsharpBridge.CheckAutoFightKey() local it = BattleManager.Instance; it:SetAutoFight(it.IsAutoFight) end";

    // Of the client in which they are used
    private static Monkey? _monkey;
    private static Witness? _witness;
    private static int _lateMs;

    /// <summary>What the players of the battle have done.</summary>
    private string _deeds = "";

    private readonly string _home = Directory.CreateTempSubdirectory("soak-").FullName;

    /// <summary>One battle of each set-up, or those from SOAK_FIRST on, as bench/soak asks for them.</summary>
    public static TheoryData<int, string> Battles =>
        [.. Enumerable.Range(Number("SOAK_FIRST") ?? 0, Number("SOAK_COUNT") ?? (KeptRecord == null ? SetUps.Length : 1))
        .Select(battle => (battle, SetUps[battle % SetUps.Length]))];

    private static string? KeptRecord => Environment.GetEnvironmentVariable("SOAK_RECORD");

    // Sockets have their own timing, so the same number need not go the same way again. Its records do.
    public void Dispose()
    {
        if (TestContext.Current.TestState?.Result == TestResult.Failed)
            Console.Error.WriteLine($"The records of the battle that failed are kept in {_home}");
        else
            Directory.Delete(_home, recursive: true);
    }

    [Theory(Explicit = true), MemberData(nameof(Battles))]
    public void NothingBreaks(int battle, string name)
    {
        var dice = new Random(battle);
        string fighters = WithRandomFighters(name, dice);
        var files = dice.Next(2) == 0 ? [] : Furniture.Arrange(dice);
        files[BattleSetup.Folder + name] = fighters;
        foreach (var (path, text) in files) // beside the records, which need the same rooms
        {
            Directory.CreateDirectory(Path.GetDirectoryName($"{_home}/{path}")!);
            File.WriteAllText($"{_home}/{path}.json", text);
        }
        var setup = BattleSetup.Read(name, path => files.GetValueOrDefault(path) ?? SampleFiles.Read(path));
        // These two use commands that act at once and are in no record.
        int steps = name is "Lesson" or "Training" ? PlayInAllPairings(battle, setup) : PlayAndReplay(battle, name, setup, files);
        if (Environment.GetEnvironmentVariable("SOAK_TALLY") is { } tally)
            File.AppendAllText(tally, $"{battle} {name} {steps} {_deeds}\n");
    }

    [Fact(Explicit = true)]
    public void TheRecordThatWasKeptReplaysWithoutAnError()
    {
        Assert.SkipWhen(KeptRecord == null, "SOAK_RECORD names none");
        Replay(KeptRecord!, 0, lastStep: 30_000);
    }

    private static int? Number(string variable) => int.TryParse(Environment.GetEnvironmentVariable(variable), out int number) ? number : null;

    internal static string WithRandomFighters(string name, Random dice)
    {
        var setup = JObject.Parse(SampleFiles.Read(BattleSetup.Folder + name)!);
        foreach (var seat in setup["seats"]!.Where(seat => Heroes.Contains((string?)seat["hero"])))
            seat["hero"] = Heroes[dice.Next(Heroes.Length)];
        // Heroes seldom fall by themselves, and an ally is to fight on alone then. The factor is in thousandths on top.
        var allies = setup["seats"]!.Where(seat => (string?)seat["hero"] == "Ally").ToList();
        var level = setup["levelInfo"]!;
        if (dice.Next(allies.Count > 0 ? 4 : 2) > 0)
        {
            level["monsterAtkFactor"] = ((int?)level["monsterAtkFactor"] ?? 0) + 8000;
            allies.ForEach(seat => seat["robot"] = Sturdy);
        }
        return setup.ToString();
    }

    private static int PlayInAllPairings(int battle, BattleSetup setup)
    {
        BattleTrace? last = null;
        BattleComparer.AssertAgrees(_ => last = Play(battle, int.MaxValue), () => Play(battle + 1, 100), $"Soak{battle}");
        return last!.Count;

        BattleTrace Play(int seed, int lastStep)
        {
            var arena = new Arena(BuiltLevel.Of(setup) with { Seed = (uint)seed + 1 });
            FrameSyncMgr.IsCheckSync = true;
            var monkey = new Monkey(seed);
            var witness = new Witness(monkey) { Trace = new BattleTrace(last), LastStep = lastStep };
            for (; !witness.IsOver && arena.Errors.Count == 0; arena.Steps())
                monkey.Act();
            Assert.True(arena.Errors.Count == 0, string.Join('\n', arena.Errors));
            arena.Leave();
            return witness.Trace;
        }
    }

    private int PlayAndReplay(int battle, string name, BattleSetup setup, Dictionary<string, string> files)
    {
        var played = Play(battle, name, setup, files);
        // Who gives up leaves the other behind, so the longer battle is the one to replay.
        var (trace, record) = played.MaxBy(client => client.Trace.Count);
        if (trace.Count == 0)
            return 0;
        foreach (var other in played)
            BattleComparer.Compare("one client against the other", trace.UpTo(other.Trace.Count), other.Trace);

        int otherSeat = setup.Seats.Count / 2;
        BattleComparer.AssertAgrees(ReplayAlike, () => Replay(record, 0, Math.Min(100, trace.Count), trace), $"Soak{battle}");
        return trace.Count;

        BattleTrace ReplayAlike(int side)
        {
            var replayed = Replay(record, side * otherSeat, trace.Count, trace);
            BattleComparer.Compare($"played against replayed from seat {side * otherSeat}{(BattleView.IsShown ? ", shown" : "")}", trace, replayed);
            return replayed;
        }
    }

    /// <summary>Each human is a client of the local server, on a line of random quality. In some battles one of two is far behind the other.</summary>
    private List<(BattleTrace Trace, string Record)> Play(int battle, string name, BattleSetup setup, Dictionary<string, string> files)
    {
        using var party = new Party(files, seed: battle + 1);
        var clients = Enumerable.Range(0, setup.Humans).Select(_ => party.Join()).ToList();
        var dice = new Random(battle);
        string rooms = _home; // clients take a copy of what they are handed
        var slow = clients.Count == 2 && dice.Next(3) == 0 ? clients[dice.Next(2)] : null;
        int lateMs = slow == null ? 0 : 2 * SlowWayMs;
        foreach (var client in clients)
        {
            int seed = dice.Next();
            (client.Wire.Loss, client.Wire.JitterMs) = (dice.Next(3) * 0.04, client == slow ? SlowWayMs : dice.Next(3) * 30);
            client.Do(() => Sit(seed, rooms, lateMs));
        }
        party.Enter(name, setup.LevelInfo.LevelId, [.. clients]);
        party.Until(() => clients.TrueForAll(client => client.Ask(() => _witness is { IsOver: true }))
            || clients.Exists(client => client.Errors.Count > 0), 1200);

        _deeds = string.Join("; ", clients.Select(client => client.Ask(() => _monkey!.Story)));
        List<(BattleTrace, string)> played = [.. clients.Select((client, i) => Collect(client, $"{_home}/{i}"))];
        var errors = clients.SelectMany(client => client.Errors)
            .Concat(party.ServerLog.Where(line => line.Kind is LogKind.Error or LogKind.Exception).Select(line => line.Text)).ToList();
        Assert.True(errors.Count == 0, string.Join('\n', errors));
        return played;
    }

    private static void Sit(int seed, string rooms, int lateMs)
    {
        Assets.AddSource(new FolderSource(rooms), first: true);
        Preferences.Set("SyncWriteRecord", 1);
        ((ScriptHost)ApplicationHost.Instance!).GetLua()!.DoString(RepeatAuto);
        Assets.KeepsUnusedAssets = true; // else collecting garbage takes a third of the time
        (_monkey, _witness, _lateMs) = (new Monkey(seed), null, lateMs);
        new SceneObject("Monkey") { KeepOnSceneChange = true }.Add<Hands>();
    }

    private static (BattleTrace, string) Collect(Client client, string path)
    {
        client.Do(() =>
        {
            _witness!.Trace.Save(path + ".trace");
            BattleManager.Instance.ClearBattle();
            File.Copy(Recording.Last.RecordPath, path + ".record");
        });
        return (BattleTrace.Load(path + ".trace"), path + ".record");
    }

    private BattleTrace Replay(string record, int seat, int lastStep, BattleTrace? first = null)
    {
        if (ApplicationHost.Instance == null)
        {
            ClientStart.BeginAlone(_home);
            Assets.AddSource(new FolderSource(Path.GetDirectoryName(record)!), first: true);
        }
        File.Copy(record, Directory.CreateDirectory(GameUtil.GetRecordPath()).FullName + "/soak.log", overwrite: true);
        Assets.KeepsUnusedAssets = true;
        FrameSyncMgr.RecordPlayType = RecordPlayType.ClientRecord;
        BattleHelper.SetRecordPlayerIndex(seat);
        BattleManager.Instance.PlayBattleRecord("soak.log");
        while (FrameSyncMgr.Instance.m_BattleLogic == null)
        {
            Assert.True(BattleManager.Instance.m_BattleEntrance != null, "The record is refused");
            MainLoop.RunFrame(Frame);
        }

        var witness = new Witness(null) { Trace = new BattleTrace(first), LastStep = lastStep };
        for (int frame = 0; !witness.IsOver && frame < 2 * lastStep + 100; frame++)
            MainLoop.RunFrame(0.04); // now one step, now two
        Assert.True(ClientStart.Errors.Count == 0, string.Join('\n', ClientStart.Errors));
        BattleManager.Instance.Dispose();
        return witness.Trace;
    }

    private sealed class Hands : Component
    {
        protected override void OnLateUpdate()
        {
            if (FrameSyncMgr.Instance.m_BattleLogic == null)
                return;
            _witness ??= new Witness(_monkey, _lateMs);
            _monkey!.Act();
            // As the views do: the other may play on for long, and the server no longer answers this one.
            if (BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish)
                BattleManager.Instance.ClearBattle();
        }
    }
}
