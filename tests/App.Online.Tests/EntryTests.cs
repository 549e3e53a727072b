using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>One player's way into a battle, and what can end it early.</summary>
public sealed class EntryTests : IDisposable
{
    private readonly Party _party = new();
    private readonly Client _client;

    public EntryTests() => _client = _party.Join();

    public void Dispose() => _party.Dispose();

    [Fact]
    public void OneAloneStepsByItsOwnClockAndHandsInItsFramesWithTheWin()
    {
        _party.Start("Causeway:Lamplighter", _client);
        var battle = _party.Battle;
        Assert.Equal((2, 2), _client.Ask(() => ((int)FrameSyncMgr.Instance.SyncMode, BattleMain.Instance.BattleScene!.MainActor!.JobConfig!.id)));
        _client.Walk(1, 0);
        _party.Steps(20, _client);

        // However long it is away: nobody waits for it.
        _client.Wire.HoldsNewLinks = true;
        _client.Wire.CutBattleLink();
        uint last = _client.Step;
        _client.Do(() =>
        {
            FrameSyncMgr.Instance.OnFinishBattle();
            NetLogicBattle.Instance.C2S_FinishBattle(BATTLE_FINISHTYPE.Win);
        });
        _party.Steps(400, _client);
        FinishBattleRspNet? verdict = null;
        _client.Wire.Tamper = message =>
        {
            verdict = message.Id == (int)CSMsgId.ScFinishBattle ? FinishBattleRspNet.Parser.ParseFrom(message.Body) : verdict;
            return message;
        };
        _client.Wire.HoldsNewLinks = false;
        _party.Until(() => verdict != null);

        var result = battle.Results[0];
        Assert.Equal((int)last, result.MaxFrameId);
        Assert.Contains(result.RecordFrames.SelectMany(frame => frame.Package), command => command.Id == FRAMESYNC_CMD_ID.Move);
        Assert.Equal((1001, FinishType.Win, 1), (verdict!.LevelId, verdict.FinishType, verdict.PlayerResults[0].DropRewardList[0].Id));
    }

    [Theory]
    [InlineData("Nowhere", CSMsgId.CsNone, "no battle at", 0)]
    [InlineData("Causeway:../Causeway", CSMsgId.CsNone, "no battle at", 0)]
    [InlineData("Causeway", CSMsgId.ScEnterBattle, "OnEnterBattleTimeout...", 10_000)]
    [InlineData("Causeway", CSMsgId.ScEnterLevel, "OnEnterLevelTimeout...", 10_000)]
    public void AnEntryThatFailsLeavesTheWayFreeForTheNext(string token, CSMsgId lostAnswer, string error, int afterMs)
    {
        _client.Wire.Tamper = message => message.Id == (int)lostAnswer ? null : message;
        long began = _party.NowMs;
        _client.Enter(token);
        _party.Until(() => !_client.IsEntering);
        Assert.InRange(_party.NowMs - began, afterMs - 20, afterMs + 200);
        Assert.Contains(error, Assert.Single(_client.Errors));

        _client.Wire.Tamper = message => message;
        _party.Start("Causeway", _client);
        Assert.Single(_party.Server.Battles);
    }

    [Fact]
    public void ABattleServerThatRefusesTheFirstConnectionsIsTriedAgain()
    {
        _client.Wire.Tamper = message =>
        {
            _client.Wire.RefusesLinks |= message.Id == (int)CSMsgId.ScEnterBattle;
            return message;
        };
        _client.Enter("Causeway");
        _party.Until(() => _client.Errors.Count > 1); // each attempt that fails logs one
        _client.Wire.RefusesLinks = false;
        _party.Until(() => _client.Ask(() => ClientPlayer.IsInBattle()));
    }

    [Fact]
    public void AnswersThatComeAgainDoNotRestartTheBattle()
    {
        var answers = new List<PackageNet>();
        _client.Wire.Tamper = message =>
        {
            answers.Add(message);
            return message;
        };
        _party.Start("Causeway", _client);
        _party.Steps(50, _client);
        uint step = _client.Step;
        answers.ToList().ForEach(answer => _client.Wire.SendFrameToClient(answer.ToByteArray()));
        for (int i = 0; i < 20; i++)
            _party.Turn();
        Assert.InRange(_client.Step, step + 9, step + 11);
        Assert.Empty(_client.Errors);
    }

