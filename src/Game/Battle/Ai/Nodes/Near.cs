using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Moves to a random point near the target, for a limited time.</summary>
public sealed class Near(MainAgent agent) : WalkingNode(agent)
{
    private const int MinTimeLimitMs = 400;

    private bool canEnd;
    private bool _mustLeaveGrid;
    private int checkTime;
    private int _elapsedMs;

    protected override TreeStatus OnStatus => ToTreeStatus(canEnd || _elapsedMs >= checkTime);

    /// <param name="param">The arguments of the node: whether to use pathfinding, the distance to keep from the target, the time limit in ms, and the maximum
    /// random offsets along x and z.</param>
    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _elapsedMs = 0;
        _lastDir = NoDirection;
        checkTime = Math.Max(MinTimeLimitMs, param[2].Int);
        canEnd = target == null;
        if (target == null)
            return;

        var point = target.GetPosition();
        point.x += point.x < _self.GetPosition().x ? param[1].Int : -param[1].Int;
        point = AddOffsetWithRandomSigns(point, GetRandomOffset(param[3].Int), GetRandomOffset(param[4].Int));
        _targetPos = FindWalkablePoint(point);
        // Follow the target even if it is outside the grid (below the minimum z), because attacks from inside the grid may not reach it.
        int edge = _self.CurScene.BlockData.GetMinZ();
        _mustLeaveGrid = target.GetPosition().z < edge && _targetPos.z == edge;
        if (_mustLeaveGrid)
            _targetPos.z = Math.Max(point.z, target.GetPosition().z);
        PrepareToWalk(param[0].Bool);
        WalkTowardsTarget(_mustLeaveGrid);
    }

    protected override void OnUpdate(int frame)
    {
        if (_target == null)
            return;
        _elapsedMs += frame;
        WalkTowardsTarget(_mustLeaveGrid);
        if (!HasArrived)
            return;
        canEnd = true;
        StopWalking();
    }

    private static int GetRandomOffset(int maxSpread) => BattleRandom.RandomRange(ArrivalDistance, Math.Max(ArrivalDistance, maxSpread));
}
