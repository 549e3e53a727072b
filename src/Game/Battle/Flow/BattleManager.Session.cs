using Netprotocol;

namespace Frameward.Game.Battle.Flow;

// Where a battle meets its servers: the entry, their answers, and the links.
public partial class BattleManager
{
    private const string ConnectingView = "NetConnectView";

    /// <summary>Asks the game server for a battle, over the link "Game". Whatever is left of the last one goes first.</summary>
    public void EnterBattle(int levelId, string? matchToken)
    {
        DisposeEntrance();
        DisconnectNetwork();
        if (BattleMain.Instance.Battle != null)
            ClearBattle();
        ClientPlayer.Clear();
        SetTimeScale(1);
        GameLuaBridge.ShowView(ConnectingView);
        var entrance = new LevelBattleEntrance();
        entrance.SetLevelId(levelId);
        entrance.SetMatchToken(matchToken);
        Enter(entrance);
    }

    public void ReconnectBattleTcp()
    {
        GameLog.Log("BattleManager ReconnectBattleTcp");
        m_BattleEntrance?.ReconnectBattleNet();
    }

    internal void OnReqEnterBattleResp() => m_BattleEntrance?.OnReqEnterBattleResp();

    internal void OnReqEnterLevelResp() => m_BattleEntrance?.OnReqEnterLevelResp();

    internal void OnBattleUdpConnected() => BattleMain.Instance.Battle?.PrepareStart();

    internal void EnterWatchBattleFail()
    {
        NetLogicBattle.Instance.Dispose();
        GameTcpNetwork.Instance.Dispose();
        EnterBattleCallback(false);
    }

    internal void DisconnectNetwork()
    {
        NetLogicBattle.Instance.Dispose();
        GameTcpNetwork.Instance.Dispose();
        BattleTcpNetwork.Instance.Dispose();
        BattleUdpNetwork.Instance.Dispose();
    }

    internal void SetReceiveFinishBattleCache(FinishBattleRspNet finishData) { } // UNBUILT

    internal void DoReceiveFinishBattle() { } // UNBUILT

    public bool IsBattlePlayBubblettime() => false; // UNBUILT

    /// <summary>Finishes the dialogue that a phase has opened, if there is one, and sends nothing.</summary>
    internal void FinishOpenDialog() { } // UNBUILT

    public void RefreshNpcBubbleTxt(int type) { } // UNBUILT

    public void ToolKillAllMonster() { } // UNBUILT
}
