namespace Frameward.Engine;

/// <summary>An object in a scene file.</summary>
/// <param name="Path">Its name, after the names of its parents.</param>
/// <param name="Use">The file that it is created from, if any.</param>
/// <param name="Clip">The clip that it plays, if any.</param>
/// <param name="Added">Its components, with their settings.</param>
public sealed record SceneFileObject(string Path, string Use, string Clip, IReadOnlyList<JsonFields> Added);
