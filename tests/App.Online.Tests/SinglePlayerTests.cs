using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Tests how a single player enters a battle, including failed attempts.</summary>
public sealed class SinglePlayerTests : IDisposable
{
    private readonly TestSession _session = new();
    private readonly Client _client;

    public SinglePlayerTests() => _client = _session.ConnectClient();

    public void Dispose() => _session.Dispose();

    [Fact]
    public void OfflineVictoryIsUploadedAfterReconnect()
    {
        _session.StartBattle("Causeway:Lamplighter", _client);
        var battle = _session.Battle;
        Assert.Equal((2, 2), _client.Get(() => ((int)FrameSyncMgr.Instance.SyncMode, BattleMain.Instance.BattleScene!.MainActor!.JobConfig!.id)));
        _client.SetStickDirection(1, 0);
        _session.RunSteps(20, _client);

        // A single-player battle must continue without a connection.
        _client.Network.StallNewConnections = true;
        _client.Network.CloseBattleConnection();
        uint last = _client.Step;
        _client.Run(() =>
        {
            FrameSyncMgr.Instance.OnFinishBattle();
            NetLogicBattle.Instance.C2S_FinishBattle(BATTLE_FINISHTYPE.Win);
        });
        _session.RunSteps(400, _client);
        FinishBattleRspNet? response = null;
        _client.Network.ServerMessageFilter = message =>
        {
            response = message.Id == (int)CSMsgId.ScFinishBattle ? FinishBattleRspNet.Parser.ParseFrom(message.Body) : response;
            return message;
        };
        _client.Network.StallNewConnections = false;
        _session.RunUntil(() => response != null);

        var result = battle.Results[0];
        Assert.Equal((int)last, result.MaxFrameId);
        Assert.Contains(result.RecordFrames.SelectMany(frame => frame.Package), command => command.Id == FRAMESYNC_CMD_ID.Move);
        Assert.Equal((1001, FinishType.Win, 1), (response!.LevelId, response.FinishType, response.PlayerResults[0].DropRewardList[0].Id));
    }

    [Theory]
    [InlineData("Nowhere", CSMsgId.CsNone, "invalid address of the battle server", 0)]
    [InlineData("Causeway:../Causeway", CSMsgId.CsNone, "invalid address of the battle server", 0)]
    [InlineData("Causeway", CSMsgId.ScEnterBattle, "OnEnterBattleTimeout...", 10_000)]
    [InlineData("Causeway", CSMsgId.ScEnterLevel, "OnEnterLevelTimeout...", 10_000)]
    public void NextBattleCanStartAfterFailedEntry(string token, CSMsgId lostMessage, string error, int expectedDelayMs)
    {
        _client.Network.ServerMessageFilter = message => message.Id == (int)lostMessage ? null : message;
        long began = _session.NowMs;
        _client.EnterBattle(token);
        _session.RunUntil(() => !_client.IsEnteringOrInBattle);
        Assert.InRange(_session.NowMs - began, expectedDelayMs - 20, expectedDelayMs + 200);
        Assert.Contains(error, Assert.Single(_client.Errors));

        _client.Network.ServerMessageFilter = message => message;
        _session.StartBattle("Causeway", _client);
        Assert.Single(_session.Server.Battles);
    }

