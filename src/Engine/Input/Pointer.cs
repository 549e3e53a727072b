namespace Frameward.Engine;

/// <summary>The mouse or a finger on the screen.</summary>
[ScriptAccessible]
public struct Pointer
{
    /// <summary>0 for the mouse, 1 and above for touches, 1000 and above for keyboard shortcuts of buttons.</summary>
    public int Id;

    /// <summary>The position in screen pixels, with y up.</summary>
    public Vec2 Position;

    /// <summary>The movement in this frame. In event handlers, the movement since the previous event.</summary>
    public Vec2 Delta;

    /// <summary>
    /// <see cref="IsPressed"/> and <see cref="IsReleased"/> are only true in the frame of the event. For a short click, both can be true in the same frame.
    /// </summary>
    public bool IsPressed, IsDown, IsReleased;

    /// <summary>The UI object under the pointer.</summary>
    public SceneObject? HoveredObject;
}
