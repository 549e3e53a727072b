namespace Frameward.LocalServer;

/// <summary>Gathers the commands of a battle into numbered frames, and remembers them for those who missed some.</summary>
internal sealed class FrameLog
{
    /// <summary>With its number and its envelope a frame stays below what a client can receive.</summary>
    private const int MostFrameBytes = UdpLink.MostMessageBytes - 64;

    private const int MostWaitingBytes = 8 * MostFrameBytes;
    private const int MostCommands = 500_000;
    private const int MostKeptBytes = 32 << 20;

    private readonly Queue<FrameSyncPackage> _waiting = new();
    private readonly Dictionary<uint, FrameSyncRspNet> _filled = [];
    private int _waitingBytes, _keptBytes, _commands;

    /// <summary>0 before the first.</summary>
    public uint LastFrame { get; private set; }

    public FrameSyncRspNet this[uint id] => _filled.GetValueOrDefault(id) ?? new FrameSyncRspNet { Id = id };

    /// <summary>Takes a command for the next frame that has room. False when it is too large, or there are too many.</summary>
    public bool Add(FrameSyncPackage command)
    {
        int size = SizeInFrame(command);
        if (size > PeerBounds.MostCommandBytes || _waitingBytes + size > MostWaitingBytes || _keptBytes + size > MostKeptBytes || _commands == MostCommands)
            return false;
        _waiting.Enqueue(command);
        _waitingBytes += size;
        _keptBytes += size;
        _commands++;
        return true;
    }

    public void CloseFrame()
    {
        LastFrame++;
        if (_waiting.Count == 0)
            return;
        var frame = _filled[LastFrame] = new FrameSyncRspNet { Id = LastFrame };
        int room = MostFrameBytes;
        while (frame.Package.Count < PeerBounds.MostCommandsInFrame && _waiting.TryPeek(out var command) && SizeInFrame(command) is var size && size <= room)
        {
            room -= size;
            frame.Package.Add(_waiting.Dequeue());
            _waitingBytes -= size;
        }
    }

    /// <summary>The frames with commands, from this one on.</summary>
    public IEnumerable<FrameSyncRspNet> From(uint first) => _filled.Values.Where(frame => frame.Id >= first).OrderBy(frame => frame.Id);

    private static int SizeInFrame(FrameSyncPackage command) => 1 + CodedOutputStream.ComputeMessageSize(command);
}
