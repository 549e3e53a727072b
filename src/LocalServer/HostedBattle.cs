using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Session;
using Frameward.Game.LevelFiles;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>A battle on the server. The server does not simulate the fight: it synchronizes the players and relays their commands.</summary>
public sealed partial class HostedBattle
{
    private const int DisconnectTimeoutMs = 10_000;

    /// <summary>Three times the heartbeat interval of the clients.</summary>
    private const int HeartbeatTimeoutMs = 15_000;

    /// <summary>While players are missing, a message is sent at this interval, because clients disconnect if they receive nothing for a long time.</summary>
    private const int KeepAliveIntervalMs = 5000;

    /// <summary>
    /// If the server was blocked for longer than this, the missed frames are skipped. Otherwise the battle would run too fast until it caught up.
    /// </summary>
    private const int MaxBacklogMs = 1000;

    /// <summary>The maximum number of unacknowledged KCP segments per player. Further frames stay in the log until the player responds.</summary>
    private const int MaxUnacknowledged = 256;

    private readonly BattleSetup _setup;
    private readonly Seat[] _seats;
    private readonly FrameLog _frames = new();
    private readonly CommandUsage _serverUsage = new();
    private readonly Func<long> _clock;
    private bool _isLoaded, _hasFinishedPlayer;
    private long? _nextFrameAt;
    private long _nextKeepAliveAt;
    private string _udpAddress = "";

    internal HostedBattle(long uid, string name, string version, BattleSetup setup, uint seed, Func<long> clock)
    {
        (Uid, Name, Version, _setup, _clock) = (uid, name, version, setup, clock);
        Info = BattleBuilder.Build(setup, seed);
        Checksums = new ChecksumComparer(uid);
        _seats = [.. Info.PlayerList.Where(player => player.BattleRobotInfo == null).Select(player => new Seat(this, player))];
    }

    public long Uid { get; }

    /// <summary>The name of the battle setup.</summary>
    public string Name { get; }

    /// <summary>The game version that the players have reported.</summary>
    public string Version { get; }

    public BattleInfo Info { get; }
    public ChecksumComparer Checksums { get; }

    /// <summary>The results that the players have reported, by seat number.</summary>
    public Dictionary<int, FinishBattleReqNet> Results { get; } = [];

    /// <summary>True if there are several human players, who are synchronized by the server's frames. A single player uses the local clock.</summary>
    public bool IsMultiplayer => _seats.Length > 1;

    internal IReadOnlyList<Seat> Seats => _seats;
    internal bool HasFreeSeat => FindFreeSeat() >= 0;

    /// <summary>True after the players have received the battle description. Then they can no longer change their hero.</summary>
    internal bool IsBattleInfoSent { get; private set; }

    internal bool IsEmpty => !Array.Exists(_seats, static seat => seat.IsPresent);

    /// <summary>True if no player is fighting any more. Some may still be looking at their result.</summary>
    internal bool HasEveryPlayerFinished => Array.TrueForAll(_seats, static seat => seat.Stage >= SeatStage.Finished);

    /// <summary>True if a player has finished, and at least one connected player has not received the response to his result yet.</summary>
    internal bool HasPendingResults =>
        _hasFinishedPlayer && Array.Exists(_seats, seat => seat.IsPresent && !HasReceivedResult(seat) && !HasHeartbeatTimedOut(seat));

    internal FrameLog Frames => _frames;

    private bool IsRunning => _nextFrameAt != null;

    /// <summary>Adds a command to the next frame, including commands that clients are not allowed to send. Returns false if there is no room for it.</summary>
    public bool Relay(FrameSyncPackage command) => IsMultiplayer && _frames.Add(command, _serverUsage);

    internal Seat? ReserveSeat(Connection connection, string? hero = null)
    {
        int index = FindFreeSeat();
        if (index < 0)
            return null;
        Leave(_seats[index]);
        var (player, number) = (_seats[index].Player, _seats[index].Number);
        if (!IsBattleInfoSent && hero != null && _setup.FindHeroForSeat(hero, number) is { } chosen)
            player = Info.PlayerList[number] = BattleBuilder.CreatePlayer(_setup, chosen, number);
        return _seats[index] = new Seat(this, player) { Stage = SeatStage.Reserved, ReservedBy = connection, DisconnectedAt = _clock() };
    }

