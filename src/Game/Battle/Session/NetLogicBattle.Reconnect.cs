using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

// Handles reconnects to the battle server, from entering the level until the battle result arrives.
//
//   1. Reconnect over TCP if the connection is closed or a server message is overdue.
//   2. Request the frames that were missed.
//   3. When the server responds, open a new KCP connection, which carries the commands and frames of the fight.
//   4. Resend the requests and commands that the server has not confirmed.
//
// If the reconnect fails, scripts decide whether to try again.
public sealed partial class NetLogicBattle
{
    private const int BATTLE_RECONNECT_TIMEOUT = 5000, UdpReconnectIntervalMs = 1000;

    private readonly FrameSyncRspNet _emptyFrame = new();

    // The steps for starting a battle, in chronological order. Each flag is set once its step is complete.
    private bool IsLoadingFinish, IsReceiveEndLoading, IsFinishSendStartFrame, IsReceiveStartFrame;

    /// <summary>Whether a reconnect is in progress.</summary>
    private bool isReqReconnect;

    /// <summary>Whether the server has responded since the connection was last established.</summary>
    private bool _isSessionActive;

    private bool _isHeartbeatPending;

    /// <summary>The remaining time to wait for the server's response, in ms. Affected by the time scale.</summary>
    private int reqReconnectTimeout;

    private long? _connectionLostAtMs;
    private Action<int>? _onReconnectFailed;
    private int _pendingReconnectResponseCount;
    private long _nextUdpReconnectAtMs;

    // Requests that the server has not confirmed yet. They are resent after a reconnect.
    private readonly List<KillMonsterReqNet> _pendingKillRequests = [];
    private FinishBattleReqNet? _pendingFinishRequest;
    private bool _hasFinishResponse;

    /// <summary>Commands that require reliable delivery and that the server has not yet echoed back in a frame.</summary>
    private readonly List<FrameSyncCmd> _unconfirmedCommands = [];

    /// <summary>
    /// The id of the frame at which unconfirmed commands are resent after a reconnect, or null if no resend is pending. New commands that must not be lost are
    /// also held back until this frame arrives.
    /// </summary>
    private uint? _resendAtFrameId;

    /// <summary>The ids of used items that the game server has not confirmed yet.</summary>
    private readonly List<int> _pendingItemUseIds = [];

    /// <summary>Time left until the item request times out, in ms (scaled time).</summary>
    private int _itemRequestTimeoutRemainingMs;

    /// <summary>Whether the server has received this client's start request, but still waits for other players to send theirs.</summary>
    private bool IsWaitingForOtherPlayers => IsFinishSendStartFrame && !IsReceiveStartFrame && !BattleUdpNetwork.Instance.HasUndeliveredMessages;

    /// <summary>
    /// Whether the next message from the server is a battle frame or the response to the start request, which precedes the first frame. While the server pauses the
    /// battle, it sends no frames.
    /// </summary>
    private bool DependsOnServerFrames => IsReceiveEndLoading && ClientPlayer.GameSyncMode == FRAMESYNC_MODE.ServerFrameSync && _pendingFinishRequest == null
        && !_hasFinishResponse && !IsWaitingForOtherPlayers && BattleMain.Instance.Battle is not { IsPausedByServer: true };

    /// <summary>Reconnects to the battle server. Does nothing if the connection is up or a reconnect is already in progress.</summary>
    /// <param name="resumeSession">Called after the connection has been established, to resume the battle.</param>
    /// <param name="onConnectionLost">Called with the duration of the outage in ms if the reconnect fails.</param>
    public void Reconnect(Action resumeSession, Action<int> onConnectionLost)
    {
        if (isReqReconnect || BattleTcpNetwork.Instance.IsReady)
            return;
        GameLog.Log("BattleTcp ReqReconnectBattle");
        (isReqReconnect, reqReconnectTimeout, _onReconnectFailed) = (true, BATTLE_RECONNECT_TIMEOUT, onConnectionLost);
        BattleTcpNetwork.Instance.Reconnect(OnReconnectSuccess, OnReconnectFailed);

        void OnReconnectSuccess()
        {
            GameLog.Log("OnReconnectSuccess");
            _pendingReconnectResponseCount = 0; // responses for the old connection will not arrive any more
            resumeSession();
        }

        void OnReconnectFailed()
        {
            GameLog.Log("OnReconnectFailed");
            OnConnectionLost();
        }
    }

