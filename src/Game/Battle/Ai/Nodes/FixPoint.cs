using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Walks to a point of the room, however long it takes.</summary>
public sealed class FixPoint(MainAgent agent) : WalkingNode(agent)
{
    /// <summary>Who runs on the spot for so long has a wall before it.</summary>
    private const int Patience = 200;

    private bool _isEnd;
    private bool _findsPath;
    private FVector3 _place;
    private int _standsFor;

    protected override TreeStatus OnStatus => DoneIf(_isEnd);

    /// <param name="param">The point, seen from the origin of the walk grid, and whether to find a path.</param>
    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _isEnd = false;
        _standsFor = 0;
        _targetPos = InRoom(_self.CurScene.BlockData.GetBlockOrigin() + new FVector3(param[0].Int, param[1].Int, param[2].Int));
        _findsPath = param[3].Bool;
        SetOut(_findsPath);
    }

    protected override void OnUpdate(int frame)
    {
        if (_findsPath && IsStuck(frame))
            SetOut(_findsPath);
        WalkOn(isExact: true);
        if (!HasArrived)
            return;
        _isEnd = true;
        Halt();
    }

    /// <summary>Blows throw a unit off its path, and its steps are not exact: a corner may be in the way then.</summary>
    private bool IsStuck(int frame)
    {
        var place = _self.GetPosition();
        _standsFor = place == _place && _self.IsWillMove() && !_self.IsMoveforbidden() ? _standsFor + frame : 0;
        _place = place;
        if (_standsFor < Patience)
            return false;
        _standsFor = 0;
        return true;
    }
}
