using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Skills;

// How a cast ends. Whatever ends it, its elements end with their timeline, and EndCast lets go of the skill and settles the button.
public partial class SkillControl
{
    private bool _isFinishing;

    public void ForceBreak() => Break(true);

    /// <summary>A break that the player wants: the next phase of the chain may still follow.</summary>
    public void ActiveBreak(bool stopNow)
    {
        CurFreeComboSkill?.RefreshComboPhase();
        Break(stopNow);
    }

    /// <param name="stopNow">The chain of the slot ends, too.</param>
    /// <param name="isByOwnButton">Scripts hear of the break, but the chain goes on.</param>
    public void Break(bool stopNow, bool isByOwnButton = false)
    {
        int playbackId = PlaybackId;
        var skill = m_CurFreeSkill;
        if (isByOwnButton)
            skill?.OnBreakFreeSkill();
        else
            NotifyBreak(stopNow);
        skill?.EndTimedSteps();
        // Who hears of the break may cast at once, which has ended the rest.
        if (playbackId == PlaybackId)
            BreakActions();
        if (playbackId == PlaybackId)
            FinishTimeline();
    }

    /// <summary>A channel has run out.</summary>
    public void ForceFinish()
    {
        StopPlayingElements(ElementStopMode.End, ElementStopMode.ResetOnly);
        FinishTimeline();
    }

    /// <summary>A sing or charge is over, and the cast goes on.</summary>
    /// <returns>Whether it does: false when somebody who has heard of the end has broken the cast, or begun another.</returns>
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

    /// <summary>The timeline gives way to a follow-up of the same cast.</summary>
    /// <returns>As <see cref="StopPlayingElements"/>.</returns>
    public bool ComboPlaySkillJson() => StopPlayingElements(ElementStopMode.Break, ElementStopMode.ResetOnly);

    /// <summary>
    /// Lets go of the skill and its button, which now cools down or offers its next phase. Every cast comes by here, and a new one before it begins.
    /// </summary>
    /// <param name="next">The button of the next cast, whose chain goes on.</param>
    private void EndCast(BattleComboSkill? next = null)
    {
        var slot = CurFreeComboSkill;
        (m_CurFreeSkill, CurFreeComboSkill) = (null, null);
        m_LastHurtCount = 0;
        if (slot != next)
            slot?.OnCastEnded();
    }

    /// <summary>Something else takes over from a sing, charge or channel: leaving its state must not break the newcomer.</summary>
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

    /// <summary>Ends the logic part and the timeline at once. A cast that the first sets off is not ended by the second.</summary>
    private void FinishTimeline()
    {
        // Each round of a channel has darkened the other buttons anew.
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
        // A listener that casts anew breaks the skill whose end it has just heard of; it must not hear of it again.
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

    /// <returns>False when somebody who has heard of the end has begun or broken off something else.</returns>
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
            CurFreeComboSkill?.OnCastEnded(); // its follow-up was gained or has gone while it was cast, and will not end the chain
        m_Actor.AllSkillActionFramesEnd(skill);
        return playbackId == PlaybackId;
    }

    /// <returns>False when what an element did at its end has ended the cast, or begun another: no timeline may follow it.</returns>
    private bool StopPlayingElements(ElementStopMode stopMode, ElementStopMode comboStopMode)
    {
        int frame = m_CurLogicFrame, playbackId = PlaybackId;
        foreach (var element in CurrentFrameElements)
            if (element.IsPlaying)
                element.Stop(element is SkillActionCombo ? comboStopMode : stopMode, frame);
        EndElements();
        return playbackId == PlaybackId;
    }

    /// <summary>Looks through the whole timeline: an element whose end frame was skipped, or lies past the last one, is in no current slot.</summary>
    private void EndElements()
    {
        foreach (var element in _frameDataTimeline?.actionData ?? [])
            EndElement(element);
    }

    /// <summary>A combo that has missed its moment only forgets it.</summary>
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
