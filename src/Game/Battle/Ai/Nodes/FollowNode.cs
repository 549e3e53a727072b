using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Makes the actor run briefly towards a spot next to its leader.</summary>
public sealed class FollowNode(MainAgent agent) : ActionNodeState(agent)
{
    private const int MaxTimeMs = 400;
    private const int FollowDistance = 10000; // one world unit

    private int _elapsedMs;

    protected override TreeStatus OnStatus => ToTreeStatus(_elapsedMs >= MaxTimeMs);

    public override bool Exit()
    {
        _self.StopMove();
        return true;
    }

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _elapsedMs = 0;
        if (!_self.SkillController.IsInSkillState())
            FaceLeaderAndGetPosition();
    }

    protected override void OnUpdate(int frame)
    {
        if (_self.SkillController.IsInSkillState())
        {
            _elapsedMs = MaxTimeMs;
        }
        else if (FaceLeaderAndGetPosition() is { } leader && leader.Distance2D(_self.GetPosition()) >= FollowDistance)
        {
            if (TryMoveTowards(leader))
                _elapsedMs += frame;
        }
        else
        {
            _elapsedMs = MaxTimeMs;
            _self.StopMove();
        }
    }

    /// <summary>Turns to face the followed actor, if possible. Returns the position of this actor, or null if there is no living actor to follow.</summary>
    private FVector3? FaceLeaderAndGetPosition()
    {
        if (_agent.FollowTarget is not { } leader || !leader.IsAlive())
            return null;
        _self.TryLookTarget(leader.GetPosition());
        return leader.GetPosition();
    }

    private bool TryMoveTowards(FVector3 leader)
    {
        var position = _self.GetPosition();
        if (Math.Abs(position.x - leader.x) <= FollowDistance)
        {
            MoveAlongZ(leader);
            return true;
        }
        leader.x += position.x < leader.x ? -FollowDistance : FollowDistance;
        var direction = (leader - position).Normalized;
        if (direction.x == 0 && direction.z == 0)
            return false;
        Move((FMath.atan2(direction.x, direction.z) / FFactor.pi * 180).roundInt);
        return true;
    }
}
