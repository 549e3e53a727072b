namespace Frameward.Game.Update;

/// <summary>Work on the files of the home folder that only one program may do at a time. The system ends the turn of a program that ends.</summary>
internal sealed class HomeFolderLock(string name)
{
    private const float RetryIntervalSeconds = 0.2f;

    /// <summary>What the systems say of a file that another program has locked: Windows, Linux and macOS.</summary>
    private static readonly int[] _lockedErrorCodes = [unchecked((int)0x80070020), 11, 35];

    private FileStream? _lockFile;

    /// <summary>False while another program has it. Where no mark can be made, nobody waits.</summary>
    public bool TryAcquire()
    {
        string path = Path.GetFullPath($"{Application.HomeFolder}/{name}");
        if (_lockFile?.Name == path)
            return true;
        Release();
        try
        {
            Directory.CreateDirectory(Application.HomeFolder);
            _lockFile = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (Exception e) when (AtomicFile.IsDiskError(e))
        {
            return !_lockedErrorCodes.Contains(e.HResult);
        }
        return true;
    }

    public IEnumerator<Wait> WaitAndAcquire()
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
