namespace Frameward.Engine;

/// <summary>How files with one ending become assets of one kind: one of them, or many by name.</summary>
internal sealed record AssetReader(
    Type Kind, string Extension, Func<string, byte[], Asset>? ReadSingle, Func<string, byte[], IReadOnlyDictionary<string, Asset>>? ReadMany);

/// <summary>Assets that were read, so that each is read once.</summary>
internal sealed class AssetCache
{
    private readonly Dictionary<(string Path, AssetReader Reader), Asset> _assets = [];

    public Asset? Find(string path, AssetReader reader) =>
        _assets.TryGetValue((path, reader), out Asset? known) && known.IsLoaded ? known : null;

    /// <summary>
    /// Reads the content of a file and answers the asset of this path. A file that cannot be read is logged, and is <paramref name="broken"/>.
    /// </summary>
    public Asset? Load(string path, AssetReader reader, byte[] data, out bool broken)
    {
        broken = false;
        try
        {
            if (reader.ReadSingle != null)
                return Store(path, reader, reader.ReadSingle(path + reader.Extension, data));
            string file = path[..path.LastIndexOf('/')];
            foreach (var (name, asset) in reader.ReadMany!(file + reader.Extension, data))
            {
                // Whoever asks for one that is not there must not exchange those that are in use.
                if (Find($"{file}/{name}", reader) == null)
                    Store($"{file}/{name}", reader, asset);
            }
            return Find(path, reader);
        }
        catch (InvalidDataException e)
        {
            // Its text names file and place. A trace would say nothing about a mistake in a file.
            Log.Error($"Broken file: {e.Message}");
            broken = true;
            return null;
        }
        catch (Exception e)
        {
            Log.Exception(e, $"\"{path}{reader.Extension}\" cannot be read");
            broken = true;
            return null;
        }
    }

    public void Unload()
    {
        foreach (Asset asset in _assets.Values)
            asset.Unload();
        _assets.Clear();
    }

    public void Clear() => _assets.Clear();

    /// <summary>Lets go of everything, and takes back what somebody else still holds.</summary>
    public void UnloadUnused()
    {
        var loose = new List<((string, AssetReader) Key, WeakReference<Asset> Asset)>(_assets.Count);
        foreach (var (key, asset) in _assets)
            loose.Add((key, new WeakReference<Asset>(asset)));
        _assets.Clear();
        GC.Collect();
        foreach (var (key, reference) in loose)
        {
            if (reference.TryGetTarget(out Asset? asset))
                _assets[key] = asset;
        }
    }

    private Asset Store(string path, AssetReader reader, Asset asset)
    {
        asset.Path = path;
        _assets[(path, reader)] = asset;
        MainLoop.Window?.Preload(asset);
        return asset;
    }
}
