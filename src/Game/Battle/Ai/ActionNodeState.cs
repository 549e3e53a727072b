using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai;

/// <summary>Base class for behaviour tree actions that take several logic steps.</summary>
/// <remarks>Instances are reused, so fields keep their old values unless <see cref="OnEnter"/> resets them.</remarks>
public abstract class ActionNodeState(MainAgent agent)
{
    protected readonly MainAgent _agent = agent;
    protected readonly BattleActor _self = agent.BindUnit!;

    /// <summary>The agent's target when the action started.</summary>
    protected BattleUnit? _target;

    private int _stateTime;
    private bool _isAlways;

    /// <summary>Whether the action has finished and can be started again.</summary>
    public bool Done { get; private set; }

    /// <summary>Returns Success once the action has reached its goal and its minimum time has passed.</summary>
    public TreeStatus Status
    {
        get
        {
            if (!_isAlways && _stateTime > 0 || OnStatus != TreeStatus.Success)
                return TreeStatus.Running;
            Done = true;
            return TreeStatus.Success;
        }
    }

    protected abstract TreeStatus OnStatus { get; }

    /// <param name="time">The minimum time to stay in this state, in ms. Negative if there is no minimum.</param>
    public void Enter(int time, BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        Done = false;
        _isAlways = time < 0;
        _stateTime = time;
        _target = target;
        OnEnter(target, param);
    }

    public void Update(int frame)
    {
        if (!_isAlways && _stateTime > 0)
            _stateTime -= frame;
        OnUpdate(frame);
    }

    /// <summary>
    /// Called when the agent replaces or cancels the action, even if the action has already finished. Returning false prevents the agent from replacing the
    /// action.
    /// </summary>
    public virtual bool Exit() => true;

    public void Log(string msg) => _agent.Log(msg);

    protected virtual void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
    }

    /// <summary>Performs one logic step of the action. Still called after the action has finished, until the agent replaces or cancels it.</summary>
    protected virtual void OnUpdate(int frame)
    {
    }

    /// <summary>Resumes the current movement command if the actor is idle, for example after a stun.</summary>
    protected void ResumeMovementIfIdle()
    {
        if (_self.GetCurActionStateId() == ACTION_STATE.Idle && _self.IsWillMove() && !_self.IsMoveforbidden())
            _self.SetMoveDirty(true);
    }

    protected static TreeStatus ToTreeStatus(bool isDone) => isDone ? TreeStatus.Success : TreeStatus.Running;

    /// <summary>
    /// Makes the actor face the given direction and run forwards, or backwards if backwards is true. The heading is in degrees, where 0 is +z and 90 is +x.
    /// </summary>
    protected void Move(int heading, bool backwards = false) => _self.Move(new FFactor(heading * 1000L, 1000), true, backwards);

    /// <summary>Runs along the z axis towards the target position.</summary>
    protected void MoveAlongZ(FVector3 target) => Move(target.z < _self.GetPosition().z ? 180 : 0);
}
