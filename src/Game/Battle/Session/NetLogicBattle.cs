using Netprotocol;

namespace Frameward.Game.Battle.Session;

/// <summary>The client's side of the battle protocol: one method for each request (C2S) and one for each answer (S2C).</summary>
/// <remarks>The flags of <see cref="ClientPlayer"/> tell how far the start has come, so that a reconnect repeats just the steps that are missing.</remarks>
public sealed partial class NetLogicBattle : Singleton<NetLogicBattle>
{
    /// <summary>About a quarter of an hour; a server that claims more is not believed.</summary>
    private const int MostMissedFrames = 1 << 15;

    private const int UdpRepairIntervalMs = 1000;

    private bool isInit;
    private long _nextUdpRepair;

    public void Init()
    {
        if (isInit)
            return;
        foreach (var (code, handler) in ReflectionFunction.AllOf(this))
            BattleNetMsgDisptcher.Instance.RegisterMessage(code, handler);
        isInit = true;
    }

    public void Dispose()
    {
        if (isInit)
            BattleNetMsgDisptcher.Instance.Dispose();
        isInit = false;
        BTimerManager.Instance.DestroyByTarget(this);
        m_Instance = null;
    }

    public void C2S_ReqReconnectFrames(uint frameIndex) => BattleTcpNetwork.Instance.Send(CSMsgId.CsReconnectBattle,
        new ReconnectBattleReqNet { FrameId = frameIndex, SessionId = ClientPlayer.BattleTcpSessionId });

    /// <summary>When KCP has failed alone, asks as after a lost TCP link: the answer opens it again and brings what was missed.</summary>
    public void RepairUdp()
    {
        if (!BattleUdpNetwork.Instance.HasFailed || Clock.RealNowMs < _nextUdpRepair || !BattleTcpNetwork.Instance.IsUp)
            return;
        _nextUdpRepair = Clock.RealNowMs + UdpRepairIntervalMs;
        C2S_ReqReconnectFrames(FrameSyncMgr.Instance.ServerFrame + 1);
    }

    [Message(CSMsgId.ScReconnectBattle, typeof(ReconnectBattleRspNet))]
    public void S2C_RespReconnectFrameSync(ReconnectBattleRspNet reply)
    {
        if (reply.RetCode != 0)
        {
            GameLuaBridge.BattleTcpReconnectError(reply.RetCode);
            return;
        }
        ClientPlayer.BattleTcpSessionId = reply.SessionId;
        if ((long)reply.MaxFrameId - FrameSyncMgr.Instance.ServerFrame > MostMissedFrames)
        {
            GameLog.LogError($"Reconnect: the way from frame {FrameSyncMgr.Instance.ServerFrame} to {reply.MaxFrameId} is too long");
            GameLuaBridge.BattleTcpReconnectTimeout();
            return;
        }
        ReconnectUdp();
        if (ClientPlayer.IsReceiveEndLoading)
            FeedMissedFrames(reply);
        else if (ClientPlayer.IsLoadingFinish)
            C2S_EndLoading();
        if (ClientPlayer.IsFinishSendStartFrame && !ClientPlayer.IsReceiveStartFrame)
            C2S_StartFrameDungeon();
        BattleTcpNetwork.Instance.SendKeptFinish();
    }

    public void ReconnectUdp()
    {
        if (ClientPlayer.KcpUid == 0)
            return;
        BattleUdpNetwork.Instance.Dispose();
        // A battle that still waited for the old link would otherwise wait for ever.
        bool isAwaited = ClientPlayer.GameSyncMode == FRAMESYNC_MODE.ServerFrameSync && ClientPlayer.IsReceiveEndLoading
            && !ClientPlayer.IsFinishSendStartFrame;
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
    private static void FeedMissedFrames(ReconnectBattleRspNet reply)
    {
        var listed = new Dictionary<uint, FrameSyncRspNet>();
        foreach (var frame in reply.FrameList)
            listed[frame.Id] = frame;
        var frameSync = FrameSyncMgr.Instance;
        for (long id = frameSync.ServerFrame + 1L; id < reply.MaxFrameId; id++)
            frameSync.PushNetFrameCommand(listed.GetValueOrDefault((uint)id) ?? new FrameSyncRspNet { Id = (uint)id });
    }
}
