namespace Frameward.Engine;

/// <summary>Provides the files below a folder.</summary>
public sealed class FolderSource(string root) : IAssetSource
{
    public byte[]? Read(string name)
    {
        if (FindFile(root, name) is not { } path)
            return null;
        try
        {
            return File.ReadAllBytes(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"\"{path}\" cannot be read: {e.Message}");
            return null;
        }
    }

    /// <summary>Returns the full path of a file in the root folder, or null if it does not exist. File names are case-sensitive on all platforms.</summary>
    internal static string? FindFile(string root, string name)
    {
        string path = $"{root}/{name}";
        if (!File.Exists(path) || VirtualFileSystem.ResolvePathInFolder(root, name) is not { } safe)
            return null;
        return OperatingSystem.IsLinux() || ExistsWithExactCase(root, name) ? safe : null;
    }

    /// <summary>
    /// Returns whether a file with this name exists, using a case-sensitive comparison. <c>File.Exists</c> is not sufficient, because it ignores case on
    /// Windows and macOS.
    /// </summary>
    private static bool ExistsWithExactCase(string root, string name)
    {
        string folder = root;
        foreach (string part in name.Split('/'))
        {
            if (!Directory.EnumerateFileSystemEntries(folder, part).Any(entry => Path.GetFileName(entry) == part))
                return false;
            folder = $"{folder}/{part}";
        }
        return true;
    }
}
