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

// Enters and leaves battles, and manages the connections to their servers.
public partial class BattleManager
{
    private const string ConnectingViewName = "NetConnectView";

    /// <summary>Whether the battle is controlled by a server or is a replay.</summary>
    internal bool IsServerBattleOrReplay => m_BattleEntrance is not (null or TestBattleEntrance);

    /// <summary>Requests a battle from the game server. The match token has the format "setup:hero:version". Cancels the previous battle.</summary>
    public void EnterBattle(int levelId, string? matchToken)
    {
        NetLogicBattle.ReleaseSeat();
        LeaveCurrentBattle();
        GameLuaBridge.ShowView(ConnectingViewName);
        var entrance = new LevelBattleEntrance();
        entrance.SetLevelId(levelId);
        entrance.SetMatchToken(matchToken);
        m_BattleEntrance = entrance;
        entrance.Enter(EnterBattleCallback);
    }

    /// <summary>Requests to spectate the running battle with the given uid.</summary>
    public void EnterWatchBattleReq(string? uid, int type, string? matchToken)
    {
        if (!long.TryParse(uid, NumberStyles.Integer, CultureInfo.InvariantCulture, out long levelUid))
        {
            GameLog.LogError("EnterWatchBattleReq: the uid is not a number: " + uid);
            return;
        }
        NetLogicBattle.ReleaseSeat();
        LeaveCurrentBattle();
        ClientPlayer.LevelUid = levelUid;
        var entrance = m_BattleEntrance = new WatchBattleEntrance(type);
        FrameSyncMgr.Instance.InitWatchBattle();
        entrance.SetMatchToken(matchToken);
        entrance.Enter(EnterBattleCallback);
    }

    /// <summary>Disconnects from the spectated battle and notifies the scripts. The scripts then remove the battle by calling Dispose.</summary>
    public void ExitWatchBattle()
    {
        NetLogicBattle.Instance.C2S_OBLeaveRoomReqNet();
        DisconnectNetwork();
        GameLuaBridge.EnterGameCity();
    }

    /// <summary>
    /// Plays a local replay file. Set FrameSyncMgr.RecordPlayType to the type of the file first. BattleRecord, which does not apply to files, is replaced with
    /// ClientRecord. Does nothing if another battle or replay is running.
    /// </summary>
    public void PlayBattleRecord(string recordName)
    {
        if (m_BattleEntrance != null)
            return;
        GameLog.Log("PlayBattleRecord: " + recordName);
        if (FrameSyncMgr.RecordPlayType == RecordPlayType.BattleRecord)
            FrameSyncMgr.RecordPlayType = RecordPlayType.ClientRecord;
        if (BattleHelper.IsLoopPlayRecord)
            BattleHelper.LoopPlayRecordName = recordName;
        var entrance = new RecordBattleEntrance();
        entrance.SetRecordFile(recordName);
        Enter(entrance);
    }

    /// <summary>Plays the replay of a battle that was recorded by a server.</summary>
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

    /// <summary>Starts a local test battle from the editor.</summary>
    public void EnterTestBattle() => Enter(new TestBattleEntrance());

    /// <summary>Enters a battle. Does nothing if another battle is active or loading.</summary>
    public void Enter(BattleEntrance entrance)
    {
        if (m_BattleEntrance != null)
            return;
        LeaveCurrentBattle();
        m_BattleEntrance = entrance;
        entrance.Enter(EnterBattleCallback);
    }

    public BattleEntrance? GetEntrance() => m_BattleEntrance;
    public bool IsWatchBattleEntrace() => m_BattleEntrance is { m_IsWatchBattle: true };

    /// <summary>Whether this client shows a replay or watches a live battle.</summary>
    internal bool IsSpectating => ClientPlayer.IsPlayRecord || IsWatchBattleEntrace();

    public bool IsRecordEntrance() => m_BattleEntrance is RecordBattleEntrance;
    public bool IsVerifyEntrace() => m_BattleEntrance is VerifyBattleEntrance;
    /// <summary>Returns whether the current battle is a replay started by PlayerHistoryRecord. Despite the name, it can be any type of battle.</summary>
    public bool IsPvpRecord() => IsRecordEntrance() && FrameSyncMgr.RecordPlayType == RecordPlayType.BattleRecord;
    public bool IsClientRecordMode() => IsRecordEntrance() && FrameSyncMgr.RecordPlayType == RecordPlayType.ClientRecord;

    /// <summary>Tries to reconnect to the battle server.</summary>
    public void ReconnectBattleTcp()
    {
        GameLog.Log("BattleManager ReconnectBattleTcp");
        m_BattleEntrance?.ReconnectBattleNet();
    }

    internal void OnReqEnterBattleResp() => m_BattleEntrance?.OnReqEnterBattleResp();

    internal void OnReqEnterLevelResp() => m_BattleEntrance?.OnReqEnterLevelResp();

    internal void OnBattleUdpConnected() => Battle?.PrepareStart();

    internal void EnterWatchBattleFail() => EnterBattleCallback(false);

    /// <summary>Called when a battle could not be created or loaded. Removes the battle and invokes the failure callback.</summary>
    internal void AbortBattleEntry(Exception? cause = null)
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

    /// <summary>Called when a battle could not be entered. The argument is always false.</summary>
    private void EnterBattleCallback(bool success)
    {
        if (success)
            return;
        GameLog.LogWarning("EnterBattle failed!");
        bool isSpectating = IsWatchBattleEntrace();
        // Clean up before notifying the scripts, because they may enter another battle immediately.
        LeaveCurrentBattle();
        if (!isSpectating)
            GameLuaBridge.ShowErrorPop("enterBattleFailed");
        GameLuaBridge.HideView(ConnectingViewName);
    }

    /// <summary>Leaves the current battle, or cancels loading it.</summary>
    private void LeaveCurrentBattle()
    {
        DisposeEntrance();
        if (Battle != null)
        {
            ClearBattle();
            return;
        }
        // Do not call ClearBattle here, because it would also reset the music and input of the menu.
        DisconnectNetwork();
        FrameSyncMgr.Instance.Dispose(); // may still be in spectator mode
        ClientPlayer.Clear();
        (IsDirectGiveUp, _forfeitResponseDeadlineMs) = (false, null);
        SetTimeScale(1);
    }
}
