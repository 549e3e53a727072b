using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Walks to a fixed point in the room, without a time limit.</summary>
public sealed class FixPoint(MainAgent agent) : WalkingNode(agent)
{
    private bool _isEnd;
    private bool _usePathFinding;

    protected override TreeStatus OnStatus => ToTreeStatus(_isEnd);

    /// <param name="param">The arguments: the position relative to the origin of the navigation grid, and whether to use pathfinding.</param>
    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _isEnd = false;
        _targetPos = FindWalkablePoint(_self.CurScene.BlockData.GetBlockOrigin() + new FVector3(param[0].Int, param[1].Int, param[2].Int));
        _usePathFinding = param[3].Bool;
        PrepareToWalk(_usePathFinding);
    }

    protected override void OnUpdate(int frame)
    {
        if (_usePathFinding && CheckIfStuck(frame))
            PrepareToWalk(_usePathFinding);
        ResumeMovementIfIdle();
        WalkTowardsTarget(isExact: true);
        if (!HasArrived)
            return;
        _isEnd = true;
        StopWalking();
    }
}
