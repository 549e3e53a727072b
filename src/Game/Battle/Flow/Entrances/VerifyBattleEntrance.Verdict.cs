using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Config;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

// What the players have claimed, against what the replay has counted.
public sealed partial class VerifyBattleEntrance
{
    private const int OwnDamage = (int)RANK_CONDITION.SelfTotalHurtAmount;
    private const float DamageTolerance = 0.05f;

    /// <summary>Only a replay of the same tables can prove a player wrong, and only one who has stayed to the end.</summary>
    public VerifyResultType CompareResult(BattleSubmitResultInfo resultInfo, ref VerifyCompareExtraData extraData)
    {
        extraData.IsForceServerLog = false;
        var claim = resultInfo.SubmitInfo;
        string version = DataManager.Instance.ConfigChecksum;
        if (claim.ConfigVersion != version)
        {
            GameLog.Log($"verify version not match!, clientVersion: {claim.ConfigVersion}, serverVersion: {version}");
            return VerifyResultType.Valid;
        }
        if (!IsInEndRoleList(resultInfo.RoleId) || BattleMain.Instance.Statistics is not { } statistics)
            return VerifyResultType.Valid;
        bool isHonest = IsDeadEntityMatch(resultInfo, statistics)
            && (CompareDamageValue(statistics.GetScoreRankByVerify(resultInfo.RoleId), claim.RankConditions, resultInfo.RoleId, out bool isNear) || isNear);
        return isHonest ? VerifyResultType.Valid : VerifyResultType.MemoryCheat;
    }

    /// <summary>Whether all that the player calls dead have died.</summary>
    public static bool IsDeadEntityMatch(BattleSubmitResultInfo resultInfo, BattleStatistics statistics)
    {
        var alive = resultInfo.SubmitInfo.DeathEntityList.Where(uid => !statistics.IsDeath(uid)).ToList();
        if (alive.Count > 0)
            GameLog.Log("dead entity not match, verify not dead => " + string.Join(',', alive));
        return alive.Count == 0;
    }

    /// <summary>Whether the role's own damage is exactly that of the replay. Only levels that rank it have it reported.</summary>
    public bool CompareDamageValue(List<LevelScoreRank>? result, IEnumerable<BattleRankConditionNet>? submit, ulong roleId, out bool isHurtNear)
    {
        isHurtNear = false;
        foreach (var claim in (submit ?? []).Where(rank => rank.RankType == OwnDamage))
        {
            if (result?.Find(rank => rank.rankType == OwnDamage && rank.rankValue != claim.RankValue) is not { } local)
                continue;
            GameLog.LogFormat("role: {0} damage not match!,submit: {1}, local: {2}, netEndFrame: {3}, localFrame: {4}",
                roleId, claim.RankValue, local.rankValue, endDataFrameId, FrameSyncMgr.Instance.GetCurRunFrame);
            isHurtNear = Math.Abs(1 - (float)claim.RankValue / local.rankValue) <= DamageTolerance;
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
            ResultInfos = { verifyData.ResultInfos.Select(Judge) },
            SourceInfo = verifyData,
        };
        var answer = verifyBack;
        verifyBack = null;
        answer?.Invoke(response);
    }

    private BattleVerifyResultInfo Judge(BattleSubmitResultInfo submitted)
    {
        var extra = new VerifyCompareExtraData();
        var verdict = CompareResult(submitted, ref extra);
        if (!IsInEndRoleList(submitted.RoleId))
            GameLog.Log("role not in endSubmitList, set verify result valid");
        return new BattleVerifyResultInfo
        {
            RoleId = submitted.RoleId,
            Result = (int)verdict,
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
