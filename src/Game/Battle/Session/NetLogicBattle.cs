using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Net;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

/// <summary>Implements the client side of the battle protocol. C2S methods send requests, and S2C methods handle responses.</summary>
public sealed partial class NetLogicBattle : Singleton<NetLogicBattle>
{
    private bool isInit;

    public void Init()
    {
        if (isInit)
            return;
        foreach (var (code, handler) in ReflectionFunction.CreateHandlers(this))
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

    /// <summary>
    /// Gives up the seat if the battle has not started yet. Call this only if the player cancels, before the connections are closed. The server would otherwise
    /// reserve the seat for a reconnect.
    /// </summary>
    internal static void ReleaseSeat()
    {
        if (!FrameSyncMgr.Instance.WatchBattle && BattleMain.Instance.Battle?.IsBattleStart() != true && BattleTcpNetwork.Instance.IsReady)
            BattleTcpNetwork.Instance.Send(CSMsgId.CsFinishBattle,
                new FinishBattleReqNet { BattleUid = ClientPlayer.LevelUid, FinishType = FinishType.GiveUp });
    }
}
