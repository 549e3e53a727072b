namespace Frameward.Engine;

/// <summary>Finds, loads and caches assets. Asset paths have no file extension, because the asset type determines which extensions are tried.</summary>
public static class Assets
{
    private static readonly string[] _textExtensions = ["", ".json", ".txt", ".xml", ".csv", ".lua", ".bytes"];
    private static readonly List<AssetReader> _readers = [];
    private static readonly Dictionary<Type, AssetReader[]> _readersByType = [];
    private static readonly AssetCache _cache = new();
    private static readonly HashSet<(string Path, Type Kind)> _unavailableAssets = [];
    private static readonly HashSet<(string Name, AssetReader Reader)> _brokenFiles = [];
    private static readonly List<IAssetSource> _sources = [];
    private static readonly List<AssetPack> _packs = [];

    static Assets()
    {
        foreach (string extension in _textExtensions)
            Register(extension, static (_, data) => new TextAsset(data));
        Register(".manifest.json", static (_, data) => new PackManifest(data));
        AssetFormats.Register();
    }

    /// <summary>The function that loads assets referenced by other assets. The game replaces it with its own resource loader.</summary>
    public static Func<string, Type, Asset?> ReferencedAssetLoader { get; set; } = Load;

    /// <summary>The open packs, in the order in which they were opened.</summary>
    public static IReadOnlyList<AssetPack> Packs => _packs;

    /// <summary>Returns the asset with this path and type, or null if it is missing. Each missing asset is logged once.</summary>
    public static T? Load<T>(string path) where T : Asset => (T?)Load(path, typeof(T));

    public static Asset? Load(string path, Type assetType)
    {
        path = path.Replace('\\', '/');
        if (_unavailableAssets.Contains((path, assetType)))
            return null;
        foreach (AssetReader reader in GetReaders(assetType))
        {
            if (_cache.Find(path, reader) is { } cached)
                return cached;
        }
        Asset? loaded = VirtualFileSystem.ValidateRelativePath(path) ? LoadFromFile(path, assetType) : null;
        if (loaded == null)
            _unavailableAssets.Add((path, assetType));
        return loaded;
    }

    /// <summary>Loads an asset at the start of the next frame.</summary>
    public static AssetRequest<T> LoadAsync<T>(string path) where T : Asset => new(() => Load<T>(path));

    /// <summary>Returns whether a file exists for this path and type. Does not log a warning if it is missing.</summary>
    public static bool Exists<T>(string path) where T : Asset =>
        VirtualFileSystem.ValidateRelativePath(path) && GetReaders(typeof(T))
            .Any(reader => _cache.Find(path, reader) != null || ReadFile(path + reader.Extension) != null);

    /// <summary>Loads an asset with <see cref="ReferencedAssetLoader"/>. Use this for paths that are stored in other assets.</summary>
    public static T? LoadReferencedAsset<T>(string path) where T : Asset => ReferencedAssetLoader(path, typeof(T)) as T;

    /// <summary>Adds a source of asset files. All sources are searched before the content package.</summary>
    public static void AddSource(IAssetSource source, bool first = false)
    {
        _sources.Insert(first ? 0 : _sources.Count, source);
        ClearLoadFailures();
    }

    /// <summary>Registers a reader for files with the given extension. <paramref name="read"/> receives the name and the content of the file.</summary>
    public static void Register<T>(string extension, Func<string, byte[], T> read) where T : Asset =>
        Register(new AssetReader(typeof(T), extension, read, null));

    /// <summary>
    /// Registers a reader for a file format that can contain multiple assets per file. The path of each asset consists of the file path and the asset name.
    /// </summary>
    public static void RegisterMultiAssetFormat<T>(string extension, Func<string, byte[], IReadOnlyDictionary<string, T>> read) where T : Asset =>
        Register(new AssetReader(typeof(T), extension, null, (path, data) => read(path, data).ToDictionary(p => p.Key, p => (Asset)p.Value)));

    /// <summary>Checks the content of a file for errors. Returns null if the file can only be loaded as a <see cref="TextAsset"/>.</summary>
    public static FileCheck? Check(string file, byte[] data) =>
        _readers.Find(r => r.AssetType != typeof(TextAsset) && file.EndsWith(r.Extension, StringComparison.Ordinal)) is { } reader
            ? FileCheck.Run(file, reader, data) : null;

