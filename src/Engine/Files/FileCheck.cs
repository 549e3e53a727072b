namespace Frameward.Engine;

/// <summary>The result of checking a content file. Locations in the file are strings such as "shapes 3, color".</summary>
public sealed class FileCheck
{
    /// <summary>The check that is running on this thread, or null. Readers add their warnings and asset references to this check.</summary>
    [ThreadStatic]
    private static FileCheck? _current;

    private readonly List<(string Place, string Text)> _warnings = [];
    private readonly List<(string Place, string Path, Type Kind)> _references = [];

    private FileCheck()
    {
    }

    /// <summary>The error that prevents the file from being read, or null.</summary>
    public (string Place, string Text)? Error { get; private set; }

    /// <summary>Problems that do not prevent the file from being read, such as unknown keys.</summary>
    public IReadOnlyList<(string Place, string Text)> Warnings => _warnings;

    /// <summary>The assets that this file references.</summary>
    public IReadOnlyList<(string Place, string Path, Type Kind)> References => _references;

    /// <summary>The names of the assets, if the file contains several.</summary>
    public IReadOnlyCollection<string> AssetNames { get; private set; } = [];

    /// <summary>The asset type of a file that can contain several assets, or null for a file that contains a single asset.</summary>
    public Type? AssetType { get; private init; }

    /// <summary>The names of the joints, if the file is a model.</summary>
    public IReadOnlyCollection<string> JointNames { get; private set; } = [];

    /// <summary>The joints that are animated by the clips in this file, as pairs of clip name and joint name.</summary>
    public IReadOnlyCollection<(string Clip, string Joint)> AnimatedJoints { get; private set; } = [];

    /// <summary>The objects, if the file is a scene.</summary>
    public IReadOnlyCollection<SceneFileObject> SceneObjects { get; private set; } = [];

    /// <summary>The portrait settings, if the file is a sprite that shows a portrait.</summary>
    public Portrait? Portrait { get; private set; }

    internal static FileCheck? Current => _current;

    internal static FileCheck Run(string file, AssetReader reader, byte[] data)
    {
        bool isSheet = reader.AssetType == typeof(SpriteSet);
        var check = _current = new FileCheck { AssetType = reader.ReadMany != null ? reader.AssetType : isSheet ? typeof(Sprite) : null };
        try
        {
            if (reader.ReadMany?.Invoke(file, data) is { } assets)
                (check.AssetNames, check.AnimatedJoints) = ([.. assets.Keys], [.. assets.SelectMany(part => GetAnimatedJoints(part.Key, part.Value))]);
            else if (reader.ReadSingle?.Invoke(file, data) is { } asset)
                check.RecordContents(asset);
        }
        catch (InvalidDataException e)
        {
            string[] parts = e.Message.Replace(file, "").Split(": ", 2);
            check.Error = (parts.Length > 1 ? parts[0].Trim(',', ' ') : "", parts[^1].Trim());
        }
        catch (Exception e) // invalid content can cause any exception in a reader
        {
            check.Error = ("", $"the file cannot be read: {e.Message}");
        }
        finally
        {
            _current = null;
        }
        return check;
    }

    private void RecordContents(Asset asset)
    {
        if (asset is SpriteSet sheet)
            AssetNames = [.. sheet.Names];
        else if (asset is Model model)
            JointNames = [.. model.Joints.Select(joint => joint.Name)];
        else if (asset is SceneFile scene)
            SceneObjects = [.. scene.Objects];
        else if (asset is Sprite sprite)
            Portrait = sprite.Portrait;
    }

    private static IEnumerable<(string, string)> GetAnimatedJoints(string name, Asset part) =>
        (part as AnimationClip)?.Tracks.Keys.Where(joint => joint != "").Select(joint => (name, joint)) ?? [];

    internal void AddUnknownKeyWarnings(string location, IEnumerable<string> keys) =>
        _warnings.AddRange(keys.Select(key => (GetLocationInFile(location, key), "unknown key")));

    internal void AddWarning(string location, string key, string text) => _warnings.Add((GetLocationInFile(location, key), text));

    internal void AddReference(string location, string key, string path, Type kind) => _references.Add((GetLocationInFile(location, key), path, kind));

    /// <summary>Returns the location of a key within its file, for example "shapes 3, color".</summary>
    private static string GetLocationInFile(string location, string key) =>
        location.IndexOf(", ", StringComparison.Ordinal) is >= 0 and var end ? $"{location[(end + 2)..]}, {key}" : key;
}
