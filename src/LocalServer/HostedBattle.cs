using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Session;
using Frameward.Game.LevelFiles;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>A battle on the server. The server only relays the players' commands and does not simulate the fight.</summary>
public sealed partial class HostedBattle
{
    private const int ReconnectTimeoutMs = 10_000;

    /// <summary>
    /// If a client sends nothing for this long, its connection is considered lost. This is three times the heartbeat interval. While the battle is paused, clients
    /// only send a KCP message every ten seconds.
    /// </summary>
    private const int HeartbeatTimeoutMs = 15_000;

    /// <summary>
    /// The interval between keep-alive messages while the server waits for players to join. Without these messages, clients would disconnect.
    /// </summary>
    private const int KeepAliveIntervalMs = 5000;

    /// <summary>If the server is further behind than this, it skips the missed frames instead of catching up.</summary>
    private const int MaxBacklogMs = 1000;

    /// <summary>The server stops sending frames to a player once this many KCP segments are unacknowledged.</summary>
    private const int MaxUnacknowledgedSegments = 256;

    private readonly BattleSetup _setup;
    private readonly Seat[] _seats;
    private readonly CommandFrameHistory _frames = new();
    private readonly CommandByteCounts _serverCommandByteCounts = new();
    private readonly Func<long> _clock;
    private bool _isLoaded, _hasAnyPlayerFinished;
    private long? _nextFrameAtMs;
    private long _nextKeepAliveAtMs;
    private string _udpAddress = "";

    internal HostedBattle(long uid, string name, string version, BattleSetup setup, uint seed, Func<long> clock)
    {
        (Uid, Name, Version, _setup, _clock) = (uid, name, version, setup, clock);
        Info = BattleInfoBuilder.Build(setup, seed);
        Checksums = new ChecksumComparer(uid);
        _seats = [.. Info.PlayerList.Where(player => player.BattleRobotInfo == null).Select(player => new Seat(this, player))];
    }

    public long Uid { get; }

    /// <summary>The name of the battle setup.</summary>
    public string Name { get; }

    /// <summary>The game version reported by the players' clients.</summary>
    public string Version { get; }

    public BattleInfo Info { get; }
    public ChecksumComparer Checksums { get; }

    /// <summary>The results that the players have reported, keyed by seat number.</summary>
    public Dictionary<int, FinishBattleReqNet> Results { get; } = [];

    /// <summary>Whether there is more than one human player. Only multiplayer battles receive frames from the server.</summary>
    public bool IsMultiplayer => _seats.Length > 1;

    internal IReadOnlyList<Seat> Seats => _seats;
    internal bool HasFreeSeat => FindFreeSeatIndex() >= 0;
    internal bool HasConnectedPlayer => Array.Exists(_seats, static seat => seat is { ReservedBy.IsOpen: true } or { Connection.IsOpen: true });

    /// <summary>True once the battle description has been sent to the players. From then on, they can no longer change their hero.</summary>
    internal bool IsBattleInfoSent { get; private set; }

    internal bool IsEmpty => !Array.Exists(_seats, static seat => seat.IsOccupied);

    /// <summary>True if all players have finished or left. Some may still be viewing their result.</summary>
    internal bool HaveAllPlayersFinished => Array.TrueForAll(_seats, static seat => seat.State >= SeatState.Finished);

    /// <summary>Whether at least one player has finished, but not all players have received their results yet.</summary>
    internal bool HasPendingResults =>
        _hasAnyPlayerFinished && Array.Exists(_seats, seat => seat.IsOccupied && !IsResultDelivered(seat) && !HasHeartbeatTimedOut(seat));

    internal CommandFrameHistory Frames => _frames;

    private bool IsRunning => _nextFrameAtMs != null;

    /// <summary>Adds a command from the server to the next frame. Returns false in single-player battles, or if the command exceeds a size limit.</summary>
    public bool AddServerCommand(FrameSyncPackage command) => IsMultiplayer && _frames.Add(command, _serverCommandByteCounts);

