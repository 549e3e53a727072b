namespace Frameward.Engine;

/// <summary>What comes to light when a file is read without being kept. Places step down from its top: "shapes 3, color".</summary>
public sealed class FileCheck
{
    /// <summary>The check that the readers of this thread work for, if any.</summary>
    [ThreadStatic] private static FileCheck? _running;

    private readonly List<(string Place, string Text)> _doubts = [];
    private readonly List<(string Place, string Path, Type Kind)> _links = [];

    private FileCheck()
    {
    }

    /// <summary>Why the file cannot be read; null when it can.</summary>
    public (string Place, string Text)? Mistake { get; private set; }

    /// <summary>Warnings about values that can be read but have no effect, such as unknown keys.</summary>
    public IReadOnlyList<(string Place, string Text)> Doubts => _doubts;

    /// <summary>The assets that it needs from other files.</summary>
    public IReadOnlyList<(string Place, string Path, Type Kind)> Links => _links;

    /// <summary>The names that a file has for many assets, and their kind; null in a file that is one asset.</summary>
    public IReadOnlyCollection<string> Parts { get; private set; } = [];
    public Type? PartKind { get; private init; }

    /// <summary>The joints of a figure.</summary>
    public IReadOnlyCollection<string> Joints { get; private set; } = [];

    /// <summary>The joints that clips for figures move, each with its clip.</summary>
    public IReadOnlyCollection<(string Clip, string Joint)> Moved { get; private set; } = [];

    /// <summary>What a scene names.</summary>
    public IReadOnlyCollection<StageObject> Stage { get; private set; } = [];

    /// <summary>What a sprite shows of a model.</summary>
    public Portrait? Portrait { get; private set; }

    internal static FileCheck? Running => _running;

    internal static FileCheck Run(string file, AssetReader reader, byte[] data)
    {
        bool isSheet = reader.Kind == typeof(SpriteSheet);
        var check = _running = new FileCheck { PartKind = reader.Many != null ? reader.Kind : isSheet ? typeof(Sprite) : null };
        try
        {
            if (reader.Many?.Invoke(file, data) is { } many)
                (check.Parts, check.Moved) = ([.. many.Keys], [.. many.SelectMany(part => Joint(part.Key, part.Value))]);
            else if (reader.One?.Invoke(file, data) is { } asset)
                check.Note(asset);
        }
        catch (InvalidDataException e)
        {
            string[] parts = e.Message.Replace(file, "").Split(": ", 2);
            check.Mistake = (parts.Length > 1 ? parts[0].Trim(',', ' ') : "", parts[^1]);
        }
        catch (Exception e) // the game would go on without the file, too
        {
            check.Mistake = ("", $"it cannot be read: {e.Message}");
        }
        finally
        {
            _running = null;
        }
        return check;
    }

    private void Note(Asset asset)
    {
        if (asset is SpriteSheet sheet)
            Parts = [.. sheet.Names];
        else if (asset is Model model)
            Joints = [.. model.Joints.Select(joint => joint.Name)];
        else if (asset is SceneFile scene)
            Stage = [.. scene.Objects];
        else if (asset is Sprite sprite)
            Portrait = sprite.Portrait;
    }

    private static IEnumerable<(string, string)> Joint(string name, Asset part) =>
        (part as Clip)?.Tracks.Keys.Where(joint => joint != "").Select(joint => (name, joint)) ?? [];

    internal void AddUnknownKeys(string place, IEnumerable<string> keys) =>
        _doubts.AddRange(keys.Select(key => (Step(place, key), "there is no such key")));

    internal void AddDoubt(string place, string key, string text) => _doubts.Add((Step(place, key), text));

    internal void AddLink(string place, string key, string path, Type kind) => _links.Add((Step(place, key), path, kind));

    /// <summary>A place begins with the name of its file.</summary>
    private static string Step(string place, string key) => place.IndexOf(", ", StringComparison.Ordinal) is >= 0 and var end ? $"{place[(end + 2)..]}, {key}" : key;
}
