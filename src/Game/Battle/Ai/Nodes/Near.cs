using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Approaches a random point beside the target, for a limited time.</summary>
public sealed class Near(MainAgent agent) : WalkingNode(agent)
{
    private const int LeastTime = 400;

    private bool canEnd;
    private bool _isBeforeGrid;
    private int checkTime;
    private int _duration;

    protected override TreeStatus OnStatus => DoneIf(canEnd || _duration >= checkTime);

    /// <param name="param">Whether to find a path, the distance to keep, the time, and the spread in x and z.</param>
    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _duration = 0;
        _lastDir = NoDir;
        checkTime = Math.Max(LeastTime, param[2].Int);
        canEnd = target == null;
        if (target == null)
            return;

        var point = target.GetPosition();
        point.x += point.x < _self.GetPosition().x ? param[1].Int : -param[1].Int;
        point = Scatter(point, Spread(param[3].Int), Spread(param[4].Int));
        _targetPos = InRoom(point);
        // A unit can stand a little before the first row of cells, where blows from that row may not reach it.
        int edge = _self.CurScene.BlockData.GetMinZ();
        _isBeforeGrid = target.GetPosition().z < edge && _targetPos.z == edge;
        if (_isBeforeGrid)
            _targetPos.z = Math.Max(point.z, target.GetPosition().z);
        SetOut(param[0].Bool);
        WalkOn(_isBeforeGrid);
    }

    protected override void OnUpdate(int frame)
    {
        if (_target == null)
            return;
        _duration += frame;
        WalkOn(_isBeforeGrid);
        if (!HasArrived)
            return;
        canEnd = true;
        Halt();
    }

    private static int Spread(int most) => BattleRandom.RandomRange(Close, Math.Max(Close, most));
}
