using Frameward.Game.Battle.Helpers;
using MoveDir = Frameward.Game.Battle.Ai.PathFinder.PathHelper.MoveDir;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Base class for actions that walk to a point, either directly or with pathfinding.</summary>
public abstract class WalkingNode(MainAgent agent) : ActionNodeState(agent)
{
    /// <summary>The distance within which the target counts as reached (half a world unit).</summary>
    protected const int ArrivalDistance = 5000;

    protected const MoveDir NoDirection = (MoveDir)(-1);

    /// <summary>A unit that should be walking but has not moved for this long is considered blocked.</summary>
    private const int StuckTimeMs = 200;

    private static readonly int[] HeadingsByMoveDir = [90, -90, 0, 180, 45, -45, 135, -135];

    protected FVector3 _targetPos;
    protected MoveDir _lastDir = NoDirection;

    private List<int>? _steps; // remaining path; null while walking directly
    private bool _hasStartedWalking;
    private int _stationaryMs;
    private FVector3 _lastCheckedPosition; // position at the last call of CheckIfStuck
    private int _location; // last heading in degrees; opposite to the movement when walking backwards
    private FVector3 _lastPos; // position at the start of the current path step

    protected bool HasPath => _steps != null;
    protected bool HasArrived => _targetPos.Distance2D(_self.GetPosition()) <= ArrivalDistance;

    /// <summary>Whether the unit has moved by at least one cell since the current path step started.</summary>
    protected bool IsNextStepDue => HasMoved(cells: 1);

    /// <summary>Whether the unit is too far from its current waypoint, for example because it was knocked back.</summary>
    private bool IsOffPath => HasPath && _hasStartedWalking && HasMoved(cells: 2);

    /// <summary>Stops the unit and discards its path. Always returns true, which allows the agent to start another action.</summary>
    public override bool Exit()
    {
        _self.StopMove();
        _steps = null;
        return true;
    }

    /// <summary>Offsets the point by x and z, each with a random sign.</summary>
    protected static FVector3 AddOffsetWithRandomSigns(FVector3 point, int x, int z)
    {
        point.x += BattleRandom.Random(100) < 51 ? -x : x;
        point.z += BattleRandom.Random(100) < 51 ? -z : z;
        return point;
    }

    /// <summary>Returns the nearest point in the room where a unit can stand.</summary>
    protected FVector3 FindWalkablePoint(FVector3 point)
    {
        var blocks = _self.CurScene.BlockData;
        point.x = BattleHelper.ClampInt(point.x, blocks.GetMinX(), blocks.GetMaxX());
        point.z = BattleHelper.ClampInt(point.z, blocks.GetMinZ(), blocks.GetMaxZ());
        // The maximum coordinates are just outside the grid, so check the last cell instead.
        var insidePoint = new FVector3(Math.Min(point.x, blocks.GetMaxX() - 1), point.y, Math.Min(point.z, blocks.GetMaxZ() - 1));
        return blocks.IsInBlock(insidePoint) ? _self.CurScene.FindReachablePosition(insidePoint) : point;
    }

    /// <summary>Prepares the unit to walk to the target position. If no path is requested or found, the unit walks there directly.</summary>
    protected void PrepareToWalk(bool usePathFinding)
    {
        _hasStartedWalking = false;
        _stationaryMs = 0;
        var blocks = _self.CurScene.BlockData;
        bool isFound = usePathFinding && _self.DoPathFinding(blocks.CalGridByPosition(_self.GetPosition()), blocks.CalGridByPosition(_targetPos), _self.steps);
        _steps = isFound ? _self.steps : null;
    }

    /// <summary>Returns whether the unit should be moving but has not moved for the given time.</summary>
    protected bool CheckIfStuck(int frame, int stuckTimeMs = StuckTimeMs)
    {
        var position = _self.GetPosition();
        if (position != _lastCheckedPosition)
            (_lastCheckedPosition, _stationaryMs) = (position, 0);
        else if (_self.IsWillMove() && !_self.IsMoveforbidden())
            _stationaryMs += frame;
        return _stationaryMs >= stuckTimeMs;
    }

    /// <summary>Moves the unit along its path, or along a new path if it is blocked. Returns false if there is no path.</summary>
    protected bool TryTakeDetour(int frame, int stuckTimeMs = StuckTimeMs)
    {
        if (CheckIfStuck(frame, stuckTimeMs) || IsOffPath)
        {
            _targetPos = FindWalkablePoint(_targetPos); // the target itself can be inside a wall
            PrepareToWalk(usePathFinding: true);
        }
        if (!HasPath)
            return false;
        ResumeMovementIfIdle();
        WalkTowardsTarget(isExact: true);
        return true;
    }

    /// <summary>Continues walking to the target position.</summary>
    /// <param name="isExact">If true, the unit continues to the exact target position after reaching the end of the path. Otherwise, it stops in the target's
    /// cell.</param>
    protected void WalkTowardsTarget(bool isExact)
    {
        bool isStepDue = !_hasStartedWalking || IsNextStepDue;
        _hasStartedWalking = true;
        if (HasPath && isStepDue && !TryStartNextStep())
        {
            if (isExact)
                _steps = null;
            else
                StopWalking();
        }
        if (!HasPath)
            WalkToTargetWithoutPathfinding();
        else if (!isStepDue && _lastDir != NoDirection && !_self.IsWillMove() && !_self.IsMoveforbidden())
            Walk(); // the unit was stopped, or could not start moving
    }

    /// <summary>Stops the unit and clears its walking direction.</summary>
    protected void StopWalking()
    {
        _lastDir = NoDirection;
        _self.StopMove();
    }

    /// <summary>Walks to the target without pathfinding: first along the x axis, then along the z axis.</summary>
    protected void WalkToTargetWithoutPathfinding()
    {
        _lastDir = GetXDirection() ?? GetZDirection() ?? _lastDir;
        if (_lastDir > MoveDir.DOWN)
            Move(_location);
        else
            Walk();
    }

    /// <summary>Starts the next step of the path. Returns false if the path has no steps left.</summary>
    protected bool TryStartNextStep()
    {
        if (_steps is not { Count: > 0 })
            return false;
        _lastPos = _self.GetPosition();
        _lastDir = (MoveDir)_steps[0];
        _steps.RemoveAt(0);
        Walk();
        return true;
    }

    /// <summary>Walks in the current direction. If backwards is true, the unit faces the opposite direction.</summary>
    protected void Walk(bool backwards = false)
    {
        if (_lastDir != NoDirection)
        {
            int heading = HeadingsByMoveDir[(int)_lastDir];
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

/// <summary>Stands still and never ends. It was meant to follow a path, but no path is ever set.</summary>
public sealed class PathRoamNode(MainAgent agent) : WalkingNode(agent)
{
    protected override TreeStatus OnStatus => TreeStatus.Running;

    protected override void OnUpdate(int frame)
    {
        ResumeMovementIfIdle();
        if (IsNextStepDue)
            TryStartNextStep();
    }
}
