using Frameward.Game.Update;
using Newtonsoft.Json;

namespace Frameward.Packer;

// Manages the lists that assign files to packages, and records which files the game has loaded.
public static partial class AceUtils
{
    /// <summary>An entry in "SilentFiles.txt".</summary>
    public class ResItem : PackAgeItem;

    public const string PACKAGEASSETSCONFIG = "res_record.json";

    private const string VideoFolder = "video/";

    /// <summary>Folders whose files are installed with the game instead of being downloaded later.</summary>
    private static readonly string[] baseFileList =
    [
        "animation2d", "audio", "ai", "config", "default", "lua", "materials", "room", "scenebgsprite", "scenereplace", "shadereffect", "shadertexture",
        "ui/atlas", "ui/background", "ui/font", "ui/sprite", "scene/postprocessprofile",
    ];

    /// <summary>Folders whose bundles are installed with the game, together with their dependencies.</summary>
    private static readonly string[] modelFileList = ["models/actor", "models/weapon", "models/drop"];

    private static Dictionary<string, int> packageAssetsConfigList = [];
    private static List<PackAgeItem>? resRecordItem;
    private static List<VersionAssetData>? resXmlList;

    /// <summary>Individual bundles that are installed with the game. The names have no extension.</summary>
    public static List<MustResItem>? mustResList { get; set; }

    /// <summary>Returns whether all files whose paths start with the given text are installed with the game, even if they are in the list of later downloads.</summary>
    internal static bool IsAlwaysInstalled(string pathPrefix) => baseFileList.Concat(modelFileList)
        .Any(folder => $"{pathPrefix}/".StartsWith(folder + "/", StringComparison.OrdinalIgnoreCase));

    public static string BUILD_CONFIG_PATH => ProjectDataPath + "/Editor/Kelbrin/ResRecord";
    public static string MUSTFILE_PATH => BUILD_CONFIG_PATH + "/MustFiles.json";
    public static string MUSTFILE_PATH2 => BUILD_CONFIG_PATH + "/MustFiles2.json";
    public static string SILENTFILE_PATH => BUILD_CONFIG_PATH + "/SilentFiles.txt";

    public static bool IsResRecord
    {
        get => Preferences.GetInt(nameof(IsResRecord)) != 0;
        set
        {
            Preferences.Set(nameof(IsResRecord), value ? 1 : 0);
            mustResList = null;
        }
    }

    private static string LoadedFilesLogPath => Path.Combine(Application.UserDataFolder, PACKAGEASSETSCONFIG);

    /// <summary>
    /// Writes the package number of each built file to "SilentFiles.txt". Package 1 is required at startup, and package 2 is downloaded later.
    /// </summary>
    public static void GenPackageAssetsConfig()
    {
        Assets.UnloadPacks(withAssets: true);
        if (File.Exists(SILENTFILE_PATH))
            File.Delete(SILENTFILE_PATH);
        var packages = new OrderedMap<string, int>();
        foreach (string name in MustFiles(LoadManifest()))
            packages.TryAdd(name.ToLowerInvariant(), BasePackageIndex);
        foreach (VersionAssetData entry in ReadEntries(resVersionXml, out _).Where(entry => entry.PackageIndex != ArchivePackageIndex && entry.ID != ""))
            packages.TryAdd(entry.ID, DeferredDownloadPackageIndex);
        WritePackageList(packages, SILENTFILE_PATH, Formatting.Indented);
        Log.Info("JSON文件保存成功：" + SILENTFILE_PATH);
    }

    /// <summary>
    /// Writes "SilentFiles.txt", the list of files that the game downloads in the background after startup. It contains all files that are not in a "MustFiles"
    /// list.
    /// </summary>
    public static void GenSilentFiles(string localAssetBundlePath)
    {
        var must = ReadPackageList(MUSTFILE_PATH).Concat(ReadPackageList(MUSTFILE_PATH2)).Select(item => item.ResName).ToHashSet();
        var entries = ReadEntries(Path.Combine(localAssetBundlePath, ABFILES_PRODUCT, RESVERSIONXML_NAME), out _);
        var silent = entries.Where(entry => !must.Contains(entry.ID)).Select(entry => KeyValuePair.Create(entry.ID, DeferredDownloadPackageIndex)).ToList();
        Log.Info($"resVersionList {entries.Count}");
        Log.Info($"mustResList: {must.Count}");
        Log.Info($"silentResList: {silent.Count}");
        SaveToJson(silent, SILENTFILE_PATH);
    }

    public static void SaveToJson(IEnumerable<KeyValuePair<string, int>> mustResList, string filePath)
    {
        WritePackageList(mustResList, filePath, Formatting.None);
        Log.Info("save success");
    }

    public static Dictionary<string, int> ReadPackageAssetsConfig()
    {
        packageAssetsConfigList = [];
        foreach (PackAgeItem item in ReadPackageList(SILENTFILE_PATH))
            packageAssetsConfigList[item.ResName] = item.PackageIndex;
        return packageAssetsConfigList;
    }

