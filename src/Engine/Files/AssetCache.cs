using System.Runtime.CompilerServices;

namespace Frameward.Engine;

/// <summary>
/// Reads files with a given extension as assets of a given type. <see cref="ReadSingle"/> is set for formats with one asset per file, and
/// <see cref="ReadMany"/> for formats with several named assets per file.
/// </summary>
internal sealed record AssetReader(
    Type AssetType, string Extension, Func<string, byte[], Asset>? ReadSingle, Func<string, byte[], IReadOnlyDictionary<string, Asset>>? ReadMany);

/// <summary>Caches loaded assets, so that each file is read only once.</summary>
internal sealed class AssetCache
{
    private readonly Dictionary<(string Path, AssetReader Reader), Asset> _assets = [];

    public Asset? Find(string path, AssetReader reader) =>
        _assets.TryGetValue((path, reader), out Asset? cached) && cached.IsLoaded ? cached : null;

    /// <summary>
    /// Creates an asset from the content of a file and adds it to the cache. If the content is invalid, logs an error and sets <paramref name="isBroken"/>.
    /// </summary>
    public Asset? Load(string path, AssetReader reader, byte[] data, out bool isBroken)
    {
        isBroken = false;
        try
        {
            if (reader.ReadSingle != null)
                return Store(path, reader, reader.ReadSingle(path + reader.Extension, data));
            string file = path[..path.LastIndexOf('/')];
            foreach (var (name, asset) in reader.ReadMany!(file + reader.Extension, data))
            {
                // Do not replace assets from this file that are already in use.
                if (Find($"{file}/{name}", reader) == null)
                    Store($"{file}/{name}", reader, asset);
            }
            return Find(path, reader);
        }
        catch (InvalidDataException e)
        {
            // Do not log a stack trace, because the message already contains the file and the location of the error.
            Log.Error($"Broken file: {e.Message}");
            isBroken = true;
            return null;
        }
        catch (Exception e)
        {
            Log.Exception(e, $"\"{path}{reader.Extension}\" cannot be read");
            isBroken = true;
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

    /// <summary>Removes all assets that are not referenced outside this cache.</summary>
    public void RemoveUnreferenced()
    {
        var weakReferences = MoveToWeakReferences();
        GC.Collect();
        foreach (var (key, reference) in weakReferences)
        {
            if (reference.TryGetTarget(out Asset? asset))
                _assets[key] = asset;
        }
    }

    /// <summary>Empties the cache. Not inlined, because a local variable of the caller could keep the last asset alive during the garbage collection.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private List<((string, AssetReader) Key, WeakReference<Asset> Asset)> MoveToWeakReferences()
    {
        var weakReferences = new List<((string, AssetReader) Key, WeakReference<Asset> Asset)>(_assets.Count);
        foreach (var (key, asset) in _assets)
            weakReferences.Add((key, new WeakReference<Asset>(asset)));
        _assets.Clear();
        return weakReferences;
    }

    private Asset Store(string path, AssetReader reader, Asset asset)
    {
        asset.Path = path;
        _assets[(path, reader)] = asset;
        MainLoop.Window?.SchedulePreload(asset);
        return asset;
    }
}
