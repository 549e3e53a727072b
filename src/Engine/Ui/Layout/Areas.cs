namespace Frameward.Engine;

/// <summary>Clips its object and all children to its box.</summary>
[Scripted]
public sealed class ClipArea : UiComponent
{
    internal override void ModifyAppearance(ref Appearance appearance) => Clip(ref appearance);

    internal static void Clip(ref Appearance appearance)
    {
        Rect area = appearance.Transform.GetBounds(appearance.Box.BottomLeft, appearance.Box.ActualSize);
        appearance.Clip = appearance.Clip is { } outer ? Rect.Intersect(outer, area) : area;
    }
}

/// <summary>Sets the opacity of its object and all children, and whether their controls accept input.</summary>
[Scripted]
public sealed class UiGroup : UiComponent
{
    public float Alpha { get; set; } = 1;
    public bool Interactable { get; set; } = true;

    public override void CopyFrom(Component source) => (Alpha, Interactable) = (((UiGroup)source).Alpha, ((UiGroup)source).Interactable);

    internal override void ModifyAppearance(ref Appearance appearance) => appearance.Alpha *= Alpha;

    /// <summary>Returns whether all UI groups that contain an object allow interaction.</summary>
    internal static bool AllowsInteraction(SceneObject o)
    {
        for (SceneObject? above = o; above != null; above = above.Parent)
        {
            if (above.Get<UiGroup>() is { EnabledInScene: true, Interactable: false })
                return false;
        }
        return true;
    }
}

/// <summary>Keeps a UI object at the screen position of a point in the world, for example for health bars and the names of dropped items.</summary>
[Scripted]
public sealed class FollowTarget : UiComponent
{
    public SceneObject? Target { get; set; }

    /// <summary>The offset from the target in world space.</summary>
    public Vec3 Offset { get; set; }

    /// <summary>The camera that shows the target, or null for the main camera.</summary>
    public Camera? Camera { get; set; }

    private bool _isVisible;

    protected override void OnCreate()
    {
        base.OnCreate();
        Box.Follow = this;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (Box.Follow == this)
            Box.Follow = null;
    }

    public override void CopyFrom(Component source)
    {
        var follow = (FollowTarget)source;
        (Target, Offset, Camera) = (follow.Target, follow.Offset, follow.Camera);
    }

    /// <summary>Hides the object while the target is behind the camera or does not exist.</summary>
    internal override void ModifyAppearance(ref Appearance appearance) => appearance.Hidden |= !_isVisible;

    /// <summary>Moves the box to the screen position of the target.</summary>
    internal void UpdatePosition(in Transform2D parentTransform)
    {
        _isVisible = false;
        if (!EnabledInScene || !Target.Exists() || (Camera.Exists() ? Camera : World.MainCamera) is not { } camera)
            return;
        Vec3 screenPosition = camera.WorldToScreen(Target.WorldPosition + Offset);
        _isVisible = screenPosition.Z > 0;
        Box.PivotPosition = parentTransform.FromParent(new(screenPosition.X, screenPosition.Y)) + Box.Offset;
    }
}

/// <summary>Marks an object as an obstacle for objects with <see cref="AvoidPanels"/>, which are moved out of its area.</summary>
[Scripted]
public sealed class Panel : UiComponent
{
    protected override void OnCreate()
    {
        base.OnCreate();
        RenderList.Panels.Add(this);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        RenderList.Panels.Remove(this);
    }
}

public enum AvoidDirection { Beside, Below }

/// <summary>Moves its object out of all panels that overlap it, either below them or sideways towards the centre of the screen.</summary>
[Scripted]
public sealed class AvoidPanels : UiComponent
{
    public AvoidDirection Direction { get; set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        Box.Avoider = this;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (Box.Avoider == this)
            Box.Avoider = null;
    }

    public override void CopyFrom(Component source) => Direction = ((AvoidPanels)source).Direction;

    internal void UpdatePosition(in Transform2D parentTransform)
    {
        if (!EnabledInScene || parentTransform.Scale == 0)
            return;
        foreach (Panel panel in RenderList.Panels)
        {
            if (!panel.EnabledInScene)
                continue;
            Rect bounds = parentTransform.GetChild(Box.PivotPosition, Object.Rotation, Object.Scale)
                .GetBounds(Box.BottomLeft, Box.ActualSize), panelBounds = panel.Box.ScreenRect;
            if (Rect.Intersect(bounds, panelBounds) is not { Width: > 0, Height: > 0 })
                continue;
            Vec2 offset = Direction == AvoidDirection.Below ? new(0, panelBounds.Y - bounds.Top)
                : panelBounds.Center.X < Screen.Width / 2f ? new(panelBounds.Right - bounds.X, 0) : new(panelBounds.X - bounds.Right, 0);
            Box.PivotPosition += offset / parentTransform.Scale;
        }
    }
}
