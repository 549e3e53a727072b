using System.Security.Cryptography;

namespace Frameward.Engine;

/// <summary>Files that others may read at any moment, also after a power cut: they appear whole or not at all.</summary>
public static class AtomicFile
{
    /// <summary>Writes under a temporary name and renames; the folder is made. What <paramref name="accept"/> refuses is dropped.</summary>
    /// <param name="path">Where the file goes.</param>
    /// <param name="fill">Writes the content.</param>
    /// <param name="accept">Is shown the finished temporary file, just before it takes the place of the old one.</param>
    public static bool Write(string path, Action<Stream> fill, Func<string, bool>? accept = null)
    {
        string unfinished = path + ".part";
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        try
        {
            using (FileStream stream = File.Create(unfinished))
                fill(stream);
            if (accept?.Invoke(unfinished) == false)
                return false;
            MoveIntoPlace(unfinished, path);
            return true;
        }
        finally
        {
            if (File.Exists(unfinished))
                File.Delete(unfinished);
        }
    }

    public static void Write(string path, byte[] data) => Write(path, stream => stream.Write(data));

    /// <summary>Gives a finished file its name. It reaches the disk first, or a power cut could leave the name on an empty file.</summary>
    public static void MoveIntoPlace(string finished, string path)
    {
        FlushToDisk(finished);
        File.Move(finished, path, overwrite: true);
    }

    /// <summary>Returns when all of a file has reached the disk. That is at once when it has been asked before.</summary>
    public static void FlushToDisk(string path)
    {
        using var stream = new FileStream(path, FileMode.Open, FileAccess.Write, FileShare.ReadWrite);
        stream.Flush(flushToDisk: true);
    }

    /// <summary>The digest as version lists have it. The file is never in memory as a whole.</summary>
    public static string ComputeMd5(string path)
    {
        using var stream = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, 1 << 18);
        return Convert.ToHexStringLower(MD5.HashData(stream));
    }

    /// <summary>Whether the file system is to blame.</summary>
    public static bool IsDiskError(Exception e) => e is IOException or UnauthorizedAccessException;
}
