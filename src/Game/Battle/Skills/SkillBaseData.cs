using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

/// <summary>Which skill a skill is, in three layers: the base it began the battle as, the active one that is learned, the real one that is cast.</summary>
/// <remarks>A change answers whether it rewrote the record. One that leads to an id without a row changes nothing.</remarks>
public sealed class SkillBaseData(BattleActor owner)
{
    public int SkillId;
    public SkillConfig? SkillConfig;
    public int ActiveSkillId;
    public SkillConfig? ActiveSkillConfig;
    public int RealSkillId;
    public SkillConfig? RealSkillConfig;

    /// <summary>The initial id that the real skill takes once it is free again; 0 for none.</summary>
    public int nextRealSkillId;

    private int _awaitedCastHash; // its UniHash

    /// <summary>Levels that wait to be added to the real skill.</summary>
    public int extraRealSkillLevelAdd;

    public readonly BattleActor m_Owner = owner;

    /// <summary>Null for the records of the skill bag.</summary>
    public BattleSkill? m_BattleSkill;

    public SkillBaseData(BattleActor owner, int skillId, SkillConfig? config) : this(owner)
    {
        (SkillId, SkillConfig) = (skillId, config);
        ResetSkillToInitial();
    }

    /// <summary>The skill is not what it was when the battle began, or will not be for long.</summary>
    internal bool HasChanges => (SkillId, SkillId) != (ActiveSkillId, RealSkillId) || nextRealSkillId != 0 || extraRealSkillLevelAdd != 0;

    public void SetSkill(BattleSkill? skill) => m_BattleSkill = skill;

    public bool AddSkillLevel(int level) =>
        level > 0 && ActiveSkillConfig is { } active && FindCappedSkillId(active.initialId, active.level + level) is { } id && SetActiveSkill(id);

    /// <summary>Learns another skill at the present level.</summary>
    public bool ChangeActiveSkillId(int skillInitialId) =>
        skillInitialId != 0 && ActiveSkillConfig is { } active && FindCappedSkillId(skillInitialId, active.level) is { } id && SetActiveSkill(id);

    /// <summary>Sets the level without a cap.</summary>
    public bool UpdateSkillLevel(int newLevel) => ActiveSkillConfig is { } active && SetActiveSkill(active.initialId + newLevel);

    /// <summary>
    /// Casts another skill in place of the active one: now, or when the skill is no longer busy.
    /// The latest call counts, also of <see cref="ResetSkillToActiveId"/>.
    /// </summary>
    public bool ChangeRealSkillId(int skillInitialId)
    {
        if (skillInitialId == 0 || ActiveSkillConfig is not { } active)
            return false;
        bool wasWaiting = skillInitialId == nextRealSkillId;
        nextRealSkillId = 0;
        if (skillInitialId == RealSkillConfig?.initialId)
            return false;
        // Looked up before it waits: whoever asks for a skill that the job does not know hears of it at once.
        int? id = skillInitialId == active.initialId ? ActiveSkillId : FindCappedSkillId(skillInitialId, active.level);
        if (id == null)
            return false;
        if (m_BattleSkill is { } skill && (skill.m_IsCoolDown || MustWaitForCast(skill, wasWaiting)))
        {
            DelaySkillChange(skillInitialId, wasWaiting);
            return false;
        }
        if (id != ActiveSkillId)
            return SetRealSkill(id.Value);
        (RealSkillId, RealSkillConfig) = (ActiveSkillId, active);
        return true;
    }

    /// <summary>Casts the active skill again: now, or when the skill is no longer busy.</summary>
    public bool ResetSkillToActiveId()
    {
        nextRealSkillId = 0;
        if (RealSkillId == ActiveSkillId || ActiveSkillConfig is not { } active)
            return false;
        if (m_BattleSkill != null && (m_BattleSkill.m_IsCoolDown || m_Owner.SkillController.m_CurFreeSkill == m_BattleSkill))
            DelaySkillChange(active.initialId, false);
        else
            (RealSkillId, RealSkillConfig) = (ActiveSkillId, active);
        return true;
    }

    public void ChangeSkillRealLevel(int level) => extraRealSkillLevelAdd += level;

