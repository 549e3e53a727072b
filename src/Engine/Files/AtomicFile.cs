using System.Security.Cryptography;

namespace Frameward.Engine;

/// <summary>Writes files atomically. Even after a power failure, a file has either its old content or its complete new content.</summary>
public static class AtomicFile
{
    /// <summary>
    /// Writes a temporary file and then renames it. The folder is created if necessary. Returns false if <paramref name="validate"/> rejects the file.
    /// </summary>
    /// <param name="path">The path of the file.</param>
    /// <param name="write">Writes the content.</param>
    /// <param name="validate">Receives the path of the temporary file. Returns false to keep the old file.</param>
    public static bool Write(string path, Action<Stream> write, Func<string, bool>? validate = null)
    {
        string tempPath = path + ".part";
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        try
        {
            using (FileStream stream = File.Create(tempPath))
                write(stream);
            if (validate?.Invoke(tempPath) == false)
                return false;
            FlushAndMove(tempPath, path);
            return true;
        }
        finally
        {
            if (File.Exists(tempPath))
                File.Delete(tempPath);
        }
    }

    public static void Write(string path, byte[] data) => Write(path, stream => stream.Write(data));

    /// <summary>Flushes a file to disk and moves it. Without the flush, a power failure could leave the file empty.</summary>
    public static void FlushAndMove(string sourcePath, string path)
    {
        FlushToDisk(sourcePath);
        File.Move(sourcePath, path, overwrite: true);
    }

    /// <summary>
    /// Moves a new file over an existing one. Returns true if the file was replaced or already has this content. Returns false if it is in use, because Windows
    /// cannot replace a file that any process has open.
    /// </summary>
    public static bool TryReplace(string newFile, string path)
    {
        try
        {
            File.Move(newFile, path, overwrite: true);
            return true;
        }
        catch (Exception e) when (IsFileSystemError(e) && File.Exists(newFile) && File.Exists(path))
        {
            return HasContent(path, File.ReadAllBytes(newFile));
        }
    }

    /// <summary>Returns whether a file exists and has the given content. Also works while another process has the file open for writing.</summary>
    public static bool HasContent(string path, ReadOnlySpan<byte> content)
    {
        try
        {
            using var stream = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            if (stream.Length != content.Length)
                return false;
            byte[] existing = new byte[content.Length];
            stream.ReadExactly(existing);
            return content.SequenceEqual(existing);
        }
        catch (Exception e) when (IsFileSystemError(e))
        {
            return false;
        }
    }

    /// <summary>Waits until the content of a file is physically written to disk.</summary>
    public static void FlushToDisk(string path)
    {
        using var stream = new FileStream(path, FileMode.Open, FileAccess.Write, FileShare.ReadWrite);
        stream.Flush(flushToDisk: true);
    }

    /// <summary>Returns the MD5 hash of a file as a lowercase hexadecimal string.</summary>
    public static string ComputeMd5(string path)
    {
        using var stream = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, 1 << 18);
        return Convert.ToHexStringLower(MD5.HashData(stream));
    }

    /// <summary>Returns whether an exception was caused by the file system.</summary>
    public static bool IsFileSystemError(Exception e) => e is IOException or UnauthorizedAccessException;
}
