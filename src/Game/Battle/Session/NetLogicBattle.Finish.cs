using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Net;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

// Reports the result of a battle to the server and handles the response.
public sealed partial class NetLogicBattle
{
    /// <summary>The value that represents full HP in finish requests. HP is sent in units of 1/10000 of max HP.</summary>
    private const int FullHpBasisPoints = 10000;

    /// <summary>If <c>LevelConfig.verifyMode</c> has this value, finish requests include the replay even after a defeat.</summary>
    private const int AlwaysVerifyMode = 2;

    public void C2S_FinishBattle(BATTLE_FINISHTYPE finishType)
    {
        if (BattleMain.Instance.Battle is not { } battle || battle.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish)
            return;
        var request = BuildFinishRequest(battle, finishType);
        GameLog.Log($"Send Finish Battle, finishResult:{finishType}, frame: {FrameSyncMgr.Instance.GetCurRunFrame} battleUid: {request.BattleUid}");
        _pendingFinishRequest = request;
        if (_isSessionActive) // otherwise the request is sent after the session has been resumed
        {
            reqReconnectTimeout = BATTLE_RECONNECT_TIMEOUT;
            BattleTcpNetwork.Instance.Send(CSMsgId.CsFinishBattle, request);
        }
        ClientPlayer.IsSendFinishBattle = true;
        BattleView.Ornament.HideCombo();
    }

    /// <summary>Handles the result of the battle. A win takes effect only after the victory slow motion. Duplicate responses are ignored.</summary>
    [Message(CSMsgId.ScFinishBattle, typeof(FinishBattleRspNet))]
    public void S2C_FinishBattle(FinishBattleRspNet reply)
    {
        if (_hasFinishResponse)
            return;
        (_hasFinishResponse, _pendingFinishRequest) = (true, null);
        OnServerResponded();
        BTimerManager.Instance.Destroy("FinishBattleResp");
        BTimerManager.Instance.Destroy(CustomMsgFrame.EndlessBattleVictoryTimerName);
        GameLog.LogWarning("S2C_FinishBattle");
        BattleManager.Instance.SetReceiveFinishBattleCache(reply);
        if (reply.FinishType != FinishType.Win || !BattleManager.Instance.IsBattlePlayBubblettime())
            BattleManager.Instance.DoReceiveFinishBattle();
    }

    /// <summary>Returns the remaining HP of an actor in ten-thousandths of its maximum HP.</summary>
    public int GetUnitHpPercent(BattleUnit? unit)
    {
        if (unit is not BattleActor { UnitData.Attr: { HP: not 0 } attr } || attr.GetMaxHp() == 0)
            return 0;
        return (new FFactor(attr.HP, attr.GetMaxHp()) * FullHpBasisPoints).integer;
    }

    private FinishBattleReqNet BuildFinishRequest(BaseBattle battle, BATTLE_FINISHTYPE finishType)
    {
        var request = new FinishBattleReqNet
        {
            IsSrvReqFinish = battle.IsServerNoticeEnd,
            BattleUid = ClientPlayer.LevelUid,
            FinishType = (FinishType)finishType,
            ConfigVersion = GameLuaBridge.GetConfigVersion() ?? "",
        };
        var levelType = BattleMain.Instance.GetLevelType();
        var hero = BattlePlayerManager.Instance.GetMainPlayer()?.Hero;
        bool isWin = finishType == BATTLE_FINISHTYPE.Win;
        if (isWin && levelType == BATTLE_LEVEL_TYPE.TowerClimbing && !BattlePlayerManager.Instance.IsMultiPlayer() && hero != null)
            request.FinishHpPercent = GetStartHpBasisPointsForNextFloor(hero.Attr);
        AddStatistics(request, battle.m_BattleStatistics);
        AddUsedItems(request, hero);
        if (isWin || levelType == BATTLE_LEVEL_TYPE.GuildDayFB || battle.m_LevelConfig?.verifyMode == AlwaysVerifyMode)
            AddRecord(request);
        if (levelType == BATTLE_LEVEL_TYPE.INSTANCE_78)
            request.FinishBossHpPercent = GetUnitHpPercent(battle.GetBattleScene()?.GetAllMonster().FindLast(one => one.monsterType == MONSTER_TYPE.Boss));
        return request;
    }

    private static int GetStartHpBasisPointsForNextFloor(BattleAttribute attr)
    {
        var bonus = new FFactor(DataManager.GetContainer<BattleGlobalsConfig>().Global.towerClimbWinHpRate, 1000);
        var maxHp = attr.GetMaxHpF();
        return Math.Min(FullHpBasisPoints, ((bonus * maxHp + FFactor.NewVFactorF1000(attr.HP)) / maxHp).vint.i);
    }

    internal static void AddStatistics(FinishBattleReqNet request, BattleStatistics? statistics)
    {
        int score = 1;
        foreach (var rank in statistics?.GetScoreRank() ?? [])
        {
            request.RankConditions.Add(new BattleRankConditionNet { RankType = rank.rankType, RankValue = rank.rankValue });
            if (rank.isSuccess)
                score++;
        }
        request.ScoreType = request.FinishType is FinishType.Win or FinishType.Tie ? score : 0;
        request.DeathEntityList.Add(statistics?.GetBattleDeadEntityList() ?? []);
    }

    // Adds the items that the hero's skills consumed during the battle to the finish request.
    private static void AddUsedItems(FinishBattleReqNet request, BattleHero? hero)
    {
        // In 3v3 battles, the hero may already have been removed, so the battle keeps a copy of the hero's items.
        var items = BattleManager.Instance.Is3v3Level() ? BattleManager.Instance.Get3v3Battle()?.GetMainActiorSkillCostItems() : hero?.SkillCostItems;
        foreach (var (id, count, type, startCount) in items ?? [])
            if (count != startCount && DataManager.GetContainer<ItemsConfig>().GetData(id) != null)
                request.UsedItems.Add(new TypeIdCount { Type = type, Id = id, Count = startCount - count });
    }

    private static void AddRecord(FinishBattleReqNet request)
    {
        if (ClientPlayer.NetRecordMode != NET_RECORD_MODE.PostTime)
            return;
        var frameSync = FrameSyncMgr.Instance;
        request.RecordFrames.Add(frameSync.GetNetRecordFrames);
        request.MaxFrameId = (int)frameSync.NetRecordMaxFrameId;
        GameLog.LogFormat("FinishBattle Record MaxFrameId: {0}, local frame: {1}", request.MaxFrameId, frameSync.GetCurRunFrame);
    }
}
