using System.IO.Compression;
using System.Text.Json;

namespace Frameward.Engine;

/// <summary>Writes asset packs. The hash of a pack only changes if its assets change.</summary>
public static class AssetPackWriter
{
    private static readonly DateTimeOffset _fixedTimestamp = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <param name="file">The path of the pack. Its folder is created if necessary.</param>
    /// <param name="packName">The name of the pack.</param>
    /// <param name="assets">The assets to write. Each entry consists of the asset name, the file name with its extension, and the content. Entries with the
    /// same file name share one file, so they must have the same content.</param>
    public static void Write(string file, string packName, IEnumerable<(string storedName, string file, byte[] data)> assets) =>
        AtomicFile.Write(file, Serialize(packName, assets));

    /// <summary>Returns the content of a pack file.</summary>
    public static byte[] Serialize(string packName, IEnumerable<(string storedName, string file, byte[] data)> assets)
    {
        var stored = new SortedDictionary<string, string>(StringComparer.Ordinal);
        var contents = new SortedDictionary<string, byte[]>(StringComparer.Ordinal);
        foreach ((string storedName, string name, byte[] data) in assets)
        {
            stored.Add(storedName, name);
            contents[name] = data;
        }
        contents[AssetPack.IndexFileName] = JsonSerializer.SerializeToUtf8Bytes(new { name = packName, assets = stored });

        var pack = new MemoryStream();
        using (var archive = new ZipArchive(pack, ZipArchiveMode.Create))
        {
            foreach (var (name, data) in contents)
            {
                ZipArchiveEntry entry = archive.CreateEntry(name);
                entry.LastWriteTime = _fixedTimestamp;
                using Stream stream = entry.Open();
                stream.Write(data);
            }
        }
        return pack.ToArray();
    }
}
