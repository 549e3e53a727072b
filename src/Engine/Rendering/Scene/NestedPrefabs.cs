namespace Frameward.Engine;

/// <summary>Makes templates that other files refer to, within limits: no file can contain itself, or fill the memory.</summary>
internal static class NestedPrefabs
{
    /// <summary>The most objects that one file makes. Once so many are being made, nothing is nested any more.</summary>
    public const int MaxObjects = 100_000;

    public static SceneObject? Instantiate(string path, SceneObject? parent)
    {
        if (Assets.LoadReference<Prefab>(path) is not { } template)
            return null;
        if (!template.IsInstantiating && ConstructionScope.PendingCount < MaxObjects)
            return template.Instantiate(parent);
        if (!template.IsNestingErrorLogged)
            Log.Error(template.IsInstantiating ? $"\"{path}\" contains itself." : $"\"{path}\" is left out: there are {MaxObjects} objects without it.");
        template.IsNestingErrorLogged = true;
        return null;
    }
}
