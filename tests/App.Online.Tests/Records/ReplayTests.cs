using Frameward.App.Tests.Levels;
using Google.Protobuf;
using Netprotocol;
using static Frameward.App.Tests.Levels.SoloTestGame;

namespace Frameward.App.Tests.Records;

/// <summary>Records single-player battles and compares them with their replays.</summary>
public sealed class ReplayTests : IDisposable
{
    private readonly SoloTestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ItemUseAndRevivalReplayIdentically()
    {
        var played = Recording.RecordBattle(_game, "Causeway", () =>
        {
            _game.UseAutoFight = false;
            _game.RunUntil(() => Hero.Attr.HP < Hero.Attr.GetMaxHp() / 2);
            Manager.UseItemOfType(BATTLEITEM_MAINTYPE.Medicine);
            Manager.Pause(true);
            _game.RunFrames(20);
            Manager.Pause(false);
            _game.RunUntil(() => Hero.IsDead());
            _game.UseAutoFight = true;
        });
        Assert.Contains("ShowDialogView 1", _game.LuaBridgeCalls);
        var outcome = GetOutcome();
        Assert.True(outcome is { Rebirths: > 0, Potions: < 5 }, outcome.ToString());

        Assert.Equal(FrameSyncMgr.Instance.FinishRequestedAtFrame - 1, (uint)played.AssertReplayMatches());
        Assert.Equal(outcome, GetOutcome());
        Assert.Equal(File.ReadLines(played.LogPath).First(), File.ReadLines(Recording.Latest.LogPath).First());
        Assert.Equal([Path.GetFileName(played.RecordPath)], BattleHelper.GetRecordFiles()!);
        Assert.Empty(Errors);

        static (long Rebirths, int Potions) GetOutcome() =>
            (BattleMain.Instance.Statistics!.GetRebornCount(Hero.GetUid()), Hero.GetItem(BATTLEITEM_MAINTYPE.Medicine)!.Count);
    }

    [Theory]
    [InlineData("Undercroft")]
    [InlineData("Duel:Lamplighter")]
    [InlineData("Team")]
    [InlineData("Tavern")]
    [InlineData("Dragon")]
    [InlineData("Cindral")]
    public void EachSetupReplaysIdentically(string token)
    {
        Assert.InRange(Recording.RecordBattle(_game, token).AssertReplayMatches(), 500, int.MaxValue);
        Assert.Empty(Errors);
    }

    [Fact]
    public void ReplayEndsAfterVictorySlowMotion()
    {
        string file = Path.GetFileName(Recording.RecordBattle(_game, "Cindral").RecordPath);
        Assert.True(Recording.StartReplay(() => Manager.PlayBattleRecord(file)));
        Recording.RunUntil(() => Flow == BATTLE_FLOW_TYPE.Finish);
        var scripts = (TestScriptHost)ApplicationHost.Instance!;
        Assert.DoesNotContain("GiveUpBattle", scripts.TakeRecordedCalls());
        uint victory = FrameSyncMgr.Instance.GetCurRunFrame;
        Recording.RunUntil(() => scripts.TakeRecordedCalls().Contains("GiveUpBattle"));
        Assert.InRange(FrameSyncMgr.Instance.GetCurRunFrame - victory, 25u, 40u); // 1000 ms
    }

    [Fact]
    public void HeroInAirLandsAfterReplayHasEnded()
    {
        string file = Path.GetFileName(Recording.RecordBattle(_game, "Duel").RecordPath);
        Assert.True(Recording.StartReplay(() => Manager.PlayBattleRecord(file)));
        Recording.RunUntil(() => Flow == BATTLE_FLOW_TYPE.Finish);
        var winner = Scene.GetAllHeros().Find(hero => hero.IsAlive())!;
        winner.ActionStateController.EnterState(ACTION_STATE.Float, [], true);
        Recording.RunUntil(() => winner.GetCurActionStateId() == ACTION_STATE.Idle);
        Assert.Single(((TestScriptHost)ApplicationHost.Instance!).TakeRecordedCalls().Split(", "), "GiveUpBattle");
    }

    [Fact]
    public void EndlessBattleChoicesAreReplayed()
    {
        var played = Recording.RecordBattle(_game, "Endless:Lamplighter", () =>
        {
            _game.RunUntil(Manager.GetClockPhaseTimeStatus);
            Manager.EnterTheEndlessFarming();
            _game.RunFrames(30);
            _game.RunUntil(Manager.GetClockPhaseTimeStatus);
            Manager.ExitTheEndlessFarming();
        });
        played.AssertReplayMatches();
        Assert.Empty(Errors);
    }

