using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Faces the target, lines up with it in depth where the unit has to, and casts.</summary>
public sealed class Attack(MainAgent agent) : CastingNode(agent)
{
    private const int InLine = 6000;

    private bool _hasAdjustZ;

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        base.OnEnter(target, param);
        _hasAdjustZ = false;
        if (target == null)
            return;
        _self.LookTarget(target.GetPosition());
        target.AddAttacker(_self);
    }

    protected override void OnUpdate(int frame)
    {
        if (!MoveZ())
            return;
        if (!_isFireing)
            base.OnUpdate(frame);
        else if (!_self.IsOnFreeSkill() && _self.GetCurActionStateId() != ACTION_STATE.SingSkill)
            OnCastOver();
    }

    private bool MoveZ()
    {
        if (_hasAdjustZ || _self.UnitData.MonsterData is { isForceLineAttack: false } || _target?.IsAlive() != true)
            return true;
        var target = _target.GetPosition();
        _self.LookTarget(target);
        if (Math.Abs(target.z - _self.GetPosition().z) > InLine)
        {
            MoveAlongZ(target);
            return false;
        }
        _hasAdjustZ = true;
        _self.StopMove();
        return true;
    }
}
