using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Runs for a short while towards the side of the actor that the unit follows.</summary>
public sealed class FollowNode(MainAgent agent) : ActionNodeState(agent)
{
    private const int CheckTime = 400, Beside = 10000;

    private int _duration;

    protected override TreeStatus OnStatus => DoneIf(_duration >= CheckTime);

    public override bool Exit()
    {
        _self.StopMove();
        return true;
    }

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _duration = 0;
        if (!_self.SkillController.IsInSkillState())
            FaceLeader();
    }

    protected override void OnUpdate(int frame)
    {
        if (_self.SkillController.IsInSkillState())
        {
            _duration = CheckTime;
        }
        else if (FaceLeader() is { } leader && leader.Distance2D(_self.GetPosition()) >= Beside)
        {
            if (Approach(leader))
                _duration += frame;
        }
        else
        {
            _duration = CheckTime;
            _self.StopMove();
        }
    }

    /// <summary>Where the leader stands; null without a living one.</summary>
    private FVector3? FaceLeader()
    {
        if (_agent.FollowTarget is not { } leader || !leader.IsAlive())
            return null;
        _self.LookTarget(leader.GetPosition());
        return leader.GetPosition();
    }

    private bool Approach(FVector3 leader)
    {
        var here = _self.GetPosition();
        if (Math.Abs(here.x - leader.x) <= Beside)
        {
            MoveAlongZ(leader);
            return true;
        }
        leader.x += here.x < leader.x ? -Beside : Beside;
        var way = (leader - here).Normalized;
        if (way.x == 0 && way.z == 0)
            return false;
        Move((FMath.atan2(way.x, way.z) / FFactor.pi * 180).roundInt);
        return true;
    }
}
