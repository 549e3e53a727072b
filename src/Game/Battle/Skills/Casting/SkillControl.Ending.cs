using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Skills;

// Ends and interrupts casts.
public partial class SkillControl
{
    private bool _isFinishing;
    /// <summary>Whether the finish events have already been raised for the current timeline.</summary>
    private bool _hasRaisedFinishEvents;
    /// <summary>How many locked targets the actor had when the finish events of the current timeline were raised.</summary>
    private int _lockedTargetsAtFinish;

    public void ForceBreak() => Break(true);

    /// <summary>
    /// Interrupts the current cast so that another action can start, and opens the combo window. If <paramref name="stopNow"/> is set, ends the skill chain
    /// instead of opening the combo window.
    /// </summary>
    public void ActiveBreak(bool stopNow)
    {
        CurFreeComboSkill?.RefreshComboPhase();
        Break(stopNow);
    }

    /// <param name="stopNow">Whether to also end the skill chain that the cast belongs to. Ignored if isByOwnButton is true.</param>
    /// <param name="isByOwnButton">Whether the player interrupted the cast by pressing its button again. If so, the skill chain continues.</param>
    public void Break(bool stopNow, bool isByOwnButton = false)
    {
        int playbackId = PlaybackId;
        var skill = m_CurFreeSkill;
        ClearPreInputComboSkill();
        if (isByOwnButton)
            skill?.OnBreakFreeSkill();
        else
            NotifySkillInterrupted(stopNow);
        skill?.EndTimedCastPhases();
        // If an event listener has started another cast, this one has already ended.
        if (playbackId == PlaybackId)
            BreakActions();
        if (playbackId == PlaybackId)
            FinishTimeline();
    }

    /// <summary>Ends a channel when its time is up. If a script has assigned a follow-up to the channelled skill, casts the follow-up.</summary>
    public void ForceFinish()
    {
        var skill = m_CurFreeSkill;
        StopTimelineElements(TimelineElementStopMode.End, TimelineElementStopMode.ResetOnly);
        if (!FinishTimeline())
            return;
        AllowNextSkillIfNeeded();
        (m_Actor as BattleHero)?.CastAssignedFollowUp(skill);
    }

    /// <summary>Ends the timeline of the casting or charging phase. Returns false if an event listener interrupted the cast.</summary>
    public bool FinishContinueStatus()
    {
        int playbackId = PlaybackId;
        IsComboSkillAction = false;
        BreakActions();
        return playbackId == PlaybackId && OnAllSkillActionFramesEnd();
    }

    public void BreakActions()
    {
        StopTimelineElements(TimelineElementStopMode.Break, TimelineElementStopMode.Break);
        AllowNextSkillIfNeeded();
        m_HurtTargetList.Clear();
        m_SingleBoxHitList.Clear();
        ClearGrabTags();
    }

    /// <summary>Stops the current timeline before the skill plays its next one. Returns false if an event listener interrupted the cast.</summary>
    public bool ComboPlaySkillJson() => StopTimelineElements(TimelineElementStopMode.Break, TimelineElementStopMode.ResetOnly);

    /// <summary>
    /// Ends the current cast and discards its temporary data. Its slot then opens its combo window or starts its cooldown. Also called before each cast, in case
    /// the previous one has not ended yet.
    /// </summary>
    /// <param name="next">The slot of the next cast. If it is the same slot, its skill chain continues.</param>
    private void EndCast(BattleComboSkill? next = null)
    {
        var (skill, slot) = (m_CurFreeSkill, CurFreeComboSkill);
        (m_CurFreeSkill, CurFreeComboSkill) = (null, null);
        m_LastHurtCount = 0;
        ShowInterruptHint(false);
        if (skill != null)
        {
            skill.OnCastEnded();
            // Scripts may already have locked targets for the next cast, either before any cast or after this one had finished.
            var targets = m_Actor.TrajectLockTargetList;
            targets.RemoveRange(0, _hasRaisedFinishEvents ? _lockedTargetsAtFinish : targets.Count);
        }
        _hasRaisedFinishEvents = false;
        if (slot == next)
            return;
        slot?.ReleaseSimulatedPress();
        slot?.OnCastEnded();
    }

    /// <summary>Ends the cast-time, charging, aiming or channelling phase, so that it cannot interrupt the next cast.</summary>
    private void CancelTimedCastPhase()
    {
        if (m_CurFreeSkill is not { IsInTimedCastPhase: true } skill)
            return;
        skill.EndTimedCastPhases();
        ComboPlaySkillJson();
    }

