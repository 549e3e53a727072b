using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Config;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

// What the players have claimed, against what the replay has counted.
public sealed partial class VerifyBattleEntrance
{
    private const int SelfDamageRankType = (int)RANK_CONDITION.SelfTotalHurtAmount;
    private const float DamageTolerance = 0.05f;

    /// <summary>Only a replay of the same tables can prove a player wrong, and only one who has stayed to the end.</summary>
    public VerifyResultType CompareResult(BattleSubmitResultInfo resultInfo, ref VerifyCompareExtraData extraData)
    {
        extraData.IsForceServerLog = false;
        var submitted = resultInfo.SubmitInfo;
        string version = DataManager.Instance.ConfigChecksum;
        if (submitted.ConfigVersion != version)
        {
            GameLog.Log($"verify version not match!, clientVersion: {submitted.ConfigVersion}, serverVersion: {version}");
            return VerifyResultType.Valid;
        }
        if (!IsInEndRoleList(resultInfo.RoleId) || BattleMain.Instance.Statistics is not { } statistics)
            return VerifyResultType.Valid;
        bool isValid = IsDeadEntityMatch(resultInfo, statistics)
            && (CompareDamageValue(statistics.GetScoreRankByVerify(resultInfo.RoleId), submitted.RankConditions, resultInfo.RoleId, out bool isNear) || isNear);
        return isValid ? VerifyResultType.Valid : VerifyResultType.MemoryCheat;
    }

    /// <summary>Whether all that the player calls dead have died.</summary>
    public static bool IsDeadEntityMatch(BattleSubmitResultInfo resultInfo, BattleStatistics statistics)
    {
        var aliveUids = resultInfo.SubmitInfo.DeathEntityList.Where(uid => !statistics.IsDeath(uid)).ToList();
        if (aliveUids.Count > 0)
            GameLog.Log("dead entity not match, verify not dead => " + string.Join(',', aliveUids));
        return aliveUids.Count == 0;
    }

    /// <summary>Whether the role's own damage is exactly that of the replay. Only levels that rank it have it reported.</summary>
    public bool CompareDamageValue(List<LevelScoreRank>? result, IEnumerable<BattleRankConditionNet>? submit, ulong roleId, out bool isHurtNear)
    {
        isHurtNear = false;
        foreach (var submitted in (submit ?? []).Where(rank => rank.RankType == SelfDamageRankType))
        {
            if (result?.Find(rank => rank.rankType == SelfDamageRankType && rank.rankValue != submitted.RankValue) is not { } local)
                continue;
            GameLog.LogFormat("role: {0} damage not match!,submit: {1}, local: {2}, netEndFrame: {3}, localFrame: {4}",
                roleId, submitted.RankValue, local.rankValue, endDataFrameId, FrameSyncMgr.Instance.GetCurRunFrame);
            isHurtNear = Math.Abs(1 - (float)submitted.RankValue / local.rankValue) <= DamageTolerance;
            return false;
        }
        return true;
    }

    private void CallBackVerifyResult()
    {
        if (BattleMain.Instance.Statistics is { } statistics)
        {
            statistics.SetBattleFinish();
            GameLog.LogFormat("ResultFrame: {0}, VerifyFrame: {1}, Verify BattleFinish CostTIme: {2}",
                endDataFrameId, FrameSyncMgr.Instance.GetCurRunFrame, statistics.GetBattleTime());
        }
        var response = new BattleVerifyRspNet
        {
            BattleUid = Record.BattleUid,
            LevelId = Record.BattleInfo.LevelInfo.LevelId,
            VerifyType = verifyData!.VerifyType,
            ResultInfos = { verifyData.ResultInfos.Select(CreateResultInfo) },
            SourceInfo = verifyData,
        };
        var resultCallback = verifyBack;
        verifyBack = null;
        resultCallback?.Invoke(response);
    }

    private BattleVerifyResultInfo CreateResultInfo(BattleSubmitResultInfo submitted)
    {
        var extra = new VerifyCompareExtraData();
        var resultType = CompareResult(submitted, ref extra);
        if (!IsInEndRoleList(submitted.RoleId))
            GameLog.Log("role not in endSubmitList, set verify result valid");
        return new BattleVerifyResultInfo
        {
            RoleId = submitted.RoleId,
            Result = (int)resultType,
            StartBattleMs = submitted.StartBattleMs,
            EndBattleMs = submitted.EndBattleMs,
            ClientVersion = submitted.SubmitInfo.ConfigVersion,
            VerifyBack = submitted.VerifyBack,
            SubmitInfo = submitted.SubmitInfo,
            GameServerId = submitted.GameServerId,
            SaveVerifyLog = extra.IsForceServerLog,
        };
    }

    /// <summary>An answer as it stands in logs: "role 10001 Valid, role 10002 MemoryCheat", or why there is no verdict.</summary>
    public static string Describe(BattleVerifyRspNet response) => (VerifyRetCode)response.RetCode == VerifyRetCode.Verified
        ? string.Join(", ", response.ResultInfos.Select(result => $"role {result.RoleId} {(VerifyResultType)result.Result}"))
        : $"no verdict ({(VerifyRetCode)response.RetCode})";
}

/// <summary>What a comparison tells beside its verdict.</summary>
public struct VerifyCompareExtraData
{
    /// <summary>The replay server is to keep the log of this player's verification.</summary>
    public bool IsForceServerLog;
}

/// <summary>The retCode of a verification server's answer. Only the first comes with verdicts.</summary>
public enum VerifyRetCode
{
    Verified = 0,
    Busy = 1,
    Failed = 2,
    TimedOut = 3,
}
