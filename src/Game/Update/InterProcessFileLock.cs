namespace Frameward.Game.Update;

/// <summary>A file lock for processes that share a user data folder. The operating system releases the lock when the process exits.</summary>
internal sealed class InterProcessFileLock(string name)
{
    private const float RetryIntervalSeconds = 0.2f;

    /// <summary>The error codes for a file that is locked by another process, on Windows, Linux and macOS.</summary>
    private static readonly int[] _fileLockedErrorCodes = [unchecked((int)0x80070020), 11, 35];

    private FileStream? _lockFile;

    /// <summary>
    /// Returns false if another process holds the lock. Returns true if the lock file cannot be created, because the caller would otherwise wait forever.
    /// </summary>
    public bool TryAcquire()
    {
        string path = Path.GetFullPath($"{Application.UserDataFolder}/{name}");
        if (_lockFile?.Name == path)
            return true;
        Release();
        try
        {
            Directory.CreateDirectory(Application.UserDataFolder);
            _lockFile = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            return !_fileLockedErrorCodes.Contains(e.HResult);
        }
        return true;
    }

    public IEnumerator<Wait> Acquire()
    {
        while (!TryAcquire())
            yield return Wait.RealSeconds(RetryIntervalSeconds);
    }

    public void Release()
    {
        _lockFile?.Dispose();
        _lockFile = null;
    }
}
