using Frameward.App.Tests.Online;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Records;

/// <summary>Battles of two players, as a watcher and a replay see them.</summary>
public sealed class WatchTests : IDisposable
{
    private const string Listen = """
        for name in ("UpdateWatchNum SetLoadFinished EnterGameCity"):gmatch("%S+") do
          CsharpBridge[name] = function(...) note(name, ...) end
        end
        """;

    private readonly Party _party = new();
    private readonly Client _watcher;

    public WatchTests()
    {
        _watcher = _party.Join();
        _watcher.Do(() => ApplicationHost.Instance!.GetLua()!.DoString(Listen));
    }

    private string Heard => _watcher.Ask(() => ((ScriptHost)ApplicationHost.Instance!).Notes());

    public void Dispose() => _party.Dispose();

    [Theory]
    [InlineData("CausewayDuo:Veteran", 1001)]
    [InlineData("DuelDuo", 2001)]
    [InlineData("TeamDuo", 2002)]
    [InlineData("TavernDuo", 2003)]
    public void AWatcherWhoJoinsLateAndLosesItsLinkAgreesWithThePlayersAndSoDoesAReplay(string token, int level)
    {
        Client[] players = Start(token, level);
        var battle = _party.Battle;
        PlayUntil(players, () => players[0].Step > 300);
        _watcher.Do(Recording.SwitchOn);
        Watch("0");
        PlayUntil(players, () => _watcher.Step + 40 > players[0].Step && _watcher.Ask(() => Clock.TimeScale) == 1);
        Assert.Equal("UpdateWatchNum 1, UpdateWatchNum 1, SetLoadFinished", Heard);

        _watcher.Wire.HoldsNewLinks = true;
        _watcher.Wire.CutBattleLink();
        uint cut = players[0].Step;
        PlayUntil(players, () => players[0].Step > cut + 100);
        _watcher.Wire.HoldsNewLinks = false;
        _party.Until(() => _watcher.Step + 40 > players[0].Step, seconds: 5);
        PlayUntil(players, () => battle.Results.Count == 2 && _watcher.Ask(() => BattleMain.Instance.Battle!.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish));

        Assert.EndsWith("EnterGameCity", Heard);
        Recording.AssertSameSteps(players[1].Ask(() => Recording.Last.LogPath), _watcher.Ask(() => Recording.Last.LogPath), mayGoOn: true);
        Assert.False(_watcher.Ask(() => File.Exists(Recording.Last.RecordPath)));
        uint[] reported = _watcher.Ask(() => FrameSyncMgr.Instance.GetServerFrameList.Select(frame => frame.Id).ToArray());
        Assert.Equal(Enumerable.Range(1, reported.Length), reported.Select(id => (int)id));
        Assert.Empty(_watcher.Wire.Requests.Intersect([CSMsgId.CsUseItemInBattle, CSMsgId.CsUploadBattleStat, CSMsgId.CsUploadBattleProgress]));

        // The second player's record, seen from the side of the first
        players[1].Do(() => Recording.Last.AssertReplaysAlike());
        Assert.Empty(players.SelectMany(player => player.Errors));
        Assert.All(_watcher.Errors, error => Assert.Contains("- Disconnect", error));
        Assert.DoesNotContain(_party.ServerLog, line => line.Kind >= LogKind.Warning);
    }

    [Fact]
    public void AWatcherWhoseContentNamesNoSpeedCatchesUpAtThatOfTheBattle()
    {
        Client[] players = Start("DuelDuo", 2001);
        PlayUntil(players, () => players[0].Step > 100);
        _watcher.Do(() =>
        {
            var constants = DataManager.GetContainer<BattleGlobalsConfig>().Global;
            constants.LoadingFrameChasingSpeed = constants.InBattleFrameChasingSpeed = 0;
        });
        Watch("0");
        _party.Until(() => _watcher.Step > 20);
    }

