using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>Base class of all timeline elements.</summary>
/// <remarks>An element is reused each time its timeline is played.</remarks>
public abstract class SkillAction
{
    protected BattleActor m_Actor = null!;
    protected float m_PlaySpeed = 1;
    protected FFactor m_PlaySpeedF = FFactor.one;
    private bool _isStopping;
    private bool _isPaused;

    /// <summary>Whether the element has started but not yet ended.</summary>
    public bool IsPlaying { get; set; }
    /// <summary>Whether the element is enabled. An element is enabled while at least one of the timeline layers that contain it is active.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>Whether a looping timeline ends the element before starting it again.</summary>
    public virtual bool ShouldEndBeforeLoopRestart => false;

    public abstract void SetData(ISkillActionData data);

    public abstract ISkillActionData GetData();

    public void SetActor(BattleActor actor) => m_Actor = actor;

    /// <summary>Returns the actor, or null if no frame of the element has been played yet.</summary>
    public BattleActor? GetActor() => m_Actor;

    public void SetPlaySpeed(float speed)
    {
        if (speed == m_PlaySpeed)
            return;
        m_PlaySpeed = speed;
        m_PlaySpeedF = FFactor.NewVFactorF1000(speed);
    }

    /// <summary>Called when the timeline reaches this action's first frame, unless the action is disabled.</summary>
    public virtual void StartAction(int frameIndex) => Show(frameIndex);

    /// <summary>Called for every frame of the timeline element, even if the element is disabled.</summary>
    public virtual void DoAction(int frameIndex) { }

    /// <summary>Unused. Called on the first frame in which the caster can act again, if the element is active on that frame.</summary>
    public virtual void FinishLogicFrame(int frameIndex) { }

    /// <summary>Called when the element ends. If the element is interrupted, BreakAction is called instead.</summary>
    public virtual void EndAction(int frameIndex) { }

    /// <summary>
    /// Called instead of EndAction when the cast is interrupted or switches to a follow-up timeline. Also called at the normal end of a casting or charging
    /// phase.
    /// </summary>
    public virtual void BreakAction(int frameIndex) { }

    public virtual void PauseAction(int frameIndex) { }

    public virtual void ResumeAction(int frameIndex) { }

    /// <summary>Called when one of the element's layers is activated while the element is playing.</summary>
    public virtual void OnEnabled(int frameIndex) => Show(frameIndex);

    public virtual void OnDisabled(int frameIndex) { }

    /// <summary>Called after the element has ended or been interrupted.</summary>
    public virtual void ResetState() { }

    /// <summary>Called when the timeline is released.</summary>
    public virtual void Clear() { }

    /// <summary>
    /// Shows the element, either in its first frame or later, when its layer is activated. Elements that look different in later frames use the given frame.
    /// </summary>
    protected virtual void Show(int frameIndex) { }

    /// <summary>Enables or disables the element while it is playing. If the element is paused, it stays paused.</summary>
    internal void SetEnabled(bool isEnabled, int frameIndex)
    {
        IsEnabled = isEnabled;
        if (!isEnabled)
        {
            OnDisabled(frameIndex);
            return;
        }
        OnEnabled(frameIndex);
        if (_isPaused)
            PauseAction(frameIndex);
    }

    internal void Pause(int frameIndex)
    {
        _isPaused = true;
        PauseAction(frameIndex);
    }

    /// <summary>Resumes the element if it is paused.</summary>
    internal void Resume(int frameIndex)
    {
        if (!_isPaused)
            return;
        _isPaused = false;
        ResumeAction(frameIndex);
    }

    /// <summary>Stops the element, and resumes it first if it is paused. Nested calls from its hooks are ignored.</summary>
    internal void Stop(TimelineElementStopMode stopMode, int frameIndex)
    {
        if (_isStopping)
            return;
        _isStopping = true;
        Resume(frameIndex);
        if (stopMode == TimelineElementStopMode.End)
            EndAction(frameIndex);
        else if (stopMode == TimelineElementStopMode.Break)
            BreakAction(frameIndex);
        ResetState();
        IsPlaying = _isStopping = false;
    }
}

/// <summary>How a timeline element is stopped. Determines which callback runs before the element is reset.</summary>
internal enum TimelineElementStopMode
{
    ResetOnly,
    End,
    Break,
}

/// <summary>A timeline element with typed settings.</summary>
public abstract class SkillAction<TData> : SkillAction where TData : ISkillActionData
{
    protected TData m_Data = null!;

    public sealed override void SetData(ISkillActionData data) => m_Data = (TData)data;

    public sealed override TData GetData() => m_Data;
}
