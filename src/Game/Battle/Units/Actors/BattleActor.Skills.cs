using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Units;

// Manages the skills and the last stand of an actor. During a last stand, hits cannot reduce the actor's HP below a minimum.
public partial class BattleActor
{
    private const int AllSkillsId = 0;

    /// <summary>The actor's skills by id, except those in a hero's skill slots.</summary>
    protected OrderedMap<int, BattleSkill> m_SkillList { get; } = new();
    /// <summary>Last-stand skills, sorted by ascending priority.</summary>
    protected List<BattleSkill> m_GuiXiSkillList { get; } = [];

    public List<PassiveSkill> PassiveSkills { get; } = [];
    public bool IsGuiXi { get; private set; }
    public BattleSkill? CurGuiXiSkill { get; private set; }
    /// <summary>Always has the same value as IsGuiXi.</summary>
    public bool CanFreeGuiXiEnable { get; set; }
    /// <summary>Whether damage from a hit is currently being applied. A last stand can only start while this is true.</summary>
    public bool CanCheckGuiXiAttack { get; set; }
    /// <summary>
    /// Whether soft cancels (interrupting one skill with another) use the time window simpleSoftComboPreDetectTime instead of softComboPreDetectTime.
    /// </summary>
    public bool IsSimpleSoft { get; private set; }
    /// <summary>Maps the base id of a skill to the base id of the skill that is automatically cast after it.</summary>
    public OrderedMap<int, int> m_AutoFreeDic { get; } = new();
    public bool m_IsAutoContinueFreeSkill { get; private set; }

    /// <summary>
    /// Returns the skill that was added with the given id, or null. If the skill has been replaced during the battle, returns its replacement.
    /// </summary>
    public BattleSkill? GetSkill(int skillId) => m_SkillList.TryGetValue(skillId, out var skill) ? skill : null;

    /// <summary>Returns a new list of the actor's skills, except those in a hero's skill slots.</summary>
    public List<BattleSkill> GetAllSkills() => [.. m_SkillList.Select(entry => entry.Value)];

    /// <summary>Returns the skill instance with the given unique id, or null if there is none.</summary>
    public virtual BattleSkill? GetSkillWithHash(int hash)
    {
        foreach (var (_, skill) in m_SkillList)
            if (skill.m_HashCode == hash)
                return skill;
        return null;
    }

    /// <summary>Unused. Always returns null.</summary>
    public virtual SkillActionData? GetSkillActionBySkillId(int skillId) => null;

    public virtual void SetSoftTimeType(bool isSimple) => IsSimpleSoft = isSimple;

    public void SetAutoContinueFreeSkill(bool isAuto) => m_IsAutoContinueFreeSkill = isAuto;

    public void SetAutoContinueSkillPair(int preSkill, int nextSkill) => m_AutoFreeDic[preSkill] = nextSkill;

    public void RemoveAutoContinueSkill(int preSkill) => m_AutoFreeDic.Remove(preSkill);

    /// <summary>Adjusts the skill levels for the current battle type.</summary>
    public virtual void ApplyLevelSkill(SpawnReason spawnReason = SpawnReason.Birth)
    {
    }

    /// <summary>Creates the hero's skill slots if init is true. Otherwise, only refreshes the skill buttons.</summary>
    public virtual void ResetSkills(bool init)
    {
    }

    /// <summary>Adds the resources used by the actor's skills to the preload lists.</summary>
    public virtual void CollectResList(Dictionary<PRELOAD_RES_TYPE, List<string>> resDic)
    {
    }

    /// <summary>Updates the cooldowns and cast times of the actor's skills.</summary>
    public override void UpdateSkill(int delta)
    {
        foreach (var (_, skill) in m_SkillList)
            // Despite its name, notRefreshCD means that the cooldown continues while the hero is dead.
            if (IsAlive() || Type == ENTITY_TYPE.Hero && skill is { m_IsCoolDown: true, RealSkillConfig.notRefreshCD: true })
                skill.UpdateLogic(delta);
    }

    // Passive skills

    /// <summary>Unused. Has no effect, because passive skills stay active for the entire battle.</summary>
    public void ApplyPassiveSkills(bool isApply)
    {
        foreach (var skill in PassiveSkills)
        {
            if (isApply)
                skill.Apply();
            else
                skill.Remove();
        }
    }

    /// <param name="isInitial">True if skillId is a base id (without the skill level), false if it is a full id.</param>
    public PassiveSkill? GetPassiveSkillById(int skillId, bool isInitial)
    {
        foreach (var skill in PassiveSkills)
            if (skillId == (isInitial ? skill.SourceSkillInitId : skill.SkillConfig?.id))
                return skill;
        return null;
    }

