using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Session;
using Frameward.Game.LevelFiles;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>One battle on the server. It computes nothing of the fight: it keeps its players in step and relays what they do.</summary>
public sealed partial class HostedBattle
{
    private const int AwayLimitMs = 10_000;

    /// <summary>Three heartbeats of a client.</summary>
    private const int SilenceLimitMs = 15_000;

    /// <summary>A client that hears nothing for long gives up.</summary>
    private const int GatheringSignMs = 5000;

    /// <summary>A server that stood still for longer does not make up for it, or the battle would race past its players.</summary>
    private const int MostBacklogMs = 1000;

    /// <summary>Frames beyond these wait in the log, not in the session of a player who does not answer.</summary>
    private const int MostUnacknowledged = 256;

    private readonly BattleSetup _setup;
    private readonly Seat[] _seats;
    private readonly FrameLog _frames = new();
    private readonly FrameShare _ownShare = new();
    private readonly Func<long> _clock;
    private bool _isLoaded, _hasFinish;
    private long? _frameDue;
    private long _signDue;
    private string _udpAddress = "";

    internal HostedBattle(long uid, string name, string version, BattleSetup setup, uint seed, Func<long> clock)
    {
        (Uid, Name, Version, _setup, _clock) = (uid, name, version, setup, clock);
        Info = BattleBuilder.Build(setup, seed);
        Checksums = new ChecksumJudge(uid);
        _seats = [.. Info.PlayerList.Where(player => player.BattleRobotInfo == null).Select(player => new Seat(this, player))];
    }

    public long Uid { get; }

    /// <summary>The name of its set-up.</summary>
    public string Name { get; }

    /// <summary>The version of its players' games, as they tell it.</summary>
    public string Version { get; }

    public BattleInfo Info { get; }
    public ChecksumJudge Checksums { get; }

    /// <summary>What the players have reported at their finish, by seat.</summary>
    public Dictionary<int, FinishBattleReqNet> Results { get; } = [];

    /// <summary>Several humans play by the server's frames; a single one steps by its own clock.</summary>
    public bool IsShared => _seats.Length > 1;

    internal IReadOnlyList<Seat> Seats => _seats;
    internal bool HasPlace => FindPlace() >= 0;

    /// <summary>The players have been told who takes part, so nobody can choose another hero any more.</summary>
    internal bool IsDescribed { get; private set; }

    internal bool IsOver => !Array.Exists(_seats, static seat => seat.IsPresent);

    /// <summary>Nobody fights any more, though some may still look at their result.</summary>
    internal bool HasEnded => Array.TrueForAll(_seats, static seat => seat.Stage >= SeatStage.Finished);

    /// <summary>Somebody has finished, and others are still there who do not have the answer to their result.</summary>
    internal bool OwesAnswer => _hasFinish && Array.Exists(_seats, seat => seat.IsPresent && !HasAnswer(seat) && !IsSilent(seat));

    internal FrameLog Frames => _frames;

    private bool IsRunning => _frameDue != null;

    /// <summary>Puts a command into the next frame, also one that no client may send. False when there is no room for it.</summary>
    public bool Relay(FrameSyncPackage command) => IsShared && _frames.Add(command, _ownShare);

    internal Seat? Book(Connection link, string? hero = null)
    {
        int place = FindPlace();
        if (place < 0)
            return null;
        Leave(_seats[place]);
        var (player, number) = (_seats[place].Player, _seats[place].Number);
        if (!IsDescribed && hero != null && _setup.Choose(hero, number) is { } chosen)
            player = Info.PlayerList[number] = BattleBuilder.Player(_setup, chosen, number);
        return _seats[place] = new Seat(this, player) { Stage = SeatStage.Booked, Booker = link, AwaySince = _clock() };
    }

