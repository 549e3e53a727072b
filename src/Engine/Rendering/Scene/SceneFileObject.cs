namespace Frameward.Engine;

/// <summary>An object in a scene file.</summary>
/// <param name="Path">The path of the object in the scene, such as "room/door".</param>
/// <param name="PrefabPath">The path of the object's prefab, or an empty string.</param>
/// <param name="ClipPath">The path of the object's animation clip, or an empty string.</param>
/// <param name="Components">The game components with their settings.</param>
public sealed record SceneFileObject(string Path, string PrefabPath, string ClipPath, IReadOnlyList<JsonObjectReader> Components);
