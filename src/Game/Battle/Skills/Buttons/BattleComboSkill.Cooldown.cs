using Frameward.Game.Battle.Flow;

namespace Frameward.Game.Battle.Skills;

// The combo window and the cooldown of a slot.
public partial class BattleComboSkill
{
    public bool m_IsCoolDown { get; private set; }

    /// <summary>The elapsed cooldown time in ms.</summary>
    public int m_HasCoolTime { get; private set; }

    /// <summary>Whether the slot's cooldown has started, but no cooldown time has elapsed yet.</summary>
    internal bool HasJustStartedCooldown => m_IsCoolDown && m_HasCoolTime == 0;

    /// <summary>The total duration of the slot's current cooldown in ms. Only valid while m_IsCoolDown is true.</summary>
    public int m_RealCdTime { get; private set; }

    /// <summary>The id of the skill that determined the cooldown duration.</summary>
    public int CurCdSkill => CooldownSkill?.RealSkillId ?? 0;

    /// <summary>The skill that determined the cooldown duration. It can be replaced or change its level during the cooldown.</summary>
    internal BattleSkill? CooldownSkill { get; private set; }

    public void UpdateLogic(int delta)
    {
        for (int i = 0; i < m_SkillList.Count; i++)
            m_SkillList[i].UpdateLogic(delta);
        if (m_ComboChecking)
        {
            m_ComboCheckPastTime += delta;
            if (m_ComboCheckPastTime >= m_ComboJudgeTime)
                StartCoolDown(0);
        }
        if (m_IsCoolDown)
            AdvanceCooldown(delta);
        UpdateCursorPosition(delta);
    }

    /// <summary>
    /// Returns the total duration of the slot's current cooldown in ms, or of the next one if the slot is not on cooldown. If bCheckCanEnterCoolDown is true,
    /// ignores skills that have not been cast since their last cooldown.
    /// </summary>
    public int GetCdTime(bool bCheckCanEnterCoolDown)
    {
        if (m_IsCoolDown)
            return m_RealCdTime;

        int longestCooldown = 0;
        for (int phase = 0; phase <= FreePhase && phase < m_SkillList.Count; phase++)
        {
            var skill = m_SkillList[phase];
            if (bCheckCanEnterCoolDown && !skill.CanEnterCoolDown)
                continue;
            // GetCdTime also consumes one use of each cooldown modifier that has a limited number of uses.
            int time = skill.GetCdTime();
            if (skill.IsQteSource() && skill is { m_IsCoolDown: true, RealSkillConfig.isImpactCd: false })
                time -= skill.m_HasCoolTime;
            if (time > longestCooldown)
                (longestCooldown, CooldownSkill) = (time, skill);
        }
        return longestCooldown;
    }

    /// <summary>Returns the remaining cooldown time in ms. The result is only valid during a cooldown.</summary>
    public int GetCdLeftTime() => GetCdTime(true) - m_HasCoolTime;

    /// <summary>Starts the cooldown if the given phase is the last in the chain and no QTE is pending.</summary>
    public void TryEnterCoolDown(int phase, int customCd)
    {
        if (phase + 1 != m_SkillList.Count || m_CurFreeSkill is not { } skill)
            return;
        if (GetQteSkill(skill) is null or { IsQteExit: true } || skill.IsSingleQte())
            StartCoolDown(customCd);
    }

    /// <summary>
    /// Ends the skill chain, and starts the cooldown if none is running. If <paramref name="customCd"/> is below 1, the duration depends on the skills that
    /// were cast.
    /// </summary>
    public void StartCoolDown(int customCd)
    {
        if (m_IsCoolDown)
        {
            if (FreePhase == NoPhase)
                return;
            EndSkillChain();
            UpdateButtonCooldown();
            return;
        }
        StopQteCheck();
        m_RealCdTime = customCd < 1 ? GetCdTime(true) : customCd;
        m_IsCoolDown = true;
        m_HasCoolTime = 0;
        EndSkillChain();
        SendButtonEvent(LOGICEVENT_TYPE.Skill_CDEnter, SlotId, m_RealCdTime);
    }

    /// <summary>Ends the slot's cooldown. If the first skill has a QTE, also starts the script that controls when the QTE skill can be cast.</summary>
    public void EndCoolDown(bool bUpdateUI)
    {
        m_IsCoolDown = false;
        m_RealCdTime = 0;
        CooldownSkill = null;
        foreach (var skill in m_SkillList)
            skill.ComboCdFinish();
        ResetButtonState(bUpdateUI);
        RunPhaseQte(0);
    }

    public void ReduceCD(int time)
    {
        if (m_IsCoolDown && !AdvanceCooldown(time))
            UpdateButtonCooldown();
    }

    public void ForceClearCD(bool bUpdateUI)
    {
        if (m_IsCoolDown)
            EndCoolDown(bUpdateUI);
        else
            ResetButtonState(bUpdateUI);
    }

    /// <summary>
    /// Puts the slot on cooldown if skillId is 0 or the id of the slot's first skill. If the last skill in the slot has a QTE follow-up, puts the follow-up on
    /// cooldown instead. Returns true if the caller does not need to check the remaining slots.
    /// </summary>
    public bool ForceEnterCD(int skillId)
    {
        if (m_SkillList.Count == 0 || skillId != 0 && skillId != m_SkillList[0].SkillId)
            return false;
        ForceClearCD(false);
        DealQTEIndependentCoolDown();
        FreePhase = m_SkillList.Count - 1;
        var last = m_CurFreeSkill = m_SkillList[FreePhase];
        if (last.m_QteTargetSkill is { } target)
        {
            target.StartCoolDown();
            if (last is { IsQteSkill: false, IsInQtePhase: false })
                EndSkillChain();
        }
        else
        {
            TryEnterCoolDown(FreePhase, GetCdTime(false));
        }
        // An id of 0 applies to all slots, so return false to make the caller continue with the next slot.
        return skillId != 0;
    }

    /// <summary>Ends the separate cooldowns of QTE skills and of the skills that trigger them. Does not affect the slot's cooldown.</summary>
    public void DealQTEIndependentCoolDown()
    {
        foreach (var skill in m_SkillList)
        {
            if (skill.IsSingleQte())
            {
                ForceClearQteSkillCD(skill);
            }
            else if (skill.IsQteSource())
            {
                ForceClearQteSkillCD(skill);
                ForceClearQteSkillCD(skill.m_QteTargetSkill);
            }
        }
    }

    public void ForceClearQteSkillCD(BattleSkill? skill)
    {
        if (skill is { m_IsCoolDown: true } && skill.NeedCoolDown())
            skill.EndCoolDown();
    }

    /// <summary>Advances the cooldown. Returns true if it has ended.</summary>
    private bool AdvanceCooldown(int time)
    {
        m_HasCoolTime += time;
        if (m_HasCoolTime < GetCdTime(true))
            return false;
        EndCoolDown(true);
        return true;
    }
}