    // Last stand

    public virtual bool CanGuiXi() => false;

    /// <summary>Returns the available last-stand skill with the lowest priority number, or null.</summary>
    public virtual BattleSkill? GetGuiXiSkill() => null;

    public bool IsPrepareFreeGuiXi() => IsGuiXi && CurGuiXiSkill != null && CanFreeGuiXiEnable;

    /// <summary>Adds a last-stand skill. If the actor already has it, only updates its place in the order.</summary>
    public void AddGuiXiSkill(BattleSkill skill)
    {
        if (!m_GuiXiSkillList.Contains(skill))
            m_GuiXiSkillList.Add(skill);
        StableSort.Sort(m_GuiXiSkillList, static (a, b) => a.GuiXiPriority.CompareTo(b.GuiXiPriority));
    }

    /// <summary>Removes a skill that no longer triggers a last stand. If the actor is in the last stand of this skill, ends it.</summary>
    internal void RemoveGuiXiSkill(BattleSkill skill)
    {
        if (m_GuiXiSkillList.Remove(skill) && skill == CurGuiXiSkill)
            EndLastStand();
    }

    public virtual void SetIsGuiXi(bool isGuiXi, BattleSkill? skill)
    {
        bool isStarting = isGuiXi && !IsGuiXi;
        IsGuiXi = CanFreeGuiXiEnable = isGuiXi;
        CurGuiXiSkill = isGuiXi ? skill : null;
        if (isStarting && IsOnFreeSkill())
            SkillController.ForceBreak();
    }

    /// <summary>
    /// Returns the actor to the standing state and casts its last-stand skill. Does nothing while the actor is grabbed. If the skill has gone on cooldown
    /// without being cast, ends the last stand.
    /// </summary>
    public virtual void FreeGuiXiSkill()
    {
        if (CurGuiXiSkill?.IsInComboCD() == true)
        {
            EndLastStand();
            return;
        }
        if (GetCurActionStateId() == ACTION_STATE.BeGrabbed)
            return;
        if (IsAboveBirthY())
            RecoverToBirthHeight(false);
        ClearMoveSpeed();
        ActionStateController.EnterState(ACTION_STATE.Idle, [], false);
        if (CurGuiXiSkill != null)
            FreeSkillBySkillId(CurGuiXiSkill.RealSkillId, 0, null);
    }

    /// <summary>Called when the actor casts a skill. Casting the last-stand skill ends the last stand.</summary>
    public virtual void OnFreeSkill(BattleSkill skill)
    {
        if (skill == CurGuiXiSkill)
            EndLastStand();
    }

