using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai;

/// <summary>Something that a unit does over several steps, from when its tree starts it until another node takes its place.</summary>
/// <remarks>An agent has one of each kind and uses it again and again: what an entry does not reset is still there from the last run.</remarks>
public abstract class ActionNodeState(MainAgent agent)
{
    protected readonly MainAgent _agent = agent;
    protected readonly BattleActor _self = agent.BindUnit!;

    /// <summary>The agent's target when the node was entered.</summary>
    protected BattleUnit? _target;

    private int _stateTime;
    private bool _isAlways;

    /// <summary>The tree has seen that the node is done.</summary>
    public bool Done { get; private set; }

    /// <summary>Success once the node's own test holds, but for a timed node not before its time is over.</summary>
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

    /// <param name="time">The least time in ms; below 0 there is none.</param>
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

    public virtual bool Exit() => true;

    public void Log(string msg) => _agent.Log(msg);

    protected virtual void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
    }

    protected virtual void OnUpdate(int frame)
    {
    }

    /// <summary>
    /// An order that comes in a birth, a blow or a stun can set nothing going, and the same one is no news. Who may go on as he was told before looks for that.
    /// </summary>
    protected void ReapplyMoveCommand()
    {
        if (_self.GetCurActionStateId() == ACTION_STATE.Idle && _self.IsWillMove() && !_self.IsMoveforbidden())
            _self.SetMoveDirty(true);
    }

    protected static TreeStatus ToTreeStatus(bool isDone) => isDone ? TreeStatus.Success : TreeStatus.Running;

    /// <summary>Runs at a heading in whole degrees, 0 being +z and 90 +x.</summary>
    protected void Move(int heading, bool backwards = false) => _self.Move(new FFactor(heading * 1000L, 1000), true, backwards);

    /// <summary>Runs into the depth of the stage or out of it, towards a point's z.</summary>
    protected void MoveAlongZ(FVector3 target) => Move(target.z < _self.GetPosition().z ? 180 : 0);
}