    [Fact]
    public void ClientRetriesBattleConnectionAfterRefusal()
    {
        _client.Network.ServerMessageFilter = message =>
        {
            _client.Network.RefuseConnections |= message.Id == (int)CSMsgId.ScEnterBattle;
            return message;
        };
        RecordCalls(_client, "BattleTcpReconnectTimeout");
        _client.EnterBattle("Causeway");
        _session.RunUntil(() => _client.Errors.Count > 1); // every failed attempt logs an error
        _client.Network.RefuseConnections = false;
        _session.RunUntil(() => _client.Get(() => ClientPlayer.IsInBattle()));
        Assert.Equal("", TakeRecordedCalls(_client)); // scripts only receive lost connections
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyPlayerWhoCancelsReportsThatHeGivesUp(bool isCancelled)
    {
        bool isSilent = false;
        _client.Network.ServerMessageFilter = message => (isSilent |= message.Id == (int)CSMsgId.ScEnterLevel) ? null : message;
        _client.EnterBattle("Causeway");
        _session.RunUntil(() => isSilent);
        if (isCancelled)
            _client.Run(() => BattleManager.Instance.Dispose());
        _session.RunUntil(() => !_client.IsEnteringOrInBattle);
        _session.RunTick();
        Assert.Equal(isCancelled, _client.Network.ClientMessageIds.Contains(CSMsgId.CsFinishBattle));
    }

    [Fact]
    public void DuplicateServerResponsesDoNotRestartBattle()
    {
        var responses = new List<PackageNet>();
        _client.Network.ServerMessageFilter = message =>
        {
            responses.Add(message);
            return message;
        };
        _session.StartBattle("Causeway", _client);
        _session.RunSteps(50, _client);
        uint step = _client.Step;
        responses.ToList().ForEach(response => _client.Network.SendMessageToClient(response.ToByteArray()));
        for (int i = 0; i < 20; i++)
            _session.RunTick();
        Assert.InRange(_client.Step, step + 9, step + 11);
        Assert.Empty(_client.Errors);
    }

    [Theory]
    [InlineData(CSMsgId.ScEnterLevel)]
    [InlineData(CSMsgId.ScEndLoading)]
    [InlineData(CSMsgId.ScFinishBattle)] // sent while the battle clock is paused
    public void PlayerCanGiveUpWithoutServerResponse(CSMsgId firstLost)
    {
        bool isSilent = false;
        _client.Network.ServerMessageFilter = message => (isSilent |= message.Id == (int)firstLost) ? null : message;
        if (firstLost == CSMsgId.ScFinishBattle)
        {
            _session.StartBattle("Causeway", _client);
            _client.Run(() => BattleManager.Instance.Pause(true));
        }
        else
        {
            _client.EnterBattle("Causeway");
            _session.RunUntil(() => isSilent);
        }
        RecordCalls(_client, "GiveUpBattle");
        _client.Run(() => BattleManager.Instance.FlowGiveUp());
        _session.RunUntil(() => TakeRecordedCalls(_client) == "GiveUpBattle", seconds: 4);
    }

    [Fact]
    public void DeadHeroCannotBeRevivedAfterVictory()
    {
        _session.StartBattle("Causeway", _client);
        _client.Run(() => BattleMain.Instance.BattleScene!.MainActor!.SuperKill(false, true));
        _session.RunUntil(() => _client.Get(() => BattleMain.Instance.BattleScene!.MainActor!.IsDead()));
        RecordCalls(_client, "HideView");
        _client.Run(() =>
        {
            BattleManager.Instance.ReqWinBattle();
            BattleManager.Instance.RebirthPlayer(ClientPlayer.PlayerId);
        });
        _session.RunUntil(() => _session.Battle.Results.Count == 1);
        Assert.Equal("HideView RevivePopView", TakeRecordedCalls(_client));
        Assert.DoesNotContain(CSMsgId.CsUseItemInBattle, _client.Network.ClientMessageIds);
    }

    [Fact]
    public void DeadHeroCannotBeRevivedAfterLeavingEndlessBattle()
    {
        _session.EnterBattle("Endless", 3002, _client);
        _session.RunUntil(() => _client.Get(() => BattleMain.Instance.Battle is { IsFinishBattleBlackScreen: true }));
        _client.Run(() => BattleMain.Instance.BattleScene!.MainActor!.SuperKill(false, true));
        _session.RunUntil(() => _client.Get(() => BattleMain.Instance.BattleScene!.MainActor!.IsDead()));
        _client.Run(() =>
        {
            BattleMain.Instance.GetLevelConfig()!.maxReborn = 1;
            ((EndlessBattle)BattleMain.Instance.Battle!).SetEndlessFinish(); // the battle ends a few seconds later, when the reward has been shown
            BattleManager.Instance.RebirthPlayer(ClientPlayer.PlayerId);
            Assert.False(BattleMain.Instance.BattleScene!.MainActor!.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.IsNetLock); // no request was sent
        });
    }

    [Fact]
    public void ItemIsUsableAfterLostServerResponse()
    {
        _session.StartBattle("Causeway", _client);
        _client.Network.DisconnectTriggerIds.Add(CSMsgId.ScUseItemInBattle);
        _client.Run(() =>
        {
            var item = BattleMain.Instance.BattleScene!.MainActor!.GetItem(BATTLEITEM_MAINTYPE.Medicine)!;
            BattleManager.Instance.ReqUseItem(item);
            Assert.True(item.IsNetLock);
        });
        _session.RunUntil(() => _client.Get(() => !BattleMain.Instance.BattleScene!.MainActor!.GetItem(BATTLEITEM_MAINTYPE.Medicine)!.IsNetLock), seconds: 2);
        Assert.Empty(_client.Network.DisconnectTriggerIds);
    }

    [Fact]
    public void CancelledMatchmakingFreesSeatForNextPlayer()
    {
        _client.EnterBattle("CausewayDuo");
        _session.RunUntil(() => _client.Network.ClientMessageIds.Contains(CSMsgId.CsEnterLevel));
        _client.Run(() => BattleManager.Instance.Dispose());

        var other = _session.ConnectClient();
        _session.StartBattle("CausewayDuo", other, _client);
        _session.RunSteps(30, _client, other);
        Assert.Equal([10001ul, 10002ul], ((Client[])[other, _client]).Select(client => client.Get(() => ClientPlayer.PlayerId)));
        Assert.Null(Assert.Single(_session.Server.Battles).Checksums.FirstMismatchedStep);
    }

    [Fact]
    public void NetworkProbeMeasuresServerLatency()
    {
        var (results, address) = (new List<int>(), _session.Server.Address);
        _client.Run(() => GameUtil.DetectBattleNetwork(address, results.Add));
        _session.RunUntil(() => results.Count > 0);
        Assert.True(results is [>= 0]);
    }

    private static void RecordCalls(Client client, string function) => client.Run(() =>
        ScriptHost.GetLua()!.DoString($"function CsharpBridge.{function}(...) note('{function}', ...) end"));

    private static string TakeRecordedCalls(Client client) => client.Get(() => ScriptHost.TakeRecordedCalls());

    private static TestScriptHost ScriptHost => (TestScriptHost)ApplicationHost.Instance!;
}
