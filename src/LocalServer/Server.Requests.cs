using System.Net;
using Frameward.Game.LevelFiles;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

// What clients ask, and which battle it concerns.
public sealed partial class Server
{
    private const int MostBattles = 16;
    private const int MostRefusalsTold = 20;
    private const int ReconnectRefused = 1;

    private readonly List<HostedBattle> _battles = [];
    private readonly ReplayDesk _replays = new();
    private long _lastBattleUid, _lastFeedbackId, _refusals;

    /// <summary>The battles that somebody is still in, oldest first.</summary>
    public IReadOnlyList<HostedBattle> Battles => _battles;

    /// <summary>A player's battle has ended, and those who have fought it with him wait for the answer to their result.</summary>
    public bool OwesAnswer => _battles.Exists(static battle => battle.OwesAnswer);

    /// <summary>A won battle waits for a verification server, or for its answer.</summary>
    public bool OwesVerdict => _replays.OwesVerdict;

    private void HandleFrame(Connection link, ReadOnlySpan<byte> frame)
    {
        if (!Envelope.TryRead(frame, out int number, out var body))
            throw new InvalidDataException("a message without an envelope");
        link.HeardAt = _now;
        var id = (CSMsgId)number;
        if (!HandleForAnybody(link, id, body) && !(link.Seat is { IsPresent: true } seat && HandleForSeat(seat, id, body)))
            DropMessage(id);
    }

    private bool HandleForAnybody(Connection link, CSMsgId id, ReadOnlySpan<byte> body)
    {
        switch (id)
        {
            case CSMsgId.CsHeartBeat:
                link.Send(CSMsgId.ScHeartBeat, Int64Net.Parser.ParseFrom(body));
                return true;
            case CSMsgId.CsDetectNetwork:
                var probe = DetectNetworkReqNet.Parser.ParseFrom(body);
                link.Send(CSMsgId.ScDetectNetwork, new DetectNetworkRspNet { DetectType = probe.DetectType, ReqMs = probe.ReqMs });
                return true;
            case CSMsgId.CsUseItemInBattle:
                var item = UseItemInBattleReqNet.Parser.ParseFrom(body);
                link.Send(CSMsgId.ScUseItemInBattle, new UseItemInBattleRspNet { ConfigId = item.ConfigId, Count = item.Count });
                return true;
            case CSMsgId.CsUploadBattleStat or CSMsgId.CsUploadBattleProgress:
                return true;
            case CSMsgId.CsEnterBattle:
                link.Send(CSMsgId.ScEnterBattle, EnterBattle(link, EnterBattleReqNet.Parser.ParseFrom(body)));
                return true;
            case CSMsgId.CsEnterLevel when link.Seat == null:
                EnterLevel(link, EnterLevelReqNet.Parser.ParseFrom(body));
                return true;
            case CSMsgId.CsReconnectBattle:
                Reconnect(link, ReconnectBattleReqNet.Parser.ParseFrom(body));
                return true;
            case CSMsgId.CsFeedbackBattle when link.Seat != null: // also from one who has given up
                _ = FeedbackBattleReqNet.Parser.ParseFrom(body);
                link.Send(CSMsgId.ScFeedbackBattle, new FeedbackBattleRspNet { FeedbackId = ++_lastFeedbackId });
                return true;
            case CSMsgId.CsRegisterVerify:
                _replays.Register(link, RegisterVerifyReqNet.Parser.ParseFrom(body));
                return true;
            case CSMsgId.ScVerifyBattle:
                return _replays.TakeAnswer(link, BattleVerifyRspNet.Parser.ParseFrom(body));
            default:
                return HandleForWatchers(link, id, body);
        }
    }

    private static bool HandleForSeat(Seat seat, CSMsgId id, ReadOnlySpan<byte> body)
    {
        switch (id)
        {
            case CSMsgId.CsLoadingLevel when seat.Stage == SeatStage.Loading:
                seat.Battle.ReportProgress(seat, LoadingLevelReqNet.Parser.ParseFrom(body).Progress);
                return true;
            case CSMsgId.CsEndLoading:
                seat.Battle.EndLoading(seat);
                return true;
            case CSMsgId.CsKillMonster:
                var kill = KillMonsterReqNet.Parser.ParseFrom(body);
                seat.Link?.Send(CSMsgId.ScKillMonster, new KillMonsterRspNet { Uid = kill.Uid, IsRequire = kill.IsRequire });
                return true;
            case CSMsgId.CsFinishBattle:
                seat.Battle.Finish(seat, FinishBattleReqNet.Parser.ParseFrom(body));
                return true;
            default:
                return false;
        }
    }

    private void HandleMessage(Peer peer, long kcpUid, CSMsgId id, ReadOnlySpan<byte> body)
    {
        var seat = peer.Seat ?? FindSeatOnKcp(kcpUid);
        if (seat?.KcpUid != kcpUid)
        {
            Drop("a message of nobody's session");
            return;
        }
        if (seat.Peer != peer)
            seat.ChangePeer(peer);
        if (id == CSMsgId.CsFrameSync && FrameSyncReqNet.Parser.ParseFrom(body).Package is { } command)
        {
            if (seat.Battle.TakeCommand(seat, command) is { } refusal)
                Drop(refusal);
        }
        else if (id != CSMsgId.CsStartFrameSync || !seat.Battle.AskToStart(seat))
        {
            DropMessage(id);
        }
    }

