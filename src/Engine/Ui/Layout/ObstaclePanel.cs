namespace Frameward.Engine;

/// <summary>Marks an object as an obstacle for objects with <see cref="AvoidPanels"/>, which are moved out of its area.</summary>
[ScriptAccessible]
public sealed class ObstaclePanel : UiComponent
{
    protected override void OnCreate()
    {
        base.OnCreate();
        RenderList.ObstaclePanels.Add(this);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        RenderList.ObstaclePanels.Remove(this);
    }
}
