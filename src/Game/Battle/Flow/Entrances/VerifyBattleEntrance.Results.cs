using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Config;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

// Compares the results submitted by the players with those of the replay.
public sealed partial class VerifyBattleEntrance
{
    private const int TotalDamageRankType = (int)RANK_CONDITION.SelfTotalHurtAmount;
    private const float DamageTolerance = 0.05f;

    /// <summary>
    /// Compares a player's submitted result with the replay. If the config tables differ or the player left early, the result always counts as valid.
    /// </summary>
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
        bool isValid = IsVictoryReached(submitted, statistics) && IsDeadEntityMatch(resultInfo, statistics)
            && (CompareDamageValue(statistics.GetScoreRankByVerify(resultInfo.RoleId), submitted.RankConditions, resultInfo.RoleId, out bool isNear) || isNear);
        return isValid ? VerifyResultType.Valid : VerifyResultType.MemoryCheat;
    }

    /// <summary>
    /// Returns false if the player reported a victory that the replay has not reached. In PvP battles, returns true, because the replay only determines whether
    /// one of the sides has won.
    /// </summary>
    private static bool IsVictoryReached(FinishBattleReqNet submitted, BattleStatistics statistics)
    {
        if (submitted.FinishType != FinishType.Win || ClientPlayer.IsPvp || statistics.IsWinBattle())
            return true;
        GameLog.Log("victory not match, the battle is not won in the replay");
        return false;
    }

    /// <summary>Returns whether all entities that the player reported as dead have also died in the replay.</summary>
    public static bool IsDeadEntityMatch(BattleSubmitResultInfo resultInfo, BattleStatistics statistics)
    {
        var aliveUids = resultInfo.SubmitInfo.DeathEntityList.Where(uid => !statistics.IsDeath(uid)).ToList();
        if (aliveUids.Count > 0)
            GameLog.Log("dead entity not match, verify not dead => " + string.Join(',', aliveUids));
        return aliveUids.Count == 0;
    }

    /// <summary>Returns whether the submitted damage of a player matches the replay exactly. Also returns true if no damage was submitted.</summary>
    /// <param name="isHurtNear">Whether the damage differs, but is within the tolerance.</param>
    public bool CompareDamageValue(List<LevelScoreRank>? result, IEnumerable<BattleRankConditionNet>? submit, ulong roleId, out bool isHurtNear)
    {
        isHurtNear = false;
        foreach (var submitted in (submit ?? []).Where(rank => rank.RankType == TotalDamageRankType))
        {
            if (result?.Find(rank => rank.rankType == TotalDamageRankType && rank.rankValue != submitted.RankValue) is not { } local)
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

    /// <summary>Formats the verification results for the log. If the battle could not be verified, returns the reason.</summary>
    public static string FormatResults(BattleVerifyRspNet response) => (VerificationStatus)response.RetCode == VerificationStatus.Verified
        ? string.Join(", ", response.ResultInfos.Select(result => $"role {result.RoleId} {(VerifyResultType)result.Result}"))
        : $"no result ({(VerificationStatus)response.RetCode})";
}

/// <summary>Additional results of a comparison.</summary>
public struct VerifyCompareExtraData
{
    /// <summary>Whether the server should keep the verification log of this player. Always false.</summary>
    public bool IsForceServerLog;
}

/// <summary>The return code of a verification response. Only Verified responses contain results.</summary>
public enum VerificationStatus
{
    Verified = 0,
    Busy = 1,
    /// <summary>The battle could not be started.</summary>
    Failed = 2,
    TimedOut = 3,
}
