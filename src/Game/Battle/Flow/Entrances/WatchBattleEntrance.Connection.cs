using Frameward.Game.Battle.Session;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Entrances;

// A watcher's link to the battle server. It has no KCP session: frames too come by TCP.
public sealed partial class WatchBattleEntrance
{
    private const int BATTLE_HEART = 5000;
    private const int BATTLE_CONNECT_TCP_TIMEOUT = 5000;

    // What is waited for, and the milliseconds that are left for it.
    private bool m_IsStartBattleHeart, m_IsConnectBattleTcp;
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
        // A server may go once the battle is over. Who has all of its frames watches them to the end.
        if (m_MaxFrame != 0 && m_QueueFrameId >= m_MaxFrame)
            return;
        NetLogicBattle.Instance.Reconnect(NetLogicBattle.Instance.C2S_OBEnterRoomReqNet, GameLuaBridge.WatchBattleTcpReconnectTimeout);
    }

    private void UpdateConnection(int delta)
    {
        if (m_IsStartBattleHeart && TickTimeout(ref m_StartBattleHeartTime, delta))
        {
            NetLogicBattle.Instance.C2S_BattleHeartBeat();
            m_StartBattleHeartTime = BATTLE_HEART;
        }
        if (m_IsConnectBattleTcp && TickTimeout(ref m_ReqConBattleTcpTime, delta))
        {
            OnConnectFailed();
            GameLuaBridge.HideView("SystemMessageView");
        }
        NetLogicBattle.Instance.UpdateReconnect(delta);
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
        // The links go first: a script that hears of the failure may try again at once.
        BattleManager.Instance.DisconnectNetwork();
        EnterBattleFailed();
    }
}
