using System.IO.Compression;
using System.Text.Json;

namespace Frameward.Engine;

/// <summary>Writes packs. The same assets give the same bytes, so that version lists see only real changes.</summary>
public static class AssetPackWriter
{
    private static readonly DateTimeOffset _noTime = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <param name="file">Where the pack goes. Its folder is made.</param>
    /// <param name="packName">The name by which the pack is known.</param>
    /// <param name="assets">Stored name, file name with the ending of its kind, and content. Several may lie in one file.</param>
    public static void Write(string file, string packName, IEnumerable<(string storedName, string file, byte[] data)> assets) =>
        AtomicFile.Write(file, ToBytes(packName, assets));

    /// <summary>The same pack in memory.</summary>
    public static byte[] ToBytes(string packName, IEnumerable<(string storedName, string file, byte[] data)> assets)
    {
        var stored = new SortedDictionary<string, string>(StringComparer.Ordinal);
        var contents = new SortedDictionary<string, byte[]>(StringComparer.Ordinal);
        foreach ((string storedName, string name, byte[] data) in assets)
        {
            stored.Add(storedName, name);
            contents[name] = data;
        }
        contents[AssetPack.ListFile] = JsonSerializer.SerializeToUtf8Bytes(new { name = packName, assets = stored });

        var pack = new MemoryStream();
        using (var archive = new ZipArchive(pack, ZipArchiveMode.Create))
        {
            foreach (var (name, data) in contents)
            {
                ZipArchiveEntry entry = archive.CreateEntry(name);
                entry.LastWriteTime = _noTime;
                using Stream stream = entry.Open();
                stream.Write(data);
            }
        }
        return pack.ToArray();
    }
}
