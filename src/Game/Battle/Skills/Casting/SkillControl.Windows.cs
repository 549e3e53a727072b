using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Skills;

// Decides when the next skill can interrupt the current one, and buffers button presses that come too early. Soft cancels let certain skills interrupt the
// current one even sooner.
public partial class SkillControl
{
    /// <summary>
    /// Whether the skill button has already been updated to show the next skill in the chain. Despite its name, this field does not enable input.
    /// </summary>
    private bool m_IsEnableInput;
    private bool m_IsEnterPreInputDetect;
    private bool m_IsEnterSoftPreInputDetect;
    private bool m_IsEnterPreComboDetect;
    private bool m_IsEnterPreComboDetectSoft;
    /// <summary>The slot with a buffered button press. Its next skill is cast as soon as the current skill can be interrupted.</summary>
    internal BattleComboSkill? m_PreInputComboSkill { get; private set; }
    /// <summary>The slot whose button press is buffered until the soft cancel window opens. Its next skill is then cast.</summary>
    private BattleComboSkill? m_PreInputComboSkillSoft;
    private bool m_IsManualBreak; // whether the skill button shows that a press interrupts the current skill

    /// <summary>Whether the skill buttons have been re-enabled during the current timeline. If so, the player can cast the next skill.</summary>
    public bool IsHighlight { get; private set; }
    /// <summary>The ids of the slots whose buttons have been greyed out by scripts or by tavern mode.</summary>
    public List<int> m_SlotDisableIconList { get; } = [];
    /// <summary>The ids of the slots whose buttons are highlighted by scripts.</summary>
    internal List<int> HighlightedSlots { get; } = [];
    /// <summary>The number of remaining soft cancels.</summary>
    public int SoftNextSkillCount { get; private set; }
    public bool ignoreSoftCount { get; private set; }
    public bool CanUseSoftCancel => SoftNextSkillCount >= 1 || ignoreSoftCount;

    /// <summary>The elapsed time of the timeline in ms.</summary>
    private int TimelineElapsedMs => m_CurLogicFrame * GetDeltaFrameTime();
    /// <summary>The remaining time in ms until the caster can act again.</summary>
    private int MsUntilCasterCanAct => (m_CurSkillActionData!.baseData.logicTotalFrames - m_CurLogicFrame) * GetDeltaFrameTime();

    /// <summary>Returns whether the current timeline has input windows. Channelled skills and QTE skills have none.</summary>
    public bool CanInputDetect() =>
        Step == SKILL_STEP.Free && !IsFreeGuideSpellSkill() && m_CurFreeSkill is not { IsQteSkill: true, IsQteExit: false };

    /// <summary>Returns whether it is time to show the next skill of the chain on the button.</summary>
    public bool CanEnableInputDetect() => m_CurSkillActionData != null && m_CurFreeSkill != null && m_CurFreeSkill.AtkAniBeforeTime.nom < TimelineElapsedMs;

    public bool CanEnterPreInputDetect(bool isCheckSoft)
    {
        if (SkillWithRunningTimeline is not { } skill || !skill.IsAfterQte())
            return false;
        long length = (isCheckSoft ? skill.PreInputDetectTimeSoft : skill.PreInputDetectTime).nom;
        if (length <= 0)
            return false;
        int opensAt = skill.GetStopInputTime(isCheckSoft);
        return opensAt < TimelineElapsedMs && TimelineElapsedMs < opensAt + length;
    }