    /// <summary>A refusal names port 0, which fails at once where silence would take the client ten seconds.</summary>
    private EnterBattleRspNet EnterBattle(Connection link, EnterBattleReqNet request)
    {
        // Who asks again has turned its back on the last battle.
        link.Booked?.Battle.Leave(link.Booked);
        ClearUpBattles();
        string[] words = request.MatchToken.Split(':', 3);
        string name = words[0], version = words.ElementAtOrDefault(2) ?? "";
        string? hero = words.ElementAtOrDefault(1) is { Length: > 0 } chosen ? chosen : null;
        var seat = link.Booked = _battles.Find(battle => battle.Name == name && battle.Info.LevelInfo.LevelId == request.LevelId && battle.HasPlace) is { } open
            ? Join(open, link, hero, version) : Create(name, hero, version, request.LevelId)?.Book(link);
        return new EnterBattleRspNet
        {
            BattleServer = new ServerInfo { Addr = seat == null ? $"{IPAddress.Loopback}:0" : Address },
            BattleUid = seat?.Battle.Uid ?? 0,
            Token = seat?.Token ?? 0,
        };
    }

    /// <summary>Two versions would each play another fight from the first step on.</summary>
    private Seat? Join(HostedBattle battle, Connection link, string? hero, string version)
    {
        if (battle.Version == version)
            return battle.Book(link, hero);
        Refuse($"who waits in {battle.Name} plays version \"{battle.Version}\" of the game, and who came now \"{version}\"");
        return null;
    }

    private HostedBattle? Create(string name, string? firstHero, string version, int levelId)
    {
        var setup = BattleSetup.Read(name, _readFile, firstHero);
        if (setup.Faults is [var (place, fault), ..])
            return Refuse(place == "" ? fault : $"{name}, {place}: {fault}");
        if (setup.LevelInfo.LevelId != levelId)
            return Refuse($"{name} is not for level {levelId}");
        if (setup.Humans == 0)
            return Refuse($"{firstHero} is a robot");
        if (_battles.Count == MostBattles && !DropForsakenBattle())
            return Refuse("there are too many battles");
        _battles.Add(new HostedBattle(++_lastBattleUid, name, version, setup, _seed ?? (uint)Random.Shared.Next(1, int.MaxValue), () => _now));
        return _battles[^1];
    }

    // Whoever writes a set-up needs the reason. It quotes the request, so only so many are told.
    private HostedBattle? Refuse(string reason)
    {
        if (++_refusals <= MostRefusalsTold)
            Log.Warn("Server: refused a battle: " + reason[..Math.Min(reason.Length, 300)].ReplaceLineEndings(" "));
        return null;
    }

    private bool DropForsakenBattle() => _battles.Remove(_battles.Find(battle => battle.Seats.All(seat => seat.Link == null))!);

    /// <summary>A player asks again when the answer was lost with its link.</summary>
    private void EnterLevel(Connection link, EnterLevelReqNet request)
    {
        var seat = FindSeat(one => one.Stage <= SeatStage.Loading && one.Token == request.Token && one.Battle.Uid == request.BattleUid)
            ?? throw new InvalidDataException("a wrong token");
        seat.Battle.Enter(seat, link, UdpAddress);
    }

    // A refusal leaves the link open: closing it would only bring the same request again.
    private void Reconnect(Connection link, ReconnectBattleReqNet request)
    {
        var seat = FindSeat(one => one.Stage > SeatStage.Booked && request.SessionId != 0
            && (request.SessionId == one.SessionId || request.SessionId == one.FormerSessionId));
        if (seat == null || link.Seat != null && link.Seat != seat || !seat.Battle.Reconnect(seat, link, request))
            link.Send(CSMsgId.ScReconnectBattle, new ReconnectBattleRspNet { RetCode = ReconnectRefused });
    }

    private Seat? FindSeatOnKcp(long kcpUid) => FindSeat(seat => seat.KcpUid == kcpUid && seat.Battle.IsShared);

    private Seat? FindSeat(Func<Seat, bool> fits) => _battles.SelectMany(battle => battle.Seats).FirstOrDefault(seat => seat.IsPresent && fits(seat));

    private void UpdateBattles()
    {
        foreach (var battle in _battles)
            battle.Update();
        ClearUpBattles();
        _replays.Update();
    }

    private void ClearUpBattles()
    {
        foreach (var battle in _battles)
            if (battle.TakeJob() is { } job)
                _replays.Add(job);
        _battles.RemoveAll(static battle => battle.IsOver);
    }

    private void DropMessage(CSMsgId id) => Drop(Enum.IsDefined(id) ? $"an unknown or untimely {id}" : "a message of an unknown id");
}
