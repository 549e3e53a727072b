namespace Frameward.Engine;

/// <summary>Creates prefabs that are referenced in other files. Prevents a file from containing itself and from creating too many objects.</summary>
internal static class NestedPrefabs
{
    /// <summary>The maximum number of objects that one file can create. If this many objects are under construction, no more prefabs are nested.</summary>
    public const int MaxObjects = 100_000;

    public static SceneObject? Instantiate(string path, SceneObject? parent)
    {
        if (Assets.LoadReference<Prefab>(path) is not { } template)
            return null;
        if (!template.IsInstantiating && ConstructionScope.PendingCount < MaxObjects)
            return template.Instantiate(parent);
        if (!template.IsNestingErrorLogged)
            Log.Error(template.IsInstantiating ? $"\"{path}\" contains itself." : $"\"{path}\" is skipped, because there are already {MaxObjects} objects.");
        template.IsNestingErrorLogged = true;
        return null;
    }
}
