using Frameward.App.Tests.Levels;
using static Frameward.App.Tests.Levels.SoloTestGame;

namespace Frameward.App.Tests.Records;

/// <summary>Tests reading and writing recordings, including corrupted and tampered files.</summary>
public sealed class RecordingFileTests : IDisposable
{
    private readonly SoloTestGame _game = new();
    private readonly List<string> _warnings = [];

    public RecordingFileTests() => Log.Received += line => _warnings.AddRange(line.Text.StartsWith("RecordFile") ? [line.Text] : []);

    private static string TestRecordingPath => GameUtil.GetRecordPath() + "/20260102030405.record.log";

    public void Dispose() => _game.Dispose();

    [Fact]
    public void InvalidRecordingIsRejected()
    {
        var validRecord = Recording.RecordBattle(_game, "Duel");
        string[] lines = File.ReadAllLines(validRecord.RecordPath);
        var (header, battle) = (lines[0], lines[1]);
        (string? Text, bool IsOld, string? Warning)[] cases =
        [
            (null, false, "is not exist! filePath:"),
            ("", false, "format invalid! filePath: "),
            (header + "\n\n", false, "format invalid! filePath: "),
            ("null\n" + battle, false, "header json invalid! filePath: "),
            ("{\"roleId\":1e99}\n" + battle, false, "header json invalid! filePath: "),
            ("2001_1_abc\n" + battle, true, "header invalid! filePath: "),
            ("duel_1_abc_d_e_f\n" + battle, true, "data invalid! filePath: "),
            ($"{header}\n{battle[..^9]}", false, "data invalid! filePath: "),
            ($"{header}\n{{\"levelInfo\":{{}}}}", false, "data invalid! filePath: "),
            ($"{header}\n{{\"levelInfo\":{{}},\"playerList\":[{{}}]}}", false, "data invalid! filePath: "),
            ($"{header}\n{{\"playerList\":{new string('[', 100_000)}", false, "data invalid! filePath: "),

            // These errors are only detected while the battle is loading.
            ($"{header.Replace("2001", "77")}\n{battle}", false, null),
            ($"{header}\n{battle.Replace("Room_", "../Room_")}", false, null),
        ];
        foreach (var (text, isOld, warning) in cases)
        {
            if (text != null)
                File.WriteAllText(TestRecordingPath, text);
            BattleHelper.SetClientRecordOldHead(isOld);
            _warnings.Clear();
            Assert.False(StartReplay(TestRecordingPath), text);
            Assert.Equal(warning == null ? [] : [$"RecordFile {warning}{TestRecordingPath}"], _warnings);
        }
        Assert.False(Recording.StartReplay(() => Manager.PlayBattleRecord("../record/" + Path.GetFileName(validRecord.RecordPath))));

        Errors.Clear();
        validRecord.AssertReplayMatches();
        Assert.Empty(Errors);
    }

    [Fact]
    public void EveryListedRecordingCanBePlayed()
    {
        if (OperatingSystem.IsWindows())
            return; // file names cannot contain a colon
        var played = Recording.RecordBattle(_game, "Duel");
        File.Move(played.RecordPath, GameUtil.GetRecordPath() + "/Duel 12:30.record.log");
        Assert.True(Recording.StartReplay(() => Manager.PlayBattleRecord(Assert.Single(BattleHelper.GetRecordFiles()!))));
        Assert.Empty(Errors);
    }

    [Fact]
    public void DamagedRecordingReplaysUntilTruncatedFrame()
    {
        var played = Recording.RecordBattle(_game, "Causeway", () =>
        {
            _game.UseAutoFight = false;
            foreach (int direction in (int[])[0, 1, -1, 1])
            {
                Manager.ActorMove(new Vec2(0, direction));
                _game.RunFrames(20);
            }
            Manager.GiveUp();
        });
        string[] lines = File.ReadAllLines(played.RecordPath);
        File.WriteAllLines(TestRecordingPath, [.. lines[..3], lines[2], "{}", .. lines[3..^1], lines[^1][..^5], lines[^1]]);

        Assert.True(StartReplay(TestRecordingPath));
        Recording.RunUntil(() => FrameSyncMgr.Instance.GetCurRunFrame > 80);
        int damagedFrame = (int)Netprotocol.FrameSyncRspNet.Parser.ParseJson(lines[^1]).Id;
        string[] expected = File.ReadAllLines(played.LogPath), actual = File.ReadAllLines(Recording.Latest.LogPath);
        Assert.Equal(expected[..damagedFrame], actual[..damagedFrame]);
        Assert.NotEqual(expected[damagedFrame], actual[damagedFrame]);
        Assert.Equal(["RecordFile data invalid! filePath: " + TestRecordingPath], _warnings);
        Assert.Empty(Errors);
    }