    /// <summary>Adds a player to the battle. The battle description is sent when all players have entered, because each can choose a hero until then.</summary>
    internal void Enter(Seat seat, Connection connection, string udpAddress)
    {
        AttachConnection(seat, connection);
        (seat.Stage, _udpAddress) = (SeatStage.Loading, udpAddress);
        if (IsBattleInfoSent)
        {
            SendBattleInfo(seat);
        }
        else if (Array.TrueForAll(_seats, static one => one.Stage >= SeatStage.Loading))
        {
            IsBattleInfoSent = true;
            BattleBuilder.MakeNamesUnique(Info.PlayerList);
            Array.ForEach(_seats, SendBattleInfo);
        }
        else
        {
            _nextKeepAliveAt = _clock();
        }
    }

    internal void ReportProgress(Seat seat, int progress) =>
        SendToAll(CSMsgId.ScLoadingLevel, new LoadingLevelRspNet { RoleId = seat.RoleId, Progress = progress });

    /// <summary>Handles the end of a player's loading. A player repeats this message if the response was lost with the connection.</summary>
    internal void EndLoading(Seat seat)
    {
        if (seat.Stage == SeatStage.Loading)
            seat.Stage = SeatStage.Loaded;
        if (!TryEndLoading())
            seat.Connection?.Send(CSMsgId.ScEndLoading, new EndLoadingRspNet { RoleId = seat.RoleId, AllFinished = _isLoaded });
    }

    /// <summary>Returns false if not all players have finished loading.</summary>
    internal bool RequestStart(Seat seat)
    {
        if (!_isLoaded)
            return false;
        if (seat.Stage == SeatStage.Loaded)
            seat.Stage = SeatStage.Ready;
        if (IsRunning)
            SendStartResponse(seat);
        else
            TryStart();
        return true;
    }

    /// <summary>Returns the reason why the command was rejected, or null if it was accepted.</summary>
    internal string? HandleCommand(Seat seat, FrameSyncPackage command)
    {
        if (!IsRunning)
            return "a command before the start";
        if (command.Id == FRAMESYNC_CMD_ID.CheckSum)
        {
            // After the first player has finished, checksums are ignored, because the clients receive the result in different steps.
            var sum = FrameSyncCheckSumNet.Parser.ParseFrom(command.Body);
            if (!_hasFinishedPlayer)
                Checksums.Add(seat.Number, sum.FrameIndex, sum.CheckSum);
            return null;
        }
        if (!IsAllowedFromClient(seat, command))
            return "a command that the client is not allowed to send";
        command.SeatPos = (uint)seat.Number;
        return IsMultiplayer && _frames.Add(command, seat.CommandUsage) ? null : "a command that exceeds the size limits";
    }

    /// <summary>
    /// Handles the result of a player. A player repeats this message if the response was lost with the connection, and then receives the same response again.
    /// </summary>
    internal void Finish(Seat seat, FinishBattleReqNet report)
    {
        seat.LastRequestAt = _clock();
        if (seat.Stage == SeatStage.Finished)
        {
            seat.Connection?.Send(CSMsgId.ScFinishBattle, seat.ResultResponse!);
            return;
        }
        Results[seat.Number] = report;
        var rewards = report.FinishType == FinishType.Win ? _setup.Rewards : [];
        seat.ResultResponse = new FinishBattleRspNet
        {
            LevelId = Info.LevelInfo.LevelId,
            FinishType = report.FinishType,
            ScoreType = report.ScoreType,
            RankConditions = { report.RankConditions },
            PlayerResults = { _seats.Select(one => new PlayerBattleResultNet { RoleBaseInfo = one.Player.RoleBaseInfo, DropRewardList = { rewards } }) },
        };
        seat.Connection?.Send(CSMsgId.ScFinishBattle, seat.ResultResponse);
        if (report.FinishType == FinishType.GiveUp || IsMultiplayer && !IsRunning)
        {
            Leave(seat);
            return;
        }
        seat.Stage = SeatStage.Finished;
        _hasFinishedPlayer = true;
    }

