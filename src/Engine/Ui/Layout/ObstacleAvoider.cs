namespace Frameward.Engine;

public enum ObstacleAvoidanceDirection { Beside, Below }

/// <summary>
/// Moves the object if it overlaps a <see cref="LayoutObstacle"/>. The object is moved either below the obstacle or sideways. It moves towards the centre of the
/// screen, unless another obstacle is there.
/// </summary>
[ScriptAccessible]
public sealed class ObstacleAvoider : UiComponent
{
    private const float RoundingTolerance = 0.01f; // objects that touch each other must not count as overlapping

    public ObstacleAvoidanceDirection Direction { get; set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        Box.ObstacleAvoider = this;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (Box.ObstacleAvoider == this)
            Box.ObstacleAvoider = null;
    }

    public override void CopyFrom(Component source) => Direction = ((ObstacleAvoider)source).Direction;

    internal void UpdatePosition(in Transform2D parentTransform)
    {
        if (!EnabledInScene || parentTransform.Scale == 0)
            return;
        foreach (LayoutObstacle obstacle in RenderRegistry.LayoutObstacles)
        {
            Rect bounds = parentTransform.GetChildTransform(Box.PivotPosition, SceneObject.Rotation, SceneObject.Scale)
                .TransformBounds(Box.BottomLeft, Box.ActualSize);
            if (!IsCoveredBy(obstacle, bounds))
                continue;
            Rect obstacleBounds = obstacle.Box.ScreenRect;
            Vec2 offset = Direction == ObstacleAvoidanceDirection.Below ? new(0, obstacleBounds.Y - bounds.Top) : new(GetSidewaysOffset(bounds, obstacleBounds), 0);
            Box.PivotPosition += offset / parentTransform.Scale;
        }
    }

    private float GetSidewaysOffset(Rect bounds, Rect obstacle)
    {
        float left = obstacle.X - bounds.Right, right = obstacle.Right - bounds.X;
        var (preferred, other) = obstacle.Center.X < Screen.Width / 2f ? (right, left) : (left, right);
        return IsFree(preferred) || !IsFree(other) ? preferred : other;

        bool IsFree(float offset)
        {
            Rect moved = new(bounds.X + offset, bounds.Y, bounds.Width, bounds.Height);
            return moved.X >= 0 && moved.Right <= Screen.Width && !RenderRegistry.LayoutObstacles.Exists(another => IsCoveredBy(another, moved));
        }
    }

    private bool IsCoveredBy(LayoutObstacle obstacle, Rect bounds) =>
        obstacle.EnabledInScene && YieldsTo(obstacle) && Rect.Intersect(bounds, obstacle.Box.ScreenRect) is { Width: > RoundingTolerance, Height: > RoundingTolerance };

    /// <summary>
    /// Returns whether this object is moved away from an obstacle. If the obstacle is itself part of an object that avoids others, only the newer one of the two
    /// objects is moved. Otherwise, each of them would have to know the position of the other one first.
    /// </summary>
    private bool YieldsTo(LayoutObstacle obstacle)
    {
        for (SceneObject? o = obstacle.SceneObject; o != null; o = o.Parent)
        {
            if (o.Get<ObstacleAvoider>() is { } other && other.SceneObject.Id >= SceneObject.Id)
                return false;
        }
        return true;
    }
}