    internal Seat? ReserveSeat(Connection connection, string? hero = null)
    {
        int index = FindFreeSeatIndex();
        if (index < 0)
            return null;
        RemovePlayer(_seats[index]);
        var (player, number) = (_seats[index].Player, _seats[index].Number);
        if (!IsBattleInfoSent && hero != null && _setup.TryReadHeroForSeat(hero, number) is { } chosen)
            player = Info.PlayerList[number] = BattleInfoBuilder.CreatePlayer(_setup, chosen, number);
        return _seats[index] = new Seat(this, player) { State = SeatState.Reserved, ReservedBy = connection, DisconnectedAtMs = _clock() };
    }

    /// <summary>
    /// Adds a player to the battle. Sends the battle description once all players are connected, because a disconnected player may be replaced by another
    /// player with a different hero.
    /// </summary>
    internal void Enter(Seat seat, Connection connection, string udpAddress)
    {
        AttachConnection(seat, connection);
        (seat.State, _udpAddress) = (SeatState.Loading, udpAddress);
        if (IsBattleInfoSent)
        {
            SendBattleInfo(seat);
        }
        else if (Array.TrueForAll(_seats, static one => one is { State: >= SeatState.Loading, Connection.IsOpen: true }))
        {
            IsBattleInfoSent = true;
            BattleInfoBuilder.MakeNamesUnique(Info.PlayerList);
            Array.ForEach(_seats, SendBattleInfo);
        }
        else
        {
            _nextKeepAliveAtMs = _clock();
        }
    }

    internal void BroadcastLoadingProgress(Seat seat, int progress) =>
        SendToAll(CSMsgId.ScLoadingLevel, new LoadingLevelRspNet { RoleId = seat.RoleId, Progress = progress });

    /// <summary>Marks a player as loaded and acknowledges the client's message. Repeated messages are acknowledged again.</summary>
    internal void MarkLoaded(Seat seat)
    {
        if (seat.State == SeatState.Loading)
            seat.State = SeatState.Loaded;
        if (!TryEndLoading())
            seat.Connection?.Send(CSMsgId.ScEndLoading, new EndLoadingRspNet { RoleId = seat.RoleId, AllFinished = _isLoaded });
    }

    /// <summary>Marks a player as ready, and starts the battle when all players are ready. Returns false if some players are still loading.</summary>
    internal bool TryMarkReady(Seat seat)
    {
        if (!_isLoaded)
            return false;
        if (seat.State == SeatState.Loaded)
            seat.State = SeatState.Ready;
        if (IsRunning)
            SendStartResponse(seat);
        else
            StartIfAllReady();
        return true;
    }

    /// <summary>Handles a command from a player. Returns null if the command is accepted, otherwise the reason for the rejection.</summary>
    internal string? CheckAndHandleCommand(Seat seat, FrameSyncPackage command)
    {
        if (!IsRunning)
            return "a command before the start";
        if (command.Id == FRAMESYNC_CMD_ID.CheckSum)
        {
            var sum = FrameSyncCheckSumNet.Parser.ParseFrom(command.Body);
            // Compare checksums only until the first player finishes. After that, the clients may stop the simulation at different logic steps.
            if (!_hasAnyPlayerFinished)
                Checksums.Add(seat.Number, sum.FrameIndex, sum.CheckSum);
            return null;
        }
        if (!IsAllowedFromClient(seat, command))
            return "a command that the client is not allowed to send";
        command.SeatPos = (uint)seat.Number;
        return IsMultiplayer && _frames.Add(command, seat.CommandByteCounts) ? null : "a command that exceeds the size limits";
    }

    /// <summary>Stores a player's result and sends the response. If the client repeats its message, sends the same response again.</summary>
    internal void Finish(Seat seat, FinishBattleReqNet report)
    {
        seat.LastConnectedOrFinishedAtMs = _clock();
        if (seat.State == SeatState.Finished)
        {
            seat.Connection?.Send(CSMsgId.ScFinishBattle, seat.FinishResponse!);
            return;
        }
        Results[seat.Number] = report;
        var rewards = report.FinishType == FinishType.Win ? _setup.Rewards : [];
        seat.FinishResponse = new FinishBattleRspNet
        {
            LevelId = Info.LevelInfo.LevelId,
            FinishType = report.FinishType,
            ScoreType = report.ScoreType,
            RankConditions = { report.RankConditions },
            PlayerResults = { _seats.Select(one => new PlayerBattleResultNet { RoleBaseInfo = one.Player.RoleBaseInfo, DropRewardList = { rewards } }) },
        };
        seat.Connection?.Send(CSMsgId.ScFinishBattle, seat.FinishResponse);
        if (report.FinishType == FinishType.GiveUp || IsMultiplayer && !IsRunning)
        {
            RemovePlayer(seat);
            return;
        }
        seat.State = SeatState.Finished;
        _hasAnyPlayerFinished = true;
    }

