using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Casts the skill selected by the agent, then waits for the given time.</summary>
public abstract class CastingNode : WalkingNode
{
    protected bool _isFireing;

    private readonly Action _onCastEnd;
    private bool _isEnd;
    private bool _isFired;
    /// <summary>The remaining time to wait after the skill has ended, in ms.</summary>
    private int _time;

    protected CastingNode(MainAgent agent) : base(agent) => _onCastEnd = OnCastEnd;

    protected override TreeStatus OnStatus => ToTreeStatus(_isEnd);

    /// <summary>Ends the action without interrupting the skill or stopping the unit's movement.</summary>
    public override bool Exit()
    {
        _target?.RemoveAttacker(_self); // also if the target is dead, because it can be revived
        _isEnd = false;
        return true;
    }

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _time = param[0].Int;
        _isEnd = _isFireing = _isFired = false;
    }

    protected override void OnUpdate(int frame)
    {
        if (_isFireing)
            return;
        if (!_isFired)
        {
            if (!_self.SkillController.IsPlayerPreparingSkill)
                Fire();
            return;
        }
        _time -= frame;
        if (_time < 1)
            _isEnd = true;
    }

    protected void OnCastEnd()
    {
        _isFireing = false;
        _isFired = true;
    }

    private void Fire()
    {
        _isFireing = true;
        if (_self is BattleHero)
            _self.FreeSkillBySlotId(_agent.CurHeroSkillSlotId, 0, _onCastEnd);
        else if (_agent.CurMonsterSkill is { } skill)
            _self.FreeSkillBySkillId(skill.SkillId, 0, _onCastEnd);
        else
            OnCastEnd();
    }
}

/// <summary>Casts the selected skill without moving or turning first.</summary>
public sealed class NoLookAttack(MainAgent agent) : CastingNode(agent);