    /// <summary>Notifies the interrupted skill or its slot, so that it can start its cooldown or end the skill chain.</summary>
    private void NotifySkillInterrupted(bool stopNow)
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

    /// <summary>Ends the timeline immediately and triggers its end events. Returns false if an event listener started another cast.</summary>
    private bool FinishTimeline()
    {
        // Re-enable the buttons that were disabled because their skills could not interrupt this one.
        (m_Actor as BattleHero)?.EnableSlotButtons();
        int playbackId = PlaybackId;
        OnFreeSkillLogicFinished();
        return playbackId == PlaybackId && OnAllSkillActionFramesEnd();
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
        AllowNextSkillIfNeeded();
    }

    private void OnFreeSkillLogicFinished()
    {
        if (m_Actor.IsMainActor())
            BattleView.Camera.ResetEffectLimitOffset();
        ShowInterruptHint(false);
        IsComboSkillAction = false;
        RecoverAbility(UNIT_ABILITY_TYPE.ChangeDirection);
        m_Actor.ForceSetRotation(true);
        // Event listeners can call this method recursively by starting a new cast. It is also called again if the cast is interrupted after the caster can act.
        if (_isFinishing || _hasRaisedFinishEvents)
            return;

        _isFinishing = _hasRaisedFinishEvents = true;
        _lockedTargetsAtFinish = m_Actor.TrajectLockTargetList.Count;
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

    /// <summary>Clears the timeline, and ends the cast if it has no phases left. Returns false if an event listener interrupted or replaced the cast.</summary>
    private bool OnAllSkillActionFramesEnd()
    {
        int playbackId = PlaybackId;
        EndActiveTimelineElements();
        if (playbackId != PlaybackId)
            return false;
        if (m_CurSkillActionData is { baseData.isSetAnimatorCullingAlways: true })
            m_Actor.AniController?.SetCullMode(AnimatorCullingMode.Pose);
        ClearTimeline();
        playbackId = PlaybackId;
        var skill = m_CurFreeSkill;
        skill?.OnAllSkillActionFramesEnd();
        if (skill is { IsCastStarting: true } || Step == SKILL_STEP.Free && skill is not { ContinuesAfterTimeline: true })
            EndCast();
        else if (Step == SKILL_STEP.Free && skill is { IsPartOfActiveQte: false })
            CurFreeComboSkill?.OnCastEnded(); // the skill gained or lost its QTE during the cast, so no QTE will end the chain
        m_Actor.AllSkillActionFramesEnd(skill);
        return playbackId == PlaybackId;
    }

    /// <summary>Stops all playing timeline elements. Returns false if stopping one of them ended the cast or started another timeline.</summary>
    private bool StopTimelineElements(TimelineElementStopMode stopMode, TimelineElementStopMode comboStopMode)
    {
        int frame = m_CurLogicFrame, playbackId = PlaybackId;
        foreach (var element in CurrentFrameElements)
            if (element.IsPlaying)
                element.Stop(element is SkillActionCombo ? comboStopMode : stopMode, frame);
        EndActiveTimelineElements();
        return playbackId == PlaybackId;
    }

    /// <summary>Ends all timeline elements that are still playing, including those whose end frame was skipped.</summary>
    private void EndActiveTimelineElements()
    {
        foreach (var element in _currentFrameTimeline?.actionData ?? [])
        {
            element.Resume(m_CurLogicFrame); // the effects of elements that have already ended can still be visible
            EndTimelineElement(element);
        }
    }

    /// <summary>Ends a timeline element. Combo elements are reset instead, because ending them could start a follow-up timeline.</summary>
    private void EndTimelineElement(SkillAction element)
    {
        if (element.IsPlaying)
            element.Stop(element is SkillActionCombo ? TimelineElementStopMode.ResetOnly : TimelineElementStopMode.End, m_CurLogicFrame);
    }

    private void ClearTimeline()
    {
        PlaybackId++;
        m_PreInputComboSkillSoft = null; // a soft cancel can only interrupt a running timeline
        m_CurLogicFrame = NoFrame;
        m_CurSkillActionTime = m_CurSkillActionMaxTime = 0;
        m_CurSkillActionData = _currentFrameTimeline = null;
        m_CurSkillActionFrameData = null;
        PlayLayer = DefaultTimelineLayerMask;
        m_IsSingChargeMoving = false;
        m_ResponseDirJoystickMoveLayer = m_ResponseDirJoystickStopMoveLayer = 0;
        ClearGrabTags();
    }
}