    /// <summary>Reconnects a player. Returns false if the player has missed too many frames.</summary>
    internal bool Reconnect(Seat seat, Connection connection, ReconnectBattleReqNet request)
    {
        var reply = new ReconnectBattleRspNet { FrameList = { _frames.GetFramesFrom(request.FrameId) }, MaxFrameId = _frames.LastFrame + 1 };
        if (reply.CalculateSize() > BattleTcpNetwork.ReceiveBufferSize - 64)
            return false;
        AttachConnection(seat, connection);
        seat.RotateSessionIdIfCurrent(request.SessionId);
        reply.SessionId = seat.SessionId;
        seat.FirstKcpFrame = reply.MaxFrameId;
        seat.ReplacePeer(null);
        connection.Send(CSMsgId.ScReconnectBattle, reply);
        return true;
    }

    /// <summary>Removes a player permanently. If the battle is still loading, another player can take the seat.</summary>
    internal void RemovePlayer(Seat seat)
    {
        if (!seat.IsOccupied)
            return;
        bool hadFinished = seat.State == SeatState.Finished;
        seat.State = SeatState.Left;
        seat.Connection = null;
        seat.ReplacePeer(null);
        // Free the seat for another player. Create a new Seat object, so that the authentication keys of the previous player stop working.
        if (!_isLoaded)
        {
            _seats[Array.IndexOf(_seats, seat)] = new Seat(this, seat.Player);
            Results.Remove(seat.Number);
        }
        else if (!hadFinished)
        {
            AddPlayerCommand(seat, FRAMESYNC_CMD_ID.PlayerLeave);
        }
        TryEndLoading();
        StartIfAllReady();
    }

    internal void Update()
    {
        long now = _clock();
        foreach (var seat in _seats)
            UpdateSeat(seat, now);
        if (!IsBattleInfoSent && now >= _nextKeepAliveAtMs)
        {
            _nextKeepAliveAtMs = now + KeepAliveIntervalMs;
            foreach (var seat in _seats)
                seat.Connection?.Send(CSMsgId.ScLoadingLevel, new LoadingLevelRspNet { RoleId = seat.RoleId });
        }
        if (now - _nextFrameAtMs > MaxBacklogMs)
            _nextFrameAtMs = now;
        for (; _nextFrameAtMs <= now; _nextFrameAtMs += FrameSyncMgr.LogicFrameMs)
            _frames.CompleteFrame();
        foreach (var seat in _seats)
            while (seat.Peer is { Session.PendingSegmentCount: < MaxUnacknowledgedSegments } peer && seat.NextKcpFrame <= _frames.LastFrame)
                peer.Send(CSMsgId.ScFrameSync, _frames[seat.NextKcpFrame++]);
    }

    private bool IsAllowedFromClient(Seat seat, FrameSyncPackage command) => command.Id switch
    {
        FRAMESYNC_CMD_ID.SendCustomMsg => (FRAME_CUSTOM_TYPE)FrameSyncSendCustomMsg.Parser.ParseFrom(command.Body).MsgType switch
        {
            FRAME_CUSTOM_TYPE.Tb80BreakTower or FRAME_CUSTOM_TYPE.KillAllMonster => false,
            FRAME_CUSTOM_TYPE.LuaAddFrame => seat.Number == BattleLimits.GetScriptCommandSenderSeat(_seats.Where(one => one.State != SeatState.Left)
                .Select(one => one.Number)),
            _ => true,
        },
        FRAMESYNC_CMD_ID.BattleStart or FRAMESYNC_CMD_ID.Move or FRAMESYNC_CMD_ID.MoveStop or FRAMESYNC_CMD_ID.FreeSkill or FRAMESYNC_CMD_ID.PlayerReborn
            or FRAMESYNC_CMD_ID.ShapeShiftStop or FRAMESYNC_CMD_ID.ToggleAi or FRAMESYNC_CMD_ID.UseItem => true,
        _ => false,
    };

