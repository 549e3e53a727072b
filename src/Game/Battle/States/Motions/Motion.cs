using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States.Motions;

/// <summary>Base class of movements, scale changes and similar effects that take several logic steps.</summary>
public abstract class Motion
{
    protected MotionControl m_Control = null!;

    /// <summary>The unit that the motion moves or scales. Null for purely visual motions.</summary>
    protected BattleUnit? m_Target;
    protected int m_Delay;
    protected int m_Duration;

    private Action? m_FinishCallback;
    private bool m_Pause;
    private bool m_Running;
    private int m_PastTime;
    private bool m_Delayed;
    private FFactor m_Speed = FFactor.one;

    /// <summary>Initializes the motion. To run a motion, call MotionControl.RunMotion, which calls this method.</summary>
    public void Start(MotionControl control)
    {
        m_Control = control;
        m_PastTime = 0;
        m_Delayed = false;
        m_Running = true;
        OnStart();
    }

    /// <summary>Stops the motion without calling the finish callback.</summary>
    public void Stop() => m_Running = false;
    public bool IsRunning() => m_Running;
    public void Pause() => m_Pause = true;
    public void Resume() => m_Pause = false;
    public bool IsPause() => m_Pause;

    /// <summary>Sets the speed factor, for example to match the speed of a skill.</summary>
    public void SetSpeed(FFactor speed) => m_Speed = speed;
    public FFactor GetSpeed() => m_Speed;

    /// <summary>Sets the callback that is called when the motion finishes. It is not called if the motion is stopped early.</summary>
    public void SetFinishCallback(Action? callback) => m_FinishCallback = callback;

    public void Update(int deltaTime)
    {
        if (!m_Running)
            return;
        onUpdate(deltaTime);
        m_PastTime += deltaTime;
        if (m_Delay > 0 && !m_Delayed)
        {
            if (m_PastTime <= m_Delay)
                return;
            m_Delayed = true;
            m_PastTime -= m_Delay;
            return;
        }
        m_PastTime = Math.Min(m_PastTime, m_Duration);
        OnProgress(deltaTime, FFactor.NewVFactor(m_PastTime, m_Duration));
        if (m_PastTime < m_Duration)
            return;
        m_Running = false;
        m_FinishCallback?.Invoke();
    }

    /// <summary>Clears all references when the unit is removed. Not called when the motion ends.</summary>
    public virtual void Dispose()
    {
        m_Control = null!;
        m_Target = null;
        m_FinishCallback = null;
    }

    protected virtual void OnStart() { }

    /// <param name="progress">Elapsed fraction of the duration.</param>
    protected virtual void OnProgress(int deltaTime, FFactor progress) { }

    protected virtual void onUpdate(int deltaTime) { }

    /// <summary>Returns the fraction of the total change that is applied in one logic step.</summary>
    protected FFactor GetStepFraction(int deltaTime) => FFactor.NewVFactor(deltaTime, m_Duration);
}
