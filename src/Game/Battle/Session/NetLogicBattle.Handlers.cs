using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Players;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

// Handlers for server messages, listed in the order in which the messages usually arrive during a battle.
public sealed partial class NetLogicBattle
{
    private static BattleEntrance? Entrance => BattleManager.Instance.m_BattleEntrance;

    [Message(CSMsgId.ScEnterBattle, typeof(EnterBattleRspNet))]
    public void S2C_EnterBattle(EnterBattleRspNet reply)
    {
        if (Entrance is not LevelBattleEntrance { IsAwaitingEnterBattleResponse: true } entrance)
            return;
        if (reply.BattleServer == null)
        {
            GameLog.LogError("ScEnterBattle, no battleServerInfo!");
            return;
        }
        ClientPlayer.LevelUid = reply.BattleUid;
        ClientPlayer.FightServerToken = reply.Token;
        ClientPlayer.BattleRaidUid = reply.Gid;
        if (NetAddress.Parse(reply.BattleServer.Addr) is { } address)
        {
            if (address.port == 0)
            {
                entrance.Fail("ScEnterBattle contains an invalid address of the battle server: " + reply.BattleServer.Addr);
                return;
            }
            (ClientPlayer.ServerIp, ClientPlayer.TcpPort) = (address.ip, address.port);
        }
        BattleManager.Instance.OnReqEnterBattleResp();
    }

    [Message(CSMsgId.ScEnterLevel, typeof(EnterLevelRspNet))]
    public void S2C_EnterLevel(EnterLevelRspNet reply)
    {
        if (Entrance is not LevelBattleEntrance { IsAwaitingEnterLevelResponse: true } entrance)
            return;
        OnServerResponded();
        GameLog.Log("sc enter level. id: " + reply.LevelId);
        var udpAddress = NetAddress.Parse(reply.UdpAddr);
        if (udpAddress is { port: not 0 } address)
            (ClientPlayer.UdpIp, ClientPlayer.UdpPort) = (address.ip, address.port);
        if (reply.KcpInfo == null || reply.BattleInfo?.LevelInfo == null
            || udpAddress is { port: 0 } && reply.SyncMode == (int)FRAMESYNC_MODE.ServerFrameSync)
        {
            entrance.Fail("ScEnterLevel is invalid: it has no kcpInfo, levelInfo or UDP port");
            return;
        }
        ClientPlayer.LevelConfigId = reply.LevelId;
        ClientPlayer.PlayerId = reply.RoleId;
        ClientPlayer.KcpConv = reply.KcpInfo.Conv;
        ClientPlayer.KcpUid = (ulong)reply.KcpInfo.KcpUid;
        ClientPlayer.BattleLevelInfo = reply.BattleInfo;
        ClientPlayer.GameSyncMode = (FRAMESYNC_MODE)reply.SyncMode;
        ClientPlayer.NetRecordMode = (NET_RECORD_MODE)reply.RecordMode;
        ClientPlayer.RandomSeed = reply.BattleInfo.LevelInfo.RandomSeed;
        ClientPlayer.BattleTcpSessionId = reply.SessionId;
        BattleManager.Instance.OnReqEnterLevelResp();
    }

    [Message(CSMsgId.ScHeartBeat, typeof(Int64Net))]
    public void S2C_BattleHeartBeat(Int64Net reply) => _isHeartbeatPending = false;

    /// <summary>Updates the loading progress of a player. Bots show the same progress as the local player.</summary>
    [Message(CSMsgId.ScLoadingLevel, typeof(LoadingLevelRspNet))]
    public void S2C_LoadingLevel(LoadingLevelRspNet reply)
    {
        if (BattleManager.Instance.m_BattleEntrance is LevelBattleEntrance { IsAwaitingEnterLevelResponse: true } entrance)
        {
            OnServerResponded();
            entrance.ExtendEnterLevelTimeout();
            GameLuaBridge.GameBattleSetLoadProgress(reply.RoleId, reply.Progress);
            return;
        }
        var playerManager = BattlePlayerManager.Instance;
        if (!playerManager.IsMultiPlayer())
            return;
        GameLuaBridge.GameBattleSetLoadProgress(reply.RoleId, reply.Progress);
        if (playerManager.GetMainPlayer()?.Data?.RoleId != reply.RoleId)
            return;
        foreach (var player in playerManager.GetAllPlayers())
            if (player.Data is { IsRobot: true } bot)
                GameLuaBridge.GameBattleSetLoadProgress(bot.RoleId, reply.Progress);
    }

