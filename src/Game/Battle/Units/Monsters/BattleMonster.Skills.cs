using Frameward.Game.Battle.Skills;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Units.Monsters;

// The skills of a monster, which has no slots: they are known by their ids.
public partial class BattleMonster
{
    public MonsterSkillLvSource SkillLvSource => monsterData.SkillLvSource;

    /// <summary>The level of the skill that summoned the monster.</summary>
    public int SummonSkillLv => monsterData.SkillLv;

    /// <summary>The record may be a changed copy. An id that the monster knows already keeps its skill.</summary>
    public void AddSkill(SkillConfig config)
    {
        if (!m_SkillList.ContainsKey(config.id))
            m_SkillList.Add(config.id, new BattleSkill(this, config));
    }

    public void ClearSkill(int id)
    {
        if (!m_SkillList.Remove(id, out var skill))
            return;
        if (SkillController.m_CurFreeSkill == skill)
            SkillController.ForceBreak();
        skill.Dispose();
    }

    /// <summary>A new list, in the order in which the skills were added.</summary>
    public List<int> GetSkillIds()
    {
        var ids = new List<int>(m_SkillList.Count);
        foreach (var (id, _) in m_SkillList)
            ids.Add(id);
        return ids;
    }

    /// <summary>The id by which one of the skills that can be cast now was learned, each as likely as the other; 0 for none.</summary>
    /// <remarks>Not what it has become: another skill may have been learned by that id, or none.</remarks>
    public override int GetCanFreeComboSkillSlotId(bool useWeight)
    {
        var castableIds = ObjectPool<List<int>>.Alloc();
        foreach (var (skillId, skill) in m_SkillList)
            if (skill.CanUseSkill(true))
                castableIds.Add(skillId);
        int id = castableIds.Count == 0 ? 0 : castableIds[BattleRandom.Random(castableIds.Count)];
        ObjectPool<List<int>>.Free(castableIds);
        return id;
    }

    // A monster never says that it has found the skill.
    public override void ChangeSkillActiveId(int src, int target, out bool isFind)
    {
        isFind = false;
        foreach (var (_, skill) in m_SkillList)
            if (src != 0 && target != 0 && skill.SkillConfig?.initialId == src)
                skill.ChangeActiveSkillId(target);
    }

    public override void ChangeSkillRealId(int src, int target, out bool isFind)
    {
        isFind = false;
        foreach (var (_, skill) in m_SkillList)
            if (src != 0 && target != 0 && skill.SkillConfig?.initialId == src)
                skill.ChangeRealSkillId(target);
    }

    public override void ResetSkillToActiveId(int skillId, out bool isFind)
    {
        isFind = false;
        foreach (var (_, skill) in m_SkillList)
            if (skill.m_SkillBaseData.ReplacementSkillId == skillId)
                skill.ResetSkillToActiveId();
    }

    private void InitSkill()
    {
        var skills = DataManager.GetContainer<SkillsConfig>();
        if (Config.attackSkillID != 0 && skills.GetData(Config.attackSkillID) is { } attack)
            AddSkill(attack);
        foreach (int id in Config.skillIDs ?? [])
            if (id != 0 && skills.GetData(id) is { } config && FindSkillAtMonsterLevel(config) is { } skill)
                AddSkill(skill);

        PassiveSkills.Clear();
        foreach (int id in Config.passiveSkillIDs ?? [])
        {
            if (skills.GetData(id) is not { } config || SkillCommonConfig.GetSkillType(config) != (int)SKILL_TYPE.Passive)
                continue;
            var passive = new PassiveSkill(this, config);
            PassiveSkills.Add(passive);
            passive.ApplyRand();
        }
    }

    /// <summary>The record that stands for a skill without a level; null when only a soul link would give the skill, and none does.</summary>
    private SkillConfig? FindSkillAtMonsterLevel(SkillConfig config)
    {
        if (config.level != 0)
            return config;
        var skills = DataManager.GetContainer<SkillsConfig>();
        return SkillLvSource switch
        {
            MonsterSkillLvSource.SelfLv => skills.GetDataByInitialIdAndLevel(config.initialId, MonsterLevel) ?? config,
            MonsterSkillLvSource.SummonCreaterSkillLv when SummonSkillLv != 0 => skills.GetDataByInitialIdAndLevel(config.initialId, SummonSkillLv) ?? config,
            MonsterSkillLvSource.MasterHeroSoul =>
                monsterData.GetVorelSoulLinkSkillLevel(config.id) is not 0 and var level ? skills.GetDataByInitialIdAndLevel(config.initialId, level) : null,
            _ => config,
        };
    }
}
