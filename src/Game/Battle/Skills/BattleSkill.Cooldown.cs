using System.Diagnostics.CodeAnalysis;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

// The cooldown and the input windows of a skill. Scripts can shorten both. Times are in ms, rates in thousandths.
public partial class BattleSkill
{
    private int m_ConfigCD;
    private int m_RealCdTime;
    private bool m_NeedCoolDown = true;

    private FFactor PreCombDetectTime = FFactor.zero;
    private FFactor m_SoftPreCombDetectTime = FFactor.zero;
    /// <summary>The length of the soft-cancel window while the caster's IsSimpleSoft flag is set.</summary>
    private FFactor m_SimpleSoftPreCombDetectTime = FFactor.zero;

    // Reductions for all subsequent casts
    private int m_CdReduce;
    private int m_CdReduceFixed;
    private int m_SingReduce;
    private int m_ChargeReduce;
    private int m_MaxChargeFreeTimeReduce;
    private int m_PreDetectReduce;
    private int m_PreDetectReduceFix;

    public bool m_IsCoolDown { get; private set; }
    /// <summary>The elapsed cooldown time in ms.</summary>
    public int m_HasCoolTime { get; private set; }
    public bool IsCoolDowning => m_IsCoolDown;
    public int HasCoolTime => m_HasCoolTime;
    /// <summary>Whether the skill has been cast since its last cooldown.</summary>
    public bool CanEnterCoolDown { get; private set; }

    // The times below are fractions of a second with a denominator of 1000, so the numerator (nom) is the time in ms.

    /// <summary>How long the combo window stays open after the caster can act again.</summary>
    public FFactor AftCombDetectTime { get; private set; } = FFactor.zero;
    /// <summary>The time from the start of the timeline until the button shows the next skill in the chain.</summary>
    public FFactor AtkAniBeforeTime { get; private set; } = FFactor.zero;
    /// <summary>The game starts buffering input this long before the combo window opens.</summary>
    public FFactor PreInputDetectTime { get; private set; } = FFactor.zero;
    /// <summary>The game starts buffering input this long before the soft-cancel window opens.</summary>
    public FFactor PreInputDetectTimeSoft { get; private set; } = FFactor.zero;
    /// <summary>
    /// The length of the soft cancel window, in which certain skills can interrupt this one. The window ends when the caster can act again.
    /// </summary>
    public FFactor SoftPreCombDetectTime => m_Owner.IsSimpleSoft ? m_SimpleSoftPreCombDetectTime : m_SoftPreCombDetectTime;

    /// <summary>Whether the slot is on cooldown and this skill determined the duration of the cooldown.</summary>
    [MemberNotNullWhen(true, nameof(m_ComboSkill))]
    private bool DeterminesSlotCooldown => m_ComboSkill is { m_IsCoolDown: true } slot && slot.CooldownSkill == this;

    /// <summary>The id of the slot whose button shows this skill's cooldown, or null if there is none.</summary>
    private int? CooldownDisplaySlotId => m_ComboSkill is { m_IsCoolDown: false } slot && m_Owner.IsMainActor() ? slot.SlotId : null;

    /// <summary>Returns whether the skill has its own cooldown instead of sharing the slot's cooldown.</summary>
    public bool NeedCoolDown() => m_NeedCoolDown;

    /// <summary>
    /// Returns the cooldown duration in ms. Unless a cooldown is already running, each call consumes one use of every limited-use modifier that it applies.
    /// </summary>
    public int GetCdTime()
    {
        if (m_IsCoolDown)
            return m_RealCdTime;
        if (m_IsTavrenSkill)
            return m_TavrenCD;
        int levelRate = GetLevelReduceCd();
        if (levelRate != 0)
            return ReduceByPermille(m_ConfigCD, Math.Max(levelRate, 0)); // a negative rate disables cooldown reductions

        int rate = m_CdReduce + m_Owner.SkillExtraData.GetSkillExtraValue(SKILL_EXTRA_TYPE.SkillCDPercentage, OriginalBaseSkillId);
        int amount = m_CdReduceFixed + m_Owner.SkillExtraData.GetSkillExtraValue(SKILL_EXTRA_TYPE.SkillCDFix, OriginalBaseSkillId);
        return Math.Max(ReduceByPermille(m_ConfigCD, rate) - amount, SkillsConfig.GetMinCD(RealSkillConfig));
    }

