using Frameward.Game.Update;

namespace Frameward.Game.Shell.Resources;

/// <summary>Finds the bundle that contains an asset, loads it with its dependencies, and returns the asset.</summary>
public class AssetBundleManager
{
    private const string m_ABManifestName = "abfiles";
    private const string m_ABSuffix = ".w";
    private const string m_ABAssetLoadConfigName = "assetloadconfig";
    private const string ManifestAssetName = "AssetBundleManifest";

    private static AssetBundleManager? _instance;

    private readonly List<string> m_PersistentAbs = ["shaderfile.w", "commonfile.w"];
    private readonly Dictionary<string, AssetPack> m_CacheAssetBundles = [];
    private AssetLoadDatas m_AssetLoadDatas = new();
    private PackManifest? m_AssetBundleManifest;

    public static AssetBundleManager Instance => _instance ??= new AssetBundleManager();

    public bool IsInitSuccess { get; private set; }

    /// <summary>The file name of the bundle manifest.</summary>
    public static string ManifestFileName => GameUtil.GetStrMd5(m_ABManifestName);

    /// <summary>Whether the game runs from a release package with asset bundles. In a source checkout, assets are individual files.</summary>
    public static bool IsRunningFromReleasePackage => VirtualFileSystem.Exists($"{GameUtil.GetStreamingLoadUrl()}/{ManifestFileName}");

    private static string m_DownUrl => GameUtil.GetRuntimeResPath();

    /// <summary>Loads the manifest and the asset table if they are not loaded yet.</summary>
    public bool Init()
    {
        if (IsInitSuccess)
            return true;
        string path = InstalledFiles.ResolvePath(ManifestFileName)!;
        if (Assets.OpenPack(path) is not { } manifest)
        {
            GameLog.LogError("assetBundle is not exist! name: " + path);
            return false;
        }
        m_AssetBundleManifest = manifest.Get<PackManifest>(ManifestAssetName);
        manifest.Unload(false);
        if (m_AssetBundleManifest == null)
        {
            GameLog.LogError("AssetBundleManifest is not exist...");
            return false;
        }
        return IsInitSuccess = LoadAssetTable();
    }

    /// <summary>Returns an asset, or null if no bundle contains it.</summary>
    public T? LoadAssetByBundle<T>(string name, string path) where T : Asset => (T?)LoadAssetByBundle(name, path, typeof(T));

    public Asset? LoadAssetByBundle(string name, string path, Type kind)
    {
        if (!Init())
            return null;
        string resName = GetResLoadName(name, path);
        if (m_AssetLoadDatas.GetData(resName) is not { } row)
        {
            GameLog.LogWarning("Res is not define in AssetLoadConfig: " + resName);
            return null;
        }
        foreach (string dependency in m_AssetBundleManifest!.GetDependencies(row.AssetBundleName))
            GetOrOpenBundle(dependency);
        if (GetOrOpenBundle(row.AssetBundleName) is not { } bundle)
            return null;
        // Look up the asset by its file name, because bundles do not store folders.
        Asset? asset = bundle.Get(ResourcesManager.Instance.GetNameAndPath(resName).Name + row.AssetEx, kind);
        if (asset == null)
            GameLog.LogWarningFormat("{0} is not exist assetBundle: {1}", name, resName);
        return asset;
    }

    internal bool HasAsset(string name, string path) => Init() && m_AssetLoadDatas.GetData(GetResLoadName(name, path)) != null;

    public AssetPack? LoadABFromFile(string name, string path) => OpenBundle(GetLoadPath("", name, path));

    public AssetPack? LoadABFromFileFullName(string fullName) => OpenBundle(GetLoadPathByFullName("", fullName));

    public string GetLoadPath(string url, string bundleName, string path) =>
        $"{url}/{(path == "" ? "" : path + "/")}{GameUtil.GetStrMd5(bundleName)}{m_ABSuffix}";

    public string GetLoadPathByFullName(string url, string fullName)
    {
        var (name, path) = ResourcesManager.Instance.GetNameAndPath(fullName);
        return GetLoadPath(url, Path.GetFileNameWithoutExtension(name), path);
    }

