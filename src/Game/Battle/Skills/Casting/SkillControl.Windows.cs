using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Skills;

// When the next skill may follow the playing one: presses are buffered first, then let through. Soft cancels have windows of their own.
public partial class SkillControl
{
    private bool m_IsEnableInput;
    private bool m_IsEnterPreInputDetect;
    private bool m_IsEnterSoftPreInputDetect;
    private bool m_IsEnterPreComboDetect;
    private bool m_IsEnterPreComboDetectSoft;
    private BattleComboSkill? m_PreInputComboSkill;
    private BattleComboSkill? m_PreInputComboSkillSoft;

    /// <summary>The other buttons have been lit for the next press.</summary>
    public bool IsHighlight { get; private set; }
    /// <summary>Slots that the hero's buttons show as disabled.</summary>
    public List<int> m_SlotDisableIconList { get; } = [];
    /// <summary>Soft cancels that are left.</summary>
    public int SoftNextSkillCount { get; private set; }
    public bool ignoreSoftCount { get; private set; }
    public bool CanUseSoftCancel => SoftNextSkillCount >= 1 || ignoreSoftCount;

    // Milliseconds into the timeline, and to the end of its logic part
    private int TimelineElapsedMs => m_CurLogicFrame * GetDeltaFrameTime();
    private int LogicRemainingMs => (m_CurSkillActionData!.baseData.logicTotalFrames - m_CurLogicFrame) * GetDeltaFrameTime();

    public bool CanInputDetect() =>
        Step == SKILL_STEP.Free && !IsFreeGuideSpellSkill() && m_CurFreeSkill is not { IsQteSkill: true, IsQteExit: false };

    public bool CanEnableInputDetect() => m_CurSkillActionData != null && m_CurFreeSkill != null && m_CurFreeSkill.AtkAniBeforeTime.nom < TimelineElapsedMs;

    public bool CanEnterPreInputDetect(bool isCheckSoft)
    {
        if (ExecutingSkill is not { } skill || !skill.IsAfterQte())
            return false;
        long length = (isCheckSoft ? skill.PreInputDetectTimeSoft : skill.PreInputDetectTime).nom;
        if (length <= 0)
            return false;
        int opensAt = skill.GetStopInputTime(isCheckSoft);
        return opensAt < TimelineElapsedMs && TimelineElapsedMs < opensAt + length;
    }

    /// <summary>Whether that skill may follow now; 0 asks whether the window for all has opened.</summary>
    public bool CanBreakAndEnterCombo(int baseSkillId)
    {
        if (ExecutingSkill is not { } skill)
            return true;
        if (skill.IsGuideSpellSkill())
            return false;
        int id = baseSkillId == 0 ? 0 : BattleHelper.GetBaseSkillId(baseSkillId);
        if (id != 0 && skill.RealSkillConfig?.enterPreIdss is { Length: > 0 } followers)
            return followers.Contains(id);
        bool isSoft = id != 0 && CanCheckSoft() && skill.CanBeSoftBySkill(id);
        return (isSoft ? skill.SoftPreCombDetectTime : skill.GetPreCombDetectTime()).nom >= LogicRemainingMs;
    }

    public bool CanBreakAndEnterSoftPreDetect() =>
        ExecutingSkill is not { } skill || !skill.IsGuideSpellSkill() && skill.HasSoftCheck() && skill.SoftPreCombDetectTime.nom >= LogicRemainingMs;

    public bool CanCheckSoft() => CanUseSoftCancel && m_CurSkillActionData != null && m_CurLogicFrame <= m_CurSkillActionData.baseData.logicTotalFrames;

    /// <summary>Whether a hit that breaks the skill now counts as a break hit.</summary>
    public bool CanBeBreakHurt() =>
        IsInFreeSkillLogicFrame() && m_CurSkillActionData!.baseData is { breakHurtStart: not -1 } header
        && header.breakHurtStart <= m_CurLogicFrame && m_CurLogicFrame <= header.breakHurtEnd;

    public void ClearPreInputComboSkill() => m_PreInputComboSkill = m_PreInputComboSkillSoft = null;

    /// <param name="unlimitedOrNot">0 allows soft cancels whatever the count.</param>
    public void SetSoftCount(int count, int unlimitedOrNot)
    {
        SoftNextSkillCount = count;
        ignoreSoftCount = unlimitedOrNot == 0;
        if (m_Actor.IsMainActor())
            GameLuaBridge.SetSoftSkillCount(count);
    }

