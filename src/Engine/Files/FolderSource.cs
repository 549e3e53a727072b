namespace Frameward.Engine;

/// <summary>The files below a folder.</summary>
public sealed class FolderSource(string root) : IAssetSource
{
    public byte[]? Read(string name)
    {
        if (Locate(root, name) is not { } path)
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

    /// <summary>The path of a file below a folder; null when there is none, or it is spelled in another letter case.</summary>
    internal static string? Locate(string root, string name)
    {
        string path = $"{root}/{name}";
        if (!File.Exists(path) || FileLocations.ResolveBelow(root, name) is not { } safe)
            return null;
        return OperatingSystem.IsLinux() || HasExactCase(root, name) ? safe : null;
    }

    /// <summary>Other systems find "ui/panel" for "UI/Panel" as well. Then the mistake would show on Linux only.</summary>
    private static bool HasExactCase(string root, string name)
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
