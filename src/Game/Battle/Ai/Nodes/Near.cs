using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Approaches a random point beside the target, for a limited time.</summary>
public sealed class Near(MainAgent agent) : WalkingNode(agent)
{
    private const int LeastTime = 400;

    private bool canEnd;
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
        _targetPos = InRoom(Scatter(point, Spread(param[3].Int), Spread(param[4].Int)), target.GetPosition());
        SetOut(param[0].Bool);
        WalkOn();
    }

    protected override void OnUpdate(int frame)
    {
        if (canEnd)
            return;
        _duration += frame;
        WalkOn();
        if (!HasArrived)
            return;
        canEnd = true;
        _self.StopMove();
    }

    private static int Spread(int most) => BattleRandom.RandomRange(Close, Math.Max(Close, most));
}
