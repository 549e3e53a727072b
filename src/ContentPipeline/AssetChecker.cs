/*
 * Turns the facts a FileCheck has collected about one asset into warnings, by looking each name up
 * in the shared content index. GetWarnings is a lazy iterator, so the lookups happen while the
 * caller enumerates. Cut scene names are resolved against the asset's own scene objects instead of
 * the index.
 */
using System.Text.Json;

namespace Frameward.ContentPipeline;

/// <summary>Checks assets for broken references to other assets, joints and objects.</summary>
internal sealed class AssetChecker(ContentIndex content)
{
    /// <summary>Returns the warnings about an asset, each with its location in the file, such as "parts 1, color".</summary>
    public IEnumerable<(string Place, string Text)> GetWarnings(FileCheck check)
    {
        foreach (var warning in check.Warnings)
            yield return warning;
        foreach (var (place, path, type) in check.References)
            if (content.FindReferenceError(path, type) is { } text)
                yield return (place, text);
        foreach (var (clip, joint) in check.AnimatedJoints)
            if (content.FindReferenceError(joint, ContentIndex.JointCategory) is { } text)
                yield return (clip, text);
        // Animated joints are looked up in the general joint category, but a portrait names its
        // model, so its joint must exist in that model.
        if (check.Portrait is { } portrait && content.FindReferenceError(portrait.Joint, ContentIndex.GetJointCategoryForModel(portrait.Model)) != null)
            yield return ("portrait, joint", $"{portrait.Model} has no joint {portrait.Joint}");
        foreach (var sceneObject in check.SceneObjects)
            foreach (var component in sceneObject.Components)
                foreach (string cutSceneName in GetCutscenePaths(component))
                    if (FindCutsceneError($"{sceneObject.Path}/{cutSceneName}", check.SceneObjects) is { } text)
                        yield return ($"{component.Location[(component.Location.IndexOf(", ", StringComparison.Ordinal) + 2)..]}, cuts", text);
    }

    /// <summary>
    /// A missing "cuts" property, or one that is not an array, yields no names, and entries that
    /// are not strings are skipped.
    /// </summary>
    private static IEnumerable<string> GetCutscenePaths(JsonObjectReader component) =>
        component.Data.TryGetProperty("cuts", out var cuts) && cuts.ValueKind == JsonValueKind.Array
            ? cuts.EnumerateArray().Where(cutSceneName => cutSceneName.ValueKind == JsonValueKind.String).Select(cutSceneName => cutSceneName.GetString()!)
            : [];

    private static string? FindCutsceneError(string path, IReadOnlyCollection<SceneFileObject> objects)
    {
        if (objects.FirstOrDefault(one => one.Path == path) is { } scene)
            return scene.ClipPath == "" ? $"the object {path} cannot be used as a cut scene, because it has no clip" : null;
        // Objects inside a prefab are not listed here, so a path below a prefab object is
        // accepted: with a prefab at "Stage/Boss", "Stage/Boss/Intro" gives no warning.
        return objects.Any(one => one.PrefabPath != "" && path.StartsWith(one.Path + "/")) ? null : $"there is no object {path}";
    }
}
