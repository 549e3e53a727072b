using Frameward.Game.Battle.Skills;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Units.Monsters;

// Skills of a monster. A monster has no skill slots, so its skills are identified by their id.
public partial class BattleMonster
{
    public MonsterSkillLvSource SkillLvSource => monsterData.SkillLvSource;

    /// <summary>Level of the skill that summoned the monster.</summary>
    public int SummonSkillLv => monsterData.SkillLv;

    /// <summary>Adds a skill, unless the monster already has a skill with this id.</summary>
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

    /// <summary>Returns a new list of the skill ids, in the order in which the skills were added.</summary>
    public List<int> GetSkillIds()
    {
        var ids = new List<int>(m_SkillList.Count);
        foreach (var (id, _) in m_SkillList)
            ids.Add(id);
        return ids;
    }

    /// <summary>Returns the id of a random skill that can be cast now, or 0.</summary>
    /// <remarks>Monsters have no skill slots, so this is a skill id instead of a slot id.</remarks>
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

    // Replaces skill src with skill target (both base ids). target must have a row with job id 0 in JobSkillsConfig.
    public override void ChangeSkillActiveId(int src, int target, out bool isFind)
    {
        isFind = false;
        foreach (var (_, skill) in m_SkillList)
            if (src != 0 && target != 0 && skill.SkillConfig?.initialId == src)
                skill.ChangeActiveSkillId(target);
    }

    /// <summary>Temporarily replaces skill src with skill target (both base ids). target must have a row with job id 0 in JobSkillsConfig.</summary>
    public override void ChangeSkillRealId(int src, int target, out bool isFind)
    {
        isFind = false;
        foreach (var (_, skill) in m_SkillList)
            if (src != 0 && target != 0 && skill.SkillConfig?.initialId == src)
                skill.ChangeRealSkillId(target);
    }

    /// <summary>Undoes ChangeSkillRealId. skillId is the base id of the replacement, not of the original skill.</summary>
    public override void ResetSkillToActiveId(int skillId, out bool isFind)
    {
        isFind = false;
        foreach (var (_, skill) in m_SkillList)
            if (skill.m_SkillBaseData.ReplacementBaseSkillId == skillId)
                skill.ResetSkillToActiveId();
    }

    /// <summary>Adds the monster's configured skills, and all bonus effects of its passive skills.</summary>
    private void InitSkill()
    {
        var skills = DataManager.GetContainer<SkillsConfig>();
        if (Config.attackSkillID != 0 && skills.GetData(Config.attackSkillID) is { } attack)
            AddSkill(attack);
        foreach (int id in Config.skillIDs ?? [])
            if (id != 0 && skills.GetData(id) is { } config && FindSkillAtEffectiveLevel(config) is { } skill)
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

    /// <summary>Returns the configuration for the level at which the monster casts the skill, or null if the monster cannot use the skill.</summary>
    private SkillConfig? FindSkillAtEffectiveLevel(SkillConfig config)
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
