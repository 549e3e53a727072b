using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Runs in a random direction until the unit is blocked.</summary>
public sealed class RandomRoam(MainAgent agent) : ActionNodeState(agent)
{
    private FVector3 _lastPos;
    private int _limen; // number of updates without movement

    protected override TreeStatus OnStatus => ToTreeStatus(_limen > 1);

    public override bool Exit()
    {
        _self.StopMove();
        _lastPos = _self.GetPosition();
        return true;
    }

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _limen = 0;
        Move(BattleRandom.RandomRange(0, 360));
    }

    protected override void OnUpdate(int frame)
    {
        if (_self.GetPosition() == _lastPos)
            _limen++;
        _lastPos = _self.GetPosition();
    }
}
