using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Skills;

/// <summary>The skills of a player's skill page. It takes the changes of id and level for those that no slot holds.</summary>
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

    /// <summary>The first record whose base skill has that initial id.</summary>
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

    public void ChangeActiveSkillId(int srcSkillId, int targetSkillId)
    {
        if (srcSkillId != 0 && Find(srcSkillId) is { } record && record.ChangeActiveSkillId(targetSkillId))
            record.SendChangeEvent();
    }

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
            if (record.ReplacementSkillId != skillRealInitialId)
                continue;
            if (record.ResetSkillToActiveId())
                record.SendChangeEvent();
            return;
        }
    }

    /// <summary>Fits the levels to the kind of battle, up to the first skill that the job does not know.</summary>
    public void ApplyLevelSkill()
    {
        foreach (var record in m_BagSkillList)
        {
            if (record.GetLevelForBattle() is not { } level)
                return;
            record.SetActiveSkill(record.RealSkillConfig!.initialId + level);
        }
    }

    /// <summary>Makes the skills what they were when the battle began.</summary>
    public void RevertChanges()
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
