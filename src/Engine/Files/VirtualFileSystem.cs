namespace Frameward.Engine;

/// <summary>Reads files by location: a path, "file://PATH" or "jar:file://ARCHIVE!/NAME". ARCHIVE can also be a folder. Can be used from any thread.</summary>
public static class VirtualFileSystem
{
    private const string FileScheme = "file://", ArchiveScheme = "jar:file://", ArchiveSeparator = "!/";

    /// <summary>The open archives. Lock this dictionary while reading from an archive, so that another thread cannot close it.</summary>
    private static readonly Dictionary<string, ArchiveSource> _archives = [];

    public static bool Exists(string location)
    {
        if (!IsArchiveLocation(location, out string path, out string name))
            return File.Exists(path);
        return Directory.Exists(path) ? FolderSource.FindFile(path, name) != null : UseArchive(path, archive => archive.Contains(name));
    }

    /// <summary>Returns the entire contents of a file, or null if it does not exist.</summary>
    public static byte[]? Read(string location)
    {
        if (IsArchiveLocation(location, out string path, out string name) && !Directory.Exists(path))
            return UseArchive(path, archive => archive.Read(name));
        using Stream? stream = Open(location);
        if (stream == null)
            return null;
        byte[] data = new byte[stream.Length];
        stream.ReadExactly(data);
        return data;
    }

    /// <summary>Opens a file as a stream, or returns null if it does not exist.</summary>
    public static Stream? Open(string location)
    {
        if (IsArchiveLocation(location, out string path, out string name))
        {
            if (!Directory.Exists(path))
                return UseArchive(path, archive => archive.Read(name)) is { } data ? new MemoryStream(data, writable: false) : null;
            if (FolderSource.FindFile(path, name) is not { } filePath)
                return null;
            path = filePath;
        }
        return File.Exists(path) ? File.OpenRead(path) : null;
    }

    /// <summary>
    /// Returns the path of a file in a root folder. Logs an error and returns null if the name could resolve to a path outside the folder. Use this method for
    /// untrusted names, such as those sent by a server.
    /// </summary>
    public static string? ResolvePathInFolder(string root, string name)
    {
        string normalized = name.Replace('\\', '/');
        if (IsSafeRelativePath(normalized))
        {
            string path = $"{root.TrimEnd('/')}/{normalized}";
            if (Path.GetFullPath(path).StartsWith(Path.GetFullPath(root + "/"), StringComparison.Ordinal))
                return path;
        }
        LogRejectedName(name);
        return null;
    }

    /// <summary>Returns whether a name is a safe relative path. Logs an error for unsafe names, such as "../file".</summary>
    internal static bool ValidateRelativePath(string name)
    {
        bool plain = IsSafeRelativePath(name);
        if (!plain)
            LogRejectedName(name);
        return plain;
    }

    /// <summary>Reads a file from a package, which is an archive or a folder. Returns null if the file does not exist.</summary>
    internal static byte[]? ReadFromPackage(string package, string name) =>
        Directory.Exists(package) ? new FolderSource(package).Read(name) : UseArchive(package, archive => archive.Read(name));

    /// <summary>Closes an archive, so that its file can be replaced. The next read reopens it.</summary>
    internal static void CloseArchive(string path)
    {
        lock (_archives)
        {
            if (_archives.Remove(path, out ArchiveSource? archive))
                archive.Dispose();
        }
    }

    internal static void Reset()
    {
        lock (_archives)
        {
            foreach (ArchiveSource archive in _archives.Values)
                archive.Dispose();
            _archives.Clear();
        }
    }

    private static void LogRejectedName(string name) => Log.Error($"The name \"{name}\" is refused, because it could lead outside its folder.");

    private static bool IsSafeRelativePath(string name)
    {
        foreach (char c in name)
        {
            if (c == ':' || char.IsControl(c))
                return false;
        }
        foreach (Range part in name.AsSpan().Split('/'))
        {
            if (name[part] is "" or "." or "..")
                return false;
        }
        return true;
    }

    /// <summary>
    /// Returns whether a location refers to a file in an archive. If so, <paramref name="path"/> is the path of the archive and <paramref name="name"/> is the
    /// name of the file in the archive. Otherwise, <paramref name="path"/> is the path of the file.
    /// </summary>
    private static bool IsArchiveLocation(string location, out string path, out string name)
    {
        name = "";
        path = location;
        if (location.StartsWith(ArchiveScheme, StringComparison.OrdinalIgnoreCase))
        {
            int end = FindArchiveSeparator(location);
            path = location[ArchiveScheme.Length..(end < 0 ? location.Length : end)];
            name = end < 0 ? "" : location[(end + ArchiveSeparator.Length)..];
            return true;
        }
        if (location.StartsWith(FileScheme, StringComparison.OrdinalIgnoreCase))
            path = location[FileScheme.Length..];
        return false;
    }

    /// <summary>
    /// Returns the position of the separator between the archive and the file, or -1. Folders outside and inside the archive can also end with an exclamation
    /// mark, so this is the last separator after an existing path.
    /// </summary>
    private static int FindArchiveSeparator(string location)
    {
        int first = location.IndexOf(ArchiveSeparator, StringComparison.Ordinal), end = location.LastIndexOf(ArchiveSeparator, StringComparison.Ordinal);
        while (end > first && !Path.Exists(location[ArchiveScheme.Length..end]))
            end = location.LastIndexOf(ArchiveSeparator, end - 1, StringComparison.Ordinal);
        return end;
    }

    /// <summary>Calls the function with an open archive. Returns the default value if the archive does not exist.</summary>
    private static T? UseArchive<T>(string path, Func<ArchiveSource, T> read)
    {
        lock (_archives)
        {
            if (!_archives.TryGetValue(path, out ArchiveSource? archive))
            {
                if (!File.Exists(path))
                    return default;
                _archives[path] = archive = new ArchiveSource(path);
            }
            return read(archive);
        }
    }
}
