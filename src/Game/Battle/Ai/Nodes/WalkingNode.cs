using Frameward.Game.Battle.Helpers;
using MoveDir = Frameward.Game.Battle.Ai.PathFinder.PathHelper.MoveDir;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Walks in the eight directions of the grid: straight to a point, or cell by cell along a path.</summary>
public abstract class WalkingNode(MainAgent agent) : ActionNodeState(agent)
{
    /// <summary>Half a unit: so near counts as there.</summary>
    protected const int ArrivalDistance = 5000;

    protected const MoveDir NoDirection = (MoveDir)(-1);

    /// <summary>Who runs on the spot for so many ms has a wall before it.</summary>
    private const int StuckTimeMs = 200;

    private static readonly int[] HeadingsByDirection = [90, -90, 0, 180, 45, -45, 135, -135];

    protected FVector3 _targetPos;
    protected MoveDir _lastDir = NoDirection;

    private List<int>? _steps; // the rest of the path; null while the unit walks straight
    private bool _hasStarted;
    private int _stationaryMs;
    private FVector3 _lastCheckedPosition; // where the unit was at the last look
    private int _location; // the last heading
    private FVector3 _lastPos; // where the last step began

    protected bool HasArrived => _targetPos.Distance2D(_self.GetPosition()) <= ArrivalDistance;

    /// <summary>The unit has moved a cell since the last step began.</summary>
    protected bool IsNextStepDue => HasMoved(cells: 1);

    /// <summary>Farther from where its step began than its legs go before the next: somebody has thrown the unit, or led it elsewhere meanwhile.</summary>
    private bool IsOffPath => _steps != null && _hasStarted && HasMoved(cells: 2);

    public override bool Exit()
    {
        _self.StopMove();
        _steps = null;
        return true;
    }

    /// <summary>Moves a point by so much to either side in x, and then in z.</summary>
    protected static FVector3 AddRandomOffset(FVector3 point, int x, int z)
    {
        point.x += BattleRandom.Random(100) < 51 ? -x : x;
        point.z += BattleRandom.Random(100) < 51 ? -z : z;
        return point;
    }

    /// <summary>The nearest point of the room where a unit could stand.</summary>
    protected FVector3 ClampToRoom(FVector3 point)
    {
        var blocks = _self.CurScene.BlockData;
        point.x = BattleHelper.ClampInt(point.x, blocks.GetMinX(), blocks.GetMaxX());
        point.z = BattleHelper.ClampInt(point.z, blocks.GetMinZ(), blocks.GetMaxZ());
        // The far edges count as a part of the last cells.
        var insidePoint = new FVector3(Math.Min(point.x, blocks.GetMaxX() - 1), point.y, Math.Min(point.z, blocks.GetMaxZ() - 1));
        return blocks.IsInBlock(insidePoint) ? _self.CurScene.FindReachablePosition(insidePoint) : point;
    }

    /// <summary>Begins the way to the target position: along a path, if that is wanted and there is one.</summary>
    /// <returns>Whether the unit goes along a path.</returns>
    protected bool StartWalking(bool usePathFinding)
    {
        _hasStarted = false;
        _stationaryMs = 0;
        var blocks = _self.CurScene.BlockData;
        bool isFound = usePathFinding && _self.DoPathFinding(blocks.CalGridByPosition(_self.GetPosition()), blocks.CalGridByPosition(_targetPos), _self.steps);
        _steps = isFound ? _self.steps : null;
        return isFound;
    }

    /// <summary>
    /// Blows throw a unit off its path, and its steps are not exact: a corner may be in the way then. Who only stops for a while on the same spot is
    /// no less stuck.
    /// </summary>
    protected bool IsStuck(int frame, int stuckTimeMs = StuckTimeMs)
    {
        var position = _self.GetPosition();
        if (position != _lastCheckedPosition)
            (_lastCheckedPosition, _stationaryMs) = (position, 0);
        else if (_self.IsWillMove() && !_self.IsMoveforbidden())
            _stationaryMs += frame;
        return _stationaryMs >= stuckTimeMs;
    }

