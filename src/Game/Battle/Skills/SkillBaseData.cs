using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

/// <summary>
/// The ids of a skill: SkillId is the original skill, ActiveSkillId is the version that the actor has learned, and RealSkillId is the skill that the next cast
/// will use.
/// </summary>
/// <remarks>Methods that change these ids return true if an id may have changed.</remarks>
public sealed class SkillBaseData(BattleActor owner)
{
    public int SkillId;
    public SkillConfig? SkillConfig;
    public int ActiveSkillId;
    public SkillConfig? ActiveSkillConfig;
    public int RealSkillId;
    public SkillConfig? RealSkillConfig;

    /// <summary>
    /// The base id (without the level) of the skill that will replace this one when the current cast or cooldown ends, or 0 if no replacement is pending.
    /// </summary>
    public int nextRealSkillId;

    private int _awaitedCastHash; // the UniHash of the cast that must end before the skill is replaced

    /// <summary>The number of levels that <see cref="ApplyExtraRealSkillLevelAdd"/> will add to the skill. A negative number lowers the level.</summary>
    public int extraRealSkillLevelAdd;

    public readonly BattleActor m_Owner = owner;

    /// <summary>The skill that uses this data. Null for entries of a <see cref="SkillBag"/>.</summary>
    public BattleSkill? m_BattleSkill;

    public SkillBaseData(BattleActor owner, int skillId, SkillConfig? config) : this(owner)
    {
        (SkillId, SkillConfig) = (skillId, config);
        ResetSkillToInitial();
    }

    /// <summary>Whether the skill or its level differs from the original, or whether a change is pending.</summary>
    internal bool HasChanges => (SkillId, SkillId) != (ActiveSkillId, RealSkillId) || nextRealSkillId != 0 || extraRealSkillLevelAdd != 0;

    public void SetSkill(BattleSkill? skill) => m_BattleSkill = skill;

    /// <summary>
    /// Raises the level of the learned skill, but not above the maximum for the owner's job. Also ends any temporary replacement of the skill.
    /// </summary>
    public bool AddSkillLevel(int level) =>
        level > 0 && ActiveSkillConfig is { } active && FindSkillIdForLevel(active.initialId, active.level + level) is { } id && TrySetLearnedSkill(id);

    /// <summary>Replaces the learned skill with another one, and keeps the skill level.</summary>
    public bool ChangeActiveSkillId(int skillInitialId) =>
        skillInitialId != 0 && ActiveSkillConfig is { } active && FindSkillIdForLevel(skillInitialId, active.level) is { } id && TrySetLearnedSkill(id);

    /// <summary>Sets the level without checking the maximum.</summary>
    public bool UpdateSkillLevel(int newLevel) => ActiveSkillConfig is { } active && TrySetLearnedSkill(active.initialId + newLevel);

    /// <summary>
    /// Temporarily replaces the learned skill with another one. If the actor is casting or the skill's own cooldown is running, the replacement takes effect
    /// afterwards.
    /// </summary>
    public bool ChangeRealSkillId(int skillInitialId)
    {
        if (skillInitialId == 0 || ActiveSkillConfig is not { } active)
            return false;
        bool wasWaiting = skillInitialId == nextRealSkillId;
        nextRealSkillId = 0;
        if (skillInitialId == RealSkillConfig?.initialId)
            return false;
        // Check the id before postponing the change, so that the error for an invalid id is logged immediately.
        int? id = skillInitialId == active.initialId ? ActiveSkillId : FindSkillIdForLevel(skillInitialId, active.level);
        if (id == null)
            return false;
        if (m_BattleSkill is { } skill && (skill.m_IsCoolDown || MustWaitForCast(skill, wasWaiting)))
        {
            PostponeSkillChange(skillInitialId, wasWaiting);
            return false;
        }
        if (id != ActiveSkillId)
            return TrySetRealSkill(id.Value);
        (RealSkillId, RealSkillConfig) = (ActiveSkillId, active);
        return true;
    }

    /// <summary>Restores the learned skill after a temporary replacement. The change may be postponed until the current cast or cooldown has ended.</summary>
    public bool ResetSkillToActiveId()
    {
        nextRealSkillId = 0;
        if (RealSkillId == ActiveSkillId || ActiveSkillConfig is not { } active)
            return false;
        if (m_BattleSkill != null && (m_BattleSkill.m_IsCoolDown || m_Owner.SkillController.m_CurFreeSkill == m_BattleSkill))
            PostponeSkillChange(active.initialId, false);
        else
            (RealSkillId, RealSkillConfig) = (ActiveSkillId, active);
        return true;
    }

