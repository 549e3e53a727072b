using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Runs back and forth along the z axis. The unit keeps running until the next action stops it.</summary>
public sealed class Rest(MainAgent agent) : ActionNodeState(agent)
{
    private const int WalkDurationMs = 200, WalkCount = 4;

    private int _dt;
    private int _index;

    protected override TreeStatus OnStatus => ToTreeStatus(_index >= WalkCount);

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _index = 0;
        StartNextWalk();
        ResumeMovementIfIdle();
    }

    protected override void OnUpdate(int frame)
    {
        _dt += frame;
        if (_dt >= WalkDurationMs)
            StartNextWalk();
    }

    private void StartNextWalk()
    {
        _dt = 0;
        Move(_index++ % 2 * 180);
    }
}
