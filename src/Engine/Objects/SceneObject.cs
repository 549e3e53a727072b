namespace Frameward.Engine;

/// <summary>An object of the scene and its placement.</summary>
public sealed class SceneObject;
