using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States;

/// <summary>The state machine of a unit.</summary>
/// <remarks>States must not call EnterState in their OnExit method.</remarks>
public class ActionStateControl(BattleUnit owner) : UnitControl(owner)
{
    protected STATE_PHASE m_Phase;
    protected readonly List<ActionState> m_States = [];
    protected ActionState? m_CurState;
    protected StateCB? _enterCallback;

    private ACTION_STATE m_LastStateId;
    private int m_CurStateTimeSinceStart;
    private int m_CurStateTime;
    private ActionState? _exitedState; // the state that has just been left, until the next state is entered
    private bool _isLeavingStateOfListener; // while true, the unit can only enter the death state

    public virtual void InitStates() => m_Phase = STATE_PHASE.Init;

    public virtual void Start(ACTION_STATE stateId)
    {
        if (m_Phase != STATE_PHASE.Init)
        {
            GameLog.LogError("ActionState Need init first.");
            return;
        }
        m_Phase = STATE_PHASE.Run;
        if (stateId != ACTION_STATE.None)
            EnterState(stateId, [], true);
    }

    /// <summary>Stops updating the current state. New states can still be entered.</summary>
    public virtual void Stop() => m_Phase = STATE_PHASE.Stop;

    public virtual void AddState(ActionState state)
    {
        if (GetActionState(state.StateId) != null)
        {
            GameLog.LogError("Add state repeated! stateId: " + state.StateId);
            return;
        }
        state.SetControl(this);
        m_States.Add(state);
    }

    /// <summary>Enters a state. All state changes use this method.</summary>
    /// <param name="data">Arguments for the state. Each state defines its own.</param>
    /// <param name="isCheck">Whether to ignore a change from the float state to the idle, walk or run state.</param>
    public virtual void EnterState(ACTION_STATE stateId, ReadOnlySpan<EventArg> data, bool isCheck) => EnterState(stateId, data, isCheck, isResumed: false);

