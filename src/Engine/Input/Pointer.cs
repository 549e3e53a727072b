namespace Frameward.Engine;

/// <summary>The mouse or a finger on the screen.</summary>
[ScriptAccessible]
public struct Pointer
{
    /// <summary>The id of the pointer: 0 for the mouse, 1 to 999 for touches, and 1000 or higher for buttons pressed with a keyboard shortcut.</summary>
    public int Id;

    /// <summary>The position in screen pixels, with the y axis pointing up.</summary>
    public Vec2 Position;

    /// <summary>The pointer movement in this frame. In event handlers, this is the movement since the previous event.</summary>
    public Vec2 Delta;

    /// <summary>
    /// <see cref="IsPressed"/> and <see cref="IsReleased"/> are only true during the frame in which the press starts or ends. Both can be true in the same
    /// frame if the click is very short.
    /// </summary>
    public bool IsPressed, IsDown, IsReleased;

    /// <summary>The UI object under the pointer.</summary>
    public SceneObject? HoveredObject;
}
