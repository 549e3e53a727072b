using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Session;
using Frameward.Game.LevelFiles;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>One battle on the server. It computes nothing of the fight: it keeps its players in step and relays what they do.</summary>
public sealed partial class HostedBattle
{
    private const int DisconnectTimeoutMs = 10_000;

    /// <summary>Three heartbeats of a client.</summary>
    private const int HeartbeatTimeoutMs = 15_000;

    /// <summary>A client that hears nothing for long gives up.</summary>
    private const int KeepAliveIntervalMs = 5000;

    /// <summary>A server that stood still for longer does not make up for it, or the battle would race past its players.</summary>
    private const int MaxBacklogMs = 1000;

    /// <summary>Frames beyond these wait in the log, not in the session of a player who does not answer.</summary>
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

    /// <summary>The name of its set-up.</summary>
    public string Name { get; }

    /// <summary>The version of its players' games, as they tell it.</summary>
    public string Version { get; }

    public BattleInfo Info { get; }
    public ChecksumComparer Checksums { get; }

    /// <summary>What the players have reported at their finish, by seat.</summary>
    public Dictionary<int, FinishBattleReqNet> Results { get; } = [];

    /// <summary>Several humans play by the server's frames; a single one steps by its own clock.</summary>
    public bool IsMultiplayer => _seats.Length > 1;

    internal IReadOnlyList<Seat> Seats => _seats;
    internal bool HasFreeSeat => FindFreeSeat() >= 0;

    /// <summary>The players have been told who takes part, so nobody can choose another hero any more.</summary>
    internal bool IsBattleInfoSent { get; private set; }

    internal bool IsEmpty => !Array.Exists(_seats, static seat => seat.IsPresent);

    /// <summary>Nobody fights any more, though some may still look at their result.</summary>
    internal bool HasEveryPlayerFinished => Array.TrueForAll(_seats, static seat => seat.Stage >= SeatStage.Finished);

    /// <summary>Somebody has finished, and others are still there who do not have the answer to their result.</summary>
    internal bool HasPendingResults =>
        _hasFinishedPlayer && Array.Exists(_seats, seat => seat.IsPresent && !HasReceivedResult(seat) && !HasHeartbeatTimedOut(seat));

    internal FrameLog Frames => _frames;

    private bool IsRunning => _nextFrameAt != null;

    /// <summary>Puts a command into the next frame, also one that no client may send. False when there is no room for it.</summary>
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

    /// <summary>Who comes first gets no description before all are there, since each chooses a hero.</summary>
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

    /// <summary>A player says this again when the answer was lost with its link.</summary>
    internal void EndLoading(Seat seat)
    {
        if (seat.Stage == SeatStage.Loading)
            seat.Stage = SeatStage.Loaded;
        if (!TryEndLoading())
            seat.Connection?.Send(CSMsgId.ScEndLoading, new EndLoadingRspNet { RoleId = seat.RoleId, AllFinished = _isLoaded });
    }

    /// <summary>False before all have loaded.</summary>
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

    /// <summary>Answers why the command is dropped, or null.</summary>
    internal string? HandleCommand(Seat seat, FrameSyncPackage command)
    {
        if (!IsRunning)
            return "a command before the start";
        if (command.Id == FRAMESYNC_CMD_ID.CheckSum)
        {
            // From a finish on each client goes its own way: the answer reaches them in different steps.
            var sum = FrameSyncCheckSumNet.Parser.ParseFrom(command.Body);
            if (!_hasFinishedPlayer)
                Checksums.Add(seat.Number, sum.FrameIndex, sum.CheckSum);
            return null;
        }
        if (!IsAllowedFromClient(seat, command))
            return "a command that this client may not give";
        command.SeatPos = (uint)seat.Number;
        return IsMultiplayer && _frames.Add(command, seat.CommandUsage) ? null : "a command that no frame has room for";
    }

    /// <summary>A player hands in its result again when the answer was lost with its link, and gets the same once more.</summary>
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

    /// <summary>Gives a player a new link, or the old one again when only KCP has failed. False when it has missed too much.</summary>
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

    /// <summary>A player goes for good, and nobody waits for it any more.</summary>
    internal void Leave(Seat seat)
    {
        if (!seat.IsPresent)
            return;
        bool hadFinished = seat.Stage == SeatStage.Finished;
        seat.Stage = SeatStage.Left;
        seat.Connection = null;
        seat.ChangePeer(null);
        // Before the fight somebody else can have this place, with new keys.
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

    /// <summary>A free place, or else that of a player without any link, who may be the one who asks: his game has started anew. -1 for none.</summary>
    private int FindFreeSeat()
    {
        int freeIndex = Array.FindIndex(_seats, static one => one.Stage == SeatStage.Free);
        // Who plays alone may have chosen another hero by now, and so gets another battle.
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
            seat.Connection.Dispose(); // its end has not shown here yet
        else if (seat.Connection == null && seat.Stage is > SeatStage.Reserved and < SeatStage.Finished)
            RelaySeatEvent(seat, FRAMESYNC_CMD_ID.ReconnectEnd);
        (seat.Connection, connection.Seat, seat.LastRequestAt) = (connection, seat, _clock());
    }

    // In the fight only a closed link counts as being away: a paused client sends no heartbeats. One who plays alone keeps nobody waiting.
    private void CheckConnections(Seat seat, long now)
    {
        if (IsMultiplayer && IsBattleInfoSent && !IsRunning && HasHeartbeatTimedOut(seat))
            seat.Connection!.Dispose();
        if (seat.Peer is { Session.IsDead: true })
        {
            // A client cannot tell that this side has given up, but it does come back after a closed link.
            seat.ChangePeer(null);
            seat.Connection?.Dispose();
        }
        if (seat.Connection is { IsOpen: false })
            HandleDisconnect(seat, now);
        if ((IsMultiplayer || seat.Stage == SeatStage.Finished) && seat.Connection == null && now - seat.DisconnectedAt >= DisconnectTimeoutMs)
            Leave(seat);
    }

    /// <summary>An answer can be lost on its way. It has come when the player says something else, or closes his link.</summary>
    private static bool HasReceivedResult(Seat seat) => seat.Stage == SeatStage.Finished
        && (seat.Connection == null || seat.Connection.LastReceivedAt > seat.LastRequestAt);

    /// <summary>The link stands, but nothing comes over it.</summary>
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

    // While seats are free no battle is certain yet, and what a player did then is nobody's business.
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
