using Frameward.Game.Update;

namespace Frameward.Game.Shell.Resources;

/// <summary>
/// The one asset loader: every part that shows or reads an asset asks it by a folder and a name. An asset comes from the
/// cache, from its bundle, from the resource server, and last from what is built into the application.
/// </summary>
public partial class ResourcesManager : Singleton<ResourcesManager>
{
    private const string abfiles = "abfiles/";

    private readonly Dictionary<string, Asset> m_ResourcesDic = [];
    private readonly HashSet<string> errorAssetList = [];
    private string? m_ServerResRootPath;

    /// <summary>The files that the server's version list names, once they were needed.</summary>
    private OrderedMap<string, VersionAssetData>? _serverFilesById;

    static ResourcesManager() => Assets.Register(".shader.json", ShaderEffectProfile.Read);

    public void SetResServerUrl(string? url)
    {
        m_ServerResRootPath = url;
        _serverFilesById = null;
    }

    /// <summary>The asset of a name in a folder; null when there is none, or it is of another kind.</summary>
    public T? LoadAsset<T>(string? name, string path) where T : Asset
    {
        if (string.IsNullOrEmpty(name))
            return null;
        Asset? asset = LoadAsset(name, path, typeof(T));
        if (asset == null)
            GameLog.LogWarning("ResourcesManager: load asset is not exist. loadPath@" + GetAssetName(name, path));
        return asset as T;
    }

    /// <summary>What a file of the content refers to: it may lie in another bundle.</summary>
    public Asset? LoadReference(string loadPath, Type kind)
    {
        var (name, path) = GetNameAndPath(loadPath);
        return name == "" ? null : LoadAsset(name, path, kind);
    }

    /// <summary>Whether a bundle lists the asset, or it is built in.</summary>
    internal bool HasAsset<T>(string name, string path) where T : Asset =>
        GameUtil.ASSETBUNDLE_LOAD && AssetBundleManager.Instance.HasAsset(name, path) || Assets.Has<T>(GetAssetName(name, path));

    private Asset? LoadAsset(string name, string path, Type kind)
    {
        string loadPath = GetAssetName(name, path);
        if (GetResObj(loadPath) is { IsLoaded: true } cached)
            return cached;
        if (GameUtil.ASSETBUNDLE_LOAD)
        {
            Asset? asset = AssetBundleManager.Instance.LoadAssetByBundle(name, path, kind);
            if (asset == null && DownloadBundle(loadPath))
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

    /// <summary>The load path of a name in a folder. The name may hold further folders, with either kind of slash.</summary>
    public string GetAssetName(string name, string path) => (path == "" ? name : $"{path}/{name}").Replace('\\', '/');

    /// <summary>Splits a load path at its last slash.</summary>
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

    /// <summary>Lets go of everything, and frees what nobody else uses.</summary>
    public void UnloadAllAssets()
    {
        m_ResourcesDic.Clear();
        _animClips.Clear();
        _audioClips.Clear();
        Assets.UnloadUnusedAssets();
    }

    public string? LoadConfig(string name, string path, bool isRemoveAsset) => LoadText(name, path, isRemoveAsset)?.Text;

    public byte[]? LoadBytes(string name, string path, bool isRemoveAsset) => LoadText(name, path, isRemoveAsset)?.Bytes;

    public TextAsset? LoadTextAsset(string fullPath) => LoadFullPath<TextAsset>(fullPath);

    public Sprite? LoadAtlasIcon(string atlasName, string name) => LoadAtlas(atlasName)?.GetSprite(name);

    /// <summary>Opens a bundle file, downloading it when it is missing.</summary>
    public AssetPack? LuaLoadABFrom(string fullName)
    {
        if (Assets.OpenPack(fullName) is { } bundle)
            return bundle;
        int root = fullName.IndexOf(abfiles, StringComparison.Ordinal);
        string name = root < 0 ? fullName : fullName[(root + abfiles.Length)..];
        return Download(AssetBundleManager.Instance.GetLoadPathByFullName("", name)[1..], fullName) ? Assets.OpenPack(fullName) : null;
    }

    /// <summary>Loads something built in over several frames. The caller starts the task.</summary>
    public IEnumerator<Wait> LoadAsync<T>(string path, Action<T?>? complete) where T : Asset
    {
        AssetRequest<T> request = Assets.LoadAsync<T>(path);
        yield return Wait.For(request);
        complete?.Invoke(request.Result);
    }

    public void LoadAsyncAsset<T>(string path, Action<T?>? complete) where T : Asset => CoroutineInstance.BeginCoroutine(LoadAsync(path, complete));

    private T? LoadFullPath<T>(string? loadPath) where T : Asset
    {
        var (name, path) = GetNameAndPath(loadPath);
        return LoadAsset<T>(name, path);
    }

    private TextAsset? LoadText(string name, string path, bool isRemoveAsset)
    {
        var asset = LoadAsset<TextAsset>(name, path);
        if (isRemoveAsset && asset != null)
        {
            RemoveResource(name, path);
            asset.Unload();
        }
        return asset;
    }

    private bool DownloadBundle(string loadPath)
    {
        AssetBundleManager bundles = AssetBundleManager.Instance;
        return bundles.FindMissingFile(loadPath) is { } file && FileLocations.ResolveBelow(bundles.GetAbfiles(), file) is { } target && Download(file, target);
    }

    /// <summary>Fetches a file of the resource server, at most once when that fails.</summary>
    private bool Download(string file, string target)
    {
        string url = Http.Address(m_ServerResRootPath, file);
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

    /// <summary>Downloads beside the target, which is only replaced by a file that has passed the check.</summary>
    private bool DownloadAndVerify(string url, string file, string target)
    {
        string tempFile = target + ".arrived";
        if (!AssetBundleManager.Instance.DownloadFileBlocking(url, tempFile))
            return false;
        try
        {
            if (!MatchesVersionList(file, tempFile))
                throw new IOException($"{file} is damaged.");
            AtomicFile.MoveIntoPlace(tempFile, target);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("DownLoad Error: " + e.Message);
            File.Delete(tempFile);
            return false;
        }
    }

    /// <summary>Whether a downloaded file is the one that the server's version list names. A file without an entry is taken as it is.</summary>
    private bool MatchesVersionList(string file, string downloaded)
    {
        _serverFilesById ??= DownloadServerFileList();
        return _serverFilesById == null || !_serverFilesById.TryGetValue(file, out VersionAssetData? listed)
            || GameUtil.GetMd5(File.ReadAllBytes(downloaded)) == listed.Md5;
    }

    /// <summary>Null when the list cannot be had now: the next download asks again.</summary>
    private OrderedMap<string, VersionAssetData>? DownloadServerFileList()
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
