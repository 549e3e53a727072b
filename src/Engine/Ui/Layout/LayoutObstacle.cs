namespace Frameward.Engine;

/// <summary>Marks an object as an obstacle. Objects with <see cref="ObstacleAvoider"/> are moved so that they do not overlap it.</summary>
[ScriptAccessible]
public sealed class LayoutObstacle : UiComponent
{
    protected override void OnCreate()
    {
        base.OnCreate();
        RenderRegistry.LayoutObstacles.Add(this);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        RenderRegistry.LayoutObstacles.Remove(this);
    }
}
