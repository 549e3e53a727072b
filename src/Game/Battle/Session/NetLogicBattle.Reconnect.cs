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
    private bool _isServed;

    private bool _owesHeartBeat;

    /// <summary>The scaled ms that are left to the server for what it owes.</summary>
    private int reqReconnectTimeout;

    private long? _lostAt;
    private Action<int>? _whenLost;
    private int _awaitedAnswers;
    private long _nextUdpRepair;

    // Kept until they are answered.
    private readonly List<KillMonsterReqNet> _kills = [];
    private FinishBattleReqNet? _result;
    private bool _isJudged;

    /// <summary>Those that no frame has brought back yet.</summary>
    private readonly List<FrameSyncCmd> _orders = [];

    /// <summary>The last frame that an order from before can be in, until it has come. Later orders wait for it.</summary>
    private uint? _lastMissedFrame;

    /// <summary>Those about which the game server has not decided yet.</summary>
    private readonly List<int> _askedItems = [];

    /// <summary>The scaled ms that are left to it.</summary>
    private int _itemTimeout;

    /// <summary>Without the server's frames this player's battle stands still.</summary>
    private bool NeedsFrames => IsReceiveEndLoading && ClientPlayer.GameSyncMode == FRAMESYNC_MODE.ServerFrameSync && _result == null && !_isJudged;

    /// <summary>Connects the battle link again, unless it stands or that is being tried.</summary>
    /// <param name="ask">Takes the battle up over the new link.</param>
    /// <param name="whenLost">Tells the scripts that there is none, and for how many ms.</param>
    public void Reconnect(Action ask, Action<int> whenLost)
    {
        if (isReqReconnect || BattleTcpNetwork.Instance.IsUp)
            return;
        GameLog.Log("BattleTcp ReqReconnectBattle");
        (isReqReconnect, reqReconnectTimeout, _whenLost) = (true, BATTLE_RECONNECT_TIMEOUT, whenLost);
        BattleTcpNetwork.Instance.Reconnect(OnReconnectSuccess, OnReconnectFailed);

        void OnReconnectSuccess()
        {
            GameLog.Log("OnReconnectSuccess");
            _awaitedAnswers = 0; // what the old link owed does not come any more
            ask();
        }

        void OnReconnectFailed()
        {
            GameLog.Log("OnReconnectFailed");
            OnLinkLost();
        }
    }

    /// <summary>Lets the time of the server run out.</summary>
    public void UpdateReconnect(int delta)
    {
        bool isOwed = isReqReconnect || _isServed && (NeedsFrames || _result != null);
        if (isOwed && (reqReconnectTimeout -= delta) < 1)
            OnReconnectTimeout();
    }

    /// <summary>
    /// What was asked over a game link that has closed counts as refused: an item that waited on would be lost to the player. A link on which one
    /// waits for too long is taken for closed.
    /// </summary>
    public void ReleaseItems(int delta)
    {
        if (_askedItems.Count > 0 && (_itemTimeout -= delta) < 1)
            GameTcpNetwork.Instance.End();
        while (_askedItems.Count > 0 && !GameTcpNetwork.Instance.IsUp)
            S2C_OnUseItem(new UseItemInBattleRspNet { ConfigId = _askedItems[^1], Ret = 1 });
    }

    /// <summary>The battle link has closed. Nobody needs it any more once the battle is judged.</summary>
    internal void OnLinkLost()
    {
        _lostAt ??= Clock.RealNowMs;
        _isServed = false;
        if (isReqReconnect)
        {
            isReqReconnect = false;
            TellLost(() => _whenLost!((int)(Clock.RealNowMs - _lostAt)));
        }
        else if (!_isJudged)
        {
            BattleManager.Instance.ReconnectBattleTcp();
        }
    }

    /// <summary>When KCP has failed alone, asks as after a lost TCP link: the answer opens it again and brings what was missed.</summary>
    public void RepairUdp()
    {
        if (!BattleUdpNetwork.Instance.HasFailed || Clock.RealNowMs < _nextUdpRepair || !BattleTcpNetwork.Instance.IsUp)
            return;
        _nextUdpRepair = Clock.RealNowMs + UdpRepairIntervalMs;
        AskForMissedFrames();
    }

    public void AskForMissedFrames() => C2S_ReqReconnectFrames(FrameSyncMgr.Instance.ServerFrame + 1);

    public void C2S_ReqReconnectFrames(uint frameIndex)
    {
        _awaitedAnswers++;
        BattleTcpNetwork.Instance.Send(CSMsgId.CsReconnectBattle,
            new ReconnectBattleReqNet { FrameId = frameIndex, SessionId = ClientPlayer.BattleTcpSessionId });
    }

    /// <summary>An answer that was not asked for would cost a new KCP session and as many frames as it likes.</summary>
    [Message(CSMsgId.ScReconnectBattle, typeof(ReconnectBattleRspNet))]
    public void S2C_RespReconnectFrameSync(ReconnectBattleRspNet reply)
    {
        if (_awaitedAnswers == 0)
            return;
        _awaitedAnswers--;
        if (reply.RetCode != 0)
        {
            isReqReconnect = false;
            TellLost(() => GameLuaBridge.BattleTcpReconnectError(reply.RetCode));
            return;
        }
        ClientPlayer.BattleTcpSessionId = reply.SessionId;
        if ((long)reply.MaxFrameId - FrameSyncMgr.Instance.ServerFrame > PeerBounds.MostMissedFrames)
        {
            GameLog.LogError($"Reconnect: the way from frame {FrameSyncMgr.Instance.ServerFrame} to {reply.MaxFrameId} is too long");
            OnReconnectTimeout();
            return;
        }
        ReconnectUdp();
        FrameSyncMgr.Instance.OnReconnected();
        if (IsReceiveEndLoading)
            FeedMissedFrames(reply);
        else if (IsLoadingFinish)
            C2S_EndLoading();
        if (IsFinishSendStartFrame && !IsReceiveStartFrame)
            C2S_StartFrameDungeon();
        if (_orders.Count > 0)
            _lastMissedFrame = reply.MaxFrameId;
        BattleMain.Instance.BattleScene?.MainActor?.TellInputAnew(reply.MaxFrameId);
        if (!_isServed)
            SendUnanswered();
    }

    public void ReconnectUdp()
    {
        if (ClientPlayer.KcpUid == 0)
            return;
        BattleUdpNetwork.Instance.Dispose();
        // A battle that still waited for the old link would otherwise wait for ever.
        bool isAwaited = ClientPlayer.GameSyncMode == FRAMESYNC_MODE.ServerFrameSync && IsReceiveEndLoading && !IsFinishSendStartFrame;
        ConnectUdp(isAwaited ? BattleManager.Instance.OnBattleUdpConnected : null);
        BattleUdpNetwork.Instance.KeepAliveAtOnce();
    }

    /// <summary>A frame has brought an order back.</summary>
    internal void NoteReturn(FrameSyncCmd returned)
    {
        for (int i = 0; i < _orders.Count; i++)
        {
            if (_orders[i].SentAt != returned.SentAt || _orders[i].GetCmdId() != returned.GetCmdId())
                continue;
            _orders.RemoveAt(i);
            return;
        }
    }

    /// <summary>False for what the hero tells anew by itself, the stick and the buttons, and for what nobody misses.</summary>
    private static bool MustArrive(FrameSyncCmd order) => order is not (MoveFrame or MoveStopFrame or FreeSkillFrame or CheckSumFrame
        or CustomMsgFrame { MsgType: FRAME_CUSTOM_TYPE.UdpKeepAlive or FRAME_CUSTOM_TYPE.StopSkillJoyMove or FRAME_CUSTOM_TYPE.HeroAIDisable });

    private static void Send(FrameSyncCmd order) => BattleUdpNetwork.Instance.SendCommand(order.GetCmdId(), order.LendInputData(), order.SentAt);

    private void SendLostOrders(uint frame)
    {
        if (_lastMissedFrame is not { } last || frame < last)
            return;
        _lastMissedFrame = null;
        _orders.ForEach(Send);
    }

    private static void ConnectUdp(Action? connected)
    {
        var udp = BattleUdpNetwork.Instance;
        udp.Init();
        udp.InitKCP(ClientPlayer.KcpConv, ClientPlayer.KcpUid);
        udp.Connect(ClientPlayer.UdpIp, ClientPlayer.UdpPort, connected);
    }

    // The server leaves out frames without commands.
    private void FeedMissedFrames(ReconnectBattleRspNet reply)
    {
        var listed = new Dictionary<uint, FrameSyncRspNet>();
        foreach (var frame in reply.FrameList)
            listed[frame.Id] = frame;
        var frameSync = FrameSyncMgr.Instance;
        for (long id = frameSync.ServerFrame + 1L; id < reply.MaxFrameId; id++)
        {
            _emptyFrame.Id = (uint)id;
            frameSync.PushNetFrameCommand(listed.GetValueOrDefault((uint)id) ?? _emptyFrame);
        }
    }

    /// <summary>The link may stand, but nobody answers.</summary>
    private void OnReconnectTimeout()
    {
        reqReconnectTimeout = BATTLE_RECONNECT_TIMEOUT;
        BattleTcpNetwork.Instance.Disconnect();
        OnLinkLost();
    }

    /// <summary>Whoever has given up needs no server to be out.</summary>
    private static void TellLost(Action tell)
    {
        if (!BattleManager.Instance.LeaveUnanswered())
            tell();
    }

    private void SendUnanswered()
    {
        (_isServed, reqReconnectTimeout) = (true, BATTLE_RECONNECT_TIMEOUT);
        foreach (var kill in _kills)
            BattleTcpNetwork.Instance.Send(CSMsgId.CsKillMonster, kill);
        if (_result != null)
            BattleTcpNetwork.Instance.Send(CSMsgId.CsFinishBattle, _result);
        else if (!NeedsFrames)
            OnAnswered();
    }

    /// <summary>The server has said over the present links all that the client waits for.</summary>
    private void OnAnswered()
    {
        (isReqReconnect, _isServed, _owesHeartBeat) = (false, true, false);
        (_lostAt, reqReconnectTimeout) = (null, BATTLE_RECONNECT_TIMEOUT);
    }
}
