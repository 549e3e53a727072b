namespace Frameward.Game.Update;

/// <summary>Work on the files of the home folder that only one program may do at a time. The system ends the turn of a program that ends.</summary>
internal sealed class HomeTurn(string name)
{
    private const float SecondsBetweenTries = 0.2f;

    /// <summary>What the systems say of a file that another program has locked: Windows, Linux and macOS.</summary>
    private static readonly int[] _taken = [unchecked((int)0x80070020), 11, 35];

    private FileStream? _mark;

    /// <summary>False while another program has it. Where no mark can be made, nobody waits.</summary>
    public bool TryTake()
    {
        string path = Path.GetFullPath($"{Application.HomeFolder}/{name}");
        if (_mark?.Name == path)
            return true;
        End();
        try
        {
            Directory.CreateDirectory(Application.HomeFolder);
            _mark = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (Exception e) when (AtomicFile.IsDiskError(e))
        {
            return !_taken.Contains(e.HResult);
        }
        return true;
    }

    public IEnumerator<Wait> Take()
    {
        while (!TryTake())
            yield return Wait.RealSeconds(SecondsBetweenTries);
    }

    public void End()
    {
        _mark?.Dispose();
        _mark = null;
    }
}