    /// <summary>
    /// Continues the battle of a player over a new connection, or over the old one if only KCP has
    /// failed. Returns false if the player has missed too many frames.
    /// </summary>
    internal bool Reconnect(Seat seat, Connection connection, ReconnectBattleReqNet request)
    {
        var reply = new ReconnectBattleRspNet { FrameList = { _frames.GetFramesFrom(request.FrameId) }, MaxFrameId = _frames.LastFrame + 1 };
        if (reply.CalculateSize() > BattleTcpNetwork.BufferSize - 64)
            return false;
        AttachConnection(seat, connection);
        seat.RenewSession(request.SessionId);
        reply.SessionId = seat.SessionId;
        seat.FirstKcpFrame = reply.MaxFrameId;
        seat.ChangePeer(null);
        connection.Send(CSMsgId.ScReconnectBattle, reply);
        return true;
    }

    /// <summary>Removes a player permanently. The others no longer wait for this player.</summary>
    internal void Leave(Seat seat)
    {
        if (!seat.IsPresent)
            return;
        bool hadFinished = seat.Stage == SeatStage.Finished;
        seat.Stage = SeatStage.Left;
        seat.Connection = null;
        seat.ChangePeer(null);
        // Until loading is complete, another player can take this seat. The new player gets new keys.
        if (!_isLoaded)
        {
            _seats[Array.IndexOf(_seats, seat)] = new Seat(this, seat.Player);
            Results.Remove(seat.Number);
        }
        else if (!hadFinished)
        {
            RelaySeatEvent(seat, FRAMESYNC_CMD_ID.PlayerLeave);
        }
        TryEndLoading();
        TryStart();
    }

    internal void Update()
    {
        long now = _clock();
        foreach (var seat in _seats)
            CheckConnections(seat, now);
        if (!IsBattleInfoSent && now >= _nextKeepAliveAt)
        {
            _nextKeepAliveAt = now + KeepAliveIntervalMs;
            foreach (var seat in _seats)
                seat.Connection?.Send(CSMsgId.ScLoadingLevel, new LoadingLevelRspNet { RoleId = seat.RoleId });
        }
        if (now - _nextFrameAt > MaxBacklogMs)
            _nextFrameAt = now;
        for (; _nextFrameAt <= now; _nextFrameAt += FrameSyncMgr.LogicFrameMs)
            _frames.CloseFrame();
        foreach (var seat in _seats)
            while (seat.Peer is { Session.UnacknowledgedCount: < MaxUnacknowledged } peer && seat.NextKcpFrame <= _frames.LastFrame)
                peer.Send(CSMsgId.ScFrameSync, _frames[seat.NextKcpFrame++]);
    }

    private bool IsAllowedFromClient(Seat seat, FrameSyncPackage command) => command.Id switch
    {
        FRAMESYNC_CMD_ID.SendCustomMsg => (FRAME_CUSTOM_TYPE)FrameSyncSendCustomMsg.Parser.ParseFrom(command.Body).MsgType switch
        {
            FRAME_CUSTOM_TYPE.Tb80BreakTower or FRAME_CUSTOM_TYPE.KillAllMonster => false,
            FRAME_CUSTOM_TYPE.LuaAddFrame => seat.Number == PeerLimits.FindBuffSenderSeat(_seats.Where(one => one.Stage != SeatStage.Left)
                .Select(one => one.Number)),
            _ => true,
        },
        FRAMESYNC_CMD_ID.BattleStart or FRAMESYNC_CMD_ID.Move or FRAMESYNC_CMD_ID.MoveStop or FRAMESYNC_CMD_ID.FreeSkill or FRAMESYNC_CMD_ID.PlayerReborn
            or FRAMESYNC_CMD_ID.ShapeShiftStop or FRAMESYNC_CMD_ID.ToggleAi or FRAMESYNC_CMD_ID.UseItem => true,
        _ => false,
    };

    /// <summary>
    /// Returns the index of a free seat. If there is none, returns the seat of a disconnected player, who may be
    /// rejoining after a restart of the game. Returns -1 if there is no such seat either.
    /// </summary>
    private int FindFreeSeat()
    {
        int freeIndex = Array.FindIndex(_seats, static one => one.Stage == SeatStage.Free);
        // A single player gets a new battle instead, because he may have chosen another hero.
        if (freeIndex >= 0 || _isLoaded || IsBattleInfoSent && !IsMultiplayer)
            return freeIndex;
        return Array.FindIndex(_seats, static one => one is { ReservedBy.IsOpen: false, Connection: not { IsOpen: true } });
    }

