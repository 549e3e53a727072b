using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>Something that a timeline does from one frame to another. The skill player calls its hooks, and gives it its caster before the first.</summary>
/// <remarks>The same element serves every play of its timeline, and a hook may end or replace that timeline.</remarks>
public abstract class SkillAction
{
    protected BattleActor m_Actor = null!;
    protected float m_PlaySpeed = 1;
    protected FFactor m_PlaySpeedF = FFactor.one;
    private bool _isStopping;

    /// <summary>From the start frame to the end or break.</summary>
    public bool IsPlaying { get; set; }
    /// <summary>The element's layer shares a bit with the play layer.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>When a loop starts the element again before its end frame, it first lets go of what it did. Others just go on.</summary>
    public virtual bool EndsBeforeLoopRestart => false;

    public abstract void SetData(ISkillActionData data);

    public abstract ISkillActionData GetData();

    public void SetActor(BattleActor actor) => m_Actor = actor;

    /// <summary>Null until a frame of the element was entered.</summary>
    public BattleActor? GetActor() => m_Actor;

    public void SetPlaySpeed(float speed)
    {
        if (speed == m_PlaySpeed)
            return;
        m_PlaySpeed = speed;
        m_PlaySpeedF = FFactor.NewVFactorF1000(speed);
    }

    /// <summary>On the start frame, when the element is enabled.</summary>
    public virtual void StartAction(int frameIndex) { }

    /// <summary>On every frame of the span, enabled or not.</summary>
    public virtual void DoAction(int frameIndex) { }

    public virtual void FinishLogicFrame(int frameIndex) { }

    public virtual void EndAction(int frameIndex) { }

    public virtual void BreakAction(int frameIndex) { }

    public virtual void PauseAction(int frameIndex) { }

    public virtual void ResumeAction(int frameIndex) { }

    public virtual void OnEnabled(int frameIndex) { }

    public virtual void OnDisabled(int frameIndex) { }

    /// <summary>After every end or break.</summary>
    public virtual void ResetState() { }

    /// <summary>The timeline is let go for good.</summary>
    public virtual void Clear() { }

    /// <summary>The one way out of playing. What the last hook sets off cannot stop the element a second time.</summary>
    internal void Stop(ElementStopMode stopMode, int frameIndex)
    {
        if (_isStopping)
            return;
        _isStopping = true;
        if (stopMode == ElementStopMode.End)
            EndAction(frameIndex);
        else if (stopMode == ElementStopMode.Break)
            BreakAction(frameIndex);
        ResetState();
        IsPlaying = _isStopping = false;
    }
}

/// <summary>The hook that an element gets before it is reset.</summary>
internal enum ElementStopMode
{
    ResetOnly,
    End,
    Break,
}

/// <summary>An element with the class of its data.</summary>
public abstract class SkillAction<TData> : SkillAction where TData : ISkillActionData
{
    protected TData m_Data = null!;

    public sealed override void SetData(ISkillActionData data) => m_Data = (TData)data;

    public sealed override TData GetData() => m_Data;
}
