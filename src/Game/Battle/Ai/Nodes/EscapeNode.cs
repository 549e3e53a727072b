using Frameward.Game.Battle.Units;
using MoveDir = Frameward.Game.Battle.Ai.PathFinder.PathHelper.MoveDir;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Moves the unit a given distance in a direction relative to its facing. Stops early when the time limit is reached.</summary>
public sealed class EscapeNode(MainAgent agent) : WalkingNode(agent)
{
    private static readonly EscapeDir[] Directions =
    [
        EscapeDir.Forward, EscapeDir.Back, EscapeDir.Top, EscapeDir.Bottom,
        EscapeDir.TopForward, EscapeDir.BottomForward, EscapeDir.TopBack, EscapeDir.BottomBack,
    ];

    /// <summary>How long a unit must be blocked before it uses pathfinding. Restarting the action does not reset this timer.</summary>
    private const int DetourDelayMs = 1000;

    private EscapeDir escapeDir;
    private MoveType escapeMoveType;
    private bool canEnd;
    private int checkTime;
    private int _elapsedMs;

    protected override TreeStatus OnStatus => ToTreeStatus(canEnd || _elapsedMs >= checkTime);

    /// <param name="param">The distance, the direction, the axis to move along first, and the maximum time.</param>
    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        canEnd = false;
        _elapsedMs = 0;
        _lastDir = NoDirection;
        (escapeDir, escapeMoveType, checkTime) = ((EscapeDir)param[1].Int, (MoveType)param[2].Int, param[3].Int);
        if (escapeDir == EscapeDir.Random)
            escapeDir = Directions[BattleRandom.Random(Directions.Length)];
        _targetPos = AddOffsetWithRandomSigns(_self.GetPosition() + GetEscapeOffset(param[0].Int), BattleRandom.RandomRange(5000, 10000),
            BattleRandom.RandomRange(5000, 10000));
    }

    protected override void OnUpdate(int frame)
    {
        _elapsedMs += frame;
        if (HasArrived)
        {
            canEnd = true;
            _self.StopMove();
            return;
        }
        if (TryTakeDetour(frame, DetourDelayMs))
            return;
        _lastDir = ChooseDirection() ?? _lastDir;
        if (Array.IndexOf(Directions, escapeDir) >= 0)
            Walk(backwards: escapeDir is EscapeDir.Back or EscapeDir.TopBack or EscapeDir.BottomBack);
    }

    private FVector3 GetEscapeOffset(int distance)
    {
        int face = _self.GetFaceDirection();
        return escapeDir switch
        {
            EscapeDir.Forward => new FVector3(face * distance, 0, 0),
            EscapeDir.Back => new FVector3(-face * distance, 0, 0),
            EscapeDir.Top => new FVector3(0, 0, distance),
            EscapeDir.Bottom => new FVector3(0, 0, -distance),
            EscapeDir.TopForward => GetDiagonalOffset(face > 0 ? 45 : 315, distance),
            EscapeDir.BottomForward => GetDiagonalOffset(face > 0 ? 135 : 225, distance),
            EscapeDir.TopBack => GetDiagonalOffset(face > 0 ? 315 : 45, distance),
            EscapeDir.BottomBack => GetDiagonalOffset(face > 0 ? 225 : 135, distance),
            _ => FVector3.zero,
        };
    }

    /// <summary>Returns an offset that is ten times as long as the given distance. Existing behaviour trees rely on this length.</summary>
    private static FVector3 GetDiagonalOffset(int degrees, int distance)
    {
        var angle = FFactor.pi * degrees / 180;
        int units = distance / 1000;
        return FVector2.ToInt3XZ(new FVector2(FMath.sin(angle).single * units, FMath.cos(angle).single * units));
    }

    private MoveDir? ChooseDirection() => (escapeMoveType, GetXDirection(), GetZDirection()) switch
    {
        (MoveType.XZFirst, MoveDir.RIGHT, MoveDir.TOP) => MoveDir.RIGHT_TOP,
        (MoveType.XZFirst, MoveDir.RIGHT, MoveDir.DOWN) => MoveDir.RIGHT_DOWN,
        (MoveType.XZFirst, MoveDir.LEFT, MoveDir.TOP) => MoveDir.LEFT_TOP,
        (MoveType.XZFirst, MoveDir.LEFT, MoveDir.DOWN) => MoveDir.LEFT_DOWN,
        (MoveType.Random or MoveType.XFirst or MoveType.XZFirst, var x, var z) => x ?? z,
        (MoveType.ZFirst, var x, var z) => z ?? x,
        _ => null,
    };
}

public enum EscapeDir
{
    Forward = 0,
    Back = 1,
    Top = 3,
    Bottom = 4,
    TopForward = 5,
    BottomForward = 6,
    TopBack = 7,
    BottomBack = 8,
    Random = 9,
}

public enum MoveType
{
    /// <summary>Same as XFirst, despite the name.</summary>
    Random = 0,
    ZFirst = 1,
    XFirst = 2,
    XZFirst = 3,
}
