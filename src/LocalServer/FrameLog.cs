using Frameward.Game.Battle.Session;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>Gathers the commands of a battle into numbered frames, and remembers them for those who missed some.</summary>
internal sealed class FrameLog
{
    /// <summary>With its number and its envelope a frame stays below what a client can receive.</summary>
    private const int MaxFrameBytes = UdpLink.MaxMessageBytes - 64;

    /// <summary>Shorter commands count as much, so that a full frame never has too many.</summary>
    private const int MinCommandBytes = MaxFrameBytes / PeerLimits.MaxCommandsPerFrame + 1;

    /// <summary>Of one sender. So much is what a flood delays the others by.</summary>
    private const int MaxPendingBytes = 2 * MaxFrameBytes;

    private const int MaxStoredBytes = 8 << 20;

    private readonly Queue<(FrameSyncPackage Command, CommandUsage Share)> _pendingCommands = new();
    private readonly Dictionary<uint, FrameSyncRspNet> _framesById = [];

    /// <summary>0 before the first.</summary>
    public uint LastFrame { get; private set; }

    public FrameSyncRspNet this[uint id] => _framesById.GetValueOrDefault(id) ?? new FrameSyncRspNet { Id = id };

    /// <summary>Takes a command for the next frame that has room. False when it is too large, or its sender has given too many.</summary>
    public bool Add(FrameSyncPackage command, CommandUsage usage)
    {
        int size = GetSizeInFrame(command);
        if (size > PeerLimits.MaxCommandBytes || usage.PendingBytes + size > MaxPendingBytes || usage.StoredBytes + size > MaxStoredBytes)
            return false;
        _pendingCommands.Enqueue((command, usage));
        usage.PendingBytes += size;
        usage.StoredBytes += size;
        return true;
    }

    public void CloseFrame()
    {
        LastFrame++;
        if (_pendingCommands.Count == 0)
            return;
        var frame = _framesById[LastFrame] = new FrameSyncRspNet { Id = LastFrame };
        for (int freeBytes = MaxFrameBytes; _pendingCommands.TryPeek(out var next) && GetSizeInFrame(next.Command) is var size
            && size <= freeBytes; freeBytes -= size)
        {
            frame.Package.Add(_pendingCommands.Dequeue().Command);
            next.Share.PendingBytes -= size;
        }
    }

    /// <summary>The frames with commands, from this one on.</summary>
    public IEnumerable<FrameSyncRspNet> GetFramesFrom(uint first) => _framesById.Values.Where(frame => frame.Id >= first).OrderBy(frame => frame.Id);

    private static int GetSizeInFrame(FrameSyncPackage command) => Math.Max(MinCommandBytes, 1 + CodedOutputStream.ComputeMessageSize(command));
}

/// <summary>What one player, or the server itself, has put into the frames of a battle.</summary>
internal sealed class CommandUsage
{
    public int PendingBytes { get; set; }
    public int StoredBytes { get; set; }
}
