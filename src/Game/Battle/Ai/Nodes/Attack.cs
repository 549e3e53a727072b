using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Faces the target, lines up with it in depth where the unit has to, and casts.</summary>
public sealed class Attack(MainAgent agent) : CastingNode(agent)
{
    private const int InLine = 6000;

    private bool _hasAdjustZ;
    private bool _goesRound; // along a path, since a wall is in the way

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        base.OnEnter(target, param);
        _hasAdjustZ = _goesRound = false;
        if (target == null)
            return;
        _self.LookTarget(target.GetPosition());
        target.AddAttacker(_self);
        SetOut(findsPath: false);
    }

    protected override void OnUpdate(int frame)
    {
        if (!MoveZ(frame))
            return;
        if (!_isFireing)
            base.OnUpdate(frame);
        else if (!_self.IsOnFreeSkill() && _self.GetCurActionStateId() != ACTION_STATE.SingSkill)
            OnCastOver();
    }

    /// <summary>True once the unit is in line, or as near to that as it can come.</summary>
    private bool MoveZ(int frame)
    {
        if (_hasAdjustZ || _self.UnitData.MonsterData is { isForceLineAttack: false } || _target?.IsAlive() != true)
            return true;
        Remind();
        var target = _target.GetPosition();
        bool isThere = Math.Abs(target.z - _self.GetPosition().z) <= InLine;
        if (!isThere && IsStuck(frame))
        {
            _targetPos = InRoom(target);
            _goesRound = SetOut(findsPath: true);
            isThere = !_goesRound;
        }
        isThere |= _goesRound && HasArrived;
        if (isThere || !_goesRound)
            _self.LookTarget(target);
        if (isThere)
            _self.StopMove();
        else if (_goesRound)
            WalkOn(isExact: true);
        else
            MoveAlongZ(target);
        return _hasAdjustZ = isThere;
    }
}
