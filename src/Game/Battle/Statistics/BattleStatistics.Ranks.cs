using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config.Tables.Levels;

namespace Frameward.Game.Battle.Statistics;

// Grades players according to the rank conditions of the level, and forwards statistics to the training mode.
public sealed partial class BattleStatistics
{
    /// <summary>Returns the local player's result for each rank condition of the level.</summary>
    public List<LevelScoreRank> GetScoreRank() => GetScoreRankByPlayer(BattlePlayerManager.Instance.GetMainPlayer());

    public List<LevelScoreRank>? GetScoreRankByVerify(ulong roleId) =>
        BattlePlayerManager.Instance.GetPlayerByRoleId(roleId) is { } player ? GetScoreRankByPlayer(player) : null;

    /// <summary>Returns the player's result for each rank condition of the level, in the same order.</summary>
    public List<LevelScoreRank> GetScoreRankByPlayer(BattlePlayer? player) => player?.Data is not { } data
        ? []
        : [.. (BattleMain.Instance.GetLevelConfig()?.rankConditions ?? []).Select(condition => EvaluateRankCondition(condition, data, player.Hero))];

    /// <summary>
    /// Returns the local player's final grade: 1 plus the number of rank conditions that were met. The grade can exceed the highest value of
    /// <see cref="BATTLE_SCORE"/>.
    /// </summary>
    public int GetFinalRate() => GetGrade(GetScoreRank());

    public int GetFinalRateByVerify(ulong roleId) => GetScoreRankByVerify(roleId) is { } ranks ? GetGrade(ranks) : (int)BATTLE_SCORE.SSS;

    /// <summary>Increments the hero's cast count for the skill in training mode. The hash is unused.</summary>
    public void AccTrainHeroFreeSkill(int skillId, int skillUnitFreeHash) =>
        BattleManager.CurrentTrainingBattle?.AccHeroFreeSkillCount(skillId, skillUnitFreeHash);
    /// <summary>Records damage dealt to a training monster by a skill. entityId identifies the monster.</summary>
    public void AccTrainHeroSkillDamage(int entityId, int skillId, long value) =>
        BattleManager.CurrentTrainingBattle?.AccMonsterSkillHurt(entityId, skillId, value);
    public void AccTrainMonsterTotalHurt(int entityId, long value) => BattleManager.CurrentTrainingBattle?.AccTotalDamage(entityId, value);

    private static int GetGrade(List<LevelScoreRank> ranks) => 1 + ranks.Count(rank => rank.isSuccess);

    private LevelScoreRank EvaluateRankCondition(LevelConfig.RankCondition condition, PlayerData player, BattleHero? hero)
    {
        var type = (RANK_CONDITION)condition.type;
        long value = GetRankConditionValue(type, player, hero);
        bool isMet = type switch
        {
            RANK_CONDITION.BeHitNum or RANK_CONDITION.Revive => value < condition.value,
            RANK_CONDITION.Time => value < condition.value * 1000L,
            RANK_CONDITION.SelfTotalHurtAmount or RANK_CONDITION.SelfLeftHp => value >= condition.value,
            _ => false, // all other conditions only report their value and cannot be met
        };
        return new LevelScoreRank { rankType = condition.type, rankValue = value, isSuccess = isMet };
    }

    private long GetRankConditionValue(RANK_CONDITION type, PlayerData player, BattleHero? hero)
    {
        var manager = BattleManager.Instance;
        var battle = BattleMain.Instance.Battle;
        return type switch
        {
            RANK_CONDITION.BeHitNum => GetBeHitCount(player.Uid),
            RANK_CONDITION.Time => GetBattleTime() + manager.GetDeathPenaltyMs(),
            RANK_CONDITION.Revive => GetRebornCount(player.Uid),
            RANK_CONDITION.SelfTotalHurtAmount => GetHurtAmount(player.Uid),
            RANK_CONDITION.SelfLeftHp when !manager.Is3v3Level() =>
                m_IsFinishStatistics ? FindStatistics(player.Uid)?.leftHpThousandths ?? 0 : GetLeftHpThousandths(hero),
            RANK_CONDITION.KillNum => manager.Get3v3Battle()?.GetKillNum(player.Uid) ?? 0,
            RANK_CONDITION.GetBuffNum => manager.Get3v3Battle()?.OwnSideGetBuffNum(player.Camp) ?? 0,
            RANK_CONDITION.OwnSideHurtMax => manager.Get3v3Battle()?.GetIsOwnSideHurtMax(player.Uid) ?? 0,
            RANK_CONDITION.BeatNumber when battle is TavernBattle tavern => tavern.GetBeatNumber(),
            RANK_CONDITION.TodaySChampion when manager.IsDragonConferenceLevel() && battle is PVEBattle conference => conference.GetTodaySChampion(),
            RANK_CONDITION.PassPhase => manager.GetPassPhase(),
            _ => 0,
        };
    }
}
