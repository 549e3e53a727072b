using Frameward.ContentPipeline;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;
using Newtonsoft.Json;

namespace Frameward.Packer;

/// <summary>Decides where each file of the content goes: into the program, or into which bundle.</summary>
internal sealed class BundlePlan
{
    private const string LateBundle = "late", Family = ".clips.json";

    /// <summary>What is needed before bundles may be opened, or while they are being replaced. More would hide a broken bundle.</summary>
    private static readonly string[] _builtIn =
    [
        "PlatformConfig", "Scene/Boot", "Scene/Battle", "Scene/GamePlay", "Audio/MasterMixer", "UI/View/LauncherView", "UI/View/PrivaceView", "UI/View/Update",
    ];

    private readonly string[] _late;
    private readonly Dictionary<string, string> _fileOf = [];

    public BundlePlan(SortedDictionary<string, Func<byte[]>> files)
    {
        _late = files.TryGetValue(ContentPacker.LateList, out var list) ? JsonConvert.DeserializeObject<string[]>(new TextAsset(list()).Text) ?? [] : [];
        foreach (var (file, read) in files)
        {
            if (file == ContentPacker.LateList || file.StartsWith(LuaLoader.Folder) || file.StartsWith(ContentPacker.BundleFolder))
                continue;
            if (_builtIn.Contains(LoadPath(file)))
                BuiltIn.Add(file, read);
            else
                Add(file, read());
        }
    }

    public SortedDictionary<string, Func<byte[]>> BuiltIn { get; } = new(StringComparer.Ordinal);

    /// <summary>By the names of the manifest.</summary>
    public SortedDictionary<string, List<(string Name, string File, byte[] Data)>> Bundles { get; } = new(StringComparer.Ordinal);

    /// <summary>The asset table.</summary>
    public List<AssetLoadData> Rows { get; } = [];

    public List<SourceMistake> Mistakes { get; } = [];

    public static bool IsLate(string bundle) => bundle.EndsWith($"/{LateBundle}.w", StringComparison.Ordinal);

    /// <summary>The path without the endings that tell its kind.</summary>
    private static string LoadPath(string file) => file.IndexOf('.', file.LastIndexOf('/') + 1) is >= 0 and var dot ? file[..dot] : file;

    /// <summary>A family of clips counts as a folder: a bundle knows only bare names, and every family has its "idle".</summary>
    private void Add(string file, byte[] data)
    {
        string path = LoadPath(file);
        bool isFamily = file.EndsWith(Family, StringComparison.Ordinal);
        foreach (string resource in isFamily ? JsonFields.Parse(file, data).GetKeys().Select(clip => $"{path}/{clip}") : [path])
        {
            if (!_fileOf.TryAdd(resource, file))
            {
                Mistakes.Add(new SourceMistake(file, 1, "", $"the name is taken by {_fileOf[resource]}: bundles know no endings"));
                continue;
            }
            var (name, folder) = ResourcesManager.Instance.GetNameAndPath(resource);
            if (!AceUtils.CanTravel(folder))
            {
                Mistakes.Add(new SourceMistake(file, 1, "", AceUtils.NoTravel));
                return;
            }
            string bundle = BundleOf(folder, _late.Any(start => path.StartsWith(start, StringComparison.Ordinal)));
            Bundles.TryAdd(bundle, []);
            if (Bundles[bundle].Find(other => other.Name == name).File is { } rival)
                Mistakes.Add(new SourceMistake(file, 1, "", $"its folder differs from that of {rival} only in the case of letters"));
            Bundles[bundle].Add((name, file, data));
            Rows.Add(new AssetLoadData { ResName = resource, AssetBundleName = bundle, AssetType = file[path.Length..] });
        }
    }

    private static string BundleOf(string folder, bool isLate)
    {
        folder = folder == "" ? "default" : folder.ToLowerInvariant();
        return $"{folder}/{(isLate ? LateBundle : Path.GetFileName(folder))}.w";
    }
}
