using System.Globalization;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Session;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Flow;

// The ways into a battle, and where it meets its servers.
public partial class BattleManager
{
    private const string ConnectingViewName = "NetConnectView";

    /// <summary>Somebody waits for reports of the loading and judges the outcome.</summary>
    internal bool HasServer => m_BattleEntrance is not (null or TestBattleEntrance);

    /// <summary>Asks the game server for a battle, over the link "Game". Whatever is left of the last one goes first.</summary>
    public void EnterBattle(int levelId, string? matchToken)
    {
        ClearEntry();
        GameLuaBridge.ShowView(ConnectingViewName);
        var entrance = new LevelBattleEntrance();
        entrance.SetLevelId(levelId);
        entrance.SetMatchToken(matchToken);
        m_BattleEntrance = entrance;
        entrance.Enter(EnterBattleCallback);
    }

    /// <summary>Asks to watch the running battle that has this uid.</summary>
    public void EnterWatchBattleReq(string? uid, int type, string? matchToken)
    {
        if (!long.TryParse(uid, NumberStyles.Integer, CultureInfo.InvariantCulture, out long levelUid))
        {
            GameLog.LogError("EnterWatchBattleReq: the uid is no number: " + uid);
            return;
        }
        ClearEntry();
        ClientPlayer.LevelUid = levelUid;
        var entrance = m_BattleEntrance = new WatchBattleEntrance(type);
        FrameSyncMgr.Instance.InitWatchBattle();
        entrance.SetMatchToken(matchToken);
        entrance.Enter(EnterBattleCallback);
    }

    /// <summary>The player no longer watches a battle.</summary>
    public void ExitWatchBattle()
    {
        NetLogicBattle.Instance.C2S_OBLeaveRoomReqNet();
        DisconnectNetwork();
        GameLuaBridge.EnterGameCity();
    }

    /// <summary>Replays a record file of this machine.</summary>
    public void PlayBattleRecord(string recordName)
    {
        GameLog.Log("PlayBattleRecord: " + recordName);
        if (BattleHelper.IsLoopPlayRecord)
            BattleHelper.LoopPlayRecordName = recordName;
        var entrance = new RecordBattleEntrance();
        entrance.SetRecordFile(recordName);
        Enter(entrance);
    }

    /// <summary>Replays a record that a server has kept.</summary>
    public void PlayerHistoryRecord(BattleRecordInfo? info)
    {
        if (info == null || m_BattleEntrance != null)
            return;
        FrameSyncMgr.RecordPlayType = RecordPlayType.BattleRecord;
        var entrance = new RecordBattleEntrance();
        entrance.SetRecordInfo(info);
        Enter(entrance);
    }

    public void VerifyBattle(BattleVerifyReqNet data, Action<BattleVerifyRspNet>? callback) => Enter(new VerifyBattleEntrance(data, callback));

    /// <summary>Begins the editor's battle, without a server.</summary>
    public void EnterTestBattle() => Enter(new TestBattleEntrance());

    /// <summary>Takes a way into a battle, unless another has been taken.</summary>
    public void Enter(BattleEntrance entrance)
    {
        if (m_BattleEntrance != null)
            return;
        ClearEntry();
        m_BattleEntrance = entrance;
        entrance.Enter(EnterBattleCallback);
    }

    public BattleEntrance? GetEntrance() => m_BattleEntrance;
    public bool IsWatchBattleEntrace() => m_BattleEntrance is { m_IsWatchBattle: true };
    public bool IsRecordEntrance() => m_BattleEntrance is RecordBattleEntrance;
    public bool IsVerifyEntrace() => m_BattleEntrance is VerifyBattleEntrance;
    public bool IsPvpRecord() => IsRecordEntrance() && FrameSyncMgr.RecordPlayType == RecordPlayType.BattleRecord;
    public bool IsClientRecordMode() => IsRecordEntrance() && FrameSyncMgr.RecordPlayType == RecordPlayType.ClientRecord;

    /// <summary>Tries to get back the link to the battle's server.</summary>
    public void ReconnectBattleTcp()
    {
        GameLog.Log("BattleManager ReconnectBattleTcp");
        m_BattleEntrance?.ReconnectBattleNet();
    }

    internal void OnReqEnterBattleResp() => m_BattleEntrance?.OnReqEnterBattleResp();

    internal void OnReqEnterLevelResp() => m_BattleEntrance?.OnReqEnterLevelResp();

    internal void OnBattleUdpConnected() => Battle?.PrepareStart();

    internal void EnterWatchBattleFail() => EnterBattleCallback(false);

    /// <summary>The battle cannot be built. What stands of it goes, and its entrance is told.</summary>
    internal void AbortEntry(Exception? cause = null)
    {
        if (cause is not (null or LevelLoadException))
            Log.Exception(cause, "The battle cannot be loaded");
        ClearBattle();
        m_BattleEntrance?.EnterBattleFailed();
    }

    internal void DisposeEntrance()
    {
        m_BattleEntrance?.Dispose();
        m_BattleEntrance = null;
    }

    internal void DisconnectNetwork()
    {
        NetLogicBattle.Instance.Dispose();
        GameTcpNetwork.Instance.Dispose();
        BattleTcpNetwork.Instance.Dispose();
        BattleUdpNetwork.Instance.Dispose();
    }

    private void EnterBattleCallback(bool success)
    {
        if (success)
            return;
        GameLog.LogWarning("EnterBattle failed!");
        bool isSpectating = IsWatchBattleEntrace();
        // Before the scripts hear of it: they may enter again at once.
        ClearEntry();
        if (!isSpectating)
            GameLuaBridge.ShowErrorPop("enterBattleFailed");
        GameLuaBridge.HideView(ConnectingViewName);
    }

    /// <summary>Forgets an entry, however far it had come. Without a battle, the music and the input of the menus stay.</summary>
    private void ClearEntry()
    {
        DisposeEntrance();
        if (Battle != null)
        {
            ClearBattle();
            return;
        }
        DisconnectNetwork();
        FrameSyncMgr.Instance.Dispose(); // it may have been told to watch
        ClientPlayer.Clear();
        (IsDirectGiveUp, _giveUpDeadlineMs) = (false, null);
        SetTimeScale(1);
    }
}