    /// <summary>Lowers no skill below its first level: the ids before that one are another skill's.</summary>
    public bool ApplyExtraRealSkillLevelAdd()
    {
        int levels = extraRealSkillLevelAdd;
        extraRealSkillLevelAdd = 0;
        return levels != 0 && RealSkillConfig is { } real
            && FindCappedSkillId(real.initialId, Math.Max(real.level + levels, Math.Min(real.level, 1))) is { } id && SetRealSkill(id);
    }

    /// <summary>Brings the real skill back to the level of the active one.</summary>
    public bool ResetSkillRealLevel() =>
        RealSkillConfig is { } real && ActiveSkillConfig is { } active
        && FindCappedSkillId(real.initialId, active.level) is { } id && id != real.initialId + real.level && SetRealSkill(id);

    public bool ResetSkillToInitial()
    {
        ActiveSkillId = RealSkillId = SkillId;
        ActiveSkillConfig = RealSkillConfig = SkillConfig;
        nextRealSkillId = extraRealSkillLevelAdd = 0;
        return true;
    }

    public void SendChangeEvent() => m_Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSkillIdChange, SkillConfig?.initialId ?? 0);

    /// <summary>The level that this kind of battle gives the real skill; null when the owner's job does not know the skill.</summary>
    public int? GetLevelForBattle()
    {
        if (RealSkillConfig is not { } real || FindJobSkill(real.initialId) is not { } jobSkill)
            return null;
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        int levelType = (int)BattleMain.Instance.GetLevelType();
        if (jobSkill.skillMaxLv2 != 0 && Array.Exists(global.commDiscount2s ?? [], entry => entry.type == levelType && entry.index == 1))
            return Math.Min(real.level, jobSkill.skillMaxLv2);
        bool isFixed = jobSkill.skillDefaultLv1 is not (0 or -1) && global.commDiscount4s.AsSpan().Contains(levelType);
        return isFixed ? jobSkill.skillDefaultLv1 : real.level;
    }

    /// <summary>Ids, rows and owner stay readable: projectiles outlive their skill.</summary>
    public void Dispose() => m_BattleSkill = null;

    /// <summary>Makes a skill both the active and the real one.</summary>
    internal bool SetActiveSkill(int id)
    {
        if (!SetRealSkill(id))
            return false;
        (ActiveSkillId, ActiveSkillConfig) = (id, RealSkillConfig);
        nextRealSkillId = 0;
        return true;
    }

    /// <summary>The initial id of the other skill as which this one is cast, or will be once it is free; null when it is itself.</summary>
    internal int? ReplacementSkillId => nextRealSkillId == 0 ? RealSkillId == ActiveSkillId ? null : RealSkillConfig?.initialId
        : nextRealSkillId == ActiveSkillConfig?.initialId ? null : nextRealSkillId;

    /// <summary>A change waits for the cast that ran when it was asked for. Who attacks without a pause would wait for ever for the end of all.</summary>
    private bool MustWaitForCast(BattleSkill skill, bool wasWaiting)
    {
        var player = m_Owner.SkillController;
        return player.IsInFreeSkillLogicFrame() && player.m_CurFreeSkill is { } running
            && (!wasWaiting || running.UniHash == _awaitedCastHash || running == skill);
    }

    private void DelaySkillChange(int skillInitialId, bool wasWaiting)
    {
        nextRealSkillId = skillInitialId;
        if (!wasWaiting)
            _awaitedCastHash = m_Owner.SkillController.m_CurFreeSkill?.UniHash ?? 0;
    }

    private bool SetRealSkill(int id)
    {
        if (DataManager.GetContainer<SkillsConfig>().GetData(id) is not { } config)
        {
            GameLog.LogErrorFormat("No Skill Config Found: {0}", id);
            return false;
        }
        (RealSkillId, RealSkillConfig) = (id, config);
        return true;
    }

    /// <summary>The id of a skill at a level, or at the highest that the owner's job allows.</summary>
    private int? FindCappedSkillId(int initialId, int level) =>
        FindJobSkill(initialId) is { } jobSkill ? initialId + Math.Min(jobSkill.skillMaxLv, level) : null;

    private JobSkillConfig? FindJobSkill(int initialId)
    {
        int jobId = m_Owner.UnitData.JobId;
        var jobSkill = DataManager.GetContainer<JobSkillsConfig>().getData(jobId, initialId);
        if (jobSkill == null)
            GameLog.LogErrorFormat("job {0} and skillId {1} jobSkillConfig not found!", jobId, initialId);
        return jobSkill;
    }
}
