namespace Frameward.Engine;

/// <summary>The mouse or a finger on the screen.</summary>
public struct Pointer;
