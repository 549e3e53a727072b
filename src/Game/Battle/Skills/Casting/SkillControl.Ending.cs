using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Skills;

// Ending and breaking casts. All elements end together with their timeline, and EndCast releases the skill and updates its slot.
public partial class SkillControl
{
    private bool _isFinishing;

    public void ForceBreak() => Break(true);

    /// <summary>Breaks the current cast for another action, such as moving or casting another skill. The next phase of the chain can still be cast.</summary>
    public void ActiveBreak(bool stopNow)
    {
        CurFreeComboSkill?.RefreshComboPhase();
        Break(stopNow);
    }

    /// <param name="stopNow">Whether to end the chain of the slot, too.</param>
    /// <param name="isByOwnButton">Whether the cast is interrupted by a press of its own button. Scripts are notified, but the chain continues.</param>
    public void Break(bool stopNow, bool isByOwnButton = false)
    {
        int playbackId = PlaybackId;
        var skill = m_CurFreeSkill;
        if (isByOwnButton)
            skill?.OnBreakFreeSkill();
        else
            NotifyBreak(stopNow);
        skill?.EndTimedSteps();
        // If a listener started another cast, that has already ended this one.
        if (playbackId == PlaybackId)
            BreakActions();
        if (playbackId == PlaybackId)
            FinishTimeline();
    }

    /// <summary>Ends a channel whose time is over.</summary>
    public void ForceFinish()
    {
        StopPlayingElements(ElementStopMode.End, ElementStopMode.ResetOnly);
        FinishTimeline();
    }

    /// <summary>Ends the timeline of a cast time or charge step, so that the cast can continue with its next step.</summary>
    /// <returns>False if an event listener broke the cast or started another one.</returns>
    public bool FinishContinueStatus()
    {
        int playbackId = PlaybackId;
        IsComboSkillAction = false;
        BreakActions();
        return playbackId == PlaybackId && OnAllSkillActionFramesEnd();
    }

    public void BreakActions()
    {
        StopPlayingElements(ElementStopMode.Break, ElementStopMode.Break);
        HighlightOtherSlots();
        m_HurtTargetList.Clear();
        m_SingleBoxHitList.Clear();
        ClearGrabTags();
    }

    /// <summary>Ends the current timeline, so that a follow-up timeline of the same cast can start.</summary>
    /// <returns>False if an element ended the cast or started another one.</returns>
    public bool ComboPlaySkillJson() => StopPlayingElements(ElementStopMode.Break, ElementStopMode.ResetOnly);

    /// <summary>
    /// Releases the skill and its slot, which then opens its combo window or starts its cooldown. Called at the end of every cast, and before a new one starts.
    /// </summary>
    /// <param name="next">The slot of the next cast. Its chain continues.</param>
    private void EndCast(BattleComboSkill? next = null)
    {
        var slot = CurFreeComboSkill;
        (m_CurFreeSkill, CurFreeComboSkill) = (null, null);
        m_LastHurtCount = 0;
        if (slot != next)
            slot?.OnCastEnded();
    }

    /// <summary>Cancels the cast time, charge or channel before another skill starts. Otherwise, leaving its action state would break the new cast.</summary>
    private void CancelTimedStep()
    {
        if (m_CurFreeSkill is not { IsInTimedStep: true } skill)
            return;
        skill.EndTimedSteps();
        ComboPlaySkillJson();
    }

    private void NotifyBreak(bool stopNow)
    {
        var (slot, skill) = (CurFreeComboSkill, m_CurFreeSkill);
        switch (Step)
        {
            case SKILL_STEP.Sing when slot != null:
                slot.OnBreakSingSkill();
                break;
            case SKILL_STEP.Sing:
                skill?.OnBreakSingSkill();
                break;
            case SKILL_STEP.Charge when slot != null:
                slot.OnBreakChargeSkill();
                break;
            case SKILL_STEP.Charge:
                skill?.OnBreakChargeSkill();
                break;
            case SKILL_STEP.Joystick when slot != null:
                slot.OnBreakJoystickSkill();
                break;
            case SKILL_STEP.Joystick:
                skill?.OnBreakJoystickSkill();
                break;
            case SKILL_STEP.Free when stopNow || slot != null && slot.IsSingle():
                if (slot == null || (stopNow ? slot.IsQteMode() : slot.IsSingleQte()))
                    skill?.OnBreakFreeSkill();
                else
                    slot.OnBreakFreeSkill();
                break;
        }
    }

