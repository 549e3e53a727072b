using Frameward.ContentPipeline;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;
using Newtonsoft.Json;

namespace Frameward.Packer;

/// <summary>Assigns each content file to a bundle or to the built-in resources.</summary>
internal sealed class BundlePlan
{
    private const string MultiClipExtension = ".clips.json";

    /// <summary>The files that are stored outside the bundles. The game needs them before it opens the bundles, or during an update.</summary>
    private static readonly string[] _builtInPaths =
    [
        "PlatformConfig", "Scene/Boot", "Scene/Battle", "Scene/GamePlay", "Audio/MasterMixer", "UI/View/LauncherView", "UI/View/PrivaceView", "UI/View/Update",
    ];

    private readonly string[] _deferredDownloadPathPrefixes;
    private readonly Dictionary<string, string> _filesByResource = [];

    public BundlePlan(SortedDictionary<string, Func<byte[]>> files)
    {
        string deferredDownloadList = files.TryGetValue(ContentPacker.DeferredDownloadListFile, out var list) ? new TextAsset(list()).Text : "[]";
        _deferredDownloadPathPrefixes = JsonConvert.DeserializeObject<string[]>(deferredDownloadList) ?? [];
        foreach (string prefix in _deferredDownloadPathPrefixes.Where(AceUtils.IsAlwaysInstalled))
        {
            int line = 1 + deferredDownloadList.AsSpan(0, Math.Max(0, deferredDownloadList.IndexOf($"\"{prefix}\"", StringComparison.Ordinal))).Count('\n');
            Issues.Add(new ContentIssue(ContentPacker.DeferredDownloadListFile, line, "",
                $"{prefix} has no effect, because all files in this folder are installed with the game", IsWarning: true));
        }
        foreach (var (file, read) in files)
        {
            if (file == ContentPacker.DeferredDownloadListFile || file.StartsWith(LuaLoader.ScriptFolder) || file.StartsWith(ContentPacker.BundleFolder))
                continue;
            if (_builtInPaths.Contains(Assets.RemoveExtension(file)))
                BuiltInFiles.Add(file, read);
            else
                Add(file, read());
        }
    }

    public SortedDictionary<string, Func<byte[]>> BuiltInFiles { get; } = new(StringComparer.Ordinal);

    /// <summary>The bundles, keyed by manifest name.</summary>
    public SortedDictionary<string, List<(string Name, string File, byte[] Data)>> Bundles { get; } = new(StringComparer.Ordinal);

    /// <summary>The rows of the asset table.</summary>
    public List<AssetLoadData> AssetTableRows { get; } = [];

    public List<ContentIssue> Issues { get; } = [];

    /// <summary>Returns whether a bundle is downloaded later. These are the only bundles that are not named after their folder.</summary>
    public static bool IsDeferredDownloadBundle(string bundle) =>
        bundle.Split('/') is not [.., var folder, var name] || name != $"{folder}.w";

    /// <summary>
    /// Adds a file to its bundle. A file with several animation clips gets its own bundle, because clips in different files can have the same name.
    /// </summary>
    private void Add(string file, byte[] data)
    {
        string path = Assets.RemoveExtension(file);
        bool isFamily = file.EndsWith(MultiClipExtension, StringComparison.Ordinal);
        foreach (string resource in isFamily ? JsonObjectReader.Parse(file, data).GetKeys().Select(clip => $"{path}/{clip}") : [path])
        {
            if (!_filesByResource.TryAdd(resource, file))
            {
                Issues.Add(new ContentIssue(file, 1, "",
                    $"{_filesByResource[resource]} has the same name. Files in bundles must not differ only in their extension"));
                continue;
            }
            var (name, folder) = ResourcesManager.Instance.GetNameAndPath(resource);
            if (!AceUtils.IsPortablePath(folder))
            {
                Issues.Add(new ContentIssue(file, 1, "", AceUtils.InvalidPathMessage));
                return;
            }
            string bundle = GetBundleName(folder, _deferredDownloadPathPrefixes.Any(start => file.StartsWith(start, StringComparison.Ordinal)));
            Bundles.TryAdd(bundle, []);
            if (Bundles[bundle].Find(other => other.Name == name).File is { } conflictingFile)
                Issues.Add(new ContentIssue(file, 1, "", $"the name of its folder differs from that of {conflictingFile} only in upper and lower case"));
            Bundles[bundle].Add((name, file, data));
            AssetTableRows.Add(new AssetLoadData { ResName = resource, AssetBundleName = bundle, AssetType = file[path.Length..] });
        }
    }

    private static string GetBundleName(string folder, bool isDeferred)
    {
        folder = folder == "" ? "default" : folder.ToLowerInvariant();
        string name = Path.GetFileName(folder);
        if (isDeferred)
            name = name == "late" ? "later" : "late";
        return $"{folder}/{name}.w";
    }
}
