namespace Frameward.Engine;

/// <summary>An eye in the scene.</summary>
public sealed class Camera : Component;
