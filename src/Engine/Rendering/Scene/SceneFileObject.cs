namespace Frameward.Engine;

/// <summary>An object in a scene file.</summary>
/// <param name="Path">The name of the object, preceded by the names of its parents.</param>
/// <param name="Use">The path of the prefab from which the object is created, or an empty string.</param>
/// <param name="Clip">The path of the animation clip that the object plays, or an empty string.</param>
/// <param name="Added">The components of the object with their settings.</param>
public sealed record SceneFileObject(string Path, string Use, string Clip, IReadOnlyList<JsonFields> Added);
