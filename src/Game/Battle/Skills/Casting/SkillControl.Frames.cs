using Frameward.Game.Battle.Skills.Timeline;

namespace Frameward.Game.Battle.Skills;

// Advances the timeline and calls the hooks of its elements.
public partial class SkillControl
{
    /// <summary>The maximum number of timeline updates per logic step. Prevents extreme playback speeds from stalling the game.</summary>
    internal const int MaxTimelineUpdatesPerStep = 100;

    private SkillActionData? _currentFrameTimeline; // the timeline that m_CurSkillActionFrameData belongs to

    private FrameElementEnumerator CurrentFrameElements => new(_currentFrameTimeline, m_CurSkillActionFrameData);

    /// <summary>
    /// Advances the timeline by one logic step. At high playback speeds, the timeline is updated several times per step so that no frame is skipped.
    /// </summary>
    public void UpdateLogic(int delta)
    {
        if (m_Actor.Type == ENTITY_TYPE.Pet)
        {
            UpdateFrame(delta, 1);
            return;
        }
        // A cast that starts during a state change can leave the caster in a non-skill state. Interrupt such a cast.
        if (m_CurFreeSkill is { IsInTimedCastPhase: true } && !IsInSkillState())
            Break(true);
        if (m_CurSkillActionData != null)
            UpdateTimelineAtPlaySpeed(delta);
        m_FrameHurtBox = m_CurSkillActionData != null && m_CurSkillActionFrameData?.hurtData is { } hurt ? hurt.box3 : default;
    }

    public FFactor CalcCurSkillPlaySpeed(bool isSpeedByAttr, FFactor configSpeed)
    {
        var attributes = isSpeedByAttr ? m_Actor.UnitData.Attr : null;
        return Step switch
        {
            SKILL_STEP.Sing => (attributes?.GetActualCastSpeed() * configSpeed ?? configSpeed) * BattleSkillDefine.FGlobalCastSpeedFactor,
            SKILL_STEP.Free => (attributes?.GetActualAttackSpeed() * configSpeed ?? configSpeed) * BattleSkillDefine.FGlobalAtkSpeedFactor,
            _ => FFactor.one,
        };
    }

    /// <summary>Advances the timeline by the given time. The callbacks of the timeline elements are called only when a new frame is reached.</summary>
    public void UpdateFrame(int delta, float speed)
    {
        if (m_CurSkillActionData is not { } timeline)
            return;
        int previous = m_CurLogicFrame;
        if (timeline.framesData.Length == 0)
            (_currentFrameTimeline, m_CurSkillActionFrameData) = (null, null);
        else if (!TryAdvanceToNewFrame(timeline, delta))
            return;
        else
        {
            EnterFrame(m_CurLogicFrame, speed);
            UpdateSlotButtonsAndAutoCast();
        }

        // One update can advance the timeline by several frames, so check whether the end frame was reached or passed.
        if (HasJustReachedFrame(Math.Max(timeline.baseData.logicTotalFrames, 0), previous))
            OnSkillActionLogicFramesEnd();
        if (HasJustReachedFrame(timeline.baseData.totalFramesNum, previous))
            OnAllSkillActionFramesEnd();
        if (m_CurSkillActionData != null && !UpdateInputWindowsAndTryCast())
            CalcAttackDetection();
    }

    public void EnterFrame(int frame, float speed)
    {
        int playbackId = PlaybackId;
        foreach (var element in CurrentFrameElements)
        {
            element.SetActor(m_Actor);
            element.SetPlaySpeed(speed);
            var data = element.GetData();
            if (frame == data.startFrame)
                StartTimelineElement(element, frame);
            if (playbackId == PlaybackId)
                element.DoAction(frame);
            if (playbackId == PlaybackId && frame == data.Owner.baseData.logicTotalFrames)
                element.FinishLogicFrame(frame);
            if (frame == data.endFrame && (playbackId == PlaybackId || element.IsPlaying))
                element.Stop(TimelineElementStopMode.End, frame);
            if (playbackId != PlaybackId)
                return;
        }
    }

    /// <summary>Sets the bit mask of the active layers. A layer is a group of timeline elements that are enabled and disabled together.</summary>
    public void SetSkillActionPlayLayer(int layer)
    {
        if (layer == PlayLayer)
            return;
        PlayLayer = layer;
        foreach (var element in CurrentFrameElements)
            if (element.IsPlaying && element.IsEnabled != IsOnActiveLayer(element))
                element.SetEnabled(!element.IsEnabled, m_CurLogicFrame);
    }

