using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Net;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

/// <summary>The client's side of the battle protocol: one method for each request (C2S) and one for each answer (S2C).</summary>
public sealed partial class NetLogicBattle : Singleton<NetLogicBattle>
{
    private bool isInit;

    public void Init()
    {
        if (isInit)
            return;
        foreach (var (code, handler) in ReflectionFunction.FindHandlers(this))
            BattleNetMsgDisptcher.Instance.RegisterMessage(code, handler);
        isInit = true;
    }

    public void Dispose()
    {
        ReleaseSeat();
        if (isInit)
            BattleNetMsgDisptcher.Instance.Dispose();
        isInit = false;
        BTimerManager.Instance.DestroyByTarget(this);
        m_Instance = null;
    }

    /// <summary>Whoever goes before the fight has begun says so, and its place is free at once; a server keeps that of a lost link for a while.</summary>
    private static void ReleaseSeat()
    {
        if (!FrameSyncMgr.Instance.WatchBattle && BattleMain.Instance.Battle?.IsBattleStart() != true && BattleTcpNetwork.Instance.IsReady)
            BattleTcpNetwork.Instance.Send(CSMsgId.CsFinishBattle,
                new FinishBattleReqNet { BattleUid = ClientPlayer.LevelUid, FinishType = FinishType.GiveUp });
    }
}
