using Frameward.Game.Battle.Skills.Timeline;

namespace Frameward.Game.Battle.Skills;

// From the logic step to the frames of the timeline, and from a frame to the hooks of its elements.
public partial class SkillControl
{
    /// <summary>However absurd its speed, a timeline costs a logic step no more updates than this.</summary>
    internal const int MaxTimelineUpdatesPerStep = 100;

    private SkillActionData? _frameDataTimeline; // whose elements the current slot lists

    private FrameElementEnumerator CurrentFrameElements => new(_frameDataTimeline, m_CurSkillActionFrameData);

    /// <summary>A fast skill is updated several times, so that it skips no frame.</summary>
    public void UpdateLogic(int delta)
    {
        if (m_Actor.Type == ENTITY_TYPE.Pet)
        {
            UpdateFrame(delta, 1);
            return;
        }
        // Who heard how a cast was left may have begun this one too early to wait in its state.
        if (m_CurFreeSkill is { IsInTimedStep: true } && !IsInSkillState())
            Break(true);
        if (m_CurSkillActionData != null)
            UpdateTimelineAtSpeed(delta);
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

    /// <summary>Moves the timeline's clock on; a frame is entered only once.</summary>
    public void UpdateFrame(int delta, float speed)
    {
        if (m_CurSkillActionData is not { } timeline)
            return;
        int previous = m_CurLogicFrame;
        if (timeline.framesData.Length == 0)
            (_frameDataTimeline, m_CurSkillActionFrameData) = (null, null);
        else if (!AdvanceFrame(timeline, delta))
            return;
        else
        {
            EnterFrame(m_CurLogicFrame, speed);
            UpdateSlotHighlights();
        }

        // The ends count when a step has crossed them: short frames can be skipped.
        if (WasFrameReached(Math.Max(timeline.baseData.logicTotalFrames, 0), previous))
            OnSkillActionLogicFramesEnd();
        if (WasFrameReached(timeline.baseData.totalFramesNum, previous))
            OnAllSkillActionFramesEnd();
        if (m_CurSkillActionData != null && !UpdateInputWindows())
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
                StartElement(element, frame);
            if (playbackId == PlaybackId)
                element.DoAction(frame);
            if (playbackId == PlaybackId && frame == data.Owner.baseData.logicTotalFrames)
                element.FinishLogicFrame(frame);
            if (frame == data.endFrame && (playbackId == PlaybackId || element.IsPlaying))
                element.Stop(ElementStopMode.End, frame);
            if (playbackId != PlaybackId)
                return;
        }
    }

    /// <summary>Switches the playing elements on and off by their layers.</summary>
    public void SetSkillActionPlayLayer(int layer)
    {
        if (layer == PlayLayer)
            return;
        PlayLayer = layer;
        foreach (var element in CurrentFrameElements)
        {
            if (!element.IsPlaying || element.IsEnabled == IsOnPlayLayer(element))
                continue;
            element.IsEnabled = !element.IsEnabled;
            if (element.IsEnabled)
                element.OnEnabled(m_CurLogicFrame);
            else
                element.OnDisabled(m_CurLogicFrame);
        }
    }

    /// <summary>Another element of its kind that is at work now, whose changes it must not take for the caster's own state.</summary>
    /// <param name="isActive">One that its layer has kept from starting plays, too.</param>
    internal T? FindOtherActiveElement<T>(T element, Func<T, bool> isActive) where T : SkillAction
    {
        foreach (var candidate in _frameDataTimeline?.actionData ?? [])
            if (candidate is T other && other != element && isActive(other))
                return other;
        return null;
    }

    public void PauseActions()
    {
        foreach (var element in CurrentFrameElements)
            if (element.GetActor() != null)
                element.PauseAction(m_CurLogicFrame);
    }

    public void ResumeActions()
    {
        foreach (var element in CurrentFrameElements)
            if (element.GetActor() != null)
                element.ResumeAction(m_CurLogicFrame);
    }

    private void UpdateTimelineAtSpeed(int delta)
    {
        var skill = m_CurFreeSkill;
        var remainingSpeed = CalcCurSkillPlaySpeed(skill?.RealSkillConfig?.isChangeSkillSpeed ?? true, skill?.GetPlaySpeed() ?? FFactor.one);
        float speed = remainingSpeed.single;
        for (int updates = 0; updates < MaxTimelineUpdatesPerStep; updates++)
        {
            UpdateFrame(remainingSpeed >= 1 ? delta : Math.Max((remainingSpeed * delta).integer, 0), speed);
            remainingSpeed -= 1;
            if (remainingSpeed <= 0 || skill != null && m_CurFreeSkill != null && m_CurFreeSkill != skill)
                return;
        }
    }

    /// <summary>Finds the frame and slot of the new time, and tells whether it is another frame than before.</summary>
    private bool AdvanceFrame(SkillActionData timeline, int delta)
    {
        var header = timeline.baseData;
        int previous = m_CurLogicFrame;
        // The groups last until here, for the boxes of a frame in which the timeline was replaced.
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
        _frameDataTimeline = timeline;
        m_CurSkillActionFrameData = timeline.framesData[Math.Min(m_CurLogicFrame, timeline.framesData.Length - 1)];
        return m_CurLogicFrame != previous;
    }

    /// <summary>False once the timeline has ended or was replaced, since there is no current frame then.</summary>
    private bool WasFrameReached(int frame, int previous) => previous < frame && frame <= m_CurLogicFrame;

    private bool IsOnPlayLayer(SkillAction element) => (PlayLayer & element.GetData().layer) != 0;

    private void StartElement(SkillAction element, int frame)
    {
        int playbackId = PlaybackId;
        if (element.EndsBeforeLoopRestart)
            EndElement(element);
        if (playbackId != PlaybackId)
            return;
        element.IsPlaying = true;
        element.IsEnabled = IsOnPlayLayer(element);
        if (element.IsEnabled)
            element.StartAction(frame);
    }

    /// <summary>A walk through the elements of a slot, which no change of timelines disturbs.</summary>
    private struct FrameElementEnumerator(SkillActionData? timeline, SkillActionFrameData? frameData)
    {
        private int _nextIndex;

        public readonly SkillAction Current => timeline!.actionData[frameData!.actions[_nextIndex - 1]];

        public readonly FrameElementEnumerator GetEnumerator() => this;

        public bool MoveNext() => frameData != null && _nextIndex++ < frameData.actions.Length;
    }
}
