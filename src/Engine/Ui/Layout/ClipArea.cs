namespace Frameward.Engine;

/// <summary>Clips the object and its children to the bounds of the object.</summary>
[ScriptAccessible]
public sealed class ClipArea : UiComponent
{
    internal override void ModifyDrawState(ref UiDrawState state) => Clip(ref state);

    internal static void Clip(ref UiDrawState state)
    {
        Rect area = state.Transform.TransformBounds(state.Box.BottomLeft, state.Box.ActualSize);
        state.Clip = state.Clip is { } outer ? Rect.Intersect(outer, area) : area;
    }
}