    public void CostSoftNextSkillCount()
    {
        if (SoftNextSkillCount < 1)
            return;
        SoftNextSkillCount--;
        m_Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSoftSkillCost);
        if (SoftNextSkillCount == 0)
            ClearSoftNextSkillCount();
        else if (m_Actor.IsMainActor())
            GameLuaBridge.SetSoftSkillCount(SoftNextSkillCount);
    }

    public void ClearSoftNextSkillCount()
    {
        SoftNextSkillCount = 0;
        if (m_Actor.IsMainActor())
            GameLuaBridge.HideSoftSkillCount();
    }

    // The states of the slots raise events for scripts, so they are kept for every hero, not only the player's.
    public void SetOtherSlotFreeEnableStatus() => (m_Actor as BattleHero)?.SetOtherSlotFreeEnableStatus();

    public void CheckOtherSlotFreeEnableStatus(int nowSlot, bool isSoftCheck) => (m_Actor as BattleHero)?.CheckOtherSlotFreeEnableStatus(nowSlot, isSoftCheck);

    public void UpdateSkillSlotsUI()
    {
        if (m_Actor is BattleHero hero && hero.IsMainActor())
            hero.UpdateSkillSlots();
    }

    private void HighlightOtherSlots()
    {
        if (IsHighlight)
            return;
        IsHighlight = true;
        SetOtherSlotFreeEnableStatus();
    }

    private void UpdateSlotHighlights()
    {
        if (m_CurLogicFrame == 0 && CurFreeComboSkill != null)
            CheckOtherSlotFreeEnableStatus(CurFreeComboSkill.SlotId, false);
        if (CanCheckSoft() && FindSkillBeforeHighlight() is { } soft && soft.HasSoftCheck() && CurFreeComboSkill != null
            && soft.SoftPreCombDetectTime.nom >= LogicRemainingMs)
        {
            CheckOtherSlotFreeEnableStatus(CurFreeComboSkill.SlotId, true);
            (m_Actor as BattleHero)?.AutoFreeDetectSkill();
        }
        if (FindSkillBeforeHighlight() is { } skill && skill.GetPreCombDetectTime().nom >= LogicRemainingMs)
        {
            HighlightOtherSlots();
            (m_Actor as BattleHero)?.AutoFreeDetectSkill();
        }

        BattleSkill? FindSkillBeforeHighlight() => m_CurLogicFrame >= 0 && !IsHighlight ? ExecutingSkill : null;
    }

    private void CloseInputWindows() =>
        m_IsEnableInput = m_IsEnterPreInputDetect = m_IsEnterSoftPreInputDetect = m_IsEnterPreComboDetect = m_IsEnterPreComboDetectSoft = false;

    /// <returns>Whether a buffered press was let through, which ends the frame.</returns>
    private bool UpdateInputWindows()
    {
        if (CanInputDetect() && !m_IsEnableInput && CanEnableInputDetect())
        {
            m_IsEnableInput = true;
            CurFreeComboSkill?.EnterEnableInput();
        }
        if (!CanInputDetect())
            return false;
        m_IsEnterPreInputDetect = CanEnterPreInputDetect(false);
        m_IsEnterSoftPreInputDetect = CanEnterPreInputDetect(true);
        return TryOpenPreComboWindow() || TryOpenSoftPreComboWindow();
    }

    private bool TryOpenPreComboWindow()
    {
        if (m_IsEnterPreComboDetect || !CanBreakAndEnterCombo(0))
            return false;
        m_IsEnterPreComboDetect = true;
        m_PreInputComboSkillSoft = null;
        CurFreeComboSkill?.RefreshComboPhase();
        if (m_PreInputComboSkill == null)
            return false;
        DoComboSkill(m_PreInputComboSkill, 0, null);
        m_PreInputComboSkill = null;
        return true;
    }

    private bool TryOpenSoftPreComboWindow()
    {
        if (m_IsEnterPreComboDetectSoft || !CanBreakAndEnterSoftPreDetect())
            return false;
        m_IsEnterPreComboDetectSoft = true;
        CurFreeComboSkill?.RefreshComboPhase();
        if (m_PreInputComboSkillSoft == null)
            return false;
        m_IsEnterPreComboDetect = true; // of this timeline: the next has a window of its own
        DoComboSkill(m_PreInputComboSkillSoft, 0, null);
        ClearPreInputComboSkill();
        return true;
    }
}
