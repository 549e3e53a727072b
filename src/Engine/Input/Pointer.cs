namespace Frameward.Engine;

/// <summary>The mouse or a finger on the screen.</summary>
[Scripted]
public struct Pointer
{
    /// <summary>0 is the mouse, fingers count from 1. A key that presses a button is a finger of its own, from 1000.</summary>
    public int Id;

    /// <summary>Place in pixels of the screen, y up.</summary>
    public Vec2 Position;

    /// <summary>How far it moved since the last frame or event.</summary>
    public Vec2 Delta;

    /// <summary>Pressed in this frame; down; released in this frame. A short click is all of it in one frame.</summary>
    public bool IsPressed, IsDown, IsReleased;

    /// <summary>The interface object under it.</summary>
    public SceneObject? HoveredObject;
}