    private void EndLastStand()
    {
        SetIsGuiXi(false, null);
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.ExitGuiXiState, EntityIndex);
    }

    public void ClearGuiXi()
    {
        CurGuiXiSkill = null;
        IsGuiXi = CanFreeGuiXiEnable = CanCheckGuiXiAttack = false;
    }

    // The following methods reduce cooldowns and other skill durations by a fraction (value, in thousandths) and by a fixed time (reduceFixed, in ms). If
    // skillId is 0, they affect all skills.

    /// <summary>Reduces the running cooldown and, unless once is true, all later cooldowns.</summary>
    public void ReduceCD(int skillId, int value, bool isConfigCd, bool once, int reduceFixed) =>
        ModifySkills(skillId, (value, isConfigCd, once, reduceFixed),
            static (skill, change) => skill.ReduceCD(change.value, change.isConfigCd, change.once, change.reduceFixed));

    /// <summary>Shortens the cancel window at the end of a skill.</summary>
    public void ReducePreDetectTime(int skillId, int value, int reduceFixed) =>
        ModifySkills(skillId, (value, reduceFixed), static (skill, change) => skill.ReducePreDetectTime(change.value, change.reduceFixed));

    public void ReduceChargeCD(int skillId, int value) => ModifySkills(skillId, value, static (skill, change) => skill.ReduceChargeCD(change));
    /// <summary>Reduces the time after which a charging skill is released automatically.</summary>
    public void ReduceMaxChargeFreeCD(int skillId, int value) => ModifySkills(skillId, value, static (skill, change) => skill.ReduceMaxChargeFreeCD(change));
    public void ReduceSingCD(int skillId, int value) => ModifySkills(skillId, value, static (skill, change) => skill.ReduceSingCD(change));

    public virtual void ClearAllSkillExtraPreDetectReduce() => ForEachSkill(static skill => skill.ClearPreDetectReduce());
    public virtual void ClearAllSkillExtraCD() => ForEachSkill(static skill => skill.ClearExtraCD());
    public virtual void ClearAllSkillExtraChargeCD() => ForEachSkill(static skill => skill.ClearExtraChargeCD());
    public virtual void ClearAllSkillExtraMaxChargeFreeCD() => ForEachSkill(static skill => skill.ClearExtraMaxChargeFreeCD());
    public virtual void ClearAllSkillExtraSingCD() => ForEachSkill(static skill => skill.ClearExtraSingCD());

    public void ClearExtraCD(int skillId) => FindSkillToModify(skillId)?.ClearExtraCD();
    public void ClearExtraChargeCD(int skillId) => FindSkillToModify(skillId)?.ClearExtraChargeCD();
    public void ClearExtraMaxChargeFreeCD(int skillId) => FindSkillToModify(skillId)?.ClearExtraMaxChargeFreeCD();
    public void ClearExtraSingCD(int skillId) => FindSkillToModify(skillId)?.ClearExtraSingCD();

    // The methods below take base skill ids, which are shared by all levels of a skill. They only set isFind to true if the skill is in one of a hero's skill
    // slots.

    /// <summary>Replaces the skill src with target until the hero dies or is reset. ResetSkillToActiveId does not undo this.</summary>
    public virtual void ChangeSkillActiveId(int src, int target, out bool isFind) => isFind = false;
    /// <summary>Temporarily replaces the skill src with target. To undo this, pass target to ResetSkillToActiveId.</summary>
    public virtual void ChangeSkillRealId(int src, int target, out bool isFind) => isFind = false;
    /// <summary>Raises the level of one of the hero's skills. The bonus lasts until the hero dies or is reset.</summary>
    public virtual void AddSkillLevel(int initialId, int level, out bool isFind) => isFind = false;
    public virtual void ResetSkillToActiveId(int skillId, out bool isFind) => isFind = false;
    /// <summary>Adds levels to a hero's skill the next time its cooldown ends. The change lasts until the end of the following cooldown.</summary>
    public virtual void ChangeSkillRealLevel(int initialId, int level, out bool isFind) => isFind = false;

    /// <summary>Temporarily adds levels to a hero's skills of the given type whose original skill level is between min and max.</summary>
    public virtual void ChangeRealSkillLevelByPandoraSkillType(int type, int min, int max, int level)
    {
    }

    /// <summary>Increases the playback speed of a hero's skill, or decreases it if isAdd is false. The value is in thousandths of the normal speed.</summary>
    public virtual void ChangeSkillPlaySpeed(int skillId, int value, bool isAdd)
    {
    }

    /// <summary>Makes a hero's skills of the given type consume an item if they are unlocked between hero levels sLevelMin and sLevelMax.</summary>
    public virtual void AddSkillItemCost(int skillPandoraType, int sLevelMin, int sLevelMax, int costItemId, int costItemNum)
    {
    }

    /// <summary>
    /// Finds the skill with the given id in order to change its cooldown, charge time or cast time. Heroes override this to search their skill slots.
    /// </summary>
    protected virtual BattleSkill? FindSkillToModify(int skillId) => GetSkill(skillId);

    /// <summary>Applies a change to all skills in m_SkillList. Heroes override this to change the skills in their slots instead.</summary>
    protected virtual void ModifyAllSkills<TAmount>(TAmount amount, Action<BattleSkill, TAmount> change)
    {
        foreach (var (_, skill) in m_SkillList)
            change(skill, amount);
    }

    private void ModifySkills<TAmount>(int skillId, TAmount amount, Action<BattleSkill, TAmount> change)
    {
        if (skillId == AllSkillsId)
            ModifyAllSkills(amount, change);
        else if (FindSkillToModify(skillId) is { } skill)
            change(skill, amount);
    }

    private void ForEachSkill(Action<BattleSkill> change)
    {
        foreach (var (_, skill) in m_SkillList)
            change(skill);
    }

    private void ClearAllSkillTimingModifiers()
    {
        ClearAllSkillExtraCD();
        ClearAllSkillExtraPreDetectReduce();
        ClearAllSkillExtraChargeCD();
        ClearAllSkillExtraSingCD();
        ClearAllSkillExtraMaxChargeFreeCD();
    }

    private void DisposePassiveSkills()
    {
        foreach (var skill in PassiveSkills)
            skill.Dispose();
        PassiveSkills.Clear();
    }

    private void DisposeSkills()
    {
        ForEachSkill(static skill => skill.Dispose());
        m_SkillList.Clear();
        m_GuiXiSkillList.Clear();
        m_AutoFreeDic.Clear();
        m_IsAutoContinueFreeSkill = false;
    }
}
