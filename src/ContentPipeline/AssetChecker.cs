using System.Text.Json;

namespace Frameward.ContentPipeline;

/// <summary>Checks assets for references to other assets, joints and objects that do not exist.</summary>
internal sealed class AssetChecker(ContentIndex content)
{
    /// <summary>Returns the warnings about an asset. A place names the steps from the top of the file, such as "parts 1, color".</summary>
    public IEnumerable<(string Place, string Text)> Check(FileCheck check)
    {
        foreach (var warning in check.Warnings)
            yield return warning;
        foreach (var (place, path, type) in check.References)
            if (content.Check(path, type) is { } text)
                yield return (place, text);
        foreach (var (clip, joint) in check.AnimatedJoints)
            if (content.Check(joint, ContentIndex.Joint) is { } text)
                yield return (clip, text);
        if (check.Portrait is { } portrait && content.Check(portrait.Joint, ContentIndex.JointOf(portrait.Model)) != null)
            yield return ("portrait, joint", $"{portrait.Model} has no joint {portrait.Joint}");
        foreach (var keeper in check.SceneObjects)
            foreach (var component in keeper.Added)
                foreach (string cut in CutScenesOf(component))
                    if (CheckCutScene($"{keeper.Path}/{cut}", check.SceneObjects) is { } text)
                        yield return ($"{component.Location[(component.Location.IndexOf(", ", StringComparison.Ordinal) + 2)..]}, cuts", text);
    }

    private static IEnumerable<string> CutScenesOf(JsonFields component) =>
        component.Data.TryGetProperty("cuts", out var cuts) && cuts.ValueKind == JsonValueKind.Array
            ? cuts.EnumerateArray().Where(cut => cut.ValueKind == JsonValueKind.String).Select(cut => cut.GetString()!) : [];

    private static string? CheckCutScene(string path, IReadOnlyCollection<SceneFileObject> objects)
    {
        if (objects.FirstOrDefault(one => one.Path == path) is { } scene)
            return scene.Clip == "" ? $"the cut scene {path} requires a clip" : null;
        return objects.Any(one => one.Use != "" && path.StartsWith(one.Path + "/")) ? null : $"there is no object {path}";
    }
}