    [Fact]
    public void ReplayFollowsPlayerWhoRecordedIt()
    {
        string file = Path.GetFileName(Recording.RecordBattle(_game, "Duel").RecordPath), path = $"{GameUtil.GetRecordPath()}/{file}";
        var scripts = (TestScriptHost)ApplicationHost.Instance!;
        scripts.GetLua()!.DoString("CsharpBridge.ShowNormalTip = note");
        string[] lines = File.ReadAllLines(path);
        List<(int, int)> seen = [];
        foreach (bool isForeign in (bool[])[false, true])
        {
            if (isForeign)
                lines[0] = lines[0].Replace("\"roleId\":10001", "\"roleId\":10002").Replace(DataManager.Instance.ConfigChecksum, "another");
            File.WriteAllLines(path, lines);
            scripts.TakeRecordedCalls();
            Assert.True(Recording.StartReplay(() =>
            {
                BattleHelper.SetRecordPlayerIndex(BattleHelper.FindReplayOwnerIndex(file));
                Manager.PlayBattleRecord(file);
            }));
            while (FrameSyncMgr.Instance.GetCurRunFrame < 9)
                MainLoop.RunFrame(1.0 / 60);
            seen.Add((Hero.GetSeat(), scripts.TakeRecordedCalls().Split(", ").Count(tip => tip == "recordOfOtherContent")));
        }
        Assert.Equal([(0, 0), (1, 1)], seen);
        Assert.Equal(0, BattleHelper.FindReplayOwnerIndex("none"));
    }

    [Fact]
    public void ReplayOfUnfinishedRecordingEndsAtNextDialogue()
    {
        Recording.Enable();
        _game.EnterBattle("Causeway");
        _game.RunFrames(100);
        Assert.True(Hero.AIEnable);
        Assert.DoesNotContain("ShowDialogView 1", _game.LuaBridgeCalls);
        string file = Path.GetFileName(Recording.Latest.RecordPath);
        Assert.True(Recording.StartReplay(() => Manager.PlayBattleRecord(file)));

        // The frame in which the player pauses the replay has its normal duration.
        uint playedFrames = FrameSyncMgr.Instance.ServerFrame;
        Manager.Pause(true);
        Manager.GetEntrance()!.Update(100);
        Assert.Equal(playedFrames, FrameSyncMgr.Instance.ServerFrame);
        Manager.Pause(false);

        Recording.RunUntil(() => Flow == BATTLE_FLOW_TYPE.Talking);
        Recording.RunUntil(() => Flow == BATTLE_FLOW_TYPE.Finish);
    }

    [Fact]
    public void CommandThatEndsBattleIsRecordedAndUploaded()
    {
        var played = Recording.RecordBattle(_game, "Causeway", () =>
        {
            _game.RunFrames(20);
            FrameSyncMgr.Instance.SendFrameCommand(new WinBattleCommand());
        });
        uint last = FrameSyncMgr.Instance.FinishRequestedAtFrame!.Value;
        Assert.Equal(last, FrameSyncRspNet.Parser.ParseJson(File.ReadLines(played.RecordPath).Last()).Id);
        Assert.Equal(last, _game.FinishBattle().RecordFrames[^1].Id);
    }

    [Theory]
    [InlineData(RecordPlayType.VerifyServerRecord, 300)]
    [InlineData(RecordPlayType.FeedbackRecord, null)]
    [InlineData(RecordPlayType.BattleRecord, 300)]
    public void ServerRecordingReplaysIdentically(RecordPlayType kind, int? end)
    {
        var played = Recording.RecordBattle(_game, "Duel");
        var record = new BattleRecordInfo
        {
            BattleUid = 7,
            BattleInfo = _game.Info,
            FrameList = { FrameSyncMgr.Instance.GetServerFrameList },
            MaxFrameId = 300
        };
        IMessage stored = kind == RecordPlayType.VerifyServerRecord ? new BattleVerifyReqNet { RecordInfo = record } : record;
        File.WriteAllText(GameUtil.GetRecordPath() + "/kept.log", stored.ToString());
        BattleHelper.SetRecordPlayType((int)kind);
        Assert.Equal(kind == RecordPlayType.BattleRecord ? "invalid" : "levelId:2001\nbattleUid:7", BattleHelper.GetRecordHeader("kept.log"));

        Assert.True(Recording.StartReplay(() =>
        {
            BattleHelper.SetRecordPlayerIndex(1);
            if (kind == RecordPlayType.BattleRecord)
                BattleHelper.PlayBattleRecord(new GetBattleRecRspNet { RecordInfo = record }.ToByteArray());
            else
                Manager.PlayBattleRecord("kept.log");
        }));
        Recording.RunUntil(() => Flow == BATTLE_FLOW_TYPE.Finish);

        // Replays follow the selected player, except BattleRecord replays, which ignore the selection.
        Assert.Equal(kind == RecordPlayType.BattleRecord ? 0 : 1, Hero.GetSeat());
        Assert.Equal(end ?? (int)FrameSyncMgr.Instance.GetCurRunFrame, (int)FrameSyncMgr.Instance.ServerFrame);
        Assert.Equal(File.ReadLines(played.LogPath).Take(1..(end ?? ^0)), File.ReadLines(Recording.Latest.LogPath).Take(1..(end ?? ^0)));
        if (kind == RecordPlayType.BattleRecord)
            Assert.True(Recording.StartReplay(() => Manager.PlayBattleRecord(Path.GetFileName(played.RecordPath))), "A local file must also be playable");
        Assert.Empty(Errors);
    }

    /// <summary>A command that wins the battle immediately.</summary>
    private sealed class WinBattleCommand : FrameSyncCmd
    {
        public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.MoveStop;

        public override void FireCommand() => Manager.ReqWinBattle();
    }
}