    [Theory]
    [InlineData(CSMsgId.ScEnterLevel)]
    [InlineData(CSMsgId.ScEndLoading)]
    [InlineData(CSMsgId.ScFinishBattle)] // in a pause, in which the battle's own time stands still
    public void WhoGivesUpIsOutWithinSecondsThoughTheServerHasFallenSilent(CSMsgId firstLost)
    {
        bool isSilent = false;
        _client.Wire.Tamper = message => (isSilent |= message.Id == (int)firstLost) ? null : message;
        if (firstLost == CSMsgId.ScFinishBattle)
        {
            _party.Start("Causeway", _client);
            _client.Do(() => BattleManager.Instance.Pause(true));
        }
        else
        {
            _client.Enter("Causeway");
            _party.Until(() => isSilent);
        }
        Listen(_client, "GiveUpBattle");
        _client.Do(() => BattleManager.Instance.FlowGiveUp());
        _party.Until(() => Told(_client) == "GiveUpBattle", seconds: 4);
    }

    [Fact]
    public void AFallenHeroWhoHasWonIsNotAskedToRiseAnyMoreAndSpendsNothing()
    {
        _party.Start("Causeway", _client);
        _client.Do(() => BattleMain.Instance.BattleScene!.MainActor!.SuperKill(false, true));
        _party.Until(() => _client.Ask(() => BattleMain.Instance.BattleScene!.MainActor!.IsDead()));
        Listen(_client, "HideView");
        _client.Do(() =>
        {
            BattleManager.Instance.ReqWinBattle();
            BattleManager.Instance.RebirthPlayer(ClientPlayer.PlayerId);
        });
        _party.Until(() => _party.Battle.Results.Count == 1);
        Assert.Equal("HideView RevivePopView", Told(_client));
        Assert.DoesNotContain(CSMsgId.CsUseItemInBattle, _client.Wire.Requests);
    }

    [Fact]
    public void AnItemWhoseAnswerIsLostCanBeUsedAgain()
    {
        _party.Start("Causeway", _client);
        _client.Wire.Breaks.Add(CSMsgId.ScUseItemInBattle);
        _client.Do(() =>
        {
            var tea = BattleMain.Instance.BattleScene!.MainActor!.GetItem(BATTLEITEM_MAINTYPE.Medicine)!;
            BattleManager.Instance.ReqUseItem(tea);
            Assert.True(tea.IsNetLock);
        });
        _party.Until(() => _client.Ask(() => !BattleMain.Instance.BattleScene!.MainActor!.GetItem(BATTLEITEM_MAINTYPE.Medicine)!.IsNetLock), seconds: 2);
        Assert.Empty(_client.Wire.Breaks);
    }

    [Fact]
    public void WhoStopsWaitingForAPartnerLeavesItsSeatToTheNext()
    {
        _client.Enter("CausewayDuo");
        _party.Until(() => _client.Wire.Requests.Contains(CSMsgId.CsEnterLevel));
        _client.Do(() => BattleManager.Instance.Dispose());

        var other = _party.Join();
        _party.Start("CausewayDuo", other, _client);
        _party.Steps(30, _client, other);
        Assert.Equal([10001ul, 10002ul], ((Client[])[other, _client]).Select(client => client.Ask(() => ClientPlayer.PlayerId)));
        Assert.Null(Assert.Single(_party.Server.Battles).Checksums.FirstDifference);
    }

    [Fact]
    public void AProbeMeasuresTheWayToTheServer()
    {
        var (results, address) = (new List<int>(), _party.Server.Address);
        _client.Do(() => GameUtil.DetectBattleNetwork(address, results.Add));
        _party.Until(() => results.Count > 0);
        Assert.True(results is [>= 0]);
    }

    private static void Listen(Client client, string function) => client.Do(() =>
        Scripts.GetLua()!.DoString($"function CsharpBridge.{function}(...) note('{function}', ...) end"));

    private static string Told(Client client) => client.Ask(() => Scripts.Notes());

    private static ScriptHost Scripts => (ScriptHost)ApplicationHost.Instance!;
}
