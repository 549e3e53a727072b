namespace Frameward.Engine;

/// <summary>
/// Finds, reads and keeps what the content holds. A path has no ending: its kind decides which endings are tried.
/// </summary>
public static class Assets
{
    private static readonly string[] _textEndings = ["", ".json", ".txt", ".xml", ".csv", ".lua", ".bytes"];
    private static readonly List<AssetReader> _readers = [];
    private static readonly Dictionary<Type, AssetReader[]> _readersOf = [];
    private static readonly AssetCache _cache = new();
    private static readonly HashSet<(string Path, Type Kind)> _missing = [];
    private static readonly HashSet<(string Name, AssetReader Reader)> _brokenFiles = [];
    private static readonly List<IAssetSource> _sources = [];
    private static readonly List<AssetPack> _packs = [];
    private static IAssetSource? _package;

    static Assets()
    {
        foreach (string ending in _textEndings)
            Register(ending, static (_, data) => new TextAsset(data));
        Register(".manifest.json", static (_, data) => new PackManifest(data));
        AssetFormats.Register();
    }

    /// <summary>How the references inside files are loaded: path and kind. The game puts its own resource loader here.</summary>
    public static Func<string, Type, Asset?> ReferenceLoader { get; set; } = Load;

    /// <summary>The open packs, in order of opening.</summary>
    public static IReadOnlyList<AssetPack> Packs => _packs;

    /// <summary>The asset of this path and kind. Null, and one warning, when there is none.</summary>
    public static T? Load<T>(string path) where T : Asset => (T?)Load(path, typeof(T));

    public static Asset? Load(string path, Type kind)
    {
        path = path.Replace('\\', '/');
        if (_missing.Contains((path, kind)))
            return null;
        foreach (AssetReader reader in ReadersOf(kind))
        {
            if (_cache.Find(path, reader) is { } known)
                return known;
        }
        Asset? loaded = FileLocations.IsSafeName(path) ? LoadUncached(path, kind) : null;
        if (loaded == null)
            _missing.Add((path, kind));
        return loaded;
    }

    /// <summary>The same, done in the next frame at the earliest.</summary>
    public static AssetRequest<T> LoadAsync<T>(string path) where T : Asset => new(() => Load<T>(path));

    /// <summary>Whether there is a file for this path and kind. To load a missing one warns, and a name may mean something else.</summary>
    public static bool Has<T>(string path) where T : Asset =>
        FileLocations.IsSafeName(path) && ReadersOf(typeof(T)).Any(reader => _cache.Find(path, reader) != null || ReadFile(path + reader.Extension) != null);

    /// <summary>An asset to which a file refers.</summary>
    public static T? LoadReference<T>(string path) where T : Asset => ReferenceLoader(path, typeof(T)) as T;

    /// <summary>Adds a place to look for files, behind or before the others. The content package stands last.</summary>
    public static void AddSource(IAssetSource source, bool first = false)
    {
        _sources.Insert(first ? 0 : _sources.Count, source);
        ForgetFailures();
    }

    /// <summary>
    /// Teaches a kind, for good: how files of this ending are read. The function gets the name of the file, to tell about mistakes, and its content.
    /// </summary>
    public static void Register<T>(string ending, Func<string, byte[], T> read) where T : Asset =>
        Register(new AssetReader(typeof(T), ending, read, null));

    /// <summary>The same for files that hold many assets: "Animation/humanoid/idle" is "idle" in the file "Animation/humanoid" + ending.</summary>
    public static void RegisterMany<T>(string ending, Func<string, byte[], IReadOnlyDictionary<string, T>> read) where T : Asset =>
        Register(new AssetReader(typeof(T), ending, null, (path, data) => read(path, data).ToDictionary(p => p.Key, p => (Asset)p.Value)));

    /// <summary>Reads a file by its name without keeping it; null when nobody reads such files.</summary>
    public static FileCheck? Check(string file, byte[] data) =>
        _readers.Find(r => r.Kind != typeof(TextAsset) && file.EndsWith(r.Extension, StringComparison.Ordinal)) is { } reader
            ? FileCheck.Run(file, reader, data) : null;

    /// <summary>The assets for which a file of this name would be read, unless it holds many.</summary>
    public static IEnumerable<(string Path, Type Kind)> GetAssetsInFile(string file) =>
        _readers.Where(r => r.ReadSingle != null && file.EndsWith(r.Extension, StringComparison.Ordinal)).Select(r => (file[..^r.Extension.Length], r.Kind));

    /// <summary>Opens a pack; null when there is none at this location.</summary>
    public static AssetPack? OpenPack(string location) => FileLocations.Read(location) is { } data ? Add(AssetPack.Open(data, location)) : null;

    public static AssetPack? OpenPack(byte[] data) => Add(AssetPack.Open(data, "A pack in memory"));

    public static void UnloadPacks(bool withAssets)
    {
        while (_packs.Count > 0)
            _packs[^1].Unload(withAssets);
    }

    /// <summary>For a program that needs the same assets again and again: <see cref="UnloadUnusedAssets"/> then frees none, and collects no garbage.</summary>
    public static bool KeepsUnusedAssets { get; set; }

    /// <summary>Frees what nobody uses any more.</summary>
    public static void UnloadUnusedAssets()
    {
        ForgetFailures();
        if (!KeepsUnusedAssets)
            _cache.UnloadUnused();
    }

    /// <summary>Lets go of the content package, so that it can be replaced. The next file that is read opens it again.</summary>
    public static void ClosePackage()
    {
        (_package as IDisposable)?.Dispose();
        _package = null;
    }

    /// <summary>The readers whose assets are of a kind. A file counts as mere text only when nothing else wants it.</summary>
    internal static AssetReader[] ReadersOf(Type kind)
    {
        if (!_readersOf.TryGetValue(kind, out AssetReader[]? found))
            _readersOf[kind] = found = [.. _readers.Where(r => r.Kind.IsAssignableTo(kind)).OrderBy(r => r.Kind == typeof(TextAsset))];
        return found;
    }

    internal static void Forget(AssetPack pack) => _packs.Remove(pack);

    internal static void Reset()
    {
        // The kinds stay: they are knowledge, not state.
        UnloadPacks(withAssets: true);
        _cache.Clear();
        ForgetFailures();
        _sources.Clear();
        ClosePackage();
        FileLocations.Reset();
        ReferenceLoader = Load;
        KeepsUnusedAssets = false;
    }

    private static void Register(AssetReader reader)
    {
        _readers.RemoveAll(r => r.Kind == reader.Kind && r.Extension == reader.Extension);
        _readers.Add(reader);
        _readersOf.Clear();
        ForgetFailures();
    }

    private static AssetPack? Add(AssetPack? pack)
    {
        if (pack != null)
            _packs.Add(pack);
        return pack;
    }

    private static Asset? LoadUncached(string path, Type kind)
    {
        bool anyBroken = false;
        foreach (AssetReader reader in ReadersOf(kind))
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
            Log.Warn($"There is no {kind.Name} \"{path}\".");
        return null;
    }

    /// <summary>What was missing or broken may be there now.</summary>
    private static void ForgetFailures()
    {
        _missing.Clear();
        _brokenFiles.Clear();
    }

    private static byte[]? ReadFile(string name)
    {
        foreach (IAssetSource source in _sources)
        {
            if (source.Read(name) is { } data)
                return data;
        }
        _package ??= File.Exists(Application.DataPath) ? new ArchiveSource(Application.DataPath) : new FolderSource(Application.DataPath);
        return _package.Read(name);
    }
}
