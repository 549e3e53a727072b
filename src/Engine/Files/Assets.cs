namespace Frameward.Engine;

/// <summary>
/// Finds, reads and keeps what the content holds. A path has no ending: its kind decides which endings are tried.
/// </summary>
public static class Assets
{
    private static readonly string[] textEndings = ["", ".json", ".txt", ".xml", ".csv", ".lua", ".bytes"];
    private static readonly List<AssetReader> readers = [];
    private static readonly Dictionary<Type, AssetReader[]> readersOf = [];
    private static readonly AssetShelf shelf = new();
    private static readonly HashSet<(string Path, Type Kind)> missing = [];
    private static readonly HashSet<(string Name, AssetReader Reader)> brokenFiles = [];
    private static readonly List<IAssetSource> sources = [];
    private static readonly List<AssetPack> packs = [];
    private static IAssetSource? package;

    static Assets()
    {
        foreach (string ending in textEndings)
            Register(ending, static (_, data) => new TextAsset(data));
        Register(".manifest.json", static (_, data) => new PackManifest(data));
        Formats.Register();
    }

    /// <summary>How the references inside files are loaded: path and kind. The game puts its own resource loader here.</summary>
    public static Func<string, Type, Asset?> Links { get; set; } = Built;

    /// <summary>The open packs, in order of opening.</summary>
    public static IReadOnlyList<AssetPack> Packs => packs;

    /// <summary>The asset of this path and kind. Null, and one warning, when there is none.</summary>
    public static T? Built<T>(string path) where T : Asset => (T?)Built(path, typeof(T));

    public static Asset? Built(string path, Type kind)
    {
        path = path.Replace('\\', '/');
        if (missing.Contains((path, kind)))
            return null;
        foreach (AssetReader reader in ReadersOf(kind))
        {
            if (shelf.Find(path, reader) is { } known)
                return known;
        }
        Asset? loaded = Locations.Admits(path) ? Load(path, kind) : null;
        if (loaded == null)
            missing.Add((path, kind));
        return loaded;
    }

    /// <summary>The same, done in the next frame at the earliest.</summary>
    public static AssetRequest<T> BuiltLater<T>(string path) where T : Asset => new(() => Built<T>(path));

    /// <summary>An asset to which a file refers.</summary>
    public static T? Link<T>(string path) where T : Asset => Links(path, typeof(T)) as T;

    /// <summary>Adds a place to look for files, behind or before the others. The content package stands last.</summary>
    public static void AddSource(IAssetSource source, bool first = false)
    {
        sources.Insert(first ? 0 : sources.Count, source);
        ForgetFailures();
    }

    /// <summary>Teaches a kind, for good: how files of this ending are read. The function gets the name of the file, to tell about mistakes, and its content.</summary>
    public static void Register<T>(string ending, Func<string, byte[], T> read) where T : Asset =>
        Register(new AssetReader(typeof(T), ending, read, null));

    /// <summary>The same for files that hold many assets: "Animation/humanoid/idle" is "idle" in the file "Animation/humanoid" + ending.</summary>
    public static void RegisterMany<T>(string ending, Func<string, byte[], IReadOnlyDictionary<string, T>> read) where T : Asset =>
        Register(new AssetReader(typeof(T), ending, null, (path, data) => read(path, data).ToDictionary(p => p.Key, p => (Asset)p.Value)));

    /// <summary>
    /// Reads a file by its name without keeping it, and answers what is wrong: the place in the file, and a sentence.
    /// Null when all is well, or nobody reads such files.
    /// </summary>
    public static (string Place, string Text)? FindMistake(string name, byte[] data)
    {
        AssetReader? reader = readers.Find(r => r.Kind != typeof(TextAsset) && name.EndsWith(r.Ending, StringComparison.Ordinal));
        try
        {
            _ = reader?.One?.Invoke(name, data);
            _ = reader?.Many?.Invoke(name, data);
            return null;
        }
        catch (InvalidDataException e)
        {
            string[] parts = e.Message.Replace(name, "").Split(": ", 2);
            return (parts.Length > 1 ? parts[0].Trim(',', ' ') : "", parts[^1]);
        }
    }

    /// <summary>Opens a pack; null when there is none at this location.</summary>
    public static AssetPack? OpenPack(string location) => Locations.Read(location) is { } data ? Add(AssetPack.Open(data, location)) : null;

    public static AssetPack? OpenPack(byte[] data) => Add(AssetPack.Open(data, "A pack in memory"));

    public static void UnloadPacks(bool withAssets)
    {
        while (packs.Count > 0)
            packs[^1].Unload(withAssets);
    }

    /// <summary>Frees what nobody uses any more.</summary>
    public static void UnloadUnused()
    {
        ForgetFailures();
        shelf.UnloadUnused();
    }

    /// <summary>The readers whose assets are of a kind. A file counts as mere text only when nothing else wants it.</summary>
    internal static AssetReader[] ReadersOf(Type kind)
    {
        if (!readersOf.TryGetValue(kind, out AssetReader[]? found))
            readersOf[kind] = found = [.. readers.Where(r => r.Kind.IsAssignableTo(kind)).OrderBy(r => r.Kind == typeof(TextAsset))];
        return found;
    }

    internal static void Forget(AssetPack pack) => packs.Remove(pack);

    internal static void Reset()
    {
        // The kinds stay: they are knowledge, not state.
        UnloadPacks(withAssets: true);
        shelf.Clear();
        ForgetFailures();
        sources.Clear();
        (package as IDisposable)?.Dispose();
        package = null;
        Locations.Reset();
        Links = Built;
    }

    private static void Register(AssetReader reader)
    {
        readers.RemoveAll(r => r.Kind == reader.Kind && r.Ending == reader.Ending);
        readers.Add(reader);
        readersOf.Clear();
        ForgetFailures();
    }

    private static AssetPack? Add(AssetPack? pack)
    {
        if (pack != null)
            packs.Add(pack);
        return pack;
    }

    private static Asset? Load(string path, Type kind)
    {
        bool anyBroken = false;
        foreach (AssetReader reader in ReadersOf(kind))
        {
            string name = (reader.Many == null ? path : path[..Math.Max(path.LastIndexOf('/'), 0)]) + reader.Ending;
            if (!brokenFiles.Contains((name, reader)) && ReadFile(name) is { } data)
            {
                if (shelf.Load(path, reader, data, out bool broken) is { } loaded)
                    return loaded;
                if (broken)
                    brokenFiles.Add((name, reader));
            }
            anyBroken |= brokenFiles.Contains((name, reader));
        }
        if (!anyBroken)
            Log.Warn($"There is no {kind.Name} \"{path}\".");
        return null;
    }

    /// <summary>What was missing or broken may be there now.</summary>
    private static void ForgetFailures()
    {
        missing.Clear();
        brokenFiles.Clear();
    }

    private static byte[]? ReadFile(string name)
    {
        foreach (IAssetSource source in sources)
        {
            if (source.Read(name) is { } data)
                return data;
        }
        package ??= File.Exists(Application.DataPath) ? new ArchiveSource(Application.DataPath) : new FolderSource(Application.DataPath);
        return package.Read(name);
    }
}
