using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>
/// Tests late server responses, the choice between continuing and leaving an endless battle, and the upload of battle statistics.
/// </summary>
public sealed class ServerMessageTests : IDisposable
{
    private const string DuoSetup = "CausewayDuo";

    private readonly Dictionary<string, string> _files = [];
    private readonly TestSession _session;
    private readonly Client _first, _second;
    private readonly Client[] _clients;

    public ServerMessageTests()
    {
        _session = new TestSession(_files);
        _clients = [_first = _session.ConnectClient(), _second = _session.ConnectClient()];
    }

    public void Dispose() => _session.Dispose();

    [Fact]
    public void LostConnectionDoesNotCountAsNetworkDelay()
    {
        const int healingItemId = 1;
        _session.StartBattle(DuoSetup, _clients);
        int countBefore = _first.Get(() => BattleMain.Instance.BattleScene!.MainActor!.GetItem(healingItemId)!.Count);
        (_first.Network.StallNewConnections, _first.Network.LossRate) = (true, 1);
        _first.Run(() => FrameSyncMgr.Instance.SendFrameCommand(new UseItemFrame { ConfigId = healingItemId, Count = 1 }));
        _first.Network.CloseBattleConnection();
        _session.RunSteps(60, _second);
        (_first.Network.StallNewConnections, _first.Network.LossRate) = (false, 0);
        _session.RunUntil(() => _first.Get(() => BattleMain.Instance.BattleScene!.MainActor!.GetItem(healingItemId)!.Count) < countBefore);
        Assert.InRange(_first.Get(() => FrameSyncMgr.Instance.GetNetDelay()), 0u, 200u);
    }

    [Fact]
    public void LateKillResponseStillDropsLoot()
    {
        _session.StartBattle(DuoSetup, _clients);
        foreach (var client in _clients)
        {
            client.Run(() =>
            {
                ApplicationHost.Instance!.GetLua()!.DoString("CsharpBridge.PickUpItem = note");
                var level = BattleMain.Instance.GetLevelConfig()!;
                (level.requiredMonsters, level.costItemType) = ([1001], 1);
            });
        }
        _session.RunUntil(() => _clients.All(client => client.Get(() => BattleMain.Instance.BattleScene!.GetAllMonster()
            .Count(monster => monster.monsterData.config.id == 1001) > 1)));
        _first.Network.ServerMessageFilter = message => message.Id == (int)CSMsgId.ScKillMonster ? null : message;
        _session.Battle.AddServerCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster }.ToPackage(0, 0));
        _session.RunUntil(() => _clients.All(client => client.Network.ClientMessageIds.Contains(CSMsgId.CsKillMonster)));
        _session.RunSteps(100, _clients);
        foreach (var client in _clients)
            client.Run(() => BattleMain.Instance.BattleLevel!.SetCurScene(10002));
        _session.RunSteps(30, _clients);

        _first.Network.ServerMessageFilter = message => message;
        _first.Network.CloseBattleConnection();
        _session.RunSteps(100, _clients);
        foreach (var client in _clients)
            client.Run(() => BattleMain.Instance.BattleScene!.AllDropFly());
        _session.RunSteps(100, _clients);
        string[] found = [.. _clients.Select(client => client.Get(() => ((TestScriptHost)ApplicationHost.Instance!).TakeRecordedCalls()))];
        Assert.Equal(found[1], found[0]);
        Assert.Equal("3 1 2, 3 1 2", found[0]);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FirstPlayerToContinueOrExitDecidesForBoth(bool continues)
    {
        _files["Config/Server/EndlessDuo"] = SampleFiles.Read("Config/Server/Endless")!.Replace("""{ "hero": "Blade", "camp": 0 }""",
            """{ "hero": "Blade", "camp": 0 }, { "hero": "Lamplighter", "camp": 0 }""");
        _session.EnterBattle("EndlessDuo", 3002, _clients);
        foreach (var client in _clients)
            client.Run(() => ApplicationHost.Instance!.GetLua()!.DoString("CsharpBridge.HideView = note"));
        _session.RunUntil(() =>
        {
            if (_session.NowMs % 500 < 17 && _clients.All(client => client.Get(() => BattleMain.Instance.Battle is { IsFinishBattleBlackScreen: true })))
                _session.Battle.AddServerCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster }.ToPackage(0, 0));
            return _clients.All(client => client.Get(() => BattleManager.Instance.GetClockPhaseTimeStatus()));
        });
        ContinueOrExit(_first, continues);
        _session.RunSteps(3, _clients);
        ContinueOrExit(_second, !continues);
        _session.RunSteps(200, _clients);
        foreach (var client in _clients)
        {
            Assert.Equal(continues, !client.Get(() => ClientPlayer.IsSendFinishBattle));
            Assert.StartsWith("ConfirmNextStepsView", client.Get(() => ((TestScriptHost)ApplicationHost.Instance!).TakeRecordedCalls()));
            Assert.Equal(continues, client.Get(() => BattleMain.Instance.BattleScene!.GetAllMonster().Count > 0));
        }

        static void ContinueOrExit(Client client, bool isContinuing)
        {
            if (isContinuing)
                client.Run(() => BattleManager.Instance.EnterTheEndlessFarming());
            else
                client.Run(() => BattleManager.Instance.ExitTheEndlessFarming());
        }
    }

    [Fact]
    public void RemainingHumanPlayerUploadsStatistics()
    {
        _files["Config/Server/TrioDuo"] = SampleFiles.Read("Config/Server/CausewayDuo")!
            .Replace("\"levelId\": 1001,", "\"levelId\": 1001, \"needUploadStat\": true,")
            .Replace("""{ "hero": "Lamplighter", "camp": 0 }""",
                """{ "hero": "Blade", "camp": 0, "name": "Taro", "robot": 11 }, { "hero": "Lamplighter", "camp": 0 }""");
        _session.StartBattle("TrioDuo", _clients);
        _first.Run(() => NetLogicBattle.Instance.C2S_FinishBattle(BATTLE_FINISHTYPE.GiveUp));
        _session.RunUntil(() => _second.Get(() => BattlePlayerManager.Instance.GetPlayerCount()) == 2);
        _second.Run(() => BattleMain.Instance.BattleLevel!.SetCurScene(10003));
        _session.RunUntil(() => _second.Get(() => BattleMain.Instance.Battle!.OpenDialogIds.Contains(1)));
        _second.Run(() => BattleManager.Instance.FinishDialog(1));
        _session.RunUntil(() => _second.Network.ClientMessageIds.Contains(CSMsgId.CsUploadBattleStat), seconds: 20);
    }
}
