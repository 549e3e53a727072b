using Frameward.Game.Battle.Session;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>Requests an online battle from the game server and joins it on the battle server.</summary>
/// <remarks>Request timeouts are suspended while the battle is paused.</remarks>
public sealed class LevelBattleEntrance : BattleEntrance
{
    private const int ENTER_BATTLE_TIMEOUT = 10000;
    private const int BATTLE_CONNECT_TCP_TIMEOUT = 5000;
    private const int BATTLE_CONNECT_RETRY_DELAY = 1000;
    private const int BATTLE_HEART = 5000;

    // Whether each of these timers is running.
    private bool isReqEnterBattle, isConnectBattleTcp, isConnectRetryPending, isReqEnterLevel, isStartBattleHeart;
    // The time left until each timeout, until the next connection attempt and until the next heartbeat, in ms
    private int reqEnterBattleTimeout, reqConBattleTcpTime, connectRetryTime, reqEnterLevelTimeout, startBattleHeartTime;

    /// <summary>
    /// Whether the client is waiting for a response to its battle request. Responses that arrive at any other time are ignored, because a duplicate response
    /// would make the client connect to the battle server again.
    /// </summary>
    public bool IsAwaitingEnterBattleResponse => isReqEnterBattle;
    /// <summary>Whether a response to the level request is pending. A duplicate response is ignored, because it would load the level again.</summary>
    public bool IsAwaitingEnterLevelResponse => isReqEnterLevel;

    public override void OnReqEnterBattleResp()
    {
        isReqEnterBattle = isStartBattleHeart = false;
        (isConnectBattleTcp, reqConBattleTcpTime) = (true, BATTLE_CONNECT_TCP_TIMEOUT);
        BattleTcpNetwork.Instance.Init();
        BattleTcpNetwork.Instance.Connect(ClientPlayer.ServerIp, ClientPlayer.TcpPort, OnConnectedServer, OnConnectRefused);
    }

    public override void OnReqEnterLevelResp()
    {
        GameLog.Log("Enter level finished. start loading...");
        isReqEnterLevel = false;
        StartLoading();
    }

    /// <summary>
    /// Restarts the level request timeout with twice the usual duration. This gives the client time to reconnect and repeat the request if the response was
    /// lost.
    /// </summary>
    public void ExtendEnterLevelTimeout() => reqEnterLevelTimeout = 2 * ENTER_BATTLE_TIMEOUT;

    public override void Update(int delta)
    {
        if (isReqEnterBattle && TickAndCheckExpired(ref reqEnterBattleTimeout, delta))
            OnEnterBattleTimeout();
        if (isConnectBattleTcp && TickAndCheckExpired(ref reqConBattleTcpTime, delta))
        {
            OnConnectFailed();
            GameLuaBridge.HideView("SystemMessageView");
        }
        if (isConnectRetryPending && TickAndCheckExpired(ref connectRetryTime, delta))
        {
            isConnectRetryPending = false;
            BattleTcpNetwork.Instance.Reconnect(OnConnectedServer, OnConnectRefused);
        }
        if (isReqEnterLevel && TickAndCheckExpired(ref reqEnterLevelTimeout, delta))
            OnEnterLevelTimeout();
        if (isStartBattleHeart && TickAndCheckExpired(ref startBattleHeartTime, delta))
        {
            NetLogicBattle.Instance.C2S_BattleHeartBeat();
            startBattleHeartTime = BATTLE_HEART;
        }
        NetLogicBattle.Instance.UpdateResponseTimeout(delta);
        if (!IsFinished)
            return;
        NetLogicBattle.Instance.ReconnectUdpIfDue();
        NetLogicBattle.Instance.UpdateItemUseTimeout(delta);
    }

    /// <summary>Logs the reason, closes all connections and aborts the attempt to enter the battle.</summary>
    public void Fail(string reason)
    {
        GameLog.LogError(reason);
        // Disconnect first, because scripts may retry immediately when they are notified of the failure.
        BattleManager.Instance.DisconnectNetwork();
        EnterBattleFailed();
    }

    public override void Dispose()
    {
        base.Dispose();
        isReqEnterBattle = isConnectBattleTcp = isConnectRetryPending = isReqEnterLevel = isStartBattleHeart = false;
    }

    protected override void ReqEnterBattle()
    {
        (isReqEnterBattle, reqEnterBattleTimeout) = (true, ENTER_BATTLE_TIMEOUT);
        NetLogicBattle.Instance.C2S_EnterBattle(m_LevelId, m_MatchToken);
    }

    /// <summary>
    /// Reconnects to the battle server. Then enters the level, or requests the missed frames if the level has already been entered. Does nothing while the first
    /// connection is being established, because these attempts are repeated automatically.
    /// </summary>
    protected override void ReqReconnectBattle()
    {
        if (!isConnectBattleTcp)
            NetLogicBattle.Instance.Reconnect(isReqEnterLevel ? NetLogicBattle.Instance.C2S_EnterLevel : NetLogicBattle.Instance.RequestMissedFrames,
                GameLuaBridge.BattleTcpReconnectTimeout);
    }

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

    private void OnConnectRefused() => (isConnectRetryPending, connectRetryTime) = (true, BATTLE_CONNECT_RETRY_DELAY);

    private void OnConnectFailed() => Fail("BattleTcp connect failed...");

    private void OnEnterLevelTimeout() => Fail("OnEnterLevelTimeout...");
}
