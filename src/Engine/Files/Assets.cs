namespace Frameward.Engine;

/// <summary>
/// Finds, reads and keeps what the content holds. A path has no ending: its kind decides which endings are tried.
/// </summary>
public static class Assets
{
    private sealed record Reader(Type Kind, string Ending, Func<string, byte[], IReadOnlyDictionary<string, Asset>>? ReadMany, Func<string, byte[], Asset>? Read);

    private static readonly string[] textEndings = ["", ".json", ".txt", ".xml", ".csv", ".lua", ".bytes"];
    private static readonly List<Reader> readers = [];
    private static readonly Dictionary<Type, Reader[]> readersOf = [];
    private static readonly Dictionary<(string Path, Reader Reader), Asset> kept = [];
    private static readonly HashSet<(string Path, Type Kind)> missing = [];
    private static readonly List<IAssetSource> sources = [];

    static Assets() => Reset();

    /// <summary>How the references inside files are loaded: path and kind. The game puts its own resource loader here.</summary>
    public static Func<string, Type, Asset?> Links { get; set; } = Built;

    /// <summary>The asset of this path and kind. Null, and one warning, when there is none.</summary>
    public static T? Built<T>(string path) where T : Asset => (T?)Built(path, typeof(T));

    public static Asset? Built(string path, Type kind)
    {
        if (Find(path, kind) is { } asset)
            return asset;
        if (missing.Add((path, kind)))
            Log.Warn($"There is no {kind.Name} \"{path}\".");
        return null;
    }

    /// <summary>The same, done in the next frame at the earliest.</summary>
    public static AssetRequest<T> BuiltLater<T>(string path) where T : Asset => new(() => Built<T>(path));

    /// <summary>An asset to which a file refers.</summary>
    public static T? Link<T>(string path) where T : Asset => (T?)Links(path, typeof(T));

    /// <summary>Adds a place to look for files, behind or before the others.</summary>
    public static void AddSource(IAssetSource source, bool first = false)
    {
        sources.Insert(first ? 0 : sources.Count, source);
        missing.Clear();
    }

    /// <summary>Teaches a kind: how files of this ending are read. The function gets the path and the content.</summary>
    public static void Register<T>(string ending, Func<string, byte[], T> read) where T : Asset =>
        Register(new Reader(typeof(T), ending, null, read));

    /// <summary>The same for files that hold many assets: "Animation/humanoid/idle" is "idle" in the file "Animation/humanoid" + ending.</summary>
    public static void RegisterMany<T>(string ending, Func<string, byte[], IReadOnlyDictionary<string, T>> read) where T : Asset =>
        Register(new Reader(typeof(T), ending, (path, data) => read(path, data).ToDictionary(p => p.Key, p => (Asset)p.Value), null));

    internal static void Reset()
    {
        readers.Clear();
        readersOf.Clear();
        kept.Clear();
        missing.Clear();
        sources.Clear();
        Links = Built;
        foreach (string ending in textEndings)
            Register(ending, static (_, data) => new TextAsset(data));
        Formats.Register();
    }

    private static void Register(Reader reader)
    {
        readers.Add(reader);
        readersOf.Clear();
        missing.Clear();
    }

    private static Reader[] ReadersOf(Type kind)
    {
        if (!readersOf.TryGetValue(kind, out Reader[]? found))
            readersOf[kind] = found = [.. readers.Where(r => r.Kind.IsAssignableTo(kind)).OrderBy(r => r.Kind == typeof(TextAsset))];
        return found;
    }

    private static Asset? Find(string path, Type kind)
    {
        if (missing.Contains((path, kind)))
            return null;
        Reader[] candidates = ReadersOf(kind);
        foreach (Reader reader in candidates)
        {
            if (kept.TryGetValue((path, reader), out Asset? known) && known.Alive)
                return known;
        }
        foreach (Reader reader in candidates)
        {
            if (Load(path, reader) is { } loaded)
                return loaded;
        }
        return null;
    }

    private static Asset? Load(string path, Reader reader)
    {
        if (reader.Read != null)
            return ReadFile(path + reader.Ending) is { } data ? Keep(path, reader, Guarded(path, () => reader.Read(path, data))) : null;
        int slash = path.LastIndexOf('/');
        if (slash < 0 || ReadFile(path[..slash] + reader.Ending) is not { } many)
            return null;
        string file = path[..slash];
        foreach (var (name, asset) in Guarded(file, () => reader.ReadMany!(file, many)) ?? new Dictionary<string, Asset>())
            Keep($"{file}/{name}", reader, asset);
        return kept.GetValueOrDefault((path, reader));
    }

    private static Asset? Keep(string path, Reader reader, Asset? asset)
    {
        if (asset == null)
            return null;
        asset.Path = path;
        return kept[(path, reader)] = asset;
    }

    private static T? Guarded<T>(string path, Func<T> read) where T : class
    {
        try
        {
            return read();
        }
        catch (Exception e)
        {
            Log.Exception(e, $"\"{path}\" cannot be read");
            return null;
        }
    }

    private static byte[]? ReadFile(string name)
    {
        foreach (IAssetSource source in sources)
        {
            if (source.Read(name) is { } data)
                return data;
        }
        return null;
    }
}