    /// <summary>
    /// Closes the connection if a server response or the next battle frame is overdue. This triggers a reconnect, or fails the reconnect attempt that is
    /// already in progress.
    /// </summary>
    public void UpdateResponseTimeout(int delta)
    {
        if (_isSessionActive && IsWaitingForOtherPlayers)
            (isReqReconnect, _connectionLostAtMs, reqReconnectTimeout) = (false, null, BATTLE_RECONNECT_TIMEOUT);
        bool isResponsePending = isReqReconnect || _isSessionActive && (DependsOnServerFrames || _pendingFinishRequest != null);
        if (isResponsePending && (reqReconnectTimeout -= delta) < 1)
            OnReconnectTimeout();
    }

    /// <summary>
    /// Closes the connection to the game server if an item request times out. This makes all pending item requests fail, so that the items can be used again.
    /// </summary>
    public void UpdateItemUseTimeout(int delta)
    {
        if (_pendingItemUseIds.Count > 0 && (_itemRequestTimeoutRemainingMs -= delta) < 1)
            GameTcpNetwork.Instance.MarkConnectionLost();
        while (_pendingItemUseIds.Count > 0 && !GameTcpNetwork.Instance.IsConnected)
            S2C_OnUseItem(new UseItemInBattleRspNet { ConfigId = _pendingItemUseIds[^1], Ret = 1 });
    }

    /// <summary>
    /// Called when the connection to the battle server is lost. Reconnects unless a reconnect has just failed or the battle result has already been received.
    /// </summary>
    internal void OnConnectionLost()
    {
        _connectionLostAtMs ??= Clock.RealTimeMs;
        _isSessionActive = false;
        if (isReqReconnect)
        {
            isReqReconnect = false;
            LeaveBattleOrReportLostConnection(() => _onReconnectFailed!((int)(Clock.RealTimeMs - _connectionLostAtMs)));
        }
        else if (!_hasFinishResponse)
        {
            BattleManager.Instance.ReconnectBattleTcp();
        }
    }

    /// <summary>
    /// If the KCP connection has failed but the TCP connection still works, requests a new KCP connection. <see cref="S2C_RespReconnectFrameSync"/> opens it
    /// when the server responds. Sends no further request until then, because the server starts the new KCP connection with the frame after its latest response.
    /// </summary>
    public void ReconnectUdpIfDue()
    {
        if (!BattleUdpNetwork.Instance.HasFailed || _pendingReconnectResponseCount > 0 || Clock.RealTimeMs < _nextUdpReconnectAtMs
            || !BattleTcpNetwork.Instance.IsReady)
            return;
        _nextUdpReconnectAtMs = Clock.RealTimeMs + UdpReconnectIntervalMs;
        RequestMissedFrames();
    }

    public void RequestMissedFrames() => C2S_ReqReconnectFrames(FrameSyncMgr.Instance.ServerFrame + 1);

    public void C2S_ReqReconnectFrames(uint frameIndex)
    {
        _pendingReconnectResponseCount++;
        BattleTcpNetwork.Instance.Send(CSMsgId.CsReconnectBattle,
            new ReconnectBattleReqNet { FrameId = frameIndex, SessionId = ClientPlayer.BattleTcpSessionId });
    }

    /// <summary>
    /// Handles the response to a reconnect request: opens a new KCP connection and queues the missed frames. Unsolicited responses are ignored.
    /// </summary>
    [Message(CSMsgId.ScReconnectBattle, typeof(ReconnectBattleRspNet))]
    public void S2C_RespReconnectFrameSync(ReconnectBattleRspNet reply)
    {
        if (_pendingReconnectResponseCount == 0)
            return;
        _pendingReconnectResponseCount--;
        if (reply.RetCode != 0)
        {
            isReqReconnect = false;
            LeaveBattleOrReportLostConnection(() => GameLuaBridge.BattleTcpReconnectError(reply.RetCode));
            return;
        }
        ClientPlayer.BattleTcpSessionId = reply.SessionId;
        if ((long)reply.MaxFrameId - FrameSyncMgr.Instance.ServerFrame > BattleLimits.MaxMissedFrames)
        {
            GameLog.LogError($"Reconnect: too many frames were missed, from {FrameSyncMgr.Instance.ServerFrame} to {reply.MaxFrameId}");
            OnReconnectTimeout();
            return;
        }
        ReconnectUdp();
        FrameSyncMgr.Instance.OnReconnected();
        if (IsReceiveEndLoading)
            EnqueueMissedFrames(reply);
        else if (IsLoadingFinish)
            C2S_EndLoading();
        if (IsFinishSendStartFrame && !IsReceiveStartFrame)
            C2S_StartFrameDungeon();
        if (_unconfirmedCommands.Count > 0)
            _resendAtFrameId = reply.MaxFrameId;
        BattleMain.Instance.BattleScene?.MainActor?.ScheduleInputResend(reply.MaxFrameId);
        if (!_isSessionActive)
            ResumeSession();
    }