    /// <summary>
    /// Returns the cooldown reduction for heroes in the current type of battle, in thousandths. A non-zero value replaces all other cooldown reductions.
    /// </summary>
    public int GetLevelReduceCd()
    {
        if (m_Owner.Type != ENTITY_TYPE.Hero)
            return 0;
        foreach (var rule in Global.skillcdspecial01s ?? [])
            if (rule.type == (int)BattleMain.Instance.GetLevelType())
                return rule.time;
        return 0;
    }

    public void StartCoolDown()
    {
        if (m_IsCoolDown)
            return;
        m_RealCdTime = GetCdTime();
        m_IsCoolDown = true;
        m_HasCoolTime = 0;
        if (CooldownDisplaySlotId is { } slot)
            LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.Skill_CDEnter, slot, m_RealCdTime);
    }

    /// <summary>Ends the cooldown and applies skill replacements and level changes that were postponed until then.</summary>
    public void EndCoolDown()
    {
        CanEnterCoolDown = m_IsCoolDown = false;
        m_RealCdTime = 0;
        CheckResetRealSkillLevel();
        SendOwnerEvent(BATTLE_UNIT_EVENT.OnSkillCDEnd, OriginalBaseSkillId, SkillConfig?.level ?? 0);
        CheckChangeSkillId();
        CheckRealSkillLevelAdd();
    }

    /// <summary>
    /// Called when the cooldown of the slot has ended. Ends the cooldown of this skill and of the QTE skills that follow it, but stops at the first skill that
    /// has its own cooldown.
    /// </summary>
    public void ComboCdFinish()
    {
        for (var skill = this; skill != null && !skill.NeedCoolDown(); skill = skill.m_QteTargetSkill)
            skill.EndCoolDown();
    }

    /// <summary>
    /// Ends the skill's own cooldown, but not the cooldown of its slot. If isDead is true, also undoes all replacements, level changes and speed changes of the
    /// skill.
    /// </summary>
    public void ResetSkill(bool isDead)
    {
        CanEnterCoolDown = false;
        m_HasCoolTime = GetCdTime();
        m_IsCoolDown = false;
        m_RealCdTime = 0;
        m_IsBtnUp = IsQteExit = IsQteEnableFree = IsInQtePhase = false;
        if (isDead)
        {
            m_ExtraPlaySpeed = FFactor.zero;
            ResetSkillToInitial();
        }
        CheckChangeSkillId();
    }

    /// <summary>Undoes all skill replacements, level changes and speed changes made during the battle. Does not affect a cooldown in progress.</summary>
    public void RevertSkillChanges()
    {
        m_ExtraPlaySpeed = FFactor.zero;
        if (m_SkillBaseData.HasChanges)
            ResetSkillToInitial();
    }

    /// <summary>Reduces the current cooldown. If <paramref name="once"/> is false, also reduces all later cooldowns of this skill.</summary>
    /// <param name="value">The reduction in thousandths of the remaining time, or of the configured cooldown if isConfigCd is true.</param>
    /// <param name="reduceFixed">An additional reduction in ms.</param>
    public void ReduceCD(int value, bool isConfigCd, bool once, int reduceFixed)
    {
        if (!once)
        {
            m_CdReduce = Math.Max(m_CdReduce + value, 0);
            m_CdReduceFixed = Math.Max(m_CdReduceFixed + reduceFixed, 0);
        }
        int cut = Math.Max(reduceFixed, 0);
        if (value >= 1)
        {
            int reducedTime = isConfigCd ? m_ConfigCD
                : !NeedCoolDown() && DeterminesSlotCooldown ? m_ComboSkill.m_RealCdTime - m_ComboSkill.m_HasCoolTime : GetCdTime() - m_HasCoolTime;
            cut += (int)((long)Math.Max(reducedTime, 0) * value / 1000);
        }
        if (cut < 1)
            return;
        if (m_IsCoolDown && !AdvanceCooldown(cut))
            UpdateButtonCooldown();
        if (DeterminesSlotCooldown)
            m_ComboSkill.ReduceCD(cut);
    }

    public void ReduceSingCD(int value) => m_SingReduce = Math.Max(m_SingReduce + value, 0);
    public void ReduceChargeCD(int value) => m_ChargeReduce = Math.Max(m_ChargeReduce + value, 0);
    /// <summary>Reduces the maximum time that the skill can be charged before it is cast automatically.</summary>
    public void ReduceMaxChargeFreeCD(int value) => m_MaxChargeFreeTimeReduce += value;
    public void ReducePreDetectTime(int value, int fix) => (m_PreDetectReduce, m_PreDetectReduceFix) = (m_PreDetectReduce + value, m_PreDetectReduceFix + fix);

    public void ClearExtraCD() => m_CdReduce = m_CdReduceFixed = 0;
    public void ClearExtraSingCD() => m_SingReduce = 0;
    public void ClearExtraChargeCD() => m_ChargeReduce = 0;
    public void ClearExtraMaxChargeFreeCD() => m_MaxChargeFreeTimeReduce = 0;
    public void ClearPreDetectReduce() => m_PreDetectReduce = m_PreDetectReduceFix = 0;

    /// <summary>Returns the time in seconds from the start of the combo window until the caster can act again.</summary>
    public FFactor GetPreCombDetectTime()
    {
        var time = PreCombDetectTime;
        if (m_PreDetectReduce != 0)
            time -= time * new FFactor(m_PreDetectReduce);
        if (m_PreDetectReduceFix != 0)
            time -= new FFactor(m_PreDetectReduceFix);
        return time.IsNegative ? FFactor.zero : time;
    }

    /// <summary>Returns the timeline position in ms from which button presses for the next skill are buffered.</summary>
    /// <param name="isSoft">True for soft cancels, where another skill interrupts this one early. False for normal combos.</param>
    public int GetStopInputTime(bool isSoft)
    {
        var logicTime = new FFactor(m_CurSkillActionData?.baseData is { } header ? header.logicTotalFrames * header.frameDeltaMs : 0);
        return (int)(isSoft ? logicTime - PreInputDetectTimeSoft - SoftPreCombDetectTime : logicTime - PreInputDetectTime - GetPreCombDetectTime()).nom;
    }

    /// <summary>Returns how long the button shows the next skill in the chain, in ms.</summary>
    public int GetComboDetectTime() => (int)((m_SkillActionData?.baseData.logicTotalTime ?? 0) - AtkAniBeforeTime.nom + AftCombDetectTime.nom);

    private void ReadInputWindows(SkillConfig config)
    {
        PreCombDetectTime = new FFactor(SkillsConfig.GetComboPreDetectTime(config));
        m_SoftPreCombDetectTime = new FFactor(SkillsConfig.GetSoftComboPreDetectTime(config));
        m_SimpleSoftPreCombDetectTime = new FFactor(SkillsConfig.GetSimpleSoftComboPreDetectTime(config));
        AftCombDetectTime = new FFactor(config.comboAftDetectTime);
        AtkAniBeforeTime = new FFactor(config.atkAniBeforeTime);
        PreInputDetectTime = new FFactor(SkillsConfig.GetPreInputDetectTime(config));
        PreInputDetectTimeSoft = new FFactor(SkillsConfig.GetPreInputDetectSoftTime(config));
    }

    /// <summary>
    /// Determines whether the skill has its own cooldown instead of sharing its slot's cooldown. Among the skills in a slot, only QTE skills and the skills
    /// that trigger them can have their own cooldown.
    /// </summary>
    private void UpdateHasOwnCooldown()
    {
        if (m_ComboSkill == null)
            return;
        if (!IsQteMode())
            m_NeedCoolDown = false;
        else if (m_ComboSkill.IsSingle() && IsQteTarget())
            m_NeedCoolDown = true;
        else if (m_ComboSkill.IsSingle() && IsQteSource() && RealSkillConfig!.isImpactCd)
            m_NeedCoolDown = false;
    }

    /// <returns>True if the cooldown has ended.</returns>
    private bool AdvanceCooldown(int time)
    {
        m_HasCoolTime += time;
        if (m_HasCoolTime < GetCdTime())
            return false;
        EndCoolDown();
        return true;
    }

    /// <summary>Updates the remaining cooldown on the skill button, if the button currently shows this skill.</summary>
    private void UpdateButtonCooldown()
    {
        bool isOnButton = IsQteTarget() ? m_QteSourceSkill!.IsInQtePhase : !IsInQtePhase;
        if (isOnButton && CooldownDisplaySlotId is { } slot)
            LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.Skill_CDUpdate, slot, m_RealCdTime, m_RealCdTime - m_HasCoolTime);
    }
}
