using Frameward.Game.Update;

namespace Frameward.Game.Shell.Resources;

/// <summary>Loads game assets by folder and name. Searches the cache, the bundles, the resource server and the built-in resources, in that order.</summary>
public partial class ResourcesManager : Singleton<ResourcesManager>
{
    private const string abfiles = "abfiles/";

    private readonly Dictionary<string, Asset> m_ResourcesDic = [];
    private readonly HashSet<string> errorAssetList = [];
    private string? m_ServerResRootPath;

    /// <summary>The entries of the server's version list. Downloaded when they are first needed.</summary>
    private OrderedMap<string, VersionAssetData>? _serverFilesByPath;

    static ResourcesManager() => Assets.Register(".shader.json", ShaderEffectProfile.Read);

    public void SetResServerUrl(string? url)
    {
        m_ServerResRootPath = url;
        _serverFilesByPath = null;
    }

    /// <summary>Returns an asset, or null if it does not exist or is of a different type.</summary>
    public T? LoadAsset<T>(string? name, string path) where T : Asset
    {
        if (string.IsNullOrEmpty(name))
            return null;
        Asset? asset = LoadAsset(name, path, typeof(T));
        if (asset == null)
            GameLog.LogWarning("ResourcesManager: load asset is not exist. loadPath@" + GetAssetName(name, path));
        return asset as T;
    }

    /// <summary>Returns the asset with the given load path, or null if it does not exist. Used for paths that are stored in other assets.</summary>
    public Asset? LoadReferencedAsset(string loadPath, Type kind)
    {
        var (name, path) = GetNameAndPath(loadPath);
        return name == "" ? null : LoadAsset(name, path, kind);
    }

    /// <summary>Returns whether an asset exists in a bundle or in the built-in resources.</summary>
    internal bool HasAsset<T>(string name, string path) where T : Asset =>
        GameUtil.ASSETBUNDLE_LOAD && AssetBundleManager.Instance.HasAsset(name, path) || Assets.Exists<T>(GetAssetName(name, path));

    private Asset? LoadAsset(string name, string path, Type kind)
    {
        string loadPath = GetAssetName(name, path);
        if (GetResObj(loadPath) is { IsLoaded: true } cached)
            return cached;
        if (GameUtil.ASSETBUNDLE_LOAD)
        {
            Asset? asset = AssetBundleManager.Instance.LoadAssetByBundle(name, path, kind);
            if (asset == null && TryDownloadMissingBundle(loadPath))
                asset = AssetBundleManager.Instance.LoadAssetByBundle(name, path, kind);
            if (asset != null)
            {
                m_ResourcesDic[loadPath] = asset;
                return asset;
            }
        }
        return Assets.Load(loadPath, kind);
    }

    public T? LoadInternalAsset<T>(string loadPath) where T : Asset => Assets.Load<T>(loadPath);

    /// <summary>Returns the load path of an asset. The name may contain subfolders, separated by slashes or backslashes.</summary>
    public string GetAssetName(string name, string path) => (path == "" ? name : $"{path}/{name}").Replace('\\', '/');

    /// <summary>Splits a load path into the file name and the folder.</summary>
    public (string Name, string Path) GetNameAndPath(string? loadPath)
    {
        if (string.IsNullOrEmpty(loadPath))
            return ("", "");
        loadPath = loadPath.Replace('\\', '/');
        int slash = loadPath.LastIndexOf('/');
        return slash < 0 ? (loadPath, "") : (loadPath[(slash + 1)..], loadPath[..slash]);
    }

    public Asset? GetResObj(string loadPath) => m_ResourcesDic.GetValueOrDefault(loadPath);

    public void RemoveResource(string name, string path) => RemoveResource(GetAssetName(name, path));

    public void RemoveResource(string loadPath) => m_ResourcesDic.Remove(loadPath);

    /// <summary>Clears the cache and unloads all assets that are not in use.</summary>
    public void UnloadAllAssets()
    {
        m_ResourcesDic.Clear();
        _animClips.Clear();
        _audioClips.Clear();
        Assets.UnloadUnusedAssets();
    }

    public string? LoadConfig(string name, string path, bool isRemoveAsset) => LoadTextAsset(name, path, isRemoveAsset)?.Text;

    public byte[]? LoadBytes(string name, string path, bool isRemoveAsset) => LoadTextAsset(name, path, isRemoveAsset)?.Bytes;

    public TextAsset? LoadTextAsset(string fullPath) => LoadByPath<TextAsset>(fullPath);

