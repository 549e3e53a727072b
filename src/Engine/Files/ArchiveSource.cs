/*
 * Serves files by name from one zip archive, which stays open until disposal. The constructor
 * turns a failed open into a logged error and a null archive, so lookups then find nothing instead
 * of throwing. Reading unpacks the whole entry into a new array and returns null for a missing,
 * oversized or damaged one.
 */
using System.IO.Compression;

namespace Frameward.Engine;

/// <summary>Reads files from a zip archive. Can be used from any thread.</summary>
public sealed class ArchiveSource : IAssetSource, IDisposable
{
    /// <summary>
    /// 256 &lt;&lt; 20 is 268,435,456 bytes (256 MiB); an entry of exactly this size is still read.
    /// </summary>
    private const long MaxEntrySize = 256 << 20;

    private readonly string _displayName;
    private readonly ZipArchive? _archive;

    /// <summary>Opens an archive. If that fails, logs an error and behaves like an empty archive.</summary>
    public ArchiveSource(string path) : this(() => File.OpenRead(path), path) { }

    /// <summary>
    /// Calls the delegate inside the try block, so its file errors are handled like those of a bad
    /// archive.
    /// </summary>
    internal ArchiveSource(Func<Stream> open, string displayName)
    {
        _displayName = displayName;
        Stream? stream = null;
        try
        {
            stream = open();
            _archive = new ZipArchive(stream, ZipArchiveMode.Read);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            // No archive owns the stream if its constructor throws, so it must be closed here.
            stream?.Dispose();
            Log.Error(stream == null ? $"{displayName} cannot be opened: {e.Message}" : $"{displayName} is not a valid archive: {e.Message}");
        }
    }

    /// <summary>The paths of all files in the archive.</summary>
    public IEnumerable<string> FilePaths => _archive?.Entries.Select(entry => entry.FullName) ?? [];

    public bool Contains(string name)
    {
        if (_archive == null)
            return false;
        lock (_archive)
            return _archive.GetEntry(name) != null;
    }

    public byte[]? Read(string name)
    {
        if (_archive == null)
            return null;
        // Entries share the archive's one stream and its position, so the lock must last until
        // unpacking ends.
        lock (_archive)
        {
            if (_archive.GetEntry(name) is not { } entry)
                return null;
            if (entry.Length > MaxEntrySize)
            {
                Log.Error($"{_displayName}: \"{name}\" is too large.");
                return null;
            }
            try
            {
                byte[] data = new byte[entry.Length];
                using Stream stream = entry.Open();
                // Throws EndOfStreamException, an IOException, if the entry holds less than its
                // stated length.
                stream.ReadExactly(data);
                return data;
            }
            catch (Exception e) when (e is InvalidDataException or IOException)
            {
                Log.Exception(e, $"{_displayName}: \"{name}\" cannot be read");
                return null;
            }
        }
    }

    public void Dispose() => _archive?.Dispose();
}