    /// <summary>Who comes first gets no description before all are there, since each chooses a hero.</summary>
    internal void Enter(Seat seat, Connection link, string udpAddress)
    {
        Attach(seat, link);
        (seat.Stage, _udpAddress) = (SeatStage.Loading, udpAddress);
        if (IsDescribed)
        {
            Describe(seat);
        }
        else if (Array.TrueForAll(_seats, static one => one.Stage >= SeatStage.Loading))
        {
            IsDescribed = true;
            BattleBuilder.TellApart(Info.PlayerList);
            Array.ForEach(_seats, Describe);
        }
        else
        {
            _signDue = _clock();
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
            seat.Link?.Send(CSMsgId.ScEndLoading, new EndLoadingRspNet { RoleId = seat.RoleId, AllFinished = _isLoaded });
    }

    /// <summary>False before all have loaded.</summary>
    internal bool AskToStart(Seat seat)
    {
        if (!_isLoaded)
            return false;
        if (seat.Stage == SeatStage.Loaded)
            seat.Stage = SeatStage.Ready;
        if (IsRunning)
            AnswerStart(seat);
        else
            TryStart();
        return true;
    }

    /// <summary>Answers why the command is dropped, or null.</summary>
    internal string? TakeCommand(Seat seat, FrameSyncPackage command)
    {
        if (!IsRunning)
            return "a command before the start";
        if (command.Id == FRAMESYNC_CMD_ID.CheckSum)
        {
            // From a finish on each client goes its own way: the answer reaches them in different steps.
            var sum = FrameSyncCheckSumNet.Parser.ParseFrom(command.Body);
            if (!_hasFinish)
                Checksums.Take(seat.Number, sum.FrameIndex, sum.CheckSum);
            return null;
        }
        if (!MayComeFromClient(seat, command))
            return "a command that this client may not give";
        command.SeatPos = (uint)seat.Number;
        return IsShared && _frames.Add(command, seat.Share) ? null : "a command that no frame has room for";
    }

    /// <summary>A player hands in its result again when the answer was lost with its link, and gets the same once more.</summary>
    internal void Finish(Seat seat, FinishBattleReqNet report)
    {
        seat.AskedAt = _clock();
        if (seat.Stage == SeatStage.Finished)
        {
            seat.Link?.Send(CSMsgId.ScFinishBattle, seat.Verdict!);
            return;
        }
        Results[seat.Number] = report;
        var rewards = report.FinishType == FinishType.Win ? _setup.Rewards : [];
        seat.Verdict = new FinishBattleRspNet
        {
            LevelId = Info.LevelInfo.LevelId,
            FinishType = report.FinishType,
            ScoreType = report.ScoreType,
            RankConditions = { report.RankConditions },
            PlayerResults = { _seats.Select(one => new PlayerBattleResultNet { RoleBaseInfo = one.Player.RoleBaseInfo, DropRewardList = { rewards } }) },
        };
        seat.Link?.Send(CSMsgId.ScFinishBattle, seat.Verdict);
        if (report.FinishType == FinishType.GiveUp || IsShared && !IsRunning)
        {
            Leave(seat);
            return;
        }
        seat.Stage = SeatStage.Finished;
        _hasFinish = true;
    }

    /// <summary>Gives a player a new link, or the old one again when only KCP has failed. False when it has missed too much.</summary>
    internal bool Reconnect(Seat seat, Connection link, ReconnectBattleReqNet request)
    {
        var reply = new ReconnectBattleRspNet { FrameList = { _frames.From(request.FrameId) }, MaxFrameId = _frames.LastFrame + 1 };
        if (reply.CalculateSize() > BattleTcpNetwork.BufferSize - 64)
            return false;
        Attach(seat, link);
        seat.RenewSession(request.SessionId);
        reply.SessionId = seat.SessionId;
        seat.FirstKcpFrame = reply.MaxFrameId;
        seat.ChangePeer(null);
        link.Send(CSMsgId.ScReconnectBattle, reply);
        return true;
    }

    /// <summary>A player goes for good, and nobody waits for it any more.</summary>
    internal void Leave(Seat seat)
    {
        if (!seat.IsPresent)
            return;
        bool hadFinished = seat.Stage == SeatStage.Finished;
        seat.Stage = SeatStage.Left;
        seat.Link = null;
        seat.ChangePeer(null);
        // Before the fight somebody else can have this place, with new keys.
        if (!_isLoaded)
        {
            _seats[Array.IndexOf(_seats, seat)] = new Seat(this, seat.Player);
            Results.Remove(seat.Number);
        }
        else if (!hadFinished)
        {
            Announce(seat, FRAMESYNC_CMD_ID.PlayerLeave);
        }
        TryEndLoading();
        TryStart();
    }

    internal void Update()
    {
        long now = _clock();
        foreach (var seat in _seats)
            WatchLinks(seat, now);
        if (!IsDescribed && now >= _signDue)
        {
            _signDue = now + GatheringSignMs;
            foreach (var seat in _seats)
                seat.Link?.Send(CSMsgId.ScLoadingLevel, new LoadingLevelRspNet { RoleId = seat.RoleId });
        }
        if (now - _frameDue > MostBacklogMs)
            _frameDue = now;
        for (; _frameDue <= now; _frameDue += FrameSyncMgr.LogicFrameMs)
            _frames.CloseFrame();
        foreach (var seat in _seats)
            while (seat.Peer is { Session.Unacknowledged: < MostUnacknowledged } peer && seat.NextKcpFrame <= _frames.LastFrame)
                peer.Send(CSMsgId.ScFrameSync, _frames[seat.NextKcpFrame++]);
    }

    private bool MayComeFromClient(Seat seat, FrameSyncPackage command) => command.Id switch
    {
        FRAMESYNC_CMD_ID.SendCustomMsg => (FRAME_CUSTOM_TYPE)FrameSyncSendCustomMsg.Parser.ParseFrom(command.Body).MsgType switch
        {
            FRAME_CUSTOM_TYPE.Tb80BreakTower or FRAME_CUSTOM_TYPE.KillAllMonster => false,
            FRAME_CUSTOM_TYPE.LuaAddFrame => seat.Number == PeerBounds.FindGiver(_seats.Where(one => one.Stage != SeatStage.Left).Select(one => one.Number)),
            _ => true,
        },
        FRAMESYNC_CMD_ID.BattleStart or FRAMESYNC_CMD_ID.Move or FRAMESYNC_CMD_ID.MoveStop or FRAMESYNC_CMD_ID.FreeSkill or FRAMESYNC_CMD_ID.PlayerReborn
            or FRAMESYNC_CMD_ID.ShapeShiftStop or FRAMESYNC_CMD_ID.ToggleAi or FRAMESYNC_CMD_ID.UseItem => true,
        _ => false,
    };

    /// <summary>A free place, or else that of a player without any link, who may be the one who asks: his game has started anew. -1 for none.</summary>
    private int FindPlace()
    {
        int free = Array.FindIndex(_seats, static one => one.Stage == SeatStage.Free);
        // Who plays alone may have chosen another hero by now, and so gets another battle.
        if (free >= 0 || _isLoaded || IsDescribed && !IsShared)
            return free;
        return Array.FindIndex(_seats, static one => one is { Booker.IsOpen: false, Link: not { IsOpen: true } });
    }

    private void Describe(Seat seat)
    {
        seat.Link?.Send(CSMsgId.ScEnterLevel, new EnterLevelRspNet
        {
            BattleInfo = Info,
            LevelId = Info.LevelInfo.LevelId,
            RoleId = seat.RoleId,
            SessionId = seat.SessionId,
            UdpAddr = _udpAddress,
            KcpInfo = new KcpInfoNet { KcpUid = IsShared ? seat.KcpUid : 0 },
            SyncMode = (int)(IsShared ? FRAMESYNC_MODE.ServerFrameSync : FRAMESYNC_MODE.LocalFrameSync),
            RecordMode = (int)(_setup.Verify ? NET_RECORD_MODE.PostTime : NET_RECORD_MODE.None),
        });
    }

    private static void AnswerStart(Seat seat) =>
        seat.Peer?.Send(CSMsgId.ScStartFrameSync, new StartFrameSyncRspNet { RoleId = seat.RoleId, AllFinished = true });

    private void Attach(Seat seat, Connection link)
    {
        if (seat.Link != null && seat.Link != link)
            seat.Link.Dispose(); // its end has not shown here yet
        else if (seat.Link == null && seat.Stage is > SeatStage.Booked and < SeatStage.Finished)
            Announce(seat, FRAMESYNC_CMD_ID.ReconnectEnd);
        (seat.Link, link.Seat, seat.AskedAt) = (link, seat, _clock());
    }

    // In the fight only a closed link counts as being away: a paused client sends no heartbeats. One who plays alone keeps nobody waiting.
    private void WatchLinks(Seat seat, long now)
    {
        if (IsShared && IsDescribed && !IsRunning && IsSilent(seat))
            seat.Link!.Dispose();
        if (seat.Peer is { Session.IsDead: true })
        {
            // A client cannot tell that this side has given up, but it does come back after a closed link.
            seat.ChangePeer(null);
            seat.Link?.Dispose();
        }
        if (seat.Link is { IsOpen: false })
            LoseLink(seat, now);
        if ((IsShared || seat.Stage == SeatStage.Finished) && seat.Link == null && now - seat.AwaySince >= AwayLimitMs)
            Leave(seat);
    }

    /// <summary>An answer can be lost on its way. It has come when the player says something else, or closes his link.</summary>
    private static bool HasAnswer(Seat seat) => seat.Stage == SeatStage.Finished && (seat.Link == null || seat.Link.HeardAt > seat.AskedAt);

    /// <summary>The link stands, but nothing comes over it.</summary>
    private bool IsSilent(Seat seat) => seat.Link is { } link && _clock() - link.HeardAt > SilenceLimitMs;

    private void LoseLink(Seat seat, long now)
    {
        (seat.Link, seat.AwaySince) = (null, now);
        if (seat.Stage != SeatStage.Finished)
            Announce(seat, FRAMESYNC_CMD_ID.ReconnectBegin);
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
        _frameDue = _clock() + FrameSyncMgr.LogicFrameMs;
        foreach (var seat in _seats)
            AnswerStart(seat);
    }

    // While seats are free no battle is certain yet, and what a player did then is nobody's business.
    private void Announce(Seat seat, FRAMESYNC_CMD_ID what)
    {
        if (_seats.All(one => one.Stage != SeatStage.Free))
            Relay(new FrameSyncPackage { Id = what, SeatPos = (uint)seat.Number });
    }

    private void SendToAll(CSMsgId id, IMessage message)
    {
        foreach (var seat in _seats)
            seat.Link?.Send(id, message);
    }
}