    private void SendBattleInfo(Seat seat)
    {
        seat.Connection?.Send(CSMsgId.ScEnterLevel, new EnterLevelRspNet
        {
            BattleInfo = Info,
            LevelId = Info.LevelInfo.LevelId,
            RoleId = seat.RoleId,
            SessionId = seat.SessionId,
            UdpAddr = _udpAddress,
            KcpInfo = new KcpInfoNet { KcpUid = IsMultiplayer ? seat.KcpUid : 0 },
            SyncMode = (int)(IsMultiplayer ? FRAMESYNC_MODE.ServerFrameSync : FRAMESYNC_MODE.LocalFrameSync),
            RecordMode = (int)(_setup.RequiresVerification ? NET_RECORD_MODE.PostTime : NET_RECORD_MODE.None),
        });
    }

    private static void SendStartResponse(Seat seat) =>
        seat.Peer?.Send(CSMsgId.ScStartFrameSync, new StartFrameSyncRspNet { RoleId = seat.RoleId, AllFinished = true });

    private void AttachConnection(Seat seat, Connection connection)
    {
        if (seat.Connection != null && seat.Connection != connection)
            seat.Connection.Dispose(); // the server has not detected yet that this connection is closed
        else if (seat.Connection == null && seat.Stage is > SeatStage.Reserved and < SeatStage.Finished)
            RelaySeatEvent(seat, FRAMESYNC_CMD_ID.ReconnectEnd);
        (seat.Connection, connection.Seat, seat.LastRequestAt) = (connection, seat, _clock());
    }

    // During the fight, only closed connections are treated as disconnected, because a paused client does not
    // send heartbeats. A single player has no timeout, because nobody is waiting.
    private void CheckConnections(Seat seat, long now)
    {
        if (IsMultiplayer && IsBattleInfoSent && !IsRunning && HasHeartbeatTimedOut(seat))
            seat.Connection!.Dispose();
        if (seat.Peer is { Session.IsDead: true })
        {
            // The client cannot detect that the server has ended the KCP session, but it reconnects when the TCP connection is closed.
            seat.ChangePeer(null);
            seat.Connection?.Dispose();
        }
        if (seat.Connection is { IsOpen: false })
            HandleDisconnect(seat, now);
        if ((IsMultiplayer || seat.Stage == SeatStage.Finished) && seat.Connection == null && now - seat.DisconnectedAt >= DisconnectTimeoutMs)
            Leave(seat);
    }

    /// <summary>The response to a result can be lost. It has arrived if the player has sent another message since then or has closed the connection.</summary>
    private static bool HasReceivedResult(Seat seat) => seat.Stage == SeatStage.Finished
        && (seat.Connection == null || seat.Connection.LastReceivedAt > seat.LastRequestAt);

    /// <summary>Returns whether the connection is open but has not received any data for too long.</summary>
    private bool HasHeartbeatTimedOut(Seat seat) => seat.Connection is { } connection && _clock() - connection.LastReceivedAt > HeartbeatTimeoutMs;

    private void HandleDisconnect(Seat seat, long now)
    {
        (seat.Connection, seat.DisconnectedAt) = (null, now);
        if (seat.Stage != SeatStage.Finished)
            RelaySeatEvent(seat, FRAMESYNC_CMD_ID.ReconnectBegin);
    }

    private bool TryEndLoading()
    {
        if (_isLoaded || _seats.Any(seat => seat.Stage < SeatStage.Loaded))
            return false;
        _isLoaded = true;
        SendToAll(CSMsgId.ScEndLoading, new EndLoadingRspNet { AllFinished = true });
        return true;
    }

    private void TryStart()
    {
        if (IsRunning || _seats.Any(seat => seat.Stage < SeatStage.Ready))
            return;
        _nextFrameAt = _clock() + FrameSyncMgr.LogicFrameMs;
        foreach (var seat in _seats)
            SendStartResponse(seat);
    }

    // Players are only notified when all seats are taken. Before that, the battle may never start.
    private void RelaySeatEvent(Seat seat, FRAMESYNC_CMD_ID commandId)
    {
        if (_seats.All(one => one.Stage != SeatStage.Free))
            Relay(new FrameSyncPackage { Id = commandId, SeatPos = (uint)seat.Number });
    }

    private void SendToAll(CSMsgId id, IMessage message)
    {
        foreach (var seat in _seats)
            seat.Connection?.Send(id, message);
    }
}
