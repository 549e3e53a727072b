using Frameward.Game.Battle.Flow;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

// The skill's own cooldown, its input windows, and the reductions set by scripts. Times are in ms, rates in thousandths.
public partial class BattleSkill
{
    private int m_ConfigCD;
    private int m_RealCdTime;
    private bool m_NeedCoolDown = true;

    private FFactor PreCombDetectTime = FFactor.zero;
    private FFactor m_SoftPreCombDetectTime = FFactor.zero;
    private FFactor m_SimpleSoftPreCombDetectTime = FFactor.zero;

    // Permanent reductions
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
    /// <summary>Whether the skill was cast since its last cooldown ended. Only such skills count for the cooldown of the slot.</summary>
    public bool CanEnterCoolDown { get; private set; }

    // The numerators of these fractions are times in ms.
    public FFactor AftCombDetectTime { get; private set; } = FFactor.zero;
    public FFactor AtkAniBeforeTime { get; private set; } = FFactor.zero;
    public FFactor PreInputDetectTime { get; private set; } = FFactor.zero;
    public FFactor PreInputDetectTimeSoft { get; private set; } = FFactor.zero;
    public FFactor SoftPreCombDetectTime => m_Owner.IsSimpleSoft ? m_SimpleSoftPreCombDetectTime : m_SoftPreCombDetectTime;

    /// <summary>The slot, if it is cooling down and this skill determined the length of its cooldown.</summary>
    private BattleComboSkill? CoolingDownSlot => m_ComboSkill is { m_IsCoolDown: true } slot && slot.CurCdSkill == RealSkillId ? slot : null;

    /// <summary>
    /// The id of the slot whose button shows this skill's own cooldown, or null. While the slot itself is cooling down, its button shows that cooldown instead.
    /// </summary>
    private int? CooldownButtonSlotId => m_ComboSkill is { m_IsCoolDown: false } slot && m_Owner.IsMainActor() ? slot.SlotId : null;

    /// <summary>Returns whether the skill has its own cooldown instead of using that of its slot.</summary>
    public bool NeedCoolDown() => m_NeedCoolDown;

    /// <summary>Returns the cooldown length. If no cooldown is running, this consumes one use of each limited modifier.</summary>
    public int GetCdTime()
    {
        if (m_IsCoolDown && m_RealCdTime > 0)
            return m_RealCdTime;
        if (m_IsTavrenSkill)
            return m_TavrenCD;
        int levelRate = GetLevelReduceCd();
        if (levelRate != 0)
            return ApplyReduction(m_ConfigCD, Math.Max(levelRate, 0));

        int rate = m_CdReduce + m_Owner.SkillExtraData.GetSkillExtraValue(SKILL_EXTRA_TYPE.SkillCDPercentage, BaseInitialId);
        int amount = m_CdReduceFixed + m_Owner.SkillExtraData.GetSkillExtraValue(SKILL_EXTRA_TYPE.SkillCDFix, BaseInitialId);
        return Math.Max(ApplyReduction(m_ConfigCD, rate) - amount, SkillsConfig.GetMinCD(RealSkillConfig));
    }

