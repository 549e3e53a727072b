using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Turns the unit towards the target and finishes immediately. The unit keeps facing the target until another action starts.</summary>
public sealed class OTNode(MainAgent agent) : ActionNodeState(agent)
{
    private int waitTime;
    private int waitMaxTime;
    private int lookProtectedTime;
    private int lookTargetTime;
    private int lookDir;

    protected override TreeStatus OnStatus => ToTreeStatus(_target == null || waitTime >= waitMaxTime);

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        if (!param.IsEmpty)
            (waitMaxTime, lookProtectedTime) = (param[0].Int, param[1].Int);
        waitTime = 0;
        if (target != null)
            LookAtTarget(target);
    }

    protected override void OnUpdate(int frame)
    {
        lookTargetTime += frame;
        if (_target != null && lookTargetTime >= lookProtectedTime && GetSideRelativeToTarget(_target) != lookDir)
            LookAtTarget(_target);
        waitTime += frame;
    }

    private int GetSideRelativeToTarget(BattleUnit target) => _self.GetPosition().x < target.GetPosition().x ? -1 : 1;

    private void LookAtTarget(BattleUnit target)
    {
        bool hasTurned = _self.TryLookTarget(target.GetPosition());
        lookDir = hasTurned ? GetSideRelativeToTarget(target) : 0; // with 0, the unit tries again in the next logic step
        if (hasTurned)
            lookTargetTime = 0;
    }
}