    /// <summary>
    /// Returns whether the given skill can interrupt the main timeline of the current cast. Returns true if no main timeline is playing. Pass 0 to ignore
    /// skill-specific rules.
    /// </summary>
    public bool CanBreakAndEnterCombo(int baseSkillId)
    {
        if (SkillWithRunningTimeline is not { } skill)
            return true;
        if (skill.IsGuideSpellSkill())
            return false;
        int id = baseSkillId == 0 ? 0 : BattleHelper.GetBaseSkillId(baseSkillId);
        if (id != 0 && skill.RealSkillConfig?.enterPreIdss is { Length: > 0 } followers)
            return followers.Contains(id);
        bool isSoft = id != 0 && CanCheckSoft() && skill.CanBeSoftBySkill(id);
        return (isSoft ? skill.SoftPreCombDetectTime : skill.GetPreCombDetectTime()).nom >= MsUntilCasterCanAct;
    }

    public bool CanBreakAndEnterSoftPreDetect() =>
        SkillWithRunningTimeline is not { } skill || !skill.IsGuideSpellSkill() && skill.HasSoftCheck()
            && skill.SoftPreCombDetectTime.nom >= MsUntilCasterCanAct;

    /// <summary>Whether the current skill buffers a press that comes shortly before its combo window opens.</summary>
    internal bool BuffersPresses => CanInputDetect() && SkillWithRunningTimeline is { PreInputDetectTime.nom: > 0 } skill && skill.IsAfterQte();

    /// <summary>Returns the time in ms until the current skill allows another one, or 0 if there is no current skill.</summary>
    internal int GetMsUntilNextSkill()
    {
        if (SkillWithRunningTimeline is not { } skill)
            return 0;
        if (skill.IsGuideSpellSkill())
            return skill.RemainingChannelTime;
        var header = m_CurSkillActionData!.baseData;
        return GetMsUntil(header.logicTotalFrames * header.frameDeltaMs - (int)skill.GetPreCombDetectTime().nom);
    }

    public bool CanCheckSoft() => CanUseSoftCancel && m_CurSkillActionData != null && m_CurLogicFrame <= m_CurSkillActionData.baseData.logicTotalFrames;

    /// <summary>Returns whether interrupting the current skill at this moment would count as a counter hit.</summary>
    public bool CanBeBreakHurt() =>
        IsInFreeSkillLogicFrame() && m_CurSkillActionData!.baseData is { breakHurtStart: not -1 } header
        && header.breakHurtStart <= m_CurLogicFrame && m_CurLogicFrame <= header.breakHurtEnd;

