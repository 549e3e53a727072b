using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

// How the client resumes a battle after a lost connection. This works at any time between entering the level and receiving the result.
//
//   1. The client reconnects if the connection to the battle server is closed, or if an expected response is overdue by five seconds:
//      the response to a heartbeat before the fight, the next frame during the fight, or the response to the finish request.
//   2. It requests all frames since the last received one. If it has not entered the level yet, it requests the level again instead.
//      If only the KCP connection has failed, the process starts with this step.
//   3. The response renews the session, contains the missed frames, and causes the client to open a new KCP connection. If the battle
//      has not started yet, the client repeats the last unanswered request of the start sequence.
//   4. The client resends everything else that was not confirmed: monster deaths and the finish request. Commands that are not in any of
//      the missed frames were lost with the old KCP connection. They are resent when the first frame arrives over the new one.
//
// The reconnect is complete when the server has responded and, during the fight, a frame has arrived over the new KCP connection. It fails
// if the connection is closed again or five seconds pass. Scripts then decide whether to retry with BattleManager.ReconnectBattleTcp.
// Spectators enter the room again instead of step 2, and receive all frames in the response.
public sealed partial class NetLogicBattle
{
    private const int BATTLE_RECONNECT_TIMEOUT = 5000, UdpRepairIntervalMs = 1000;

    private readonly FrameSyncRspNet _emptyFrame = new();

    // The stages of the battle start, in the order in which they are completed.
    private bool IsLoadingFinish, IsReceiveEndLoading, IsFinishSendStartFrame, IsReceiveStartFrame;

    /// <summary>Whether a reconnect is in progress.</summary>
    private bool isReqReconnect;

    /// <summary>Whether the server has resumed the battle over the current connection.</summary>
    private bool _isSessionActive;

    private bool _isHeartBeatPending;

    /// <summary>The remaining time in scaled ms for an expected response of the server.</summary>
    private int reqReconnectTimeout;

    private long? _connectionLostAtMs;
    private Action<int>? _onConnectionLost;
    private int _pendingReconnectResponses;
    private long _nextUdpRepairMs;

    // Requests that are sent again after a reconnect, until the server has responded.
    private readonly List<KillMonsterReqNet> _pendingKillRequests = [];
    private FinishBattleReqNet? _pendingFinishRequest;
    private bool _hasFinishResponse;

    /// <summary>Commands that the server has not returned in a frame yet.</summary>
    private readonly List<FrameSyncCmd> _unconfirmedCommands = [];

    /// <summary>The last frame that can contain commands sent before the reconnect. Until it has arrived, new commands are held back.</summary>
    private uint? _lastMissedFrameId;

    /// <summary>Ids of requested items for which the game server has not responded yet.</summary>
    private readonly List<int> _requestedItemIds = [];

    /// <summary>The remaining time in scaled ms for the game server to respond.</summary>
    private int _itemRequestRemainingMs;

    /// <summary>Whether the battle depends on frames from the server, and is not finished yet.</summary>
    private bool IsWaitingForFrames => IsReceiveEndLoading && ClientPlayer.GameSyncMode == FRAMESYNC_MODE.ServerFrameSync && _pendingFinishRequest == null
        && !_hasFinishResponse;

    /// <summary>Reconnects to the battle server. Does nothing if the connection is up or a reconnect is already in progress.</summary>
    /// <param name="resumeSession">Called after the connection has been established, to resume the battle.</param>
    /// <param name="onConnectionLost">Called with the duration of the outage in ms if the reconnect fails.</param>
    public void Reconnect(Action resumeSession, Action<int> onConnectionLost)
    {
        if (isReqReconnect || BattleTcpNetwork.Instance.IsReady)
            return;
        GameLog.Log("BattleTcp ReqReconnectBattle");
        (isReqReconnect, reqReconnectTimeout, _onConnectionLost) = (true, BATTLE_RECONNECT_TIMEOUT, onConnectionLost);
        BattleTcpNetwork.Instance.Reconnect(OnReconnectSuccess, OnReconnectFailed);

        void OnReconnectSuccess()
        {
            GameLog.Log("OnReconnectSuccess");
            _pendingReconnectResponses = 0; // responses for the old connection will not arrive any more
            resumeSession();
        }

        void OnReconnectFailed()
        {
            GameLog.Log("OnReconnectFailed");
            OnConnectionLost();
        }
    }

