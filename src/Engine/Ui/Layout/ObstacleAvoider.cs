namespace Frameward.Engine;

public enum PanelAvoidanceDirection { Beside, Below }

/// <summary>
/// Moves the object if it overlaps a <see cref="LayoutObstacle"/>. The object is moved either below the obstacle or sideways towards the centre of the screen.
/// </summary>
[ScriptAccessible]
public sealed class ObstacleAvoider : UiComponent
{
    public PanelAvoidanceDirection Direction { get; set; }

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
        foreach (LayoutObstacle panel in RenderRegistry.LayoutObstacles)
        {
            if (!panel.EnabledInScene)
                continue;
            Rect bounds = parentTransform.GetChildTransform(Box.PivotPosition, SceneObject.Rotation, SceneObject.Scale)
                .TransformBounds(Box.BottomLeft, Box.ActualSize), panelBounds = panel.Box.ScreenRect;
            if (Rect.Intersect(bounds, panelBounds) is not { Width: > 0, Height: > 0 })
                continue;
            Vec2 offset = Direction == PanelAvoidanceDirection.Below ? new(0, panelBounds.Y - bounds.Top)
                : panelBounds.Center.X < Screen.Width / 2f ? new(panelBounds.Right - bounds.X, 0) : new(panelBounds.X - bounds.Right, 0);
            Box.PivotPosition += offset / parentTransform.Scale;
        }
    }
}