    public void ReconnectUdp()
    {
        if (ClientPlayer.KcpUid == 0)
            return;
        BattleUdpNetwork.Instance.Dispose();
        // If the battle has not started yet, start it as soon as the new connection is open.
        bool isStartPending = ClientPlayer.GameSyncMode == FRAMESYNC_MODE.ServerFrameSync && IsReceiveEndLoading && !IsFinishSendStartFrame;
        ConnectUdp(isStartPending ? BattleManager.Instance.OnBattleUdpConnected : null);
        BattleUdpNetwork.Instance.RequestKeepAlive();
    }

    /// <summary>Called when a command has arrived in a server frame. Removes it from the unconfirmed commands.</summary>
    internal void OnCommandConfirmed(FrameSyncCmd confirmed)
    {
        for (int i = 0; i < _unconfirmedCommands.Count; i++)
        {
            if (_unconfirmedCommands[i].SentAtMs != confirmed.SentAtMs || _unconfirmedCommands[i].GetCmdId() != confirmed.GetCmdId())
                continue;
            _unconfirmedCommands.RemoveAt(i);
            return;
        }
    }

    /// <summary>
    /// Returns whether a lost command must be resent. Movement and skill input is excluded, because the hero resends the current input after a reconnect.
    /// </summary>
    private static bool RequiresReliableDelivery(FrameSyncCmd command) => command is not (MoveFrame or MoveStopFrame or FreeSkillFrame or CheckSumFrame
        or CustomMsgFrame { MsgType: FRAME_CUSTOM_TYPE.UdpKeepAlive or FRAME_CUSTOM_TYPE.StopSkillJoyMove or FRAME_CUSTOM_TYPE.HeroAIDisable });

    private static void SendCommand(FrameSyncCmd command) =>
        BattleUdpNetwork.Instance.SendCommand(command.GetCmdId(), command.GetInputDataNonAlloc(), command.SentAtMs);

    private void ResendUnconfirmedCommandsIfDue(uint frame)
    {
        if (_resendAtFrameId is not { } last || frame < last)
            return;
        _resendAtFrameId = null;
        _unconfirmedCommands.ForEach(SendCommand);
    }

    private static void ConnectUdp(Action? onConnected)
    {
        var udp = BattleUdpNetwork.Instance;
        udp.Init();
        udp.InitKCP(ClientPlayer.KcpConv, ClientPlayer.KcpUid);
        udp.Connect(ClientPlayer.UdpIp, ClientPlayer.UdpPort, onConnected);
    }

    // Queues the missed frames for execution. The server omits frames without commands, so the gaps are filled with empty frames.
    private void EnqueueMissedFrames(ReconnectBattleRspNet reply)
    {
        var framesById = new Dictionary<uint, FrameSyncRspNet>();
        foreach (var frame in reply.FrameList)
            framesById[frame.Id] = frame;
        var frameSync = FrameSyncMgr.Instance;
        for (long id = frameSync.ServerFrame + 1L; id < reply.MaxFrameId; id++)
        {
            _emptyFrame.Id = (uint)id;
            frameSync.PushNetFrameCommand(framesById.GetValueOrDefault((uint)id) ?? _emptyFrame);
        }
    }

    /// <summary>Called when a server response is overdue. Closes the connection and treats it as lost.</summary>
    private void OnReconnectTimeout()
    {
        reqReconnectTimeout = BATTLE_RECONNECT_TIMEOUT;
        BattleTcpNetwork.Instance.Disconnect();
        OnConnectionLost();
    }

    /// <summary>Leaves the battle if the player has already given up. Otherwise, calls <c>notify</c> to report the lost connection.</summary>
    private static void LeaveBattleOrReportLostConnection(Action notify)
    {
        if (!BattleManager.Instance.TryLeaveAfterGivingUp())
            notify();
    }

    private void ResumeSession()
    {
        (_isSessionActive, _isHeartbeatPending, reqReconnectTimeout) = (true, false, BATTLE_RECONNECT_TIMEOUT);
        foreach (var kill in _pendingKillRequests)
            BattleTcpNetwork.Instance.Send(CSMsgId.CsKillMonster, kill);
        if (_pendingFinishRequest != null)
            BattleTcpNetwork.Instance.Send(CSMsgId.CsFinishBattle, _pendingFinishRequest);
        else if (!DependsOnServerFrames)
            OnServerResponded();
    }

    /// <summary>Called when the server has responded over the current connection. Completes the reconnect if one is in progress.</summary>
    private void OnServerResponded()
    {
        (isReqReconnect, _isSessionActive, _isHeartbeatPending) = (false, true, false);
        (_connectionLostAtMs, reqReconnectTimeout) = (null, BATTLE_RECONNECT_TIMEOUT);
    }
}
