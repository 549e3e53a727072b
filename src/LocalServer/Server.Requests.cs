using System.Net;
using Frameward.Game.LevelFiles;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

// Handles client requests and assigns players to battles.
public sealed partial class Server
{
    private const int MaxBattles = 16;
    private const int MaxLoggedRejections = 20;
    private const int ReconnectRejectedCode = 1;

    private readonly List<HostedBattle> _battles = [];
    private readonly VerificationQueue _verifications = new();
    private long _lastBattleUid, _lastFeedbackId, _rejectionCount;

    /// <summary>The battles that still have players, from oldest to newest.</summary>
    public IReadOnlyList<HostedBattle> Battles => _battles;

    /// <summary>Whether a battle has results that some of its players have not received yet.</summary>
    public bool HasPendingResults => _battles.Exists(static battle => battle.HasPendingResults);

    /// <summary>True if a victory is still awaiting verification.</summary>
    public bool HasPendingVerifications => _verifications.HasPendingJobs;

    private void HandleTcpMessage(Connection connection, ReadOnlySpan<byte> frame)
    {
        if (!EnvelopeCodec.TryRead(frame, out int number, out var body))
            throw new InvalidDataException("a message without an envelope");
        connection.LastReceivedAtMs = _nowMs;
        var id = (CSMsgId)number;
        if (!TryHandleConnectionMessage(connection, id, body) && !(connection.Seat is { IsOccupied: true } seat && TryHandleSeatMessage(seat, id, body)))
            LogDroppedMessage(id);
    }

    private bool TryHandleConnectionMessage(Connection connection, CSMsgId id, ReadOnlySpan<byte> body)
    {
        switch (id)
        {
            case CSMsgId.CsHeartBeat:
                connection.Send(CSMsgId.ScHeartBeat, Int64Net.Parser.ParseFrom(body));
                return true;
            case CSMsgId.CsDetectNetwork:
                var probe = DetectNetworkReqNet.Parser.ParseFrom(body);
                connection.Send(CSMsgId.ScDetectNetwork, new DetectNetworkRspNet { DetectType = probe.DetectType, ReqMs = probe.ReqMs });
                return true;
            case CSMsgId.CsUseItemInBattle:
                var item = UseItemInBattleReqNet.Parser.ParseFrom(body);
                connection.Send(CSMsgId.ScUseItemInBattle, new UseItemInBattleRspNet { ConfigId = item.ConfigId, Count = item.Count });
                return true;
            case CSMsgId.CsUploadBattleStat or CSMsgId.CsUploadBattleProgress:
                return true;
            case CSMsgId.CsEnterBattle:
                connection.Send(CSMsgId.ScEnterBattle, EnterBattle(connection, EnterBattleReqNet.Parser.ParseFrom(body)));
                return true;
            case CSMsgId.CsEnterLevel when connection.Seat == null:
                EnterLevel(connection, EnterLevelReqNet.Parser.ParseFrom(body));
                return true;
            case CSMsgId.CsReconnectBattle:
                Reconnect(connection, ReconnectBattleReqNet.Parser.ParseFrom(body));
                return true;
            case CSMsgId.CsFeedbackBattle when connection.Seat != null: // also accepted from players who have given up
                _ = FeedbackBattleReqNet.Parser.ParseFrom(body);
                connection.Send(CSMsgId.ScFeedbackBattle, new FeedbackBattleRspNet { FeedbackId = ++_lastFeedbackId });
                return true;
            case CSMsgId.CsRegisterVerify:
                _verifications.Register(connection, RegisterVerifyReqNet.Parser.ParseFrom(body));
                return true;
            case CSMsgId.ScVerifyBattle:
                return _verifications.TryHandleResult(connection, BattleVerifyRspNet.Parser.ParseFrom(body));
            default:
                return TryHandleSpectatorMessage(connection, id, body);
        }
    }

    private static bool TryHandleSeatMessage(Seat seat, CSMsgId id, ReadOnlySpan<byte> body)
    {
        switch (id)
        {
            case CSMsgId.CsLoadingLevel when seat.State == SeatState.Loading:
                seat.Battle.BroadcastLoadingProgress(seat, LoadingLevelReqNet.Parser.ParseFrom(body).Progress);
                return true;
            case CSMsgId.CsEndLoading:
                seat.Battle.MarkLoaded(seat);
                return true;
            case CSMsgId.CsKillMonster:
                var kill = KillMonsterReqNet.Parser.ParseFrom(body);
                seat.Connection?.Send(CSMsgId.ScKillMonster, new KillMonsterRspNet { Uid = kill.Uid, IsRequire = kill.IsRequire });
                return true;
            case CSMsgId.CsFinishBattle:
                seat.Battle.Finish(seat, FinishBattleReqNet.Parser.ParseFrom(body));
                return true;
            default:
                return false;
        }
    }

    private void HandleKcpMessage(Peer peer, long kcpUid, CSMsgId id, ReadOnlySpan<byte> body)
    {
        var seat = peer.Seat ?? FindSeatByKcpUid(kcpUid);
        if (seat?.KcpUid != kcpUid)
        {
            LogDroppedTraffic("a message with an unknown session");
            return;
        }
        if (seat.Peer != peer)
            seat.ReplacePeer(peer);
        if (id == CSMsgId.CsFrameSync && FrameSyncReqNet.Parser.ParseFrom(body).Package is { } command)
        {
            if (seat.Battle.CheckAndHandleCommand(seat, command) is { } refusal)
                LogDroppedTraffic(refusal);
        }
        else if (id != CSMsgId.CsStartFrameSync || !seat.Battle.TryMarkReady(seat))
        {
            LogDroppedMessage(id);
        }
    }

