using System.IO.Compression;

namespace Frameward.Engine;

/// <summary>The files in a zip archive. Any thread may read.</summary>
public sealed class ArchiveSource : IAssetSource, IDisposable
{
    private const long LargestEntry = 256 << 20;

    private readonly string title;
    private readonly ZipArchive? archive;

    public ArchiveSource(string path) : this(File.OpenRead(path), path) { }

    /// <summary>An archive that cannot be opened is logged and holds nothing.</summary>
    internal ArchiveSource(Stream stream, string title)
    {
        this.title = title;
        try
        {
            archive = new ZipArchive(stream, ZipArchiveMode.Read);
        }
        catch (InvalidDataException e)
        {
            stream.Dispose();
            Log.Error($"{title} is no archive: {e.Message}");
        }
    }

    public bool Has(string name)
    {
        if (archive == null)
            return false;
        lock (archive)
            return archive.GetEntry(name) != null;
    }

    public byte[]? Read(string name)
    {
        if (archive == null)
            return null;
        lock (archive)
        {
            if (archive.GetEntry(name) is not { } entry)
                return null;
            if (entry.Length > LargestEntry)
            {
                Log.Error($"{title}: \"{name}\" is too large.");
                return null;
            }
            try
            {
                byte[] data = new byte[entry.Length];
                using Stream stream = entry.Open();
                stream.ReadExactly(data);
                return data;
            }
            catch (Exception e) when (e is InvalidDataException or IOException)
            {
                Log.Exception(e, $"{title}: \"{name}\" cannot be read");
                return null;
            }
        }
    }

    public void Dispose() => archive?.Dispose();
}
