using Frameward.Game.Battle.Skills.Timeline;

namespace Frameward.Game.Battle.Skills;

// From the logic step to the frames of the timeline, and from a frame to the hooks of its elements.
public partial class SkillControl
{
    /// <summary>However absurd its speed, a timeline costs a logic step no more updates than this.</summary>
    internal const int MostUpdatesInStep = 100;

    private SkillActionData? _slotTimeline; // whose elements the current slot lists

    private SlotElements Elements => new(_slotTimeline, m_CurSkillActionFrameData);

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
            PlayAtSpeed(delta);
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
            (_slotTimeline, m_CurSkillActionFrameData) = (null, null);
        else if (!Advance(timeline, delta))
            return;
        else
        {
            EnterFrame(m_CurLogicFrame, speed);
            CheckHighlight();
        }

        // The ends count when a step has crossed them: short frames can be skipped.
        if (HasJustReached(Math.Max(timeline.baseData.logicTotalFrames, 0), previous))
            OnSkillActionLogicFramesEnd();
        if (HasJustReached(timeline.baseData.totalFramesNum, previous))
            OnAllSkillActionFramesEnd();
        if (m_CurSkillActionData != null && !UpdateInputWindows())
            CalcAttackDetection();
    }

    public void EnterFrame(int frame, float speed)
    {
        int play = PlayNumber;
        foreach (var element in Elements)
        {
            element.SetActor(m_Actor);
            element.SetPlaySpeed(speed);
            var data = element.GetData();
            if (frame == data.startFrame)
                Start(element, frame);
            if (play == PlayNumber)
                element.DoAction(frame);
            if (play == PlayNumber && frame == data.Owner.baseData.logicTotalFrames)
                element.FinishLogicFrame(frame);
            if (frame == data.endFrame && (play == PlayNumber || element.IsPlaying))
                element.Stop(ElementStop.End, frame);
            if (play != PlayNumber)
                return;
        }
    }

    /// <summary>Switches the playing elements on and off by their layers.</summary>
    public void SetSkillActionPlayLayer(int layer)
    {
        if (layer == PlayLayer)
            return;
        PlayLayer = layer;
        foreach (var element in Elements)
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
    /// <param name="isAtWork">One that its layer has kept from starting plays, too.</param>
    internal T? FindOther<T>(T element, Func<T, bool> isAtWork) where T : SkillAction
    {
        foreach (var candidate in _slotTimeline?.actionData ?? [])
            if (candidate is T other && other != element && isAtWork(other))
                return other;
        return null;
    }

    public void PauseActions()
    {
        foreach (var element in Elements)
            if (element.GetActor() != null)
                element.PauseAction(m_CurLogicFrame);
    }

    public void ResumeActions()
    {
        foreach (var element in Elements)
            if (element.GetActor() != null)
                element.ResumeAction(m_CurLogicFrame);
    }

    private void PlayAtSpeed(int delta)
    {
        var skill = m_CurFreeSkill;
        var left = CalcCurSkillPlaySpeed(skill?.RealSkillConfig?.isChangeSkillSpeed ?? true, skill?.GetPlaySpeed() ?? FFactor.one);
        float speed = left.single;
        for (int updates = 0; updates < MostUpdatesInStep; updates++)
        {
            UpdateFrame(left >= 1 ? delta : Math.Max((left * delta).integer, 0), speed);
            left -= 1;
            if (left <= 0 || skill != null && m_CurFreeSkill != null && m_CurFreeSkill != skill)
                return;
        }
    }

    /// <summary>Finds the frame and slot of the new time, and tells whether it is another frame than before.</summary>
    private bool Advance(SkillActionData timeline, int delta)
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
        _slotTimeline = timeline;
        m_CurSkillActionFrameData = timeline.framesData[Math.Min(m_CurLogicFrame, timeline.framesData.Length - 1)];
        return m_CurLogicFrame != previous;
    }

    /// <summary>False once the timeline has ended or was replaced, since there is no current frame then.</summary>
    private bool HasJustReached(int frame, int previous) => previous < frame && frame <= m_CurLogicFrame;

    private bool IsOnPlayLayer(SkillAction element) => (PlayLayer & element.GetData().layer) != 0;

    private void Start(SkillAction element, int frame)
    {
        int play = PlayNumber;
        if (element.EndsInLoops)
            End(element);
        if (play != PlayNumber)
            return;
        element.IsPlaying = true;
        element.IsEnabled = IsOnPlayLayer(element);
        if (element.IsEnabled)
            element.StartAction(frame);
    }

    /// <summary>A walk through the elements of a slot, which no change of timelines disturbs.</summary>
    private struct SlotElements(SkillActionData? timeline, SkillActionFrameData? slot)
    {
        private int _next;

        public readonly SkillAction Current => timeline!.actionData[slot!.actions[_next - 1]];

        public readonly SlotElements GetEnumerator() => this;

        public bool MoveNext() => slot != null && _next++ < slot.actions.Length;
    }
}