    /// <summary>
    /// Returns the reduction rate that the current level type applies to heroes instead of all other reductions. A
    /// negative rate means no reduction, 0 means that the level type has no such rule.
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
        if (CooldownButtonSlotId is { } slot)
            LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.Skill_CDEnter, slot, m_RealCdTime);
    }

    /// <summary>Ends the cooldown and applies the id and level changes that were waiting for it.</summary>
    public void EndCoolDown()
    {
        CanEnterCoolDown = m_IsCoolDown = false;
        m_RealCdTime = 0;
        CheckResetRealSkillLevel();
        SendOwnerEvent(BATTLE_UNIT_EVENT.OnSkillCDEnd, BaseInitialId, SkillConfig?.level ?? 0);
        CheckChangeSkillId();
        CheckRealSkillLevelAdd();
    }

    /// <summary>Called when the cooldown of the slot has ended.</summary>
    public void ComboCdFinish()
    {
        for (var skill = this; skill != null && !skill.NeedCoolDown(); skill = skill.m_QteTargetSkill)
            skill.EndCoolDown();
    }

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

    /// <summary>Restores the skill to its state at the start of the battle. The running cooldown continues.</summary>
    public void RevertChanges()
    {
        m_ExtraPlaySpeed = FFactor.zero;
        if (m_SkillBaseData.HasChanges)
            ResetSkillToInitial();
    }

    /// <summary>
    /// Shortens the running cooldown by a rate and a fixed time. Unless <paramref name="once"/> is set, all later cooldowns are shortened, too.
    /// </summary>
    /// <param name="isConfigCd">Whether the rate refers to the configured cooldown instead of the remaining time.</param>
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
            int cooled = !NeedCoolDown() && CoolingDownSlot is { } slot ? slot.m_HasCoolTime : m_HasCoolTime;
            cut += (int)((long)(isConfigCd ? m_ConfigCD : Math.Max(GetCdTime() - cooled, 0)) * value / 1000);
        }
        if (cut < 1)
            return;
        if (m_IsCoolDown && !AdvanceCoolDown(cut))
            SendRemainingCoolDown();
        CoolingDownSlot?.ReduceCD(cut);
    }

    public void ReduceSingCD(int value) => m_SingReduce = Math.Max(m_SingReduce + value, 0);
    public void ReduceChargeCD(int value) => m_ChargeReduce = Math.Max(m_ChargeReduce + value, 0);
    public void ReduceMaxChargeFreeCD(int value) => m_MaxChargeFreeTimeReduce += value;
    public void ReducePreDetectTime(int value, int fix) => (m_PreDetectReduce, m_PreDetectReduceFix) = (m_PreDetectReduce + value, m_PreDetectReduceFix + fix);

    public void ClearExtraCD() => m_CdReduce = m_CdReduceFixed = 0;
    public void ClearExtraSingCD() => m_SingReduce = 0;
    public void ClearExtraChargeCD() => m_ChargeReduce = 0;
    public void ClearExtraMaxChargeFreeCD() => m_MaxChargeFreeTimeReduce = 0;
    public void ClearPreDetectReduce() => m_PreDetectReduce = m_PreDetectReduceFix = 0;

    /// <summary>Returns how many ms before the end of the logic frames the next skill can be cast.</summary>
    public FFactor GetPreCombDetectTime()
    {
        var time = PreCombDetectTime;
        if (m_PreDetectReduce != 0)
            time -= time * new FFactor(m_PreDetectReduce);
        if (m_PreDetectReduceFix != 0)
            time -= new FFactor(m_PreDetectReduceFix);
        return time.IsNegative ? FFactor.zero : time;
    }

    /// <summary>Returns the time in the timeline, in ms, from which button presses are buffered.</summary>
    public int GetStopInputTime(bool isSoft)
    {
        var logicTime = new FFactor(m_CurSkillActionData?.baseData is { } header ? header.logicTotalFrames * header.frameDeltaMs : 0);
        return (int)(isSoft ? logicTime - PreInputDetectTimeSoft - SoftPreCombDetectTime : logicTime - PreInputDetectTime - GetPreCombDetectTime()).nom;
    }

    /// <summary>Returns for how many ms the button shows the next phase.</summary>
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

    /// <summary>Updates whether the skill has its own cooldown. In a slot, only skills with a QTE can have one.</summary>
    private void UpdateNeedCoolDown()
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
    private bool AdvanceCoolDown(int time)
    {
        m_HasCoolTime += time;
        if (m_HasCoolTime < GetCdTime())
            return false;
        EndCoolDown();
        return true;
    }

    /// <summary>Sends the remaining cooldown to the button. Of a skill and its QTE target, only the one shown on the button sends it.</summary>
    private void SendRemainingCoolDown()
    {
        bool isOnButton = IsQteTarget() ? m_QteSourceSkill!.IsInQtePhase : !IsInQtePhase;
        if (isOnButton && CooldownButtonSlotId is { } slot)
            LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.Skill_CDUpdate, slot, m_RealCdTime, m_RealCdTime - m_HasCoolTime);
    }
}
