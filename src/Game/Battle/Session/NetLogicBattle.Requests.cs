using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

// Requests and reports sent by the client.
public sealed partial class NetLogicBattle
{
    public void C2S_EnterBattle(int levelConfigId, string? matchToken)
    {
        GameLog.Log("enterBattle req. levelId: " + levelConfigId);
        GameTcpNetwork.Instance.Send(CSMsgId.CsEnterBattle, new EnterBattleReqNet { LevelId = levelConfigId, MatchToken = matchToken ?? "" });
    }

    public void C2S_EnterLevel() => BattleTcpNetwork.Instance.Send(CSMsgId.CsEnterLevel,
        new EnterLevelReqNet { BattleUid = ClientPlayer.LevelUid, Token = ClientPlayer.FightServerToken });

    /// <summary>
    /// Sends a heartbeat to the battle server. During loading, and while waiting for other players, reconnects first if the server has not responded to the
    /// previous heartbeat.
    /// </summary>
    public void C2S_BattleHeartBeat()
    {
        if (_isHeartbeatPending && _isSessionActive && (!IsReceiveEndLoading || IsWaitingForOtherPlayers))
            OnReconnectTimeout();
        _isHeartbeatPending = true;
        BattleTcpNetwork.Instance.Send(CSMsgId.CsHeartBeat, new Int64Net { Value = GameUtil.GetMsTimestamp() });
    }

    public void C2S_LoadingLevel(int progress) => BattleTcpNetwork.Instance.Send(CSMsgId.CsLoadingLevel, new LoadingLevelReqNet { Progress = progress });

    public void C2S_EndLoading()
    {
        IsLoadingFinish = true;
        BattleTcpNetwork.Instance.Send(CSMsgId.CsEndLoading, new EndLoadingReqNet());
    }

    public void C2S_StartFrameDungeon()
    {
        IsFinishSendStartFrame = true;
        BattleUdpNetwork.Instance.Send(CSMsgId.CsStartFrameSync, new StartFrameSyncReqNet());
    }

    /// <summary>Sends a command to the battle server. The server fills in the player's seat number.</summary>
    public void C2S_ReqFrameSync(FrameSyncCmd cmd)
    {
        if (RequiresReliableDelivery(cmd))
        {
            _unconfirmedCommands.Add(cmd);
            if (_resendAtFrameId != null)
                return;
        }
        SendCommand(cmd);
    }

    /// <summary>Requests the use of an item. Returns false if the request could not be sent.</summary>
    public bool C2S_ReqUseItem(int configId)
    {
        if (FrameSyncMgr.Instance.WatchBattle)
            return false;
        GameLog.LogFormat("Player: {0} req use item: {1}", BattleMain.Instance.BattleScene?.MainActor?.PlayerData?.RoleName, configId);
        bool isSent = GameTcpNetwork.Instance.Send(CSMsgId.CsUseItemInBattle, new UseItemInBattleReqNet { ConfigId = configId, Count = 1 });
        if (isSent)
        {
            _pendingItemUseIds.Add(configId);
            _itemRequestTimeoutRemainingMs = BATTLE_RECONNECT_TIMEOUT;
        }
        return isSent;
    }

    public void C2S_BattleFeedback(string? pro, string? desc, string? appVer, string? resVer) =>
        BattleTcpNetwork.Instance.Send(CSMsgId.CsFeedbackBattle, new FeedbackBattleReqNet
        {
            IssueName = pro ?? "",
            IssueDesc = desc ?? "",
            AppVersion = appVer ?? "",
            ConfigVersion = resVer ?? "",
            RecordFrames = { FrameSyncMgr.Instance.GetServerFrameList },
            MaxFrameId = (int)FrameSyncMgr.Instance.GetCurRunFrame,
        });

    public void C2S_UploadBossHp(int curHp, int maxHp)
    {
        if (FrameSyncMgr.Instance.WatchBattle)
            return;
        int permille = maxHp == 0 ? 0 : (int)((float)curHp / maxHp * 1000f);
        GameLog.Log($"update load boss hp rate: {permille}");
        GameTcpNetwork.Instance.Send(CSMsgId.CsUploadBattleStat, new UploadBattleStatReqNet { BossHpPer = permille });
    }

    public void C2S_UploadBattleProgressReqNet(int totalRoom, int currentRoom, bool isBossRoom, int bossHpPer, bool isEnterBattle)
    {
        if (FrameSyncMgr.Instance.WatchBattle)
            return;
        GameLog.Log($"UploadBattleProgress TotalRoom:{totalRoom} CurrentRoom:{currentRoom} IsBossRoom:{isBossRoom} BossHpPer: {bossHpPer}");
        GameTcpNetwork.Instance.Send(CSMsgId.CsUploadBattleProgress, new UploadBattleProgressReqNet
        {
            TotalRoom = totalRoom,
            CurrentRoom = currentRoom,
            IsBossRoom = isBossRoom,
            BossHpPer = bossHpPer,
            ReqOtherTeam = isEnterBattle,
        });
    }

    /// <summary>
    /// Reports a monster's death. If isMustKill is true, the monster's drops appear only after the server has confirmed the death, so the report is resent
    /// after a reconnect.
    /// </summary>
    public void C2S_KillMonsterReqNet(ulong uid, bool isMustKill)
    {
        var request = new KillMonsterReqNet { Uid = uid, IsRequire = isMustKill };
        if (isMustKill)
            _pendingKillRequests.Add(request);
        BattleTcpNetwork.Instance.Send(CSMsgId.CsKillMonster, request);
    }

    public void C2S_OBEnterReqNet(string? matchToken, int type) => GameTcpNetwork.Instance.Send(CSMsgId.CsObEnter,
        new OBEnterReqNet { BattleUid = ClientPlayer.LevelUid, MatchToken = matchToken ?? "", ObType = type });

    /// <summary>Requests the data and all previous frames of the battle that this spectator wants to watch.</summary>
    public void C2S_OBEnterRoomReqNet() => BattleTcpNetwork.Instance.Send(CSMsgId.CsObEnterRoom,
        new OBEnterRoomReqNet { BattleUid = ClientPlayer.LevelUid, RoleId = GameLuaBridge.GetRoleId(), ServerId = GameLuaBridge.GetRoleServerId() });

    /// <summary>Tells the battle server that this spectator has stopped watching.</summary>
    public void C2S_OBLeaveRoomReqNet() => BattleTcpNetwork.Instance.Send(CSMsgId.CsObLeaveRoom,
        new OBLeaveRoomReqNet { BattleUid = ClientPlayer.LevelUid, RoleId = GameLuaBridge.GetRoleId(), ServerId = GameLuaBridge.GetRoleServerId() });
}