    /// <summary>
    /// Returns the asset paths under which a file can be loaded, each with its asset type. Does not include assets inside the file, such as animation clips.
    /// </summary>
    public static IEnumerable<(string Path, Type Kind)> GetAssetPathsForFile(string file) =>
        _readers.Where(r => r.ReadSingle != null && file.EndsWith(r.Extension, StringComparison.Ordinal))
            .Select(r => (file[..^r.Extension.Length], r.AssetType));

    /// <summary>Returns the path under which the assets of a file are loaded. If several registered extensions match, removes the longest one.</summary>
    public static string RemoveExtension(string file) =>
        file[..^_readers.Where(reader => file.EndsWith(reader.Extension, StringComparison.Ordinal)).Max(reader => reader.Extension.Length)];

    /// <summary>Opens the pack at the given location, or returns null if there is none.</summary>
    public static AssetPack? OpenPack(string location) => VirtualFileSystem.Read(location) is { } data ? Add(AssetPack.Open(data, location)) : null;

    public static AssetPack? OpenPack(byte[] data) => Add(AssetPack.Open(data, "Asset pack from memory"));

    public static void UnloadPacks(bool withAssets)
    {
        while (_packs.Count > 0)
            _packs[^1].Unload(withAssets);
    }

    /// <summary>If true, <see cref="UnloadUnusedAssets"/> keeps unused assets in memory. This avoids a slow garbage collection and repeated loading.</summary>
    public static bool KeepUnusedAssets { get; set; }

    /// <summary>Unloads assets that are no longer used.</summary>
    public static void UnloadUnusedAssets()
    {
        ClearLoadFailures();
        if (!KeepUnusedAssets)
            _cache.RemoveUnreferenced();
    }

    /// <summary>Closes the content package, because Windows cannot replace an open file. The next read reopens the package.</summary>
    public static void CloseContentPackage() => VirtualFileSystem.CloseArchive(Application.ContentPath);

    /// <summary>Returns the readers for a type. Text readers come last, because they can read every file.</summary>
    internal static AssetReader[] GetReaders(Type assetType)
    {
        if (!_readersByType.TryGetValue(assetType, out AssetReader[]? found))
            _readersByType[assetType] = found = [.. _readers.Where(r => r.AssetType.IsAssignableTo(assetType)).OrderBy(r => r.AssetType == typeof(TextAsset))];
        return found;
    }

    internal static void RemovePack(AssetPack pack) => _packs.Remove(pack);

    internal static void Reset()
    {
        // Reset everything except the readers, which are only registered once, at startup.
        UnloadPacks(withAssets: true);
        _cache.Clear();
        ClearLoadFailures();
        _sources.Clear();
        VirtualFileSystem.Reset();
        ReferencedAssetLoader = Load;
        KeepUnusedAssets = false;
    }

    private static void Register(AssetReader reader)
    {
        _readers.RemoveAll(r => r.AssetType == reader.AssetType && r.Extension == reader.Extension);
        _readers.Add(reader);
        _readersByType.Clear();
        ClearLoadFailures();
    }

    private static AssetPack? Add(AssetPack? pack)
    {
        if (pack != null)
            _packs.Add(pack);
        return pack;
    }

    private static Asset? LoadFromFile(string path, Type assetType)
    {
        bool anyBroken = false;
        foreach (AssetReader reader in GetReaders(assetType))
        {
            string name = (reader.ReadMany == null ? path : path[..Math.Max(path.LastIndexOf('/'), 0)]) + reader.Extension;
            if (!_brokenFiles.Contains((name, reader)) && ReadFile(name) is { } data)
            {
                if (_cache.Load(path, reader, data, out bool broken) is { } loaded)
                    return loaded;
                if (broken)
                    _brokenFiles.Add((name, reader));
            }
            anyBroken |= _brokenFiles.Contains((name, reader));
        }
        if (!anyBroken)
            Log.Warn($"There is no {assetType.Name} \"{path}\".");
        return null;
    }

    /// <summary>Clears the lists of missing and broken files, so that these files are tried again.</summary>
    private static void ClearLoadFailures()
    {
        _unavailableAssets.Clear();
        _brokenFiles.Clear();
    }

    private static byte[]? ReadFile(string name)
    {
        foreach (IAssetSource source in _sources)
        {
            if (source.Read(name) is { } data)
                return data;
        }
        return VirtualFileSystem.ReadFromPackage(Application.ContentPath, name);
    }
}