    public Sprite? LoadAtlasIcon(string atlasName, string name) => LoadAtlas(atlasName)?.GetSprite(name);

    /// <summary>Opens a bundle file. Downloads it first if it does not exist.</summary>
    public AssetPack? LuaLoadABFrom(string fullName)
    {
        if (Assets.OpenPack(fullName) is { } bundle)
            return bundle;
        int root = fullName.IndexOf(abfiles, StringComparison.Ordinal);
        string name = root < 0 ? fullName : fullName[(root + abfiles.Length)..];
        return Download(AssetBundleManager.Instance.GetLoadPathByFullName("", name)[1..], fullName) ? Assets.OpenPack(fullName) : null;
    }

    /// <summary>Loads a built-in asset at the start of the next frame. The caller must start the returned coroutine.</summary>
    public IEnumerator<Wait> LoadAsync<T>(string path, Action<T?>? complete) where T : Asset
    {
        AssetRequest<T> request = Assets.LoadAsync<T>(path);
        yield return Wait.For(request);
        complete?.Invoke(request.Result);
    }

    public void LoadAsyncAsset<T>(string path, Action<T?>? complete) where T : Asset => CoroutineInstance.BeginCoroutine(LoadAsync(path, complete));

    private T? LoadByPath<T>(string? loadPath) where T : Asset
    {
        var (name, path) = GetNameAndPath(loadPath);
        return LoadAsset<T>(name, path);
    }

    private TextAsset? LoadTextAsset(string name, string path, bool isRemoveAsset)
    {
        var asset = LoadAsset<TextAsset>(name, path);
        if (isRemoveAsset && asset != null)
        {
            RemoveResource(name, path);
            asset.Unload();
        }
        return asset;
    }

    private bool TryDownloadMissingBundle(string loadPath)
    {
        AssetBundleManager bundles = AssetBundleManager.Instance;
        return bundles.FindMissingBundlePath(loadPath) is { } file && VirtualFileSystem.ResolvePathInFolder(bundles.GetAbfiles(), file) is { } target
            && Download(file, target);
    }

    /// <summary>Downloads a file from the resource server. Once a URL has failed, it is not tried again.</summary>
    private bool Download(string file, string target)
    {
        string url = Http.BuildUrl(m_ServerResRootPath, file);
        Log.Info("DownLoad " + url);
        if (string.IsNullOrEmpty(m_ServerResRootPath) || errorAssetList.Contains(url))
            return false;
        if (!DownloadAndVerify(url, file, target))
        {
            errorAssetList.Add(url);
            return false;
        }
        Log.Info("DownLoad Success " + url);
        return true;
    }

    /// <summary>Downloads to a temporary file, which replaces the target only if its digest is correct.</summary>
    private bool DownloadAndVerify(string url, string file, string target)
    {
        string tempFile = target + ".arrived";
        if (!AssetBundleManager.Instance.DownloadFileBlocking(url, tempFile))
            return false;
        try
        {
            if (!MatchesVersionList(file, tempFile))
                throw new IOException($"{file} is damaged.");
            AtomicFile.FlushAndMove(tempFile, target);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("DownLoad Error: " + e.Message);
            File.Delete(tempFile);
            return false;
        }
    }

    /// <summary>Returns whether a downloaded file matches the server's version list. Files that are not in the list are accepted.</summary>
    private bool MatchesVersionList(string file, string downloaded)
    {
        _serverFilesByPath ??= DownloadServerVersionList();
        return _serverFilesByPath == null || !_serverFilesByPath.TryGetValue(file, out VersionAssetData? listed)
            || GameUtil.GetMd5(File.ReadAllBytes(downloaded)) == listed.Md5;
    }

    /// <summary>Downloads the server's version list. Returns null if the download fails or the list is invalid.</summary>
    private OrderedMap<string, VersionAssetData>? DownloadServerVersionList()
    {
        string url = $"{m_ServerResRootPath}/{ResourcesUpdater.RVL}", file = $"{AssetBundleManager.Instance.GetAbfiles()}/{ResourcesUpdater.RVL}.server";
        if (!Http.Download(url, file, out string error))
        {
            Log.Warn($"{url}: {error}");
            return null;
        }
        try
        {
            return ResourcesUpdater.ParserResVersionList(File.ReadAllText(file), out _);
        }
        catch (FormatException e)
        {
            Log.Exception(e, url);
            return null;
        }
        finally
        {
            File.Delete(file);
        }
    }
}
