using System.Text.Json;

namespace Frameward.ContentPipeline;

/// <summary>Looks for what is shown in vain: clips that find nothing to move, and cut scenes without a clip.</summary>
internal sealed class StageChecker(ContentIndex content, IEnumerable<(string File, FileCheck Check)> files)
{
    private readonly (string File, FileCheck Check)[] _scenes = [.. files.Where(file => file.Check.Stage.Count > 0)];

    public IEnumerable<(string Place, string Text)> Check(string path, FileCheck check, ScriptChecker scripts)
    {
        if (check.Portrait is { } portrait && content.Miss(portrait.Joint, ContentIndex.JointOf(portrait.Model)) is { } lost)
            yield return ("portrait, joint", lost);
        foreach (string track in check.Tracks)
            if (WhyStill(path, track) is { } text && !scripts.Says(path) && !scripts.Says(Path.GetFileName(path))) // only they know on what they play it
                yield return ($"tracks, {track}", text);
        foreach (var one in check.Stage)
            foreach (var component in one.Added)
            {
                foreach (string cut in TextsOf(component, "cuts"))
                    if (WhyCut(one, cut, check.Stage) is { } text)
                        yield return (Place(component.Place, "cuts"), text);
                foreach (string key in component.Keys().Where(key => component.Data.GetProperty(key).ValueKind == JsonValueKind.String))
                    if (TextsOf(component, key) is [var name] && name.IndexOf('/') is > 0 and var end && content.IsFolder(name[..end]) && content.Miss(name, typeof(Asset)) is { } text)
                        yield return (Place(component.Place, key), text);
            }
    }

    /// <summary>Why a clip moves nothing under a name; null when an object that plays it has such a part, or no scene plays it.</summary>
    private string? WhyStill(string clip, string track)
    {
        string? text = null;
        foreach (var (scene, check) in _scenes)
            foreach (var player in check.Stage.Where(one => one.Clip == clip))
                if (player.MayHave(track, check.Stage))
                    return null;
                else
                    text ??= $"{player.Path} of {Path.GetFileName(scene)} has no {track}{Hints.Nearest(track, NamesBelow(player, check.Stage))}";
        return text;
    }

    /// <summary>Why a cut scene is never seen, or null. Its path begins below the object that keeps it.</summary>
    private static string? WhyCut(StageObject keeper, string cut, IReadOnlyCollection<StageObject> all)
    {
        string path = $"{keeper.Path}/{cut}";
        if (all.FirstOrDefault(one => one.Path == path) is { } scene)
            return scene.Clip == "" ? $"{cut} has no clip, and a cut scene is one" : null;
        return all.Any(one => one.Use != "" && path.StartsWith(one.Path + "/")) ? null : $"there is no object {cut} here for the cut scene{Hints.Nearest(cut, NamesBelow(keeper, all))}";
    }

    private static IEnumerable<string> NamesBelow(StageObject top, IReadOnlyCollection<StageObject> all) =>
        all.Where(top.IsAbove).Select(one => one.Path[(top.Path.Length + 1)..]);

    /// <summary>Texts in the settings of a component; none where it could not read them either, which the game tells.</summary>
    private static string[] TextsOf(Fields settings, string key)
    {
        try
        {
            return settings.Texts(key);
        }
        catch (InvalidDataException)
        {
            return [];
        }
    }

    /// <summary>The steps down to a value, without the file.</summary>
    private static string Place(string owner, string key) => $"{owner[(owner.IndexOf(", ", StringComparison.Ordinal) + 2)..]}, {key}";
}
