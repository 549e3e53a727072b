using Frameward.Game.Battle.Flow;
using Frameward.Game.Net;

namespace Frameward.Game.Battle.Session;

/// <summary>The client's side of the battle protocol: one method for each request (C2S) and one for each answer (S2C).</summary>
public sealed partial class NetLogicBattle : Singleton<NetLogicBattle>
{
    private bool isInit;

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
}