    /// <summary>
    /// Ends the logic frames and the rest of the timeline immediately. If a listener starts a new cast in between, that cast is not affected.
    /// </summary>
    private void FinishTimeline()
    {
        // Each loop of a channel disables the other buttons again, so enable them here.
        (m_Actor as BattleHero)?.EnableSlotButtons();
        int playbackId = PlaybackId;
        OnFreeSkillLogicFinished();
        if (playbackId == PlaybackId)
            OnAllSkillActionFramesEnd();
    }

    private void OnSkillActionLogicFramesEnd()
    {
        var header = m_CurSkillActionData!.baseData;
        int playbackId = PlaybackId;
        if (Step == SKILL_STEP.Free && m_CurFreeSkill is not { m_IsGuideSpelling: true })
            OnFreeSkillLogicFinished();
        if (playbackId != PlaybackId)
            return;
        (m_Actor.ActionStateController.GetCurState() as SkillActionState)?.SetSkillData(header);
        HighlightOtherSlots();
    }

    private void OnFreeSkillLogicFinished()
    {
        if (m_Actor.IsMainActor())
            BattleView.Camera.ResetEffectLimitOffset();
        IsComboSkillAction = false;
        RecoverAbility(UNIT_ABILITY_TYPE.ChangeDirection);
        m_Actor.ForceSetRotation(true);
        // If a listener starts a new cast, the old skill is broken and this method is called again. The finish event must be sent only once.
        if (_isFinishing)
            return;

        _isFinishing = true;
        int callbackCount = m_SkillCallBack.Count;
        m_CurFreeSkill?.OnFinishFreeSkill();
        for (; callbackCount > 0 && m_SkillCallBack is [var finishCallback, ..]; callbackCount--)
        {
            m_SkillCallBack.RemoveAt(0);
            finishCallback();
        }
        m_Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSkillControlFinish);
        m_LastHurtCount = 0;
        _isFinishing = false;
    }

    /// <returns>False if an event listener started or ended another timeline.</returns>
    private bool OnAllSkillActionFramesEnd()
    {
        int playbackId = PlaybackId;
        EndElements();
        if (playbackId != PlaybackId)
            return false;
        if (m_CurSkillActionData is { baseData.isSetAnimatorCullingAlways: true })
            m_Actor.AniController?.SetCullMode(AnimatorCulling.Pose);
        ClearTimeline();
        playbackId = PlaybackId;
        var skill = m_CurFreeSkill;
        skill?.OnAllSkillActionFramesEnd();
        if (skill is { IsStarting: true } || Step == SKILL_STEP.Free && skill is not { ContinuesAfterTimeline: true })
            EndCast();
        else if (Step == SKILL_STEP.Free && skill is { IsWaitingForFollowUp: false })
            CurFreeComboSkill?.OnCastEnded(); // the skill gained or lost its QTE during the cast, so no QTE will end the chain
        m_Actor.AllSkillActionFramesEnd(skill);
        return playbackId == PlaybackId;
    }

    /// <returns>False if an element ended the cast or started another one. In that case, no follow-up timeline must be played.</returns>
    private bool StopPlayingElements(ElementStopMode stopMode, ElementStopMode comboStopMode)
    {
        int frame = m_CurLogicFrame, playbackId = PlaybackId;
        foreach (var element in CurrentFrameElements)
            if (element.IsPlaying)
                element.Stop(element is SkillActionCombo ? comboStopMode : stopMode, frame);
        EndElements();
        return playbackId == PlaybackId;
    }

    /// <summary>
    /// Ends all playing elements of the timeline. The current frame does not list elements whose end frame was skipped or is after the end of the timeline.
    /// </summary>
    private void EndElements()
    {
        foreach (var element in _frameDataTimeline?.actionData ?? [])
            EndElement(element);
    }

    /// <summary>Ends an element. Combo elements are only reset, because they must not start a follow-up here.</summary>
    private void EndElement(SkillAction element)
    {
        if (element.IsPlaying)
            element.Stop(element is SkillActionCombo ? ElementStopMode.ResetOnly : ElementStopMode.End, m_CurLogicFrame);
    }

    private void ClearTimeline()
    {
        PlaybackId++;
        m_CurLogicFrame = NoFrame;
        m_CurSkillActionTime = m_CurSkillActionMaxTime = 0;
        m_CurSkillActionData = _frameDataTimeline = null;
        m_CurSkillActionFrameData = null;
        PlayLayer = DefaultLayer;
        ClearGrabTags();
    }
}
