namespace Frameward.Engine;

/// <summary>Keeps a UI object at the screen position of an object in the world.</summary>
[ScriptAccessible]
public sealed class FollowTarget : UiComponent
{
    public SceneObject? Target { get; set; }

    /// <summary>The offset from the target in world space.</summary>
    public Vec3 Offset { get; set; }

    /// <summary>The camera that renders the target, or null for the main camera.</summary>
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
    internal override void ModifyDrawState(ref UiDrawState state) => state.Hidden |= !_isVisible;

    /// <summary>Moves the box to the screen position of the target.</summary>
    internal void UpdatePosition(in Transform2D parentTransform)
    {
        _isVisible = false;
        if (!EnabledInScene || !Target.Exists() || (Camera.Exists() ? Camera : World.MainCamera) is not { } camera)
            return;
        Vec3 screenPosition = camera.WorldToScreen(Target.WorldPosition + Offset);
        _isVisible = screenPosition.Z > 0;
        Box.PivotPosition = parentTransform.ParentToLocal(new(screenPosition.X, screenPosition.Y)) + Box.Offset;
    }
}
