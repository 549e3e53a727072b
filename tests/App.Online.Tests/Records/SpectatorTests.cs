using Frameward.App.Tests.Online;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Records;

/// <summary>Tests that a battle looks the same to spectators and in replays as it does to the players.</summary>
public sealed class SpectatorTests : IDisposable
{
    private const string BridgeCallRecordingScript = """
        for name in ("UpdateWatchNum SetLoadFinished EnterGameCity"):gmatch("%S+") do
          CsharpBridge[name] = function(...) note(name, ...) end
        end
        """;

    private readonly TestSession _session = new();
    private readonly Client _spectator;

    public SpectatorTests()
    {
        _spectator = _session.ConnectClient();
        _spectator.Run(() => ApplicationHost.Instance!.GetLua()!.DoString(BridgeCallRecordingScript));
    }

    private string TakeRecordedBridgeCalls() => _spectator.Get(() => ((TestScriptHost)ApplicationHost.Instance!).TakeRecordedCalls());

    public void Dispose() => _session.Dispose();

    [Theory]
    [InlineData("CausewayDuo:Veteran", 1001)]
    [InlineData("DuelDuo", 2001)]
    [InlineData("TeamDuo", 2002)]
    [InlineData("TavernDuo", 2003)]
    public void SpectatorStaysInSyncAfterReconnect(string token, int level)
    {
        Client[] players = StartBattle(token, level);
        var battle = _session.Battle;
        PlayUntil(players, () => players[0].Step > 300);
        _spectator.Run(Recording.Enable);
        StartSpectating("0");
        PlayUntil(players, () => _spectator.Step + 40 > players[0].Step && _spectator.Get(() => Clock.TimeScale) == 1);
        Assert.Equal("UpdateWatchNum 1, UpdateWatchNum 1, SetLoadFinished", TakeRecordedBridgeCalls());

        _spectator.Network.StallNewConnections = true;
        _spectator.Network.CloseBattleConnection();
        uint disconnectStep = players[0].Step;
        PlayUntil(players, () => players[0].Step > disconnectStep + 100);
        _spectator.Network.StallNewConnections = false;
        _session.RunUntil(() => _spectator.Step + 40 > players[0].Step, seconds: 5);
        PlayUntil(players, () => battle.Results.Count == 2 && _spectator.Get(() => BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish));

        Assert.EndsWith("EnterGameCity", TakeRecordedBridgeCalls());
        Assert.False(_spectator.Get(() => BattleManager.Instance.IsBattlePlayBubblettime()), "The spectator has left during the victory slow motion");
        Assert.Equal(1, _spectator.Get(() => Clock.TimeScale));
        Recording.AssertSameSteps(players[1].Get(() => Recording.Latest.LogPath), _spectator.Get(() => Recording.Latest.LogPath), mayOtherBeLonger: true);
        Assert.False(_spectator.Get(() => File.Exists(Recording.Latest.RecordPath)));
        uint[] reported = _spectator.Get(() => FrameSyncMgr.Instance.GetServerFrameList.Select(frame => frame.Id).ToArray());
        Assert.Equal(Enumerable.Range(1, reported.Length), reported.Select(id => (int)id));
        Assert.Empty(_spectator.Network.ClientMessageIds.Intersect([CSMsgId.CsUseItemInBattle, CSMsgId.CsUploadBattleStat, CSMsgId.CsUploadBattleProgress]));

        // Until the scripts leave the battle, it continues, so that heroes who are in the air can land.
        uint end = _spectator.Step;
        _session.RunUntil(() => _spectator.Step > end + 30, seconds: 2);
        Assert.Equal((1, ""), (_spectator.Get(() => Clock.TimeScale), TakeRecordedBridgeCalls()));

        // Replay the second player's recording. The result must not depend on which player the replay follows.
        players[1].Run(() => Recording.Latest.AssertReplayMatches());
        Assert.Empty(players.SelectMany(player => player.Errors));
        Assert.All(_spectator.Errors, error => Assert.Contains("- Disconnect", error));
        Assert.DoesNotContain(_session.ServerLog, line => line.Severity >= LogSeverity.Warning);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void ReplayOfDuelThatPlayerHasLeftEndsInBothViews(int playerIndex, bool endsWithTimeLimit)
    {
        Client[] players = StartBattle("DuelDuo", 2001);
        _session.RunUntil(() => players[0].Step > 150);
        players[0].Run(() => BattleManager.Instance.FlowGiveUp());
        _session.RunUntil(() => _session.Battle.Results.Count == 2);
        players[1].Run(() =>
        {
            string file = Path.GetFileName(Recording.Latest.RecordPath);
            Assert.True(Recording.StartReplay(() =>
            {
                BattleHelper.SetRecordPlayerIndex(playerIndex);
                BattleManager.Instance.PlayBattleRecord(file);
            }));
            Recording.RunUntil(() => BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish);
            Assert.Equal(endsWithTimeLimit, BattleManager.Instance.IsBattleTimeOver());
        });
    }

    [Fact]
    public void SoundsOfMissedStepsAreNotPlayed()
    {
        Client spectator = _session.StartFullGameAndWaitForBattle("Causeway");
        string version = spectator.Get(() =>
        {
            var lua = GameMain.Instance!.GetLua()!;
            return lua.Read<string>(lua.DoString("return require('App.Update').getCompatibilityVersion()"))!;
        });
        Client[] players = StartBattle("DuelDuo::" + version, 2001);
        PlayUntil(players, () => players[0].Step > 200);
        spectator.Run(() => GameMain.Instance!.GetLua()!.DoString("require('App.Session').watch()"));
        _session.RunUntil(() => spectator.Get(() => Clock.TimeScale > 1 && IsLoading()));
        spectator.Run(() =>
        {
            AudioManager.Instance.MuteMusic(true);
            MainLoop.Attach(SilentAudioDevice.Instance);
        });
        _session.RunUntil(() =>
        {
            float loudness = GetLoudness();
            bool isLoading = spectator.Get(IsLoading);
            Assert.True(loudness == 0 || !isLoading);
            return !isLoading;
        });
        PlayUntil(players, () => GetLoudness() > 0);

        float GetLoudness() => spectator.Get(() => SilentAudioDevice.Instance.MeasureLoudness());
        static bool IsLoading() => World.Find("UI/UIRoot/Loading") != null;
    }

    [Fact]
    public void ZeroCatchUpSpeedDoesNotStopSpectator()
    {
        Client[] players = StartBattle("DuelDuo", 2001);
        PlayUntil(players, () => players[0].Step > 100);
        _spectator.Run(() =>
        {
            var constants = DataManager.GetContainer<BattleGlobalsConfig>().Global;
            constants.LoadingFrameChasingSpeed = constants.InBattleFrameChasingSpeed = 0;
        });
        StartSpectating("0");
        _session.RunUntil(() => _spectator.Step > 20);
    }

    [Fact]
    public void SpectatorStaysConnectedDuringCatchUp()
    {
        Client[] players = StartBattle("DuelDuo", 2001);
        PlayUntil(players, () => players[0].Step > 400);
        _spectator.Network.ServerMessageFilter = message => message.Id == (int)CSMsgId.ScHeartBeat ? null : message; // simulates a slow network
        StartSpectating("0");
        _session.RunUntil(() => _spectator.Step + 40 > players[0].Step);
        Assert.Single(_spectator.Network.ClientMessageIds, CSMsgId.CsObEnterRoom);
    }

    [Fact]
    public void SpectatorLeavesIfServerSendsOtherBattleAfterReconnect()
    {
        Client[] players = StartBattle("DuelDuo", 2001);
        StartSpectating("0");
        _session.RunUntil(() => _spectator.Step > 10);
        ProtocolClient.StartDuoBattle(_session);
        _spectator.Network.CloseBattleConnection();
        _session.RunUntil(() => TakeRecordedBridgeCalls().EndsWith("EnterGameCity"), seconds: 5);
    }

    [Fact]
    public void SpectatorCanJoinBeforeBattleStarts()
    {
        Client first = _session.ConnectClient();
        using var second = new ProtocolClient(_session);
        second.EnterBattle("CausewayDuo:Lamplighter");
        _session.EnterBattle("CausewayDuo", 1001, first);
        StartSpectating(_session.Battle.Uid.ToString());
        _session.RunUntil(() => _spectator.Get(() => FrameSyncMgr.Instance.IsFrameUpdating));

        using var other = new ProtocolClient(_session);
        other.Connection.Send(CSMsgId.CsObEnterRoom, new OBEnterRoomReqNet());
        Assert.Equal(2, other.WaitFor<OBUpdateNotifyNet>(CSMsgId.ScObUpdate).Count);
        other.Connection.Send(CSMsgId.CsObLeaveRoom, new OBLeaveRoomReqNet());
        second.FinishLoading();
        second.StartFrameSync();
        _session.RunUntil(() => first.Get(() => BattleMain.Instance.Battle is { IsFinishBattleBlackScreen: true }));
        first.SetStickDirection(1, 0);
        _session.RunSteps(20, first, _spectator);
        first.SetStickDirection(0, 0);
        _session.RunSteps(20, first, _spectator);
        Assert.Equal(first.GetHeroPosition(1), _spectator.GetHeroPosition(1));
        Assert.Equal("UpdateWatchNum 1, UpdateWatchNum 2, UpdateWatchNum 1, SetLoadFinished, UpdateWatchNum 1", TakeRecordedBridgeCalls());

        // If the end-of-battle message has no last frame id, the spectator must leave immediately.
        _spectator.Network.SendMessageToClient(EnvelopeCodec.ToBytes(CSMsgId.ScObUpdate, new OBUpdateNotifyNet { BattleEnd = true }));
        _session.RunUntil(() => _spectator.Network.ClientMessageIds.Contains(CSMsgId.CsObLeaveRoom), seconds: 1);
        Assert.EndsWith("EnterGameCity", TakeRecordedBridgeCalls());
        Assert.Empty(_spectator.Errors);
    }

    [Theory]
    [InlineData("Causeway", "0", false, null)]
    [InlineData("CausewayDuo", "99", false, null)]
    [InlineData("CausewayDuo", "0", true, "it has no levelInfo or players")]
    public void SpectatingUnavailableBattleFails(string token, string uid, bool isDamaged, string? error)
    {
        using ProtocolClient player = new(_session), partner = new(_session);
        player.EnterBattle(token);
        if (token.EndsWith("Duo"))
            partner.EnterBattle(token);
        _session.RunTick();
        if (isDamaged)
            _spectator.Network.ServerMessageFilter = message => message.Id == (int)CSMsgId.ScObEnterRoom ? new PackageNet { Id = message.Id } : message;
        StartSpectating(uid);
        _session.RunUntil(() => !_spectator.IsEnteringOrInBattle, seconds: 1);
        Assert.False(_spectator.Get(() => FrameSyncMgr.Instance.WatchBattle || ClientPlayer.IsInBattle()));
        Assert.Equal(error == null ? [] : ["ScObEnterRoom is invalid: " + error], _spectator.Errors);
    }

    [Theory]
    [InlineData("::1:7000")]
    [InlineData("127.0.0.1:70000")]
    public void SpectatingWithInvalidServerAddressFails(string address)
    {
        _spectator.Network.ServerMessageFilter = message => new PackageNet { Id = message.Id, Body = new OBEnterRspNet { TcpAddr = address }.ToByteString() };
        StartSpectating("0");
        _session.RunUntil(() => !_spectator.IsEnteringOrInBattle, seconds: 1);
        Assert.Equal(["TcpAddr is Error:" + address], _spectator.Errors);
    }

    private static void CloseDialogAndEnableAutoFight()
    {
        var manager = BattleManager.Instance;
        if (BattleMain.Instance.Battle?.OpenDialogIds is [var dialog, ..])
            manager.FinishDialog(dialog);
        if (BattleMain.Instance.Battle?.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle)
            return;
        manager.SetAutoFight(true);
        manager.SetAutoUseHpItem(true, 40);
        if (manager.Is3v3Level() && !manager.GetSelfInBattle())
            manager.GroupPvpSupport();
    }

    private void StartSpectating(string uid) => _spectator.Run(() => BattleManager.Instance.EnterWatchBattleReq(uid, 0, null));

    private Client[] StartBattle(string token, int level)
    {
        Client[] players = [_session.ConnectClient(), _session.ConnectClient()];
        players[1].Run(Recording.Enable);
        _session.EnterBattle(token, level, players);
        return players;
    }

    private void PlayUntil(Client[] players, Func<bool> condition) => _session.RunUntil(() =>
    {
        if (_session.NowMs % 500 != 0)
            return false;
        Array.ForEach(players, player => player.Run(CloseDialogAndEnableAutoFight));
        return condition();
    }, seconds: 600);

    private sealed class SilentAudioDevice : IAudioDevice
    {
        public static readonly SilentAudioDevice Instance = new();

        private readonly float[] _samples = new float[2048];
        private AudioRenderer? _renderer;

        public void Start(AudioRenderer renderer) => _renderer = renderer;
        public void Stop() { }

        public float MeasureLoudness()
        {
            _renderer!.Render(_samples);
            return _samples.Max(Math.Abs);
        }
    }
}
