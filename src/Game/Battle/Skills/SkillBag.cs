using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Skills;

/// <summary>The skills on a player's skill page. Also tracks replacements and level changes of skills that are not assigned to a slot.</summary>
public sealed class SkillBag(BattleActor owner)
{
    private readonly BattleActor m_Owner = owner;

    public List<SkillBaseData> m_BagSkillList { get; } = [];

    public void Create(IEnumerable<KeyValuePair<int, BattleSkillData>>? skillPage)
    {
        foreach (var (_, skill) in skillPage ?? [])
            m_BagSkillList.Add(new SkillBaseData(m_Owner, skill.CurSkillId, skill.Config));
    }

    public bool HasBaseSkill(int skillId) => Find(skillId) != null;

    /// <summary>
    /// Returns the entry with the given base id (the skill id without the level), or null if there is none. If a skill has been replaced by another one, its
    /// entry keeps the base id of the original skill.
    /// </summary>
    public SkillBaseData? Find(int skillInitialId)
    {
        foreach (var record in m_BagSkillList)
            if (record.SkillConfig?.initialId == skillInitialId)
                return record;
        return null;
    }

    public void AddSkillLevel(int skillInitialId, int level)
    {
        if (skillInitialId != 0 && Find(skillInitialId) is { } record && record.AddSkillLevel(level))
            record.SendChangeEvent();
    }

    /// <summary>Replaces a skill with another one until RevertSkillChanges is called. ResetSkillToActiveId does not undo this replacement.</summary>
    public void ChangeActiveSkillId(int srcSkillId, int targetSkillId)
    {
        if (srcSkillId != 0 && Find(srcSkillId) is { } record && record.ChangeActiveSkillId(targetSkillId))
            record.SendChangeEvent();
    }

    /// <summary>Temporarily replaces a skill with another one. ResetSkillToActiveId undoes the replacement.</summary>
    public void ChangeRealSkillId(int srcSkillId, int targetSkillId)
    {
        if (srcSkillId != 0 && Find(srcSkillId) is { } record && record.ChangeRealSkillId(targetSkillId))
            record.SendChangeEvent();
    }

    public void ResetSkillToActiveId(int skillRealInitialId)
    {
        if (skillRealInitialId == 0)
            return;
        foreach (var record in m_BagSkillList)
        {
            if (record.ReplacementBaseSkillId != skillRealInitialId)
                continue;
            if (record.ResetSkillToActiveId())
                record.SendChangeEvent();
            return;
        }
    }

    /// <summary>Limits or replaces the levels of the skills in the bag, as configured for the current type of battle.</summary>
    public void ApplyLevelSkill()
    {
        foreach (var record in m_BagSkillList)
        {
            // Stop at the first skill that the hero's job does not have. The levels of the remaining skills are not changed.
            if (record.GetSkillLevelForCurrentBattleType() is not { } level)
                return;
            record.TrySetLearnedSkill(record.RealSkillConfig!.initialId + level);
        }
    }

    /// <summary>Undoes all skill replacements and level changes made during the battle.</summary>
    public void RevertSkillChanges()
    {
        foreach (var record in m_BagSkillList)
            record.ResetSkillToInitial();
    }

    public void Dispose()
    {
        foreach (var record in m_BagSkillList)
            record.Dispose();
        m_BagSkillList.Clear();
    }
}