    /// <summary>
    /// Shows or hides the mark on the skill button that tells the player that a press interrupts the current skill. Only affects the local player's hero.
    /// </summary>
    internal void ShowInterruptHint(bool isVisible)
    {
        if (isVisible == m_IsManualBreak || !m_Actor.IsMainActor() || isVisible && CurFreeComboSkill == null)
            return;
        m_IsManualBreak = isVisible;
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.ManualBreakTip, isVisible ? CurFreeComboSkill!.SlotId : 0, isVisible);
    }

    public void ClearPreInputComboSkill() => m_PreInputComboSkill = m_PreInputComboSkillSoft = null;

    /// <param name="unlimitedOrNot">If 0, the actor can interrupt skills with other skills (soft cancel) any number of times. Otherwise, the limit is
    /// <paramref name="count"/>.</param>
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

    /// <summary>Removes the remaining soft cancels and hides their counter. Does not affect unlimited soft cancels.</summary>
    public void ClearSoftNextSkillCount()
    {
        SoftNextSkillCount = 0;
        if (m_Actor.IsMainActor())
            GameLuaBridge.HideSoftSkillCount();
    }

    /// <summary>
    /// Updates the hero's list of castable skills and enables the skill buttons. Must run on all clients, because checking whether a skill is castable can run
    /// scripts that affect the simulation.
    /// </summary>
    public void SetOtherSlotFreeEnableStatus() => (m_Actor as BattleHero)?.SetOtherSlotFreeEnableStatus();

    /// <summary>
    /// Checks which skills in other slots can interrupt the current skill, and updates the skill buttons. Must run on all clients, because the checks can start
    /// battle scripts.
    /// </summary>
    public void CheckOtherSlotFreeEnableStatus(int nowSlot, bool isSoftCheck) => (m_Actor as BattleHero)?.CheckOtherSlotFreeEnableStatus(nowSlot, isSoftCheck);

    public void UpdateSkillSlotsUI()
    {
        if (m_Actor is BattleHero hero && hero.IsMainActor())
            hero.UpdateSkillSlots();
    }

    private void AllowNextSkillIfNeeded()
    {
        if (IsHighlight)
            return;
        IsHighlight = true;
        SetOtherSlotFreeEnableStatus();
    }

    /// <summary>
    /// Updates the skill buttons. If a script has assigned a follow-up to the current skill, casts the follow-up as soon as the current skill allows another
    /// cast. A channel does not allow this until it ends, see <see cref="ForceFinish"/>.
    /// </summary>
    private void UpdateSlotButtonsAndAutoCast()
    {
        if (m_CurLogicFrame == 0 && CurFreeComboSkill != null)
            CheckOtherSlotFreeEnableStatus(CurFreeComboSkill.SlotId, false);
        if (CanCheckSoft() && FindSkillBeforeHighlight() is { } soft && soft.HasSoftCheck() && CurFreeComboSkill != null
            && soft.SoftPreCombDetectTime.nom >= MsUntilCasterCanAct)
        {
            CheckOtherSlotFreeEnableStatus(CurFreeComboSkill.SlotId, true);
            (m_Actor as BattleHero)?.AutoFreeDetectSkill();
        }
        if (FindSkillBeforeHighlight() is { } skill && skill.GetPreCombDetectTime().nom >= MsUntilCasterCanAct)
        {
            AllowNextSkillIfNeeded();
            (m_Actor as BattleHero)?.AutoFreeDetectSkill();
        }

        BattleSkill? FindSkillBeforeHighlight() =>
            m_CurLogicFrame >= 0 && !IsHighlight && SkillWithRunningTimeline is { } running && !running.IsGuideSpellSkill() ? running : null;
    }

    private void CloseInputWindows() =>
        m_IsEnableInput = m_IsEnterPreInputDetect = m_IsEnterSoftPreInputDetect = m_IsEnterPreComboDetect = m_IsEnterPreComboDetectSoft = false;

    /// <summary>
    /// Updates the input windows and handles a buffered button press when its window opens. Returns true if a press was handled, in which case the caller must
    /// skip the rest of the frame.
    /// </summary>
    private bool UpdateInputWindowsAndTryCast()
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
        return UpdateComboWindowAndTryCast() || UpdateSoftCancelWindowAndTryCast();
    }

    /// <summary>Tries to cast the buffered skill when the combo window opens. Returns true if a cast was attempted, even if the attempt failed.</summary>
    private bool UpdateComboWindowAndTryCast()
    {
        if (m_IsEnterPreComboDetect || !CanBreakAndEnterCombo(0))
            return false;
        m_IsEnterPreComboDetect = true;
        m_PreInputComboSkillSoft = null;
        CurFreeComboSkill?.RefreshComboPhase();
        if (m_PreInputComboSkill is not { } slot)
            return false;
        m_PreInputComboSkill = null;
        DoComboSkill(slot, 0, null);
        return true;
    }

    /// <summary>Tries to cast the buffered skill when the soft cancel window opens. Returns true if a cast was attempted, even if the attempt failed.</summary>
    private bool UpdateSoftCancelWindowAndTryCast()
    {
        if (m_IsEnterPreComboDetectSoft || !CanBreakAndEnterSoftPreDetect())
            return false;
        m_IsEnterPreComboDetectSoft = true;
        CurFreeComboSkill?.RefreshComboPhase();
        if (m_PreInputComboSkillSoft is not { } slot)
            return false;
        m_IsEnterPreComboDetect = true; // applies to the old timeline; the new one opens its own window
        DoComboSkill(slot, 0, null);
        ClearPreInputComboSkill();
        return true;
    }
}
