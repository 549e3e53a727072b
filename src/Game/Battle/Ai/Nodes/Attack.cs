using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Turns to face the target, moves to the same z position if required, casts the selected skill, and then waits for the given time.</summary>
public sealed class Attack(MainAgent agent) : CastingNode(agent)
{
    private const int ZAlignmentTolerance = 6000;

    private bool _hasAdjustZ;
    private bool _isAligning; // moving to the target's z position
    private bool _isOnDetour; // following a path around a wall

    /// <summary>Turns the unit to face the target. param[0] is how long to wait after the skill ends, in ms.</summary>
    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        base.OnEnter(target, param);
        _hasAdjustZ = _isAligning = _isOnDetour = false;
        if (target == null)
            return;
        _self.LookTarget(target.GetPosition());
        target.AddAttacker(_self);
        PrepareToWalk(usePathFinding: false);
    }

    protected override void OnUpdate(int frame)
    {
        if (!MoveZ(frame))
            return;
        if (!_isFireing)
            base.OnUpdate(frame);
        else if (!_self.IsOnFreeSkill() && _self.GetCurActionStateId() != ACTION_STATE.SingSkill)
            OnCastEnd();
    }

    /// <summary>Moves towards the target's z position. Returns true once the unit is aligned or cannot get any closer.</summary>
    private bool MoveZ(int frame)
    {
        if (_hasAdjustZ || _self.UnitData.MonsterData is { isForceLineAttack: false })
            return true;
        if (_target?.IsAlive() != true)
        {
            if (_isAligning)
                _self.StopMove();
            _isAligning = false;
            return true;
        }
        ResumeMovementIfIdle();
        var target = _target.GetPosition();
        bool isAligned = Math.Abs(target.z - _self.GetPosition().z) <= ZAlignmentTolerance;
        if (!isAligned && CheckIfStuck(frame))
        {
            _targetPos = FindWalkablePoint(target);
            PrepareToWalk(usePathFinding: true);
            _isOnDetour = HasPath;
            isAligned = !_isOnDetour;
        }
        isAligned |= _isOnDetour && HasArrived;
        if (isAligned || !_isOnDetour)
            _self.LookTarget(target);
        _isAligning = !isAligned;
        if (isAligned)
            _self.StopMove();
        else if (_isOnDetour)
            WalkTowardsTarget(isExact: true);
        else
            MoveAlongZ(target);
        return _hasAdjustZ = isAligned;
    }
}
