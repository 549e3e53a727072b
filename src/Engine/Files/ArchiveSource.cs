using System.IO.Compression;

namespace Frameward.Engine;

/// <summary>The files in a zip archive. Any thread may read.</summary>
public sealed class ArchiveSource : IAssetSource, IDisposable
{
    private const long LargestEntry = 256 << 20;

    private readonly string title;
    private readonly ZipArchive? archive;

    /// <summary>An archive that cannot be opened is logged and holds nothing.</summary>
    public ArchiveSource(string path) : this(() => File.OpenRead(path), path) { }

    internal ArchiveSource(Func<Stream> open, string title)
    {
        this.title = title;
        Stream? stream = null;
        try
        {
            stream = open();
            archive = new ZipArchive(stream, ZipArchiveMode.Read);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            stream?.Dispose();
            Log.Error(stream == null ? $"{title} cannot be opened: {e.Message}" : $"{title} is no archive: {e.Message}");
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
