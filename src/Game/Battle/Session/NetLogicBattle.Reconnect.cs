using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

// How a battle is taken up again after a lost link, in the order in which it happens:
//
//   1. The battle link closes before the result is out. It is connected again, within five seconds.
//   2. The server is asked for the frames after the last that came. When KCP has failed alone, it begins here.
//   3. The answer renews the session, opens KCP anew and brings those frames. If the battle has not begun yet, the step of the
//      start that has had no answer is repeated.
//   4. A result that found no link is sent.
//
// When 1 fails or the server refuses, the scripts decide whether to begin again, by BattleManager.ReconnectBattleTcp. A watcher
// enters its room once more instead of 2, and all frames come with that.
public sealed partial class NetLogicBattle
{
    private const int BATTLE_RECONNECT_TIMEOUT = 5000, UdpRepairIntervalMs = 1000;

    private readonly FrameSyncRspNet _emptyFrame = new();

    // The start sets these one after the other.
    private bool IsLoadingFinish, IsReceiveEndLoading, IsFinishSendStartFrame, IsReceiveStartFrame;

    private bool isReqReconnect;
    private int reqReconnectTimeout;
    private Action? _whenLost;
    private int _awaitedAnswers;
    private long _nextUdpRepair;

    /// <summary>Connects the battle link again.</summary>
    /// <param name="ask">Takes the battle up over the new link.</param>
    /// <param name="whenLost">Tells the scripts that there is none.</param>
    public void Reconnect(Action ask, Action whenLost)
    {
        GameLog.Log("BattleTcp ReqReconnectBattle");
        (isReqReconnect, reqReconnectTimeout, _whenLost) = (true, BATTLE_RECONNECT_TIMEOUT, whenLost);
        BattleTcpNetwork.Instance.Reconnect(OnReconnectSuccess, OnReconnectFailed);

        void OnReconnectSuccess()
        {
            GameLog.Log("OnReconnectSuccess");
            isReqReconnect = false;
            _awaitedAnswers = 0; // what the old link owed does not come any more
            ask();
        }

        void OnReconnectFailed()
        {
            GameLog.Log("OnReconnectFailed");
            OnReconnectTimeout();
        }
    }

    /// <summary>Lets the time for a new link run out.</summary>
    public void UpdateReconnect(int delta)
    {
        if (isReqReconnect && (reqReconnectTimeout -= delta) < 1)
            OnReconnectTimeout();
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
            GameLuaBridge.BattleTcpReconnectError(reply.RetCode);
            return;
        }
        ClientPlayer.BattleTcpSessionId = reply.SessionId;
        if ((long)reply.MaxFrameId - FrameSyncMgr.Instance.ServerFrame > PeerBounds.MostMissedFrames)
        {
            GameLog.LogError($"Reconnect: the way from frame {FrameSyncMgr.Instance.ServerFrame} to {reply.MaxFrameId} is too long");
            GameLuaBridge.BattleTcpReconnectTimeout();
            return;
        }
        ReconnectUdp();
        if (IsReceiveEndLoading)
            FeedMissedFrames(reply);
        else if (IsLoadingFinish)
            C2S_EndLoading();
        if (IsFinishSendStartFrame && !IsReceiveStartFrame)
            C2S_StartFrameDungeon();
        BattleMain.Instance.BattleScene?.MainActor?.TellInputAnew(reply.MaxFrameId);
        BattleTcpNetwork.Instance.SendKeptFinish();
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

    private void OnReconnectTimeout()
    {
        isReqReconnect = false;
        _whenLost!();
    }
}
