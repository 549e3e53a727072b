namespace Frameward.Engine;

/// <summary>An object in a scene file.</summary>
/// <param name="Path">The path of the object in the scene: the names of its ancestors and its own name, separated by "/".</param>
/// <param name="PrefabPath">The path of the prefab that the object is based on, or an empty string.</param>
/// <param name="ClipPath">The path of the animation clip that the object plays, or an empty string.</param>
/// <param name="Components">The game components of the object with their settings.</param>
public sealed record SceneFileObject(string Path, string PrefabPath, string ClipPath, IReadOnlyList<JsonObjectReader> Components);