    public static int GetPackageIndex(string fileName) => ReadPackageAssetsConfig().GetValueOrDefault(fileName, BasePackageIndex);

    public static List<PackAgeItem> ReadResRecord()
    {
        Log.Error("resVersionXmlPath " + LoadedFilesLogPath);
        return resRecordItem = PackageUtil.ReadJsonLines<PackAgeItem>(LoadedFilesLogPath);
    }

    /// <summary>Records that the game has loaded a bundle.</summary>
    public static void SaveInternalAsset(string path, string name) => SaveInternalAssetTemp(Path.Combine(path, GameUtil.GetStrMd5(name) + ".w"));

    /// <summary>Finds a file in the version list by partial path, and records that the game has loaded it.</summary>
    public static void SaveInternalAsset(string name)
    {
        resXmlList ??= ReadEntries(resVersionXml, out _);
        if (resXmlList.Find(entry => entry.ID.Contains(name)) is { } found)
            SaveInternalAssetTemp(found.ID);
        else
            Log.Error("Not Found " + name);
    }

    /// <summary>Records the given file as loaded by the game, unless it has already been recorded.</summary>
    public static void SaveInternalAssetTemp(string fullPath)
    {
        Log.Info("fullPath " + fullPath);
        var item = new PackAgeItem { ResName = fullPath.Replace('\\', '/'), PackageIndex = BasePackageIndex };
        List<PackAgeItem> recorded = resRecordItem ?? ReadResRecord();
        if (recorded.Exists(known => known.ResName == item.ResName))
            return;
        recorded.Add(item);
        CreateDirectory(Application.UserDataFolder);
        File.AppendAllLines(LoadedFilesLogPath, [JsonConvert.SerializeObject(item)]);
    }

    private static PackManifest LoadManifest()
    {
        string path = Path.Combine(assetBundlespath, AB_FILES);
        AssetPack? bundle = Assets.OpenPack(path);
        PackManifest? manifest = bundle?.Get<PackManifest>(ASSETNAME);
        bundle?.Unload(withAssets: false);
        return manifest ?? throw new FileNotFoundException($"{path} is not a bundle with a manifest.");
    }

    private static IEnumerable<string> MustFiles(PackManifest manifest)
    {
        var rootFiles = ListFiles(assetBundlespathMd5, "", SearchOption.TopDirectoryOnly)
            .Where(name => !ContainsIgnoringCase(name, RESVERSIONXML_NAME) && !ContainsIgnoringCase(name, ".zip"));
        var baseFiles = baseFileList.SelectMany(folder => ListFiles(assetBundlespathMd5, folder))
            .Where(name => !ContainsIgnoringCase(name, "activityimg") && !IsManifest(name));
        var models = modelFileList.SelectMany(folder => ListFiles(assetBundlespath, folder)).Where(name => !IsManifest(name)).SelectMany(WithDependencies);
        var listed = (mustResList ?? []).Select(item => item.ResName).Where(name => !ContainsIgnoringCase(name, VideoFolder)).SelectMany(GetListedFiles);
        return rootFiles.Concat(baseFiles).Concat(models).Concat(listed);

        IEnumerable<string> WithDependencies(string bundle) =>
            manifest.GetDependencies(bundle).Where(dependency => !dependency.Contains(VideoFolder)).Prepend(bundle)
                .Select(name => GetFileInfo(Path.Combine(assetBundlespath, name)));

        IEnumerable<string> GetListedFiles(string name)
        {
            string folder = Path.GetDirectoryName(name) ?? "";
            return ContainsIgnoringCase(name, "animation/") && Directory.Exists(Path.Combine(assetBundlespathMd5, folder))
                ? ListFiles(assetBundlespathMd5, folder, SearchOption.TopDirectoryOnly).Where(file => file.EndsWith(".w", StringComparison.Ordinal))
                : WithDependencies(name + ".w");
        }

        static bool ContainsIgnoringCase(string name, string part) => name.Contains(part, StringComparison.OrdinalIgnoreCase);
        static bool IsManifest(string name) => name.EndsWith(".manifest", StringComparison.Ordinal);
    }

    /// <summary>Returns the paths of the files in a folder, relative to the root. Returns an empty list if the folder does not exist.</summary>
    private static IEnumerable<string> ListFiles(string root, string folder, SearchOption depth = SearchOption.AllDirectories) =>
        Directory.Exists(Path.Combine(root, folder))
            ? Directory.GetFiles(Path.Combine(root, folder), "*", depth).Select(file => GetRelativePath(root, file)).Order(StringComparer.Ordinal) : [];

    private static List<PackAgeItem> ReadPackageList(string path) =>
        JsonConvert.DeserializeObject<List<PackAgeItem>>(File.ReadAllText(path)) ?? throw new JsonException($"{path} is empty.");

    private static void WritePackageList(IEnumerable<KeyValuePair<string, int>> packages, string path, Formatting form) => AtomicFile.Write(path,
        GameUtil.GetBytes(JsonConvert.SerializeObject(packages.Select(pair => new ResItem { ResName = pair.Key, PackageIndex = pair.Value }), form)));
}