    /// <summary>Updates the timeout for expected responses.</summary>
    public void UpdateReconnect(int delta)
    {
        bool isResponsePending = isReqReconnect || _isSessionActive && (IsWaitingForFrames || _pendingFinishRequest != null);
        if (isResponsePending && (reqReconnectTimeout -= delta) < 1)
            OnReconnectTimeout();
    }

    /// <summary>
    /// Treats requested items as refused if the connection to the game server was closed. Otherwise the player could never use them again. If the server does
    /// not respond in time, the connection is closed.
    /// </summary>
    public void RefuseUnansweredItems(int delta)
    {
        if (_requestedItemIds.Count > 0 && (_itemRequestRemainingMs -= delta) < 1)
            GameTcpNetwork.Instance.MarkConnectionLost();
        while (_requestedItemIds.Count > 0 && !GameTcpNetwork.Instance.IsConnected)
            S2C_OnUseItem(new UseItemInBattleRspNet { ConfigId = _requestedItemIds[^1], Ret = 1 });
    }

    /// <summary>Called when the connection to the battle server was lost. Reconnects unless the result of the battle has already been received.</summary>
    internal void OnConnectionLost()
    {
        _connectionLostAtMs ??= Clock.RealNowMs;
        _isSessionActive = false;
        if (isReqReconnect)
        {
            isReqReconnect = false;
            NotifyConnectionLost(() => _onConnectionLost!((int)(Clock.RealNowMs - _connectionLostAtMs)));
        }
        else if (!_hasFinishResponse)
        {
            BattleManager.Instance.ReconnectBattleTcp();
        }
    }

    /// <summary>Requests missed frames if only the KCP connection has failed. The response reopens it and contains the frames.</summary>
    public void RepairUdp()
    {
        if (!BattleUdpNetwork.Instance.HasFailed || Clock.RealNowMs < _nextUdpRepairMs || !BattleTcpNetwork.Instance.IsReady)
            return;
        _nextUdpRepairMs = Clock.RealNowMs + UdpRepairIntervalMs;
        RequestMissedFrames();
    }

    public void RequestMissedFrames() => C2S_ReqReconnectFrames(FrameSyncMgr.Instance.ServerFrame + 1);

    public void C2S_ReqReconnectFrames(uint frameIndex)
    {
        _pendingReconnectResponses++;
        BattleTcpNetwork.Instance.Send(CSMsgId.CsReconnectBattle,
            new ReconnectBattleReqNet { FrameId = frameIndex, SessionId = ClientPlayer.BattleTcpSessionId });
    }

    /// <summary>
    /// Handles the response to a reconnect request. Unexpected responses are ignored, because each would open a new KCP session and add frames.
    /// </summary>
    [Message(CSMsgId.ScReconnectBattle, typeof(ReconnectBattleRspNet))]
    public void S2C_RespReconnectFrameSync(ReconnectBattleRspNet reply)
    {
        if (_pendingReconnectResponses == 0)
            return;
        _pendingReconnectResponses--;
        if (reply.RetCode != 0)
        {
            isReqReconnect = false;
            NotifyConnectionLost(() => GameLuaBridge.BattleTcpReconnectError(reply.RetCode));
            return;
        }
        ClientPlayer.BattleTcpSessionId = reply.SessionId;
        if ((long)reply.MaxFrameId - FrameSyncMgr.Instance.ServerFrame > PeerLimits.MaxMissedFrames)
        {
            GameLog.LogError($"Reconnect: too many frames were missed, from {FrameSyncMgr.Instance.ServerFrame} to {reply.MaxFrameId}");
            OnReconnectTimeout();
            return;
        }
        ReconnectUdp();
        FrameSyncMgr.Instance.OnReconnected();
        if (IsReceiveEndLoading)
            PushMissedFrames(reply);
        else if (IsLoadingFinish)
            C2S_EndLoading();
        if (IsFinishSendStartFrame && !IsReceiveStartFrame)
            C2S_StartFrameDungeon();
        if (_unconfirmedCommands.Count > 0)
            _lastMissedFrameId = reply.MaxFrameId;
        BattleMain.Instance.BattleScene?.MainActor?.ResendInput(reply.MaxFrameId);
        if (!_isSessionActive)
            ResendPendingRequests();
    }