    /// <summary>Returns another active element of the same type, or null.</summary>
    /// <param name="isActive">Returns whether an element is active. Do not use <see cref="SkillAction.IsPlaying"/>, because it is also true for elements on
    /// disabled layers.</param>
    internal T? FindOtherActiveTimelineElement<T>(T element, Func<T, bool> isActive) where T : SkillAction
    {
        foreach (var candidate in _currentFrameTimeline?.actionData ?? [])
            if (candidate is T other && other != element && isActive(other))
                return other;
        return null;
    }

    public void PauseActions()
    {
        foreach (var element in CurrentFrameElements)
            if (element.GetActor() != null)
                element.Pause(m_CurLogicFrame);
    }

    public void ResumeActions()
    {
        foreach (var element in CurrentFrameElements)
            element.Resume(m_CurLogicFrame);
    }

    /// <summary>Returns the speed at which the current timeline is played.</summary>
    private FFactor GetPlaySpeed() =>
        CalcCurSkillPlaySpeed(m_CurFreeSkill?.RealSkillConfig?.isChangeSkillSpeed ?? true, m_CurFreeSkill?.GetPlaySpeed() ?? FFactor.one);

    /// <summary>Returns the time in ms until the timeline reaches the given position, or 0 if it has already passed this position.</summary>
    internal int GetMsUntil(int timelineMs)
    {
        var speed = GetPlaySpeed();
        return speed > 0 ? Math.Max(0, (int)((timelineMs - m_CurSkillActionTime) / speed.single)) : 0;
    }

    private void UpdateTimelineAtPlaySpeed(int delta)
    {
        var skill = m_CurFreeSkill;
        var remainingSpeed = GetPlaySpeed();
        float speed = remainingSpeed.single;
        for (int updates = 0; updates < MaxTimelineUpdatesPerStep; updates++)
        {
            UpdateFrame(remainingSpeed >= 1 ? delta : Math.Max((remainingSpeed * delta).integer, 0), speed);
            remainingSpeed -= 1;
            if (remainingSpeed <= 0 || skill != null && m_CurFreeSkill != null && m_CurFreeSkill != skill)
                return;
        }
    }

    /// <summary>Advances the timeline and updates the current frame. Returns true if a new frame was reached.</summary>
    private bool TryAdvanceToNewFrame(SkillActionData timeline, int delta)
    {
        var header = timeline.baseData;
        int previous = m_CurLogicFrame;
        // Clear the recorded hits only when a new timeline starts. Otherwise, a timeline could hit a unit twice.
        if (previous == NoFrame)
            ResetAttackBoxGroup();
        else
            m_CurSkillActionTime += delta;

        m_CurLogicFrame = m_CurSkillActionTime / header.frameDeltaMs;
        if ((header.isLoop || m_SkillActionLoop) && header.logicTotalFrames >= 1 && m_CurLogicFrame >= header.logicTotalFrames)
        {
            if (m_CurSkillActionMaxTime > 0 && m_CurSkillActionTime > m_CurSkillActionMaxTime)
                return false;
            m_CurLogicFrame %= header.logicTotalFrames;
        }
        _currentFrameTimeline = timeline;
        m_CurSkillActionFrameData = timeline.framesData[Math.Min(m_CurLogicFrame, timeline.framesData.Length - 1)];
        return m_CurLogicFrame != previous;
    }

    /// <summary>
    /// Returns whether the timeline reached or passed the frame during the latest update. Returns false if the timeline has ended or been replaced.
    /// </summary>
    private bool HasJustReachedFrame(int frame, int previous) => previous < frame && frame <= m_CurLogicFrame;

    private bool IsOnActiveLayer(SkillAction element) => (PlayLayer & element.GetData().layer) != 0;

    private void StartTimelineElement(SkillAction element, int frame)
    {
        int playbackId = PlaybackId;
        if (element.ShouldEndBeforeLoopRestart)
            EndTimelineElement(element);
        if (playbackId != PlaybackId)
            return;
        element.IsPlaying = true;
        element.IsEnabled = IsOnActiveLayer(element);
        if (element.IsEnabled)
            element.StartAction(frame);
    }

    /// <summary>Enumerates the elements of a frame. Remains valid even if the timeline is replaced during enumeration.</summary>
    private struct FrameElementEnumerator(SkillActionData? timeline, SkillActionFrameData? frameData)
    {
        private int _nextIndex;

        public readonly SkillAction Current => timeline!.actionData[frameData!.actions[_nextIndex - 1]];

        public readonly FrameElementEnumerator GetEnumerator() => this;

        public bool MoveNext() => frameData != null && _nextIndex++ < frameData.actions.Length;
    }
}
