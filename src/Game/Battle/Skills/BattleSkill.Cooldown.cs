using Frameward.Game.Battle.Flow;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

// The skill's own cooldown, its input windows, and what scripts take off these times. Times in ms, rates in thousandths.
public partial class BattleSkill
{
    private int m_ConfigCD;
    private int m_RealCdTime;
    private bool m_NeedCoolDown = true;

    private FFactor PreCombDetectTime = FFactor.zero;
    private FFactor m_SoftPreCombDetectTime = FFactor.zero;
    private FFactor m_SimpleSoftPreCombDetectTime = FFactor.zero;

    // Lasting reductions
    private int m_CdReduce;
    private int m_CdReduceFixed;
    private int m_SingReduce;
    private int m_ChargeReduce;
    private int m_MaxChargeFreeTimeReduce;
    private int m_PreDetectReduce;
    private int m_PreDetectReduceFix;

    public bool m_IsCoolDown { get; private set; }
    /// <summary>How long the skill has cooled.</summary>
    public int m_HasCoolTime { get; private set; }
    public bool IsCoolDowning => m_IsCoolDown;
    public int HasCoolTime => m_HasCoolTime;
    /// <summary>The skill was cast since its last cooldown ended, so it counts for that of its slot.</summary>
    public bool CanEnterCoolDown { get; private set; }

    // The numerators of these fractions are the milliseconds.
    public FFactor AftCombDetectTime { get; private set; } = FFactor.zero;
    public FFactor AtkAniBeforeTime { get; private set; } = FFactor.zero;
    public FFactor PreInputDetectTime { get; private set; } = FFactor.zero;
    public FFactor PreInputDetectTimeSoft { get; private set; } = FFactor.zero;
    public FFactor SoftPreCombDetectTime => m_Owner.IsSimpleSoft ? m_SimpleSoftPreCombDetectTime : m_SoftPreCombDetectTime;

    /// <summary>The slot cools down, and this skill gave it its length.</summary>
    private BattleComboSkill? CoolingDownSlot => m_ComboSkill is { m_IsCoolDown: true } slot && slot.CurCdSkill == RealSkillId ? slot : null;

    /// <summary>The slot whose button shows the skill's own time: none while the slot itself cools down, since that time is the one to wait for.</summary>
    private int? CooldownButtonSlotId => m_ComboSkill is { m_IsCoolDown: false } slot && m_Owner.IsMainActor() ? slot.SlotId : null;

    /// <summary>Whether the skill runs a cooldown of its own rather than leave it to its slot.</summary>
    public bool NeedCoolDown() => m_NeedCoolDown;

    /// <summary>The length of the cooldown. Unless one runs, asking uses up limited modifiers.</summary>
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

    /// <summary>The rate that the kind of level puts in place of all other reductions for heroes; below 0 there are none at all.</summary>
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

    /// <summary>Changes of id and level that were waiting take place now.</summary>
    public void EndCoolDown()
    {
        CanEnterCoolDown = m_IsCoolDown = false;
        m_RealCdTime = 0;
        CheckResetRealSkillLevel();
        SendOwnerEvent(BATTLE_UNIT_EVENT.OnSkillCDEnd, BaseInitialId, SkillConfig?.level ?? 0);
        CheckChangeSkillId();
        CheckRealSkillLevelAdd();
    }

    /// <summary>The cooldown of the slot is over.</summary>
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

    /// <summary>Makes the skill what it was when the battle began, while its cooldown runs on.</summary>
    public void RevertChanges()
    {
        m_ExtraPlaySpeed = FFactor.zero;
        if (m_SkillBaseData.HasChanges)
            ResetSkillToInitial();
    }

    /// <summary>Cuts the running cooldown by a rate and an amount and, unless it is for once, all later ones too.</summary>
    /// <param name="isConfigCd">The rate is of the configured cooldown, not of what is left.</param>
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

    /// <summary>How long before the end of the logic part the next skill may follow.</summary>
    public FFactor GetPreCombDetectTime()
    {
        var time = PreCombDetectTime;
        if (m_PreDetectReduce != 0)
            time -= time * new FFactor(m_PreDetectReduce);
        if (m_PreDetectReduceFix != 0)
            time -= new FFactor(m_PreDetectReduceFix);
        return time.IsNegative ? FFactor.zero : time;
    }

    /// <summary>The time into the cast's timeline from which presses are buffered.</summary>
    public int GetStopInputTime(bool isSoft)
    {
        var logicTime = new FFactor(m_CurSkillActionData?.baseData is { } header ? header.logicTotalFrames * header.frameDeltaMs : 0);
        return (int)(isSoft ? logicTime - PreInputDetectTimeSoft - SoftPreCombDetectTime : logicTime - PreInputDetectTime - GetPreCombDetectTime()).nom;
    }

    /// <summary>How long the button shows the next phase.</summary>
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

    /// <summary>In a slot only the skills of a QTE pair can have cooldowns of their own.</summary>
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

    /// <returns>Whether that has ended the cooldown.</returns>
    private bool AdvanceCoolDown(int time)
    {
        m_HasCoolTime += time;
        if (m_HasCoolTime < GetCdTime())
            return false;
        EndCoolDown();
        return true;
    }

    /// <summary>Of a QTE pair, only the skill that the button shows may speak.</summary>
    private void SendRemainingCoolDown()
    {
        bool isOnButton = IsQteTarget() ? m_QteSourceSkill!.IsInQtePhase : !IsInQtePhase;
        if (isOnButton && CooldownButtonSlotId is { } slot)
            LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.Skill_CDUpdate, slot, m_RealCdTime, m_RealCdTime - m_HasCoolTime);
    }
}