    public void ChangeSkillRealLevel(int level) => extraRealSkillLevelAdd += level;

    /// <summary>Applies the pending level changes, but never lowers the level below 1.</summary>
    public bool ApplyExtraRealSkillLevelAdd()
    {
        int levels = extraRealSkillLevelAdd;
        extraRealSkillLevelAdd = 0;
        return levels != 0 && RealSkillConfig is { } real
            && FindSkillIdForLevel(real.initialId, Math.Max(real.level + levels, Math.Min(real.level, 1))) is { } id && TrySetRealSkill(id);
    }

    /// <summary>Resets the skill's effective level to its learned level.</summary>
    public bool ResetSkillRealLevel() =>
        RealSkillConfig is { } real && ActiveSkillConfig is { } active
        && FindSkillIdForLevel(real.initialId, active.level) is { } id && id != real.initialId + real.level && TrySetRealSkill(id);

    public bool ResetSkillToInitial()
    {
        ActiveSkillId = RealSkillId = SkillId;
        ActiveSkillConfig = RealSkillConfig = SkillConfig;
        nextRealSkillId = extraRealSkillLevelAdd = 0;
        return true;
    }

    public void SendChangeEvent() => m_Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSkillIdChange, SkillConfig?.initialId ?? 0);

    /// <summary>Returns the skill level for the current type of battle, or null if the owner's job does not have the skill.</summary>
    public int? GetSkillLevelForCurrentBattleType()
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

    /// <summary>Clears the reference to the skill, but keeps the ids and config rows, because projectiles can outlive the skill and still read them.</summary>
    public void Dispose() => m_BattleSkill = null;

    /// <summary>Replaces the learned skill with the given one. All later casts use the new skill.</summary>
    internal bool TrySetLearnedSkill(int id)
    {
        if (!TrySetRealSkill(id))
            return false;
        (ActiveSkillId, ActiveSkillConfig) = (id, RealSkillConfig);
        nextRealSkillId = 0;
        return true;
    }

    /// <summary>
    /// The base id (without the level) of the skill that replaces the learned skill on the next cast, or null if the learned skill is not replaced. A temporary
    /// level change also counts as a replacement.
    /// </summary>
    internal int? ReplacementBaseSkillId => nextRealSkillId == 0 ? RealSkillId == ActiveSkillId ? null : RealSkillConfig?.initialId
        : nextRealSkillId == ActiveSkillConfig?.initialId ? null : nextRealSkillId;

    /// <summary>Returns whether replacing the skill must be postponed until the current cast ends.</summary>
    private bool MustWaitForCast(BattleSkill skill, bool wasWaiting)
    {
        var skillController = m_Owner.SkillController;
        if (skillController.m_CurFreeSkill is not { } running)
            return false;
        // During the cast time or while charging, only the skill that is being cast must not change.
        bool isPreparing = running == skill && (running.IsInTimedCastPhase || running.IsStartingNextCastPhase);
        // A pending skill replacement waits for the cast that was running when the replacement was requested. Later casts delay it only if they use the
        // skill that is being replaced.
        return isPreparing || skillController.IsInFreeSkillLogicFrame() && (!wasWaiting || running.UniHash == _awaitedCastHash || running == skill);
    }

    private void PostponeSkillChange(int skillInitialId, bool wasWaiting)
    {
        nextRealSkillId = skillInitialId;
        if (!wasWaiting)
            _awaitedCastHash = m_Owner.SkillController.m_CurFreeSkill?.UniHash ?? 0;
    }

    private bool TrySetRealSkill(int id)
    {
        if (DataManager.GetContainer<SkillsConfig>().GetData(id) is not { } config)
        {
            GameLog.LogErrorFormat("No Skill Config Found: {0}", id);
            return false;
        }
        (RealSkillId, RealSkillConfig) = (id, config);
        return true;
    }

    /// <summary>
    /// Returns the id of a skill at the given level, capped at the maximum level for the owner's job. Returns null if the job does not have the skill.
    /// </summary>
    private int? FindSkillIdForLevel(int initialId, int level) =>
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