    public void ReconnectUdp()
    {
        if (ClientPlayer.KcpUid == 0)
            return;
        BattleUdpNetwork.Instance.Dispose();
        // The battle may still be waiting for the old KCP connection, so it has to be notified of the new one.
        bool isStartPending = ClientPlayer.GameSyncMode == FRAMESYNC_MODE.ServerFrameSync && IsReceiveEndLoading && !IsFinishSendStartFrame;
        ConnectUdp(isStartPending ? BattleManager.Instance.OnBattleUdpConnected : null);
        BattleUdpNetwork.Instance.RequestKeepAlive();
    }

    /// <summary>Removes a command that the server has returned from the list of unconfirmed commands.</summary>
    internal void OnCommandReturned(FrameSyncCmd returned)
    {
        for (int i = 0; i < _unconfirmedCommands.Count; i++)
        {
            if (_unconfirmedCommands[i].SentAtMs != returned.SentAtMs || _unconfirmedCommands[i].GetCmdId() != returned.GetCmdId())
                continue;
            _unconfirmedCommands.RemoveAt(i);
            return;
        }
    }

    /// <summary>
    /// Returns whether a command has to be sent again if it was lost. Movement and skill buttons do not need this, because the hero sends their current state
    /// again. Lost checksums and keep-alive messages do not matter.
    /// </summary>
    private static bool RequiresDelivery(FrameSyncCmd command) => command is not (MoveFrame or MoveStopFrame or FreeSkillFrame or CheckSumFrame
        or CustomMsgFrame { MsgType: FRAME_CUSTOM_TYPE.UdpKeepAlive or FRAME_CUSTOM_TYPE.StopSkillJoyMove or FRAME_CUSTOM_TYPE.HeroAIDisable });

    private static void SendCommand(FrameSyncCmd command) =>
        BattleUdpNetwork.Instance.SendCommand(command.GetCmdId(), command.GetReusableInputData(), command.SentAtMs);

    private void ResendLostCommands(uint frame)
    {
        if (_lastMissedFrameId is not { } last || frame < last)
            return;
        _lastMissedFrameId = null;
        _unconfirmedCommands.ForEach(SendCommand);
    }

    private static void ConnectUdp(Action? onConnected)
    {
        var udp = BattleUdpNetwork.Instance;
        udp.Init();
        udp.InitKCP(ClientPlayer.KcpConv, ClientPlayer.KcpUid);
        udp.Connect(ClientPlayer.UdpIp, ClientPlayer.UdpPort, onConnected);
    }

    // The server omits frames without commands, so these are replaced by an empty frame.
    private void PushMissedFrames(ReconnectBattleRspNet reply)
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

    /// <summary>Called when an expected response of the server is overdue. Closes the connection and reconnects.</summary>
    private void OnReconnectTimeout()
    {
        reqReconnectTimeout = BATTLE_RECONNECT_TIMEOUT;
        BattleTcpNetwork.Instance.Disconnect();
        OnConnectionLost();
    }

    /// <summary>Reports a lost connection to the scripts. If the player has already given up, leaves the battle instead.</summary>
    private static void NotifyConnectionLost(Action notify)
    {
        if (!BattleManager.Instance.TryLeaveAfterGiveUp())
            notify();
    }

    private void ResendPendingRequests()
    {
        (_isSessionActive, reqReconnectTimeout) = (true, BATTLE_RECONNECT_TIMEOUT);
        foreach (var kill in _pendingKillRequests)
            BattleTcpNetwork.Instance.Send(CSMsgId.CsKillMonster, kill);
        if (_pendingFinishRequest != null)
            BattleTcpNetwork.Instance.Send(CSMsgId.CsFinishBattle, _pendingFinishRequest);
        else if (!IsWaitingForFrames)
            OnServerResponded();
    }

    /// <summary>Called when the server has sent everything that the client was waiting for over the current connection.</summary>
    private void OnServerResponded()
    {
        (isReqReconnect, _isSessionActive, _isHeartBeatPending) = (false, true, false);
        (_connectionLostAtMs, reqReconnectTimeout) = (null, BATTLE_RECONNECT_TIMEOUT);
    }
}
