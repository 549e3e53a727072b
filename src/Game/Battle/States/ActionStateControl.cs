namespace Frameward.Game.Battle.States;

public partial class ActionStateControl : UnitControl
{
    public ActionStateControl(BattleUnit owner) : base(owner)
    {
    }

    public virtual void InitStates()
    {
    }

    public virtual void Start(ACTION_STATE stateId)
    {
    }

    /// <summary>The only way a state changes; what data means is up to the state.</summary>
    public virtual void EnterState(ACTION_STATE stateId, ReadOnlySpan<EventArg> data, bool isCheck)
    {
    }

    public virtual void UpdateLogic(int delta)
    {
    }

    public ActionState? GetCurState() => null;
    public ACTION_STATE GetCurStateId() => ACTION_STATE.None;
    public bool IsCurStateHasTag(ACTION_STATE_TAG tag) => false;
}

public partial class ActorActionStateControl : ActionStateControl
{
    public ActorActionStateControl(BattleActor owner) : base(owner)
    {
    }
}

public enum STATE_PHASE
{
    None = 0,
    Init = 1,
    Run = 2,
    Pause = 3,
    Stop = 4,
}

public delegate void StateCB(ACTION_STATE enterState, ACTION_STATE exitState);