    /// <summary>Returns the index of a free seat, or -1 if there is none. During loading, the seats of disconnected players also count as free.</summary>
    private int FindFreeSeatIndex()
    {
        // After the battle info has been sent, new players cannot pick a hero. They may only join if another player is waiting for them. If all players have left,
        // they get a new battle.
        if (IsBattleInfoSent && !HasConnectedPlayer)
            return -1;
        int freeIndex = Array.FindIndex(_seats, static one => one.State == SeatState.Free);
        if (freeIndex >= 0 || _isLoaded)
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
            seat.Connection.Dispose(); // the old connection was lost, but the server has not detected this yet
        else if (IsRunning && seat is { Connection: null, State: SeatState.Ready })
            AddPlayerCommand(seat, FRAMESYNC_CMD_ID.ReconnectEnd);
        (seat.Connection, connection.Seat, seat.LastConnectedOrFinishedAtMs) = (connection, seat, _clock());
    }

    // Detects lost connections, and removes players who do not reconnect in time. In a single-player battle, the player can reconnect at any time until the battle
    // is finished.
    private void UpdateSeat(Seat seat, long now)
    {
        bool isSilent = HasHeartbeatTimedOut(seat) && (seat.Peer == null || now - seat.Peer.LastReceivedAtMs > HeartbeatTimeoutMs);
        if (IsMultiplayer && IsBattleInfoSent && seat.State != SeatState.Finished && isSilent)
            seat.Connection!.Dispose();
        if (seat.Peer is { Session.IsDead: true })
        {
            // Also close the TCP connection, so that the client reconnects immediately instead of after a timeout.
            seat.ReplacePeer(null);
            seat.Connection?.Dispose();
        }
        if (seat.Connection is { IsOpen: false })
            HandleDisconnect(seat, now);
        if ((IsMultiplayer || seat.State == SeatState.Finished) && seat.Connection == null && now - seat.DisconnectedAtMs >= ReconnectTimeoutMs)
            RemovePlayer(seat);
    }

    /// <summary>
    /// Returns whether the player has reported a battle result and received the server's reply. The reply counts as received once the client sends another
    /// message or disconnects.
    /// </summary>
    private static bool IsResultDelivered(Seat seat) => seat.State == SeatState.Finished
        && (seat.Connection == null || seat.Connection.LastReceivedAtMs > seat.LastConnectedOrFinishedAtMs);

    /// <summary>Returns whether the TCP connection is open but has not received any data for too long.</summary>
    private bool HasHeartbeatTimedOut(Seat seat) => seat.Connection is { } connection && _clock() - connection.LastReceivedAtMs > HeartbeatTimeoutMs;

    private void HandleDisconnect(Seat seat, long now)
    {
        (seat.Connection, seat.DisconnectedAtMs) = (null, now);
        if (IsRunning && seat.State == SeatState.Ready)
            AddPlayerCommand(seat, FRAMESYNC_CMD_ID.ReconnectBegin);
    }

    private bool TryEndLoading()
    {
        if (_isLoaded || _seats.Any(seat => seat.State < SeatState.Loaded))
            return false;
        _isLoaded = true;
        SendToAll(CSMsgId.ScEndLoading, new EndLoadingRspNet { AllFinished = true });
        return true;
    }

    private void StartIfAllReady()
    {
        if (IsRunning || _seats.Any(seat => seat.State < SeatState.Ready))
            return;
        _nextFrameAtMs = _clock() + FrameSyncMgr.LogicFrameMs;
        foreach (var seat in _seats)
        {
            SendStartResponse(seat);
            if (seat is { Connection: null, State: SeatState.Ready })
                AddPlayerCommand(seat, FRAMESYNC_CMD_ID.ReconnectBegin);
        }
    }

    // Notifies the players that one of them has left, disconnected or reconnected.
    private void AddPlayerCommand(Seat seat, FRAMESYNC_CMD_ID commandId) =>
        AddServerCommand(new FrameSyncPackage { Id = commandId, SeatPos = (uint)seat.Number });

    private void SendToAll(CSMsgId id, IMessage message)
    {
        foreach (var seat in _seats)
            seat.Connection?.Send(id, message);
    }
}
