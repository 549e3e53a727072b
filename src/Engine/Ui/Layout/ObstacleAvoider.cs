namespace Frameward.Engine;

public enum ObstacleAvoidanceDirection { Beside, Below }

/// <summary>
/// Moves the object if it overlaps a <see cref="LayoutObstacle"/>. The object is moved either below the obstacle or sideways towards the centre of the screen.
/// </summary>
[ScriptAccessible]
public sealed class ObstacleAvoider : UiComponent
{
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
            if (!obstacle.EnabledInScene || !YieldsTo(obstacle))
                continue;
            Rect bounds = parentTransform.GetChildTransform(Box.PivotPosition, SceneObject.Rotation, SceneObject.Scale)
                .TransformBounds(Box.BottomLeft, Box.ActualSize), obstacleBounds = obstacle.Box.ScreenRect;
            if (Rect.Intersect(bounds, obstacleBounds) is not { Width: > 0, Height: > 0 })
                continue;
            Vec2 offset = Direction == ObstacleAvoidanceDirection.Below ? new(0, obstacleBounds.Y - bounds.Top)
                : obstacleBounds.Center.X < Screen.Width / 2f ? new(obstacleBounds.Right - bounds.X, 0) : new(obstacleBounds.X - bounds.Right, 0);
            Box.PivotPosition += offset / parentTransform.Scale;
        }
    }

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
