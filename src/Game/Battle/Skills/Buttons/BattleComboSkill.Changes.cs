using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

// Methods that equipment and scripts use to change the skills of a slot. All skill ids are base ids, which are the same for all levels.
public partial class BattleComboSkill
{
    // Selects the skills to change. Only pass static lambdas, because logic steps must not allocate memory.
    private delegate bool SkillMatcher(BattleSkill skill, int initialId);

    /// <summary>Matches a skill by its original base id, even if it has since been replaced with another skill.</summary>
    private static readonly SkillMatcher _matchesBaseId = static (skill, id) => skill.SkillConfig?.initialId == id;
    /// <summary>Matches like _matchesBaseId, but excludes the special skills of the tavern game mode.</summary>
    private static readonly SkillMatcher _matchesNonTavernSkillByBaseId = static (skill, id) => skill.SkillConfig?.initialId == id && !skill.m_IsTavrenSkill;
    private static readonly SkillMatcher _matchesReplacementId = static (skill, id) => skill.m_SkillBaseData.ReplacementBaseSkillId == id;

    /// <summary>Replaces a skill with another one until the hero dies. ResetSkillToActiveId does not undo this.</summary>
    public void ChangeSkillActiveId(int srcSkillId, int targetSkillId, out bool isFind) =>
        isFind = targetSkillId != 0 && ChangeMatchingSkills(_matchesNonTavernSkillByBaseId, srcSkillId, targetSkillId,
            static (skill, id) => skill.ChangeActiveSkillId(id));

    /// <summary>Temporarily replaces a skill, both on the button and for later casts. ResetSkillToActiveId undoes the replacement.</summary>
    public void ChangeSkillRealId(int srcSkillId, int targetSkillId, out bool isFind) =>
        isFind = targetSkillId != 0 && ChangeMatchingSkills(_matchesNonTavernSkillByBaseId, srcSkillId, targetSkillId,
            static (skill, id) => skill.ChangeRealSkillId(id));

    public void AddSkillLevel(int skillInitialId, int level, out bool isFind) =>
        isFind = level > 0 && ChangeMatchingSkills(_matchesBaseId, skillInitialId, level, static (skill, levels) => skill.AddSkillLevel(levels));

    public void ResetSkillToActiveId(int skillRealInitialId, out bool isFind) =>
        isFind = ChangeMatchingSkills(_matchesReplacementId, skillRealInitialId, 0, static (skill, _) => skill.ResetSkillToActiveId());

    /// <summary>
    /// Queues a level change that lasts for one cooldown cycle. It starts when the skill next comes off cooldown, or when ApplySkillRealLevelChange is called.
    /// </summary>
    public void ChangeSkillRealLevel(int skillInitialId, int level, out bool isFind) =>
        isFind = level != 0 && ChangeMatchingSkills(_matchesBaseId, skillInitialId, level, static (skill, levels) => skill.ChangeSkillRealLevel(levels));

    /// <summary>Increases the playback speed of a skill, or decreases it if isAdd is false. The value is in thousandths of the normal speed.</summary>
    public void ChangeSkillPlaySpeed(int skillId, int value, bool isAdd, out bool isFind) =>
        isFind = ChangeMatchingSkills(_matchesBaseId, skillId, (value, isAdd),
            static (skill, change) => skill.ChangeExtraPlaySpeed(change.value, change.isAdd));

    /// <summary>
    /// Queues a temporary level change for all skills of the given type whose original level is between min and max. See ChangeSkillRealLevel.
    /// </summary>
    public void ChangeRealSkillLevelByPandoraSkillType(int pandoraType, int min, int max, int level, out bool isFind)
    {
        isFind = false;
        if (level == 0)
            return;
        foreach (var skill in m_SkillList)
        {
            if (skill.SkillConfig is not { } row || SkillCommonConfig.GetSkillPandora(row) != pandoraType || row.level < min || row.level > max)
                continue;
            skill.ChangeSkillRealLevel(level);
            isFind = true;
        }
    }

    public void ApplySkillRealLevelChange()
    {
        foreach (var skill in m_SkillList)
            skill.ApplySkillRealLevelChange();
    }

    public void AddSkillLevelBySkillPandoraType(int skillPandoraType, int sLevelMin, int sLevelMax, int level)
    {
        foreach (var skill in m_SkillList)
            if (MatchesSkillCategory(skill, skillPandoraType) && IsEffectiveSkillLevelInRange(skill, sLevelMin, sLevelMax))
                skill.AddSkillLevel(level);
    }

    /// <summary>
    /// Reduces the cooldowns of all skills of the given type and level range. The reduction is in thousandths of the configured cooldown and lasts until the
    /// hero dies. Type 0 matches all types.
    /// </summary>
    public void ReduceSkillCdBySkillPandoraType(int skillPandoraType, int sLevelMin, int sLevelMax, int reduceValue)
    {
        foreach (var skill in m_SkillList)
            if (MatchesSkillCategory(skill, skillPandoraType) && IsEffectiveSkillLevelInRange(skill, sLevelMin, sLevelMax))
                skill.ReduceCD(reduceValue, true, false, 0);
    }