    /// <summary>
    /// Starts the battle after loading. In ServerFrameSync mode, only opens the UDP connection, and S2C_StartFrameDungeon starts the battle later.
    /// </summary>
    [Message(CSMsgId.ScEndLoading, typeof(EndLoadingRspNet))]
    public void S2C_EndLoading(EndLoadingRspNet reply)
    {
        bool isServerSync = ClientPlayer.GameSyncMode == FRAMESYNC_MODE.ServerFrameSync;
        if (IsReceiveEndLoading || isServerSync && !reply.AllFinished)
            return;
        IsReceiveEndLoading = true;
        OnServerResponded();
        if (!isServerSync)
        {
            BattleMain.Instance.Battle?.PrepareStart();
            return;
        }
        GameLog.Log("Battle: Server notify all players load finished...");
        ConnectUdp(BattleManager.Instance.OnBattleUdpConnected);
    }

    [Message(CSMsgId.ScStartFrameSync, typeof(StartFrameSyncRspNet))]
    public void S2C_StartFrameDungeon(StartFrameSyncRspNet reply)
    {
        if (!reply.AllFinished || IsReceiveStartFrame)
            return;
        IsReceiveStartFrame = true;
        FrameSyncMgr.Instance.SendFrameCommand(new BattleStartFrame());
        BattleMain.Instance.Battle?.StartBattle();
    }

    [Message(CSMsgId.ScFrameSync, typeof(FrameSyncRspNet))]
    public void S2C_RespFrameSync(FrameSyncRspNet frame)
    {
        FrameSyncMgr.Instance.PushNetFrameCommand(frame);
        ResendUnconfirmedCommandsIfDue(frame.Id);
        if (_isSessionActive && DependsOnServerFrames)
            OnServerResponded();
    }

    /// <summary>
    /// Handles the response to the local player's request to use an item. If the request was accepted, sends the frame command that uses the item.
    /// </summary>
    [Message(CSMsgId.ScUseItemInBattle, typeof(UseItemInBattleRspNet))]
    public void S2C_OnUseItem(UseItemInBattleRspNet reply)
    {
        _pendingItemUseIds.Remove(reply.ConfigId);
        BattleMain.Instance.BattleScene?.MainActor?.OnReceiveUseItem(reply);
    }

    /// <summary>
    /// Creates the drops of a dead monster when the server confirms the kill. Only monsters in LevelConfig.requiredMonsters need this confirmation.
    /// </summary>
    [Message(CSMsgId.ScKillMonster, typeof(KillMonsterRspNet))]
    public void S2C_KillMonsterRspNet(KillMonsterRspNet reply)
    {
        if (!reply.IsRequire)
            return;
        _pendingKillRequests.RemoveAll(kill => kill.Uid == reply.Uid);
        BattleMain.Instance.BattleScene?.MustKillMonsterSCBack(reply.Uid);
    }

    [Message(CSMsgId.ScKickBattle, typeof(KickBattleRspNet))]
    public void S2C_KickBattle(KickBattleRspNet notice) => GameLog.Log("Player be kicked, reason: " + notice.Reason);

    /// <summary>Notifies the UI that the server has received the player's problem report, and prevents further reports about this battle.</summary>
    [Message(CSMsgId.ScFeedbackBattle, typeof(FeedbackBattleRspNet))]
    public void S2C_BattleFeedback(FeedbackBattleRspNet reply)
    {
        GameLog.LogFormat("BattleFeedBack resp id: {0}", reply.FeedbackId);
        GameLuaBridge.BattleFeedbackSuccess();
        BattleMain.Instance.Battle?.IsFeedback = true;
    }

    [Message(CSMsgId.ScObEnter, typeof(OBEnterRspNet))]
    public void S2C_OBEnterRspNet(OBEnterRspNet reply)
    {
        if (Entrance is not WatchBattleEntrance)
            return;
        if (NetAddress.Parse(reply.TcpAddr) is { } address && address.Valid())
        {
            (ClientPlayer.ServerIp, ClientPlayer.TcpPort) = (address.ip, address.port);
            BattleManager.Instance.OnReqEnterBattleResp();
            return;
        }
        if (reply.TcpAddr != "")
            GameLog.LogError("TcpAddr is Error:" + reply.TcpAddr);
        BattleManager.Instance.EnterWatchBattleFail();
    }

    [Message(CSMsgId.ScObEnterRoom, typeof(OBEnterRoomRspNet))]
    public void S2C_OBEnterRoomRspNet(OBEnterRoomRspNet reply)
    {
        OnServerResponded();
        (Entrance as WatchBattleEntrance)?.SetData(reply.FrameList, reply.BattleInfo, reply.MaxFrameId);
    }

    /// <summary>Updates the number of spectators and, after the end of the battle, the id of its last frame.</summary>
    [Message(CSMsgId.ScObUpdate, typeof(OBUpdateNotifyNet))]
    public void S2C_OBUpdateNotifyNet(OBUpdateNotifyNet notice)
    {
        OnServerResponded();
        (Entrance as WatchBattleEntrance)?.UpdateWatchInfo(notice.Count, notice.EndFrameId, notice.BattleEnd);
    }
}