    /// <summary>For who walks in a way of its own: takes over along a path while a wall is in the way.</summary>
    /// <returns>Whether the unit goes along one.</returns>
    protected bool TryWalkDetour(int frame, int stuckTimeMs = StuckTimeMs)
    {
        if (IsStuck(frame, stuckTimeMs) || IsOffPath)
        {
            _targetPos = ClampToRoom(_targetPos); // it may lie in a wall itself
            StartWalking(usePathFinding: true);
        }
        if (_steps == null)
            return false;
        ReapplyMoveCommand();
        ContinueWalking(isExact: true);
        return true;
    }

    /// <summary>Goes on towards the target position.</summary>
    /// <param name="isExact">A path ends somewhere in the cell of its goal. From there the unit walks straight on, or stands still.</param>
    protected void ContinueWalking(bool isExact)
    {
        bool isStepDue = !_hasStarted || IsNextStepDue;
        _hasStarted = true;
        if (_steps != null && isStepDue && !TryTakeStep())
        {
            if (isExact)
                _steps = null;
            else
                StopWalking();
        }
        if (_steps == null)
            WalkStraight();
        else if (!isStepDue && _lastDir != NoDirection && !_self.IsWillMove() && !_self.IsMoveforbidden())
            Walk(); // something has stopped the unit, or kept it from setting off
    }

    /// <summary>Stands still by its own will.</summary>
    protected void StopWalking()
    {
        _lastDir = NoDirection;
        _self.StopMove();
    }

    /// <summary>First along the stage, then in depth.</summary>
    protected void WalkStraight()
    {
        _lastDir = GetXDirection() ?? GetZDirection() ?? _lastDir;
        if (_lastDir > MoveDir.DOWN)
            Move(_location);
        else
            Walk();
    }

    /// <summary>False when the path has no step left.</summary>
    protected bool TryTakeStep()
    {
        if (_steps is not { Count: > 0 })
            return false;
        _lastPos = _self.GetPosition();
        _lastDir = (MoveDir)_steps[0];
        _steps.RemoveAt(0);
        Walk();
        return true;
    }

    /// <summary>Walks along the last direction; backwards, the unit faces the other way.</summary>
    protected void Walk(bool backwards = false)
    {
        if (_lastDir != NoDirection)
        {
            int heading = HeadingsByDirection[(int)_lastDir];
            _location = !backwards ? heading : heading > 0 ? heading - 180 : heading + 180;
        }
        Move(_location, backwards);
    }

    protected MoveDir? GetXDirection() => GetAxisDirection(_targetPos.x - _self.GetPosition().x, MoveDir.RIGHT, MoveDir.LEFT);
    protected MoveDir? GetZDirection() => GetAxisDirection(_targetPos.z - _self.GetPosition().z, MoveDir.TOP, MoveDir.DOWN);

    private bool HasMoved(int cells)
    {
        var movedDistance = (_self.GetPosition() - _lastPos).abs;
        var cell = _self.CurScene.BlockData.GetBlockGridSize();
        return movedDistance.x >= cells * cell.x || movedDistance.z >= cells * cell.y;
    }

    private static MoveDir? GetAxisDirection(int offset, MoveDir positiveDirection, MoveDir negativeDirection) =>
        offset > ArrivalDistance ? positiveDirection : offset < -ArrivalDistance ? negativeDirection : null;
}

/// <summary>Walks a path of its own. Nothing gives it one, so it only lets the unit go on as it is, and never ends.</summary>
public sealed class PathRoamNode(MainAgent agent) : WalkingNode(agent)
{
    protected override TreeStatus OnStatus => TreeStatus.Running;

    protected override void OnUpdate(int frame)
    {
        ReapplyMoveCommand();
        if (IsNextStepDue)
            TryTakeStep();
    }
}
