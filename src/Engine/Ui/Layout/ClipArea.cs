namespace Frameward.Engine;

/// <summary>Clips the object and its children to the bounds of the object.</summary>
[ScriptAccessible]
public sealed class ClipArea : UiComponent
{
    internal override void ModifyAppearance(ref Appearance appearance) => Clip(ref appearance);

    internal static void Clip(ref Appearance appearance)
    {
        Rect area = appearance.Transform.TransformBounds(appearance.Box.BottomLeft, appearance.Box.ActualSize);
        appearance.Clip = appearance.Clip is { } outer ? Rect.Intersect(outer, area) : area;
    }
}