    /// <summary>Handles a request to join a battle. Port 0 in the response means that the request was rejected.</summary>
    private EnterBattleRspNet EnterBattle(Connection connection, EnterBattleReqNet request)
    {
        // A client can only be in one battle at a time, so remove it from its previous battle.
        connection.ReservedSeat?.Battle.RemovePlayer(connection.ReservedSeat);
        QueueVerificationsAndRemoveEmptyBattles();
        string[] tokenParts = request.MatchToken.Split(':', 3);
        string name = tokenParts[0], version = tokenParts.ElementAtOrDefault(2) ?? "";
        string? hero = tokenParts.ElementAtOrDefault(1) is { Length: > 0 } chosen ? chosen : null;
        // Ignore battles that players with another version have left. Otherwise, a player could not return after the game has replaced damaged content.
        var seat = connection.ReservedSeat = _battles.Find(battle => battle.Name == name && battle.Info.LevelInfo.LevelId == request.LevelId
            && battle.HasFreeSeat && (battle.Version == version || battle.HasConnectedPlayer)) is { } openBattle
            ? JoinBattle(openBattle, connection, hero, version) : CreateBattle(name, hero, version, request.LevelId)?.ReserveSeat(connection);
        return new EnterBattleRspNet
        {
            BattleServer = new ServerInfo { Addr = seat == null ? $"{IPAddress.Loopback}:0" : Address },
            BattleUid = seat?.Battle.Uid ?? 0,
            Token = seat?.Token ?? 0,
        };
    }

    /// <summary>Reserves a seat in an existing battle. Rejects players with a different game version, because their simulation could diverge.</summary>
    private Seat? JoinBattle(HostedBattle battle, Connection connection, string? hero, string version)
    {
        if (battle.Version == version)
            return battle.ReserveSeat(connection, hero);
        RejectBattleRequest($"the players in {battle.Name} have version \"{battle.Version}\" of the game, but the new player has \"{version}\"");
        return null;
    }

    private HostedBattle? CreateBattle(string name, string? firstHero, string version, int levelId)
    {
        var setup = BattleSetup.Read(name, _readFile, firstHero);
        if (setup.Errors is [var (place, fault), ..])
            return RejectBattleRequest(place == "" ? fault : $"{name}, {place}: {fault}");
        if (setup.LevelInfo.LevelId != levelId)
            return RejectBattleRequest($"{name} is not for level {levelId}");
        if (setup.HumanPlayerCount == 0)
            return RejectBattleRequest($"{firstHero} is a bot");
        if (_battles.Count == MaxBattles && !TryRemoveAbandonedBattle())
            return RejectBattleRequest("there are too many battles");
        _battles.Add(new HostedBattle(++_lastBattleUid, name, version, setup, _seed ?? (uint)Random.Shared.Next(1, int.MaxValue), () => _nowMs));
        return _battles[^1];
    }

    // Logs why a battle request was rejected, and returns null. The number of log messages is limited, so that clients cannot flood the log.
    private HostedBattle? RejectBattleRequest(string reason)
    {
        if (++_rejectionCount <= MaxLoggedRejections)
            Log.Warn("Server: refused a battle: " + reason[..Math.Min(reason.Length, 300)].ReplaceLineEndings(" "));
        return null;
    }

    private bool TryRemoveAbandonedBattle() => _battles.Remove(_battles.Find(battle => battle.Seats.All(seat => seat.Connection == null))!);

    /// <summary>Lets a player enter the battle. The client repeats this request if the response is lost.</summary>
    private void EnterLevel(Connection connection, EnterLevelReqNet request)
    {
        var seat = FindOccupiedSeat(one => one.State <= SeatState.Loading && one.Token == request.Token && one.Battle.Uid == request.BattleUid)
            ?? throw new InvalidDataException("an invalid token");
        seat.Battle.Enter(seat, connection, UdpAddress);
    }

    // Reconnects a player. If the request is rejected, the connection stays open, because a disconnected client would keep retrying.
    private void Reconnect(Connection connection, ReconnectBattleReqNet request)
    {
        var seat = FindOccupiedSeat(one => one.State > SeatState.Reserved && request.SessionId != 0
            && (request.SessionId == one.SessionId || request.SessionId == one.PreviousSessionId));
        if (seat == null || connection.Seat != null && connection.Seat != seat || !seat.Battle.Reconnect(seat, connection, request))
            connection.Send(CSMsgId.ScReconnectBattle, new ReconnectBattleRspNet { RetCode = ReconnectRejectedCode });
    }

    private Seat? FindSeatByKcpUid(long kcpUid) => FindOccupiedSeat(seat => seat.KcpUid == kcpUid && seat.Battle.IsMultiplayer);

    private Seat? FindOccupiedSeat(Func<Seat, bool> predicate) => _battles.SelectMany(battle => battle.Seats)
        .FirstOrDefault(seat => seat.IsOccupied && predicate(seat));

    private void UpdateBattles()
    {
        foreach (var battle in _battles)
            battle.Update();
        QueueVerificationsAndRemoveEmptyBattles();
        _verifications.Update();
    }

    private void QueueVerificationsAndRemoveEmptyBattles()
    {
        foreach (var battle in _battles)
            if (battle.TryCreateVerificationJob() is { } job)
                _verifications.Add(job);
        _battles.RemoveAll(static battle => battle.IsEmpty);
    }

    private void LogDroppedMessage(CSMsgId id) => LogDroppedTraffic(Enum.IsDefined(id) ? $"an unexpected message {id}" : "a message with an unknown id");
}
