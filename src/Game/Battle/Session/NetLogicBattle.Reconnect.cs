using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

// How a battle goes on after a lost link, from the request for its level to the answer to its result:
//
//   1. The battle link closes, or the server has owed something for five seconds: the answer to a heartbeat before the fight, the next
//      frame where it sends them, the answer to the result at last. The link is connected again.
//   2. The server is asked for the frames after the last that came; on the way into the battle, once more for its level. When KCP has
//      failed alone, it begins here.
//   3. The answer renews the session, opens KCP anew and brings those frames. If the battle has not begun yet, the step of the
//      start that has had no answer is repeated.
//   4. What else had no answer is sent again: the deaths of monsters that the server has to confirm, and the result. The first frame
//      over the new KCP session shows which orders went down with the old one; these too.
//
// An attempt has succeeded when all that has been answered and, where frames are owed, one has come over the new KCP session. It fails
// when the link closes before, or five seconds pass without either. Then the scripts decide whether to begin again, by
// BattleManager.ReconnectBattleTcp. A watcher enters its room once more instead of 2, and all frames come with that.
public sealed partial class NetLogicBattle
{
    private const int BATTLE_RECONNECT_TIMEOUT = 5000, UdpRepairIntervalMs = 1000;

    private readonly FrameSyncRspNet _emptyFrame = new();

    // The start sets these one after the other.
    private bool IsLoadingFinish, IsReceiveEndLoading, IsFinishSendStartFrame, IsReceiveStartFrame;

    /// <summary>An attempt is under way.</summary>
    private bool isReqReconnect;

    /// <summary>The server goes on with the battle over the link that stands.</summary>
    private bool _isSessionActive;

    private bool _isHeartBeatPending;

    /// <summary>The scaled ms that are left to the server for what it owes.</summary>
    private int reqReconnectTimeout;

    private long? _connectionLostAtMs;
    private Action<int>? _onConnectionLost;
    private int _pendingReconnectResponses;
    private long _nextUdpRepairMs;

    // Kept until they are answered.
    private readonly List<KillMonsterReqNet> _pendingKillRequests = [];
    private FinishBattleReqNet? _pendingFinishRequest;
    private bool _hasFinishResponse;

    /// <summary>Those that no frame has brought back yet.</summary>
    private readonly List<FrameSyncCmd> _unconfirmedCommands = [];

    /// <summary>The last frame that an order from before can be in, until it has come. Later orders wait for it.</summary>
    private uint? _lastMissedFrameId;

    /// <summary>Those about which the game server has not decided yet.</summary>
    private readonly List<int> _requestedItemIds = [];

    /// <summary>The scaled ms that are left to it.</summary>
    private int _itemRequestRemainingMs;

    /// <summary>Without the server's frames this player's battle stands still.</summary>
    private bool IsWaitingForFrames => IsReceiveEndLoading && ClientPlayer.GameSyncMode == FRAMESYNC_MODE.ServerFrameSync && _pendingFinishRequest == null
        && !_hasFinishResponse;

    /// <summary>Connects the battle link again, unless it stands or that is being tried.</summary>
    /// <param name="resumeSession">Takes the battle up over the new link.</param>
    /// <param name="onConnectionLost">Tells the scripts that there is none, and for how many ms.</param>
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
            _pendingReconnectResponses = 0; // what the old link owed does not come any more
            resumeSession();
        }

        void OnReconnectFailed()
        {
            GameLog.Log("OnReconnectFailed");
            OnConnectionLost();
        }
    }

    /// <summary>Lets the time of the server run out.</summary>
    public void UpdateReconnect(int delta)
    {
        bool isResponsePending = isReqReconnect || _isSessionActive && (IsWaitingForFrames || _pendingFinishRequest != null);
        if (isResponsePending && (reqReconnectTimeout -= delta) < 1)
            OnReconnectTimeout();
    }

    /// <summary>
    /// What was asked over a game link that has closed counts as refused: an item that waited on would be lost to the player. A link on which one
    /// waits for too long is taken for closed.
    /// </summary>
    public void RefuseUnansweredItems(int delta)
    {
        if (_requestedItemIds.Count > 0 && (_itemRequestRemainingMs -= delta) < 1)
            GameTcpNetwork.Instance.MarkConnectionLost();
        while (_requestedItemIds.Count > 0 && !GameTcpNetwork.Instance.IsConnected)
            S2C_OnUseItem(new UseItemInBattleRspNet { ConfigId = _requestedItemIds[^1], Ret = 1 });
    }

    /// <summary>The battle link has closed. Nobody needs it any more once the battle is judged.</summary>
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

    /// <summary>When KCP has failed alone, asks as after a lost TCP link: the answer opens it again and brings what was missed.</summary>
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

    /// <summary>An answer that was not asked for would cost a new KCP session and as many frames as it likes.</summary>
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
            GameLog.LogError($"Reconnect: the way from frame {FrameSyncMgr.Instance.ServerFrame} to {reply.MaxFrameId} is too long");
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
        // A battle that still waited for the old link would otherwise wait for ever.
        bool isStartPending = ClientPlayer.GameSyncMode == FRAMESYNC_MODE.ServerFrameSync && IsReceiveEndLoading && !IsFinishSendStartFrame;
        ConnectUdp(isStartPending ? BattleManager.Instance.OnBattleUdpConnected : null);
        BattleUdpNetwork.Instance.RequestKeepAlive();
    }

    /// <summary>A frame has brought an order back.</summary>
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

    /// <summary>False for what the hero tells anew by itself, the stick and the buttons, and for what nobody misses.</summary>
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

    // The server leaves out frames without commands.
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

    /// <summary>The link may stand, but nobody answers.</summary>
    private void OnReconnectTimeout()
    {
        reqReconnectTimeout = BATTLE_RECONNECT_TIMEOUT;
        BattleTcpNetwork.Instance.Disconnect();
        OnConnectionLost();
    }

    /// <summary>Whoever has given up needs no server to be out.</summary>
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

    /// <summary>The server has said over the present links all that the client waits for.</summary>
    private void OnServerResponded()
    {
        (isReqReconnect, _isSessionActive, _isHeartBeatPending) = (false, true, false);
        (_connectionLostAtMs, reqReconnectTimeout) = (null, BATTLE_RECONNECT_TIMEOUT);
    }
}
