namespace Frameward.Engine;

/// <summary>The mouse or a finger on the screen.</summary>
[Scripted]
public struct Pointer
{
    /// <summary>0 for the mouse, and 1 or more for fingers. A key that presses a button is simulated as a pointer with an id of 1000 or more.</summary>
    public int Id;

    /// <summary>The position in screen pixels, with y up.</summary>
    public Vec2 Position;

    /// <summary>The movement since the last frame or event.</summary>
    public Vec2 Delta;

    /// <summary>
    /// Whether the pointer was pressed in this frame, is down, or was released in this frame. A short click is pressed and
    /// released in the same frame.
    /// </summary>
    public bool IsPressed, IsDown, IsReleased;

    /// <summary>The UI object under the pointer.</summary>
    public SceneObject? HoveredObject;
}
