namespace Frameward.Engine;

/// <summary>Sets the opacity of its object and all children, and whether their controls accept input.</summary>
[ScriptAccessible]
public sealed class UiGroup : UiComponent
{
    public float Alpha { get; set; } = 1;
    public bool Interactable { get; set; } = true;

    public override void CopyFrom(Component source) => (Alpha, Interactable) = (((UiGroup)source).Alpha, ((UiGroup)source).Interactable);

    internal override void ModifyDrawState(ref UiDrawState state) => state.Alpha *= Alpha;

    /// <summary>Returns whether all UI groups that contain the given object allow interaction.</summary>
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