    [Fact]
    public void RecordingHeaderIsReadInBothFormats()
    {
        var played = Recording.RecordBattle(_game, "Duel", () => Manager.GiveUp());
        var scripts = (TestScriptHost)ApplicationHost.Instance!;
        scripts.GetLua()!.DoString("CsharpBridge.SetRecordPlayers = note");
        string battle = File.ReadLines(played.RecordPath).ElementAt(1), name = Path.GetFileName(TestRecordingPath);

        Assert.Equal($"roleId:{Hero.GetRoleId()}\nRen\nlevelId:2001\nbattleUid:1", BattleHelper.GetRecordHeader(Path.GetFileName(played.RecordPath)));
        Assert.Equal(string.Join(' ', _game.Info.PlayerList.Select(player => player.RoleBaseInfo.Name)), scripts.TakeRecordedCalls());
        Assert.Equal("invalid", BattleHelper.GetRecordHeader(name));
        File.WriteAllLines(TestRecordingPath, ["{\"levelId\":2001}", battle]);
        Assert.Equal(("invalid", ""), (BattleHelper.GetRecordHeader(name), scripts.TakeRecordedCalls()));

        BattleHelper.SetClientRecordOldHead(true);
        File.WriteAllLines(TestRecordingPath, ["2001_5_abc_Ren_x_y", battle]);
        Assert.Equal("roleId:5\nRen\nlevelId:2001\nabc\n2026-01-02 03:04:05", BattleHelper.GetRecordHeader(name));
        Assert.True(StartReplay(TestRecordingPath));
        Assert.Equal("abc", ((RecordBattleEntrance)Manager.GetEntrance()!).recordConfigSum);
    }

    [Fact]
    public void RecordingsGetSeparateFiles()
    {
        Recording.Enable();
        _game.EnterBattle("Duel");
        BattleHelper.WriteBattleLog("of the scripts");
        string battleLog = Assert.Single(Directory.GetFiles(GameUtil.GetBattleLogPath()));
        Assert.Equal([File.ReadLines(Recording.Latest.RecordPath).First(), "------gameLog------", "of the scripts"], File.ReadLines(battleLog));
        RecordData.StartWrite();
        RecordData.StartWrite();
        Assert.Equal(3, BattleHelper.GetRecordFiles()!.Length);
    }

    [Fact]
    public void RecordingLogIsCompressedAfterBattle()
    {
        Recording.Enable();
        _game.EnterBattle("Duel");
        _game.RunFrames(10);
        string log = Recording.Latest.LogPath;
        byte[] plain = File.ReadAllBytes(log);
        BattleHelper.SetRecordLogCompress(true);
        Manager.GiveUp();
        byte[] packed = File.ReadAllBytes(log + ".zip");
        Assert.Equal(plain, GameUtil.DeCompressBytesLZMA(ref packed));
        Assert.False(File.Exists(log));
    }

    [Fact]
    public void FileErrorIsLoggedOnceAndBattleContinues()
    {
        Recording.RecordBattle(_game, "Duel", () => Directory.Delete(GameUtil.GetRecordLogPath(), recursive: true));
        Assert.StartsWith("The record and log files of the battle cannot be written", Assert.Single(Errors));
    }

    [Fact]
    public void ScriptLogIsNotAppendedToPreviousBattleLog()
    {
        Recording.RecordBattle(_game, "Duel", () => Manager.GiveUp());
        string battleLog = Assert.Single(Directory.GetFiles(GameUtil.GetBattleLogPath()));
        Preferences.Set("SyncWriteRecord", 0);
        FrameSyncMgr.IsWriteLog = false;
        _game.EnterBattle("Duel");
        BattleHelper.WriteBattleLog("of another battle");
        Assert.DoesNotContain("of another battle", File.ReadLines(battleLog));
    }

    [Fact]
    public void EditorRecordingIsRecognizedByHeader()
    {
        DataManager.Instance.Reset();
        Directory.CreateDirectory(GameUtil.GetRecordPath());
        Assert.Equal([true, false, false], ((string[])["{\"levelId\":9001}", "{\"levelId\":9001,\"roleId\":1}", "{}"]).Select(header =>
        {
            File.WriteAllText(TestRecordingPath, header);
            return BattleHelper.IsEditorReplay(Path.GetFileName(TestRecordingPath));
        }));
    }

    [Fact]
    public void BattleLogsAreDeletedAfterTwoDays()
    {
        string folder = Directory.CreateDirectory(GameUtil.GetBattleLogPath()).FullName;
        foreach (var (name, hours) in new[] { ("young.battlelog", 47), ("old.battlelog", 49), ("other.txt", 49) })
        {
            File.WriteAllText($"{folder}/{name}", "");
            File.SetCreationTime($"{folder}/{name}", DateTime.Now.AddHours(-hours));
        }
        RecordData.CheckBattleLogDir();
        Assert.Equal(["other.txt", "young.battlelog"], Directory.GetFiles(folder).Select(Path.GetFileName).Order());
    }

    private static bool StartReplay(string path) => Recording.StartReplay(() => Manager.PlayBattleRecord(Path.GetFileName(path)));
}