    /// <param name="isResumed">Whether a listener of the exit event has entered another state in the meantime. This state is left first.</param>
    private void EnterState(ACTION_STATE stateId, ReadOnlySpan<EventArg> data, bool isCheck, bool isResumed)
    {
        // Ignore further changes by listeners. Otherwise, a listener that changes the state each time would cause an endless loop.
        if (_isLeavingStateOfListener && stateId != ACTION_STATE.Dead)
            return;
        if (GetActionState(stateId) is not { } target)
        {
            GameLog.LogErrorFormat("ActionStateControl: enterstate failed. stateId is not add list. id: {0}", stateId);
            return;
        }
        if (IsReentryBlocked(target, data))
            return;
        var previous = m_CurState;
        // If a listener of the exit event changes the state, the previous state has already been left.
        if (previous != null && previous != _exitedState)
        {
            if (isCheck && previous.StateId == ACTION_STATE.Float && stateId is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run)
                return;
            previous.OnExit(stateId);
            m_LastStateId = previous.StateId;
            previous.Duration = ActionState.NoTimeout;
            _exitedState = previous;
            _isLeavingStateOfListener = isResumed;
            m_Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaExitActionState, (int)previous.StateId);
            if (_exitedState != previous)
            {
                if (GetCurStateId() != ACTION_STATE.Dead) // a listener may have killed the unit
                    EnterState(stateId, data, isCheck, isResumed: true);
                return;
            }
        }
        _exitedState = null;
        _isLeavingStateOfListener = false;
        target.Duration = ActionState.NoTimeout;
        m_CurState = target;
        m_CurStateTimeSinceStart = 0;
        m_CurStateTime = 0;
        target.OnEnter(m_LastStateId, data);
        m_Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaEnterActionState, (int)stateId);
        _enterCallback?.Invoke(stateId, m_LastStateId);
        previous?.AfterExit();
    }

    public void EnterLastState() => EnterState(m_LastStateId, [], true);

    public virtual void UpdateLogic(int delta)
    {
        if (m_Phase != STATE_PHASE.Run)
            return;
        m_CurStateTimeSinceStart += delta;
        m_CurStateTime += delta;
        m_CurState?.OnUpdate(delta);
        if (m_CurState is { Duration: > 0 } current && m_CurStateTime >= current.Duration)
            current.TimeOut();
    }

    public ActionState? GetActionState(ACTION_STATE stateId)
    {
        foreach (var state in m_States)
            if (state.StateId == stateId)
                return state;
        return null;
    }

    public ActionState? GetCurState() => m_CurState;

    /// <summary>Returns the current state as the given type. If it has a different type, logs an error and returns null.</summary>
    public T? GetCurState<T>() where T : ActionState
    {
        if (m_CurState is not null and not T)
            GameLog.LogErrorFormat("current state id is: {0}", m_CurState.StateId);
        return m_CurState as T;
    }

    public ACTION_STATE GetCurStateId() => m_CurState?.StateId ?? ACTION_STATE.None;
    public ACTION_STATE GetLastStateId() => m_LastStateId;
    public STATE_PHASE GetPhase() => m_Phase;
    public int GetCurStateTime() => m_CurStateTime;
    public int GetCurStateTimeSinceStart() => m_CurStateTimeSinceStart;

    public bool IsCurStateHasTag(ACTION_STATE_TAG tag) => m_CurState != null && m_CurState.Tages.HasMask((int)tag);

    /// <summary>Sets or clears a tag on the current state. The tag is not reset when the state ends.</summary>
    public void SetCurStateTag(ACTION_STATE_TAG tag, bool isSet)
    {
        if (m_CurState == null)
            return;
        if (isSet)
            m_CurState.Tages.SetMask((int)tag, null);
        else
            m_CurState.Tages.ClearMask((int)tag);
    }

    public void SetCurStateTimeout(int timeOut) => m_CurState?.SetDuration(timeOut);

    public void ResetCurStateTime()
    {
        if (m_CurState != null)
            m_CurStateTime = 0;
    }

    public void AddStateCallback(StateCB cb) => _enterCallback += cb;
    public void RemoveStateCallback(StateCB cb) => _enterCallback -= cb;

    private bool IsReentryBlocked(ActionState target, ReadOnlySpan<EventArg> data)
    {
        if (target != m_CurState)
            return false;
        return target.StateId switch
        {
            ACTION_STATE.Walk or ACTION_STATE.Run => false,
            // Do not re-enter the idle state if the requested animation is already playing.
            ACTION_STATE.Idle => data.Length > 0 && m_Owner.AniController?.CurStateAniName is { } playing && playing == data[0].As<string>(),
            _ => !target.CanRepeated(),
        };
    }
}

/// <summary>The state machine of an actor.</summary>
public sealed class ActorActionStateControl(BattleActor owner) : ActionStateControl(owner)
{
    public override void InitStates()
    {
        base.InitStates();
        AddState(new BirthActionState());
        AddState(new IdleActionState());
        AddState(new WalkActionState());
        AddState(new RunActionState());
        AddState(new SkillActionState());
        AddState(new GuideSpellSkillActionState());
        AddState(new HurtActionState());
        AddState(new FloatActionState());
        AddState(new DeadActionState());
        AddState(new LyingActionState());
        AddState(new SingSkillActionState());
        AddState(new ChargeSkillActionState());
        AddState(new BeGrabbedActionState());
        AddState(new StunActionState());
        AddState(new SleepActionState());
        AddState(new AirActionState());
        AddState(new FallActionState());
        AddState(new JoystickSkillActionState());
    }

    public override void Dispose()
    {
        m_CurState = null;
        foreach (var state in m_States)
            state.Dispose();
        m_States.Clear();
        _enterCallback = null;
        base.Dispose();
    }
}

public enum STATE_PHASE
{
    None = 0,
    Init = 1,
    Run = 2,
    /// <summary>Unused.</summary>
    Pause = 3,
    Stop = 4,
}

public delegate void StateCB(ACTION_STATE enterState, ACTION_STATE exitState);
