using Frameward.Game.Battle.Session;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>The way into an online battle: asks the game server for one, enters it at the battle server, and keeps that link alive.</summary>
/// <remarks>All times count scaled frame time, so they stand still while the battle is paused.</remarks>
public sealed class LevelBattleEntrance : BattleEntrance
{
    private const int ENTER_BATTLE_TIMEOUT = 10000;
    private const int BATTLE_CONNECT_TCP_TIMEOUT = 5000;
    private const int BATTLE_HEART = 5000;

    // What is waited for, and the milliseconds that are left for it.
    private bool isReqEnterBattle, isConnectBattleTcp, isReqEnterLevel, isStartBattleHeart;
    private int reqEnterBattleTimeout, reqConBattleTcpTime, reqEnterLevelTimeout, startBattleHeartTime;

    // A reply that nobody waits for would begin the battle a second time.
    public bool IsAwaitingBattle => isReqEnterBattle;
    public bool IsAwaitingLevel => isReqEnterLevel;

    public override void OnReqEnterBattleResp()
    {
        isReqEnterBattle = isStartBattleHeart = false;
        (isConnectBattleTcp, reqConBattleTcpTime) = (true, BATTLE_CONNECT_TCP_TIMEOUT);
        BattleTcpNetwork.Instance.Init();
        BattleTcpNetwork.Instance.Connect(ClientPlayer.ServerIp, ClientPlayer.TcpPort, OnConnectedServer, NetLogicBattle.Instance.OnConnectionLost);
    }

    public override void OnReqEnterLevelResp()
    {
        GameLog.Log("Enter level finished. start loading...");
        isReqEnterLevel = false;
        StartLoading();
    }

    /// <summary>The server lets this player wait for others, and says so now and then. A link that falls silent meanwhile has time to come back.</summary>
    public void ExtendEnterLevelTimeout() => reqEnterLevelTimeout = 2 * ENTER_BATTLE_TIMEOUT;

    public override void Update(int delta)
    {
        if (isReqEnterBattle && TickTimeout(ref reqEnterBattleTimeout, delta))
            OnEnterBattleTimeout();
        if (isConnectBattleTcp && TickTimeout(ref reqConBattleTcpTime, delta))
        {
            OnConnectFailed();
            GameLuaBridge.HideView("SystemMessageView");
        }
        if (isReqEnterLevel && TickTimeout(ref reqEnterLevelTimeout, delta))
            OnEnterLevelTimeout();
        if (isStartBattleHeart && TickTimeout(ref startBattleHeartTime, delta))
        {
            NetLogicBattle.Instance.C2S_BattleHeartBeat();
            startBattleHeartTime = BATTLE_HEART;
        }
        NetLogicBattle.Instance.UpdateReconnect(delta);
        if (!IsFinished)
            return;
        NetLogicBattle.Instance.RepairUdp();
        NetLogicBattle.Instance.RefuseUnansweredItems(delta);
    }

    /// <summary>Gives the entry up and lets go of its links.</summary>
    public void Fail(string reason)
    {
        GameLog.LogError(reason);
        // The links go first: a script that hears of the failure may try again at once.
        BattleManager.Instance.DisconnectNetwork();
        EnterBattleFailed();
    }

    public override void Dispose()
    {
        base.Dispose();
        isReqEnterBattle = isConnectBattleTcp = isReqEnterLevel = isStartBattleHeart = false;
    }

    protected override void ReqEnterBattle()
    {
        (isReqEnterBattle, reqEnterBattleTimeout) = (true, ENTER_BATTLE_TIMEOUT);
        NetLogicBattle.Instance.C2S_EnterBattle(m_LevelId, m_MatchToken);
    }

    protected override void ReqReconnectBattle() => NetLogicBattle.Instance.Reconnect(
        isConnectBattleTcp ? OnConnectedServer : isReqEnterLevel ? NetLogicBattle.Instance.C2S_EnterLevel : NetLogicBattle.Instance.RequestMissedFrames,
        GameLuaBridge.BattleTcpReconnectTimeout);

    protected override void OnCreateBattle() => BattleMain.Instance.CreateBattle(ClientPlayer.LevelConfigId, ClientPlayer.GameSyncMode);

    private void OnConnectedServer()
    {
        GameLog.Log("BattleTcp Connect Success...");
        isConnectBattleTcp = false;
        isStartBattleHeart = true;
        (isReqEnterLevel, reqEnterLevelTimeout) = (true, ENTER_BATTLE_TIMEOUT);
        NetLogicBattle.Instance.C2S_EnterLevel();
    }

    private void OnEnterBattleTimeout() => Fail("OnEnterBattleTimeout...");

    private void OnConnectFailed() => Fail("BattleTcp connect failed...");

    private void OnEnterLevelTimeout() => Fail("OnEnterLevelTimeout...");
}