    /// <summary>
    /// Reduces the cooldown of all skills in the given level range until the hero dies. The value is in thousandths of the configured cooldown if type is 1,
    /// otherwise in ms.
    /// </summary>
    public void ReduceSkillCd(int sLevelMin, int sLevelMax, int type, int value)
    {
        var (rate, time) = type == 1 ? (value, 0) : (0, value);
        foreach (var skill in m_SkillList)
            if (IsEffectiveSkillLevelInRange(skill, sLevelMin, sLevelMax))
                skill.ReduceCD(rate, true, false, time);
    }

    /// <summary>
    /// Makes all skills of the given type consume an item with each cast. They can still be cast without the item. Only affects skills that the job unlocks
    /// between hero levels sLevelMin and sLevelMax.
    /// </summary>
    public void AddSkillItemCost(int skillPandoraType, int sLevelMin, int sLevelMax, int costItemId, int costItemNum, int jobId)
    {
        foreach (var skill in m_SkillList)
            if (MatchesSkillCategory(skill, skillPandoraType) && GetUnlockLevel(jobId, skill.SkillConfig!) is { } level && level >= sLevelMin
                && level <= sLevelMax)
                skill.AddSkillExtraCostItem(costItemId, costItemNum);
    }

    /// <summary>Removes all cooldown reductions made by BattleSkill.ReduceCD. A running cooldown does not change.</summary>
    public void ClearAllSkillExtraCD() => ForEachSkill(0, static (skill, _) => skill.ClearExtraCD());
    /// <summary>Clears all charge time reductions.</summary>
    public void ClearAllSkillExtraChargeCD() => ForEachSkill(0, static (skill, _) => skill.ClearExtraChargeCD());
    /// <summary>Resets the maximum charge time of all skills to the configured value. A charging skill is cast automatically when this time is up.</summary>
    public void ClearAllSkillExtraMaxChargeFreeCD() => ForEachSkill(0, static (skill, _) => skill.ClearExtraMaxChargeFreeCD());
    /// <summary>Removes all cast time reductions.</summary>
    public void ClearAllSkillExtraSingCD() => ForEachSkill(0, static (skill, _) => skill.ClearExtraSingCD());
    /// <summary>
    /// Resets the cancel windows of all skills to their original length. The cancel window is the last part of a skill, in which the next skill can already be
    /// cast.
    /// </summary>
    public void ClearAllSkillPreDetectReduce() => ForEachSkill(0, static (skill, _) => skill.ClearPreDetectReduce());

    /// <summary>Calls the action for each skill of the chain and each QTE follow-up skill.</summary>
    public void ForEachSkill<T>(T value, Action<BattleSkill, T> action)
    {
        foreach (var skill in m_SkillList)
        {
            action(skill, value);
            if (skill.m_QteTargetSkill is { } target)
                action(target, value);
        }
    }

    /// <summary>Applies the skill level caps and fixed skill levels of the current battle type to the skills in this slot.</summary>
    public void ApplyLevelSkill(SpawnReason lifeStart)
    {
        foreach (var skill in m_SkillList)
        {
            // Stop at the first skill that the hero's job does not have. The levels of the remaining skills are not changed.
            if (skill.m_SkillBaseData.GetSkillLevelForCurrentBattleType() is not { } level)
                return;
            // Always notify the scripts on spawn, even if the level has not changed.
            if (lifeStart == SpawnReason.Birth || level != skill.RealSkillConfig?.level)
                skill.ChangeSkillLv(level);
        }
    }

    /// <summary>Undoes all skill replacements, level changes and speed changes made during the battle.</summary>
    public void RevertSkillChanges()
    {
        foreach (var skill in m_SkillList)
            skill.RevertSkillChanges();
    }

    private static bool MatchesSkillCategory(BattleSkill skill, int pandoraType) =>
        skill.SkillConfig is { } row && (pandoraType == 0 || SkillCommonConfig.GetSkillPandora(row) == pandoraType);

    private static bool IsEffectiveSkillLevelInRange(BattleSkill skill, int min, int max) =>
        skill.RealSkillConfig is { } row && row.level >= min && row.level <= max;

    private static int? GetUnlockLevel(int jobId, SkillConfig skill)
    {
        if (DataManager.GetContainer<JobSkillsConfig>().getData(jobId, skill.initialId) is not { } jobSkill)
            return null;
        int lowest = 100;
        foreach (var learning in jobSkill.skillLeanLvs ?? [])
            lowest = Math.Min(lowest, learning.level);
        return lowest;
    }

    private bool ChangeMatchingSkills<T>(SkillMatcher match, int initialId, T value, Action<BattleSkill, T> change)
    {
        if (initialId == 0)
            return false;
        bool isFind = false;
        foreach (var skill in m_SkillList)
        {
            if (!match(skill, initialId))
                continue;
            change(skill, value);
            isFind = true;
        }
        return isFind;
    }
}
