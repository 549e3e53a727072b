using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Paces to and fro in depth. The unit walks on until the next node stops it.</summary>
public sealed class Rest(MainAgent agent) : ActionNodeState(agent)
{
    private const int LegTime = 200, Legs = 4;

    private int _dt;
    private int _index;

    protected override TreeStatus OnStatus => DoneIf(_index >= Legs);

    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _index = 0;
        StartLeg();
        Remind();
    }

    protected override void OnUpdate(int frame)
    {
        _dt += frame;
        if (_dt >= LegTime)
            StartLeg();
    }

    private void StartLeg()
    {
        _dt = 0;
        Move(_index++ % 2 * 180);
    }
}