    [Fact]
    public void WhoComesBeforeTheStartWaitsForItAndHearsOthersComeAndGo()
    {
        Client first = _party.Join();
        using var second = new Caller(_party);
        second.Enter("CausewayDuo:Lamplighter");
        _party.Enter("CausewayDuo", 1001, first);
        Watch(_party.Battle.Uid.ToString());
        _party.Until(() => _watcher.Ask(() => FrameSyncMgr.Instance.IsFrameUpdating));

        using var other = new Caller(_party);
        other.Link.Send(CSMsgId.CsObEnterRoom, new OBEnterRoomReqNet());
        Assert.Equal(2, other.Await<OBUpdateNotifyNet>(CSMsgId.ScObUpdate).Count);
        other.Link.Send(CSMsgId.CsObLeaveRoom, new OBLeaveRoomReqNet());
        second.Load();
        second.Begin();
        _party.Until(() => first.Ask(() => BattleMain.Instance.Battle is { IsFinishBattleBlackScreen: true }));
        first.Walk(1, 0);
        _party.Steps(20, first, _watcher);
        first.Walk(0, 0);
        _party.Steps(20, first, _watcher);
        Assert.Equal(first.PlaceOf(1), _watcher.PlaceOf(1));
        Assert.Equal("UpdateWatchNum 1, UpdateWatchNum 2, UpdateWatchNum 1, SetLoadFinished, UpdateWatchNum 1", Heard);

        // An end without a last frame sends the watcher off at once.
        _watcher.Wire.SendFrameToClient(Envelope.ToBytes(CSMsgId.ScObUpdate, new OBUpdateNotifyNet { BattleEnd = true }));
        _party.Until(() => _watcher.Wire.Requests.Contains(CSMsgId.CsObLeaveRoom), seconds: 1);
        Assert.EndsWith("EnterGameCity", Heard);
        Assert.Empty(_watcher.Errors);
    }

    [Theory]
    [InlineData("Causeway", "0", false, null)]
    [InlineData("CausewayDuo", "99", false, null)]
    [InlineData("CausewayDuo", "0", true, "no levelInfo or players")]
    public void ABattleThatCannotBeWatchedFailsTheEntry(string token, string uid, bool isDamaged, string? error)
    {
        using Caller player = new(_party), partner = new(_party);
        player.Enter(token);
        if (token.EndsWith("Duo"))
            partner.Enter(token);
        _party.Turn();
        if (isDamaged)
            _watcher.Wire.Tamper = message => message.Id == (int)CSMsgId.ScObEnterRoom ? new PackageNet { Id = message.Id } : message;
        Watch(uid);
        _party.Until(() => !_watcher.IsEntering, seconds: 1);
        Assert.False(_watcher.Ask(() => FrameSyncMgr.Instance.WatchBattle || ClientPlayer.IsInBattle()));
        Assert.Equal(error == null ? [] : ["ScObEnterRoom, " + error], _watcher.Errors);
    }

    [Theory]
    [InlineData("::1:7000")]
    [InlineData("127.0.0.1:70000")]
    public void AnAddressThatIsNoHostAndPortFailsTheEntry(string address)
    {
        _watcher.Wire.Tamper = message => new PackageNet { Id = message.Id, Body = new OBEnterRspNet { TcpAddr = address }.ToByteString() };
        Watch("0");
        _party.Until(() => !_watcher.IsEntering, seconds: 1);
        Assert.Equal(["TcpAddr is Error:" + address], _watcher.Errors);
    }

    private static void Play()
    {
        var manager = BattleManager.Instance;
        if (BattleMain.Instance.Battle?.OpenDialogs is [var dialog, ..])
            manager.FinishDialog(dialog);
        if (BattleMain.Instance.Battle?.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle)
            return;
        manager.SetAutoFight(true);
        manager.SetAutoUseHpItem(true, 40);
        if (manager.Is3v3Level() && !manager.GetSelfInBattle())
            manager.GroupPvpSupport();
    }

    private void Watch(string uid) => _watcher.Do(() => BattleManager.Instance.EnterWatchBattleReq(uid, 0, null));

    private Client[] Start(string token, int level)
    {
        Client[] players = [_party.Join(), _party.Join()];
        players[1].Do(Recording.SwitchOn);
        _party.Enter(token, level, players);
        return players;
    }

    private void PlayUntil(Client[] players, Func<bool> holds) => _party.Until(() =>
    {
        if (_party.NowMs % 500 != 0)
            return false;
        Array.ForEach(players, player => player.Do(Play));
        return holds();
    }, seconds: 600);
}
