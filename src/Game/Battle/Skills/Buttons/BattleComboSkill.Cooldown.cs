using Frameward.Game.Battle.Flow;

namespace Frameward.Game.Battle.Skills;

// The time of a slot: the window that lapses, and the cooldown that follows a chain.
public partial class BattleComboSkill
{
    public bool m_IsCoolDown { get; private set; }

    /// <summary>How many ms of the cooldown have passed.</summary>
    public int m_HasCoolTime { get; private set; }

    /// <summary>The cooldown has begun in this step. Scripts that it has closed still hear why, and may offer what belongs to the chain that is over.</summary>
    internal bool HasJustStartedCoolDown => m_IsCoolDown && m_HasCoolTime == 0;

    public int m_RealCdTime { get; private set; }

    /// <summary>The real id of the skill that gave the cooldown its length.</summary>
    public int CurCdSkill { get; private set; }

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
            AdvanceCoolDown(delta);
        UpdateCursorPosition(delta);
    }

    /// <summary>The running cooldown or else the longest of the phases cast so far; asking those uses up limited modifiers.</summary>
    public int GetCdTime(bool bCheckCanEnterCoolDown)
    {
        if (m_IsCoolDown && m_RealCdTime > 0)
            return m_RealCdTime;

        int longestCoolDown = 0;
        for (int phase = 0; phase <= FreePhase && phase < m_SkillList.Count; phase++)
        {
            var skill = m_SkillList[phase];
            if (bCheckCanEnterCoolDown && !skill.CanEnterCoolDown)
                continue;
            int time = skill.GetCdTime();
            if (skill.IsQteSource() && skill is { m_IsCoolDown: true, RealSkillConfig.isImpactCd: false })
                time -= skill.m_HasCoolTime;
            if (time > longestCoolDown)
                (longestCoolDown, CurCdSkill) = (time, skill.RealSkillId);
        }
        return longestCoolDown;
    }

    public int GetCdLeftTime() => GetCdTime(true) - m_HasCoolTime;

    /// <summary>Cools down if that phase ends the chain and no QTE of it is still to come.</summary>
    public void TryEnterCoolDown(int phase, int customCd)
    {
        if (phase + 1 != m_SkillList.Count || m_CurFreeSkill is not { } skill)
            return;
        if (GetQteSkill(skill) is null or { IsQteExit: true } || skill.IsSingleQte())
            StartCoolDown(customCd);
    }

    /// <summary>Ends the chain and cools down for so many ms; below 1, for as long as the skills that were cast ask. A cooldown that runs goes on.</summary>
    public void StartCoolDown(int customCd)
    {
        if (m_IsCoolDown)
        {
            if (FreePhase == IdlePhase)
                return;
            EndChain();
            NotifyButtonOfFirstPhase();
            NotifyButtonOfRemainingCoolDown();
            return;
        }
        StopQteCheck();
        m_RealCdTime = customCd < 1 ? GetCdTime(true) : customCd;
        m_IsCoolDown = true;
        m_HasCoolTime = 0;
        EndChain();
        NotifyButtonOfFirstPhase();
        SendButtonEvent(LOGICEVENT_TYPE.Skill_CDEnter, SlotId, m_RealCdTime);
    }

    public void EndCoolDown(bool bUpdateUI)
    {
        m_IsCoolDown = false;
        m_RealCdTime = CurCdSkill = 0;
        foreach (var skill in m_SkillList)
            skill.ComboCdFinish();
        NotifyButtonReady(bUpdateUI);
        RunPhaseQte(0);
    }

    public void ReduceCD(int time)
    {
        if (m_IsCoolDown && !AdvanceCoolDown(time))
            NotifyButtonOfRemainingCoolDown();
    }

    public void ForceClearCD(bool bUpdateUI)
    {
        if (m_IsCoolDown)
            EndCoolDown(bUpdateUI);
        else
            NotifyButtonReady(bUpdateUI);
    }

    /// <summary>Cools down as if the chain had ended, if it begins with that skill; 0 is any. True when the skill was named and found.</summary>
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
                EndChain();
        }
        else
        {
            TryEnterCoolDown(FreePhase, GetCdTime(false));
        }
        return skillId != 0;
    }

    /// <summary>Ends the cooldowns that the slot's QTE skills and their sources run on their own.</summary>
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

    /// <summary>True when that has ended the cooldown.</summary>
    private bool AdvanceCoolDown(int time)
    {
        m_HasCoolTime += time;
        if (m_HasCoolTime < GetCdTime(true))
            return false;
        EndCoolDown(true);
        return true;
    }
}
