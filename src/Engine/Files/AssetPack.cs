using System.Text.Json;

namespace Frameward.Engine;

/// <summary>
/// An archive of assets that is kept in memory. Each asset is loaded on first use. The file "pack.json" in the archive maps asset names to files.
/// </summary>
[ScriptAccessible]
public sealed class AssetPack
{
    internal const string IndexFile = "pack.json";

    private readonly ArchiveSource _archive;
    private readonly Dictionary<string, string> _files;
    private readonly AssetCache _cache = new();

    private AssetPack(ArchiveSource archive, string name, Dictionary<string, string> files)
    {
        _archive = archive;
        _files = files;
        Name = name;
    }

    public string Name { get; }

    public bool IsLoaded { get; private set; } = true;

    /// <summary>The names of all assets in the pack.</summary>
    public IReadOnlyCollection<string> AssetNames => _files.Keys;

    /// <summary>Returns the asset with the given name, or null if there is none of this type.</summary>
    public T? Get<T>(string storedName) where T : Asset => (T?)Get(storedName, typeof(T));

    public Asset? Get(string storedName, Type assetType)
    {
        if (!IsLoaded || !_files.TryGetValue(storedName, out string? file))
            return null;
        foreach (AssetReader reader in Assets.GetReaders(assetType))
        {
            if (!file.EndsWith(reader.Extension, StringComparison.Ordinal))
                continue;
            string path = $"{Name}/{storedName}";
            if (_cache.Find(path, reader) is { } cached)
                return cached;
            return _archive.Read(file) is { } data ? _cache.Load(path, reader, data, out _) : null;
        }
        return null;
    }

    /// <summary>Closes the pack. If <paramref name="withAssets"/> is true, also unloads the assets that were loaded from it.</summary>
    public void Unload(bool withAssets)
    {
        if (!IsLoaded)
            return;
        IsLoaded = false;
        _archive.Dispose();
        if (withAssets)
            _cache.Unload();
        Assets.RemovePack(this);
    }

    /// <summary>Opens a pack, or returns null if the data is not a valid pack.</summary>
    internal static AssetPack? Open(byte[] data, string title)
    {
        var archive = new ArchiveSource(() => new MemoryStream(data, writable: false), title);
        try
        {
            if (archive.Read(IndexFile) is { } list)
            {
                using JsonDocument document = JsonDocument.Parse(list);
                JsonElement root = document.RootElement;
                var files = root.GetProperty("assets").EnumerateObject().ToDictionary(p => p.Name, p => p.Value.GetString() ?? "");
                return new AssetPack(archive, root.GetProperty("name").GetString() ?? "", files);
            }
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException or ArgumentException)
        {
            Log.Exception(e, $"{title}: the asset list cannot be read");
        }
        archive.Dispose();
        return null;
    }
}