    public string GetResLoadName(string name, string path) => ResourcesManager.Instance.GetAssetName(name, path);

    /// <summary>Returns the loaded bundle with the given name, or null if it is not loaded.</summary>
    public AssetPack? GetLoadedAssetBundle(string name)
    {
        foreach (AssetPack pack in Assets.Packs)
        {
            if (pack.Name == name)
                return pack;
        }
        return null;
    }

    public bool IsPersistentAB(string abName) => m_PersistentAbs.Contains(abName);

    /// <summary>Downloads a file synchronously.</summary>
    public bool DownloadFileBlocking(string url, string savePath)
    {
        if (Http.Download(url, savePath, out string error))
            return true;
        Log.Error("DownLoad Error: " + error);
        return false;
    }

    public string GetAbfiles() => m_DownUrl;

    /// <summary>Closes all bundles except the persistent ones. Assets that were already loaded stay valid.</summary>
    public void UnloadAll()
    {
        ResourcesManager.Instance.UnloadAllAssets();
        foreach (var (name, bundle) in m_CacheAssetBundles.ToList())
        {
            if (bundle.IsLoaded && IsPersistentAB(name))
                continue;
            bundle.Unload(false);
            m_CacheAssetBundles.Remove(name);
        }
        GameUtil.GCCollect();
    }

    /// <summary>Closes all bundles and unloads their assets. The manager is initialized again on next use.</summary>
    public void Dispose()
    {
        GameLog.Log("Dispose assetBundle manager...");
        ResourcesManager.Instance.UnloadAllAssets();
        m_AssetBundleManifest = null;
        m_AssetLoadDatas = new AssetLoadDatas();
        m_CacheAssetBundles.Clear();
        Assets.UnloadPacks(true);
        m_PersistentAbs.Clear();
        IsInitSuccess = false;
        _instance = null;
        InstalledFiles.InvalidateVersionLists();
        GameUtil.GCCollect();
    }

    /// <summary>Returns the path of the bundle that must be downloaded to load an asset, or null if the bundle is already available.</summary>
    internal string? FindMissingBundlePath(string loadPath)
    {
        if (m_AssetLoadDatas.GetData(loadPath) is not { } row)
            return GetLoadPathByFullName("", loadPath)[1..];
        string file = GetLoadPathByFullName("", row.AssetBundleName);
        return File.Exists(m_DownUrl + file) || VirtualFileSystem.Exists(GameUtil.GetStreamingLoadUrl() + file) ? null : file[1..];
    }

    private bool LoadAssetTable()
    {
        GameLog.Log("Load assetloadconfig...");
        if (LoadABFromFile(m_ABAssetLoadConfigName, "") is not { } bundle)
        {
            GameLog.LogError("AssetLoadConfig bundle is not exist...");
            return false;
        }
        string? text = bundle.Get<TextAsset>(m_ABAssetLoadConfigName)?.Text;
        bundle.Unload(true);
        if (text == null)
        {
            GameLog.LogError("AssetLoadConfig is not in bunlde...");
            return false;
        }
        if (!m_AssetLoadDatas.Load(text))
            return false;
        GameLog.Log("Init assetBundle manager success...");
        return true;
    }

    /// <summary>Returns the bundle with the given name. Opens it if necessary.</summary>
    private AssetPack? GetOrOpenBundle(string name)
    {
        if (m_CacheAssetBundles.TryGetValue(name, out AssetPack? bundle) && bundle.IsLoaded)
            return bundle;
        bundle = GetLoadedAssetBundle(name) ?? LoadABFromFileFullName(name);
        if (bundle != null)
            m_CacheAssetBundles[name] = bundle;
        return bundle;
    }

    /// <summary>Opens a bundle file. The path starts with "/" and is relative to the resource folder.</summary>
    private static AssetPack? OpenBundle(string file) => InstalledFiles.ResolvePath(file[1..]) is { } location ? Assets.OpenPack(location) : null;
}
