namespace Frameward.Engine;

/// <summary>
/// Instantiates prefabs that are referenced by other files. Skips a prefab if it contains itself, or if too many objects have already been created.
/// </summary>
internal static class NestedPrefabs
{
    /// <summary>The maximum number of objects that can be created from one file, including its nested prefabs.</summary>
    public const int MaxObjectsPerFile = 100_000;

    public static SceneObject? Instantiate(string path, SceneObject? parent)
    {
        if (Assets.LoadReferencedAsset<Prefab>(path) is not { } prefab)
            return null;
        if (!prefab.IsInstantiating && ConstructionScope.PendingCount < MaxObjectsPerFile)
            return prefab.Instantiate(parent);
        if (!prefab.IsNestingErrorLogged)
            Log.Error(prefab.IsInstantiating ? $"\"{path}\" contains itself."
                : $"\"{path}\" is skipped, because there are already {MaxObjectsPerFile} objects.");
        prefab.IsNestingErrorLogged = true;
        return null;
    }
}
