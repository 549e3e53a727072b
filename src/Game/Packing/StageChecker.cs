using System.Text.Json;
using Frameward.Game.Shell.Resources;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Packing;

/// <summary>A place that names an effect, and for how many ms it shows it; 0 where the effect itself decides. A class, since lists of it need no code of their own.</summary>
internal sealed record ShownEffect(string Place, string Effect, int Ms)
{
    public string File { get; init; } = "";

    /// <summary>None of a scene, whose places step down in words.</summary>
    public JToken? Source { get; init; }
}

/// <summary>Looks for what is shown in vain: clips that find nothing to move, cut scenes without a clip, effects that are over while their place stays.</summary>
internal sealed class StageChecker
{
    /// <summary>An effect of this length may stand for one without an end.</summary>
    private const int Long = 60_000;

    private readonly ContentIndex _content;
    private readonly Dictionary<string, ShownEffect> _finite = []; // effects that do not repeat, by their path
    private readonly HashSet<string> _passing = []; // those that are right somewhere
    private readonly List<(string Scene, IReadOnlyCollection<StageObject> Objects)> _scenes = [];

    /// <summary>Places that show an effect for longer than it lasts.</summary>
    private readonly List<ShownEffect> _cut = [];

    public StageChecker(ContentIndex content, List<(string File, JToken? Source, object Record)> records)
    {
        _content = content;
        foreach (var (file, _, record) in records)
            if (record is FileCheck { Ends: { } end and < Long } && ContentReview.PathOf(file) is var path)
                _finite.TryAdd(path, new ShownEffect("ms", path, end) { File = file });
            else if (record is FileCheck { Stage.Count: > 0 } check)
                _scenes.Add((file, check.Stage));
        foreach (var (file, objects) in _scenes)
            foreach (var one in objects.Where(one => one.Added.Count == 0)) // a component may play it again
                foreach (var (key, effect) in ((string, string)[])[("use", one.Use), ("effect", one.Effect)])
                    if (!_finite.ContainsKey(effect))
                        continue;
                    else if (one.Waits || !file.StartsWith(ResourceDefine.SCENE + "/")) // elsewhere such a file may be a part of something short
                        _passing.Add(effect);
                    else
                        _cut.Add(new ShownEffect(Place(one.Place, key), effect, int.MaxValue) { File = file });
    }

    /// <summary>Notes that a record shows an effect.</summary>
    public void Use(ShownEffect shown, string file, JToken source)
    {
        if (!_finite.TryGetValue(shown.Effect, out var known))
            return;
        if (known.Ms >= shown.Ms / 2) // it may fade before its time is over
            _passing.Add(shown.Effect);
        else
            _cut.Add(shown with { File = file, Source = source });
    }

    /// <summary>Names effects that are over too soon: themselves where nobody wants them so, else the places that took the wrong one.</summary>
    public void CheckEffects(List<SourceMistake> mistakes, Script[] scripts, Func<string, string> read)
    {
        foreach (var place in _cut)
        {
            var effect = _finite[place.Effect];
            string name = place.Effect[(place.Effect.IndexOf('/') + 1)..];
            if (_passing.Contains(place.Effect) || Array.Exists(scripts, script => TextChecker.KindOf(script.File) == null && script.Code.Texts.ContainsKey(name)))
                Add(place, $"it is gone after {effect.Ms} ms: {place.Effect} has no \"loop\"");
            else if (_cut.Find(other => other.Effect == place.Effect) == place)
                Add(effect, $"it is gone after {effect.Ms} ms, but {Path.GetFileName(place.File)} shows it on and on: a \"loop\" is missing");
        }

        void Add(ShownEffect place, string text)
        {
            var checker = new SourceChecker(place.File, mistakes) { Warns = true };
            if (place.Source != null)
                checker.Add(place.Source, [(place.Place, text)]);
            else if (new SourceChecker(place.File, []).Parse(read(place.File)) is { } source)
                checker.Add(source, place.Place, text);
        }
    }

    public IEnumerable<(string Place, string Text)> Check(string path, FileCheck check, ScriptChecker scripts)
    {
        if (check.Portrait is { } portrait && _content.Miss(portrait.Joint, ContentIndex.JointOf(portrait.Model)) is { } lost)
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
                    if (TextsOf(component, key) is [var name] && name.IndexOf('/') is > 0 and var end && _content.IsFolder(name[..end]) && _content.Miss(name, typeof(Asset)) is { } text)
                        yield return (Place(component.Place, key), text);
            }
    }

    /// <summary>Why a clip moves nothing under a name; null when an object that plays it has such a part, or no scene plays it.</summary>
    private string? WhyStill(string clip, string track)
    {
        string? text = null;
        foreach (var (scene, objects) in _scenes)
            foreach (var player in objects.Where(one => one.Clip == clip))
                if (player.MayHave(track, objects))
                    return null;
                else
                    text ??= $"{player.Path} of {Path.GetFileName(scene)} has no {track}{Hints.Nearest(track, NamesBelow(player, objects))}";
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
