using Frameward.Game.Battle.Session;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Entrances;

// Manages a spectator's connection to the battle server. Frames arrive over TCP, because spectators have no KCP session.
public sealed partial class WatchBattleEntrance
{
    private const int BATTLE_HEART = 5000;
    private const int BATTLE_CONNECT_TCP_TIMEOUT = 5000;

    // Whether each timer is active
    private bool m_IsStartBattleHeart, m_IsConnectBattleTcp;
    // The remaining time of each timer in ms
    private int m_StartBattleHeartTime, m_ReqConBattleTcpTime;

    public override void OnReqEnterBattleResp()
    {
        (m_IsConnectBattleTcp, m_ReqConBattleTcpTime) = (true, BATTLE_CONNECT_TCP_TIMEOUT);
        BattleTcpNetwork.Instance.Init();
        BattleTcpNetwork.Instance.Connect(ClientPlayer.ServerIp, ClientPlayer.TcpPort, OnConnectedServer, OnConnectFailed);
    }

    protected override void ReqEnterBattle() => NetLogicBattle.Instance.C2S_OBEnterReqNet(m_MatchToken, m_Type);

    protected override void ReqReconnectBattle()
    {
        // The server may close the connection after the battle. If all frames have been received, no reconnect is needed.
        if (m_MaxFrame != 0 && m_QueueFrameId >= m_MaxFrame)
            return;
        NetLogicBattle.Instance.Reconnect(NetLogicBattle.Instance.C2S_OBEnterRoomReqNet, GameLuaBridge.WatchBattleTcpReconnectTimeout);
    }

    /// <summary>Uses real time, because the time scale is much higher than 1 while the spectator catches up.</summary>
    private void UpdateHeartbeatAndTimeouts()
    {
        int delta = Clock.RealDeltaMs;
        if (m_IsStartBattleHeart && TickAndCheckExpired(ref m_StartBattleHeartTime, delta))
        {
            NetLogicBattle.Instance.C2S_BattleHeartBeat();
            m_StartBattleHeartTime = BATTLE_HEART;
        }
        if (m_IsConnectBattleTcp && TickAndCheckExpired(ref m_ReqConBattleTcpTime, delta))
        {
            OnConnectFailed();
            GameLuaBridge.HideView("SystemMessageView");
        }
        NetLogicBattle.Instance.UpdateResponseTimeout(delta);
    }

    private void OnConnectedServer()
    {
        GameLog.Log("BattleTcp Connect Success...");
        (m_IsConnectBattleTcp, m_IsStartBattleHeart) = (false, true);
        NetLogicBattle.Instance.C2S_OBEnterRoomReqNet();
    }

    private void OnConnectFailed()
    {
        GameLog.Log("BattleTcp connect failed...");
        m_IsStartBattleHeart = m_IsConnectBattleTcp = false;
        // Disconnect first, because scripts may retry immediately when they are notified of the failure.
        BattleManager.Instance.DisconnectNetwork();
        EnterBattleFailed();
    }
}
