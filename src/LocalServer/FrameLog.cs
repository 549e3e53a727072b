using Frameward.Game.Battle.Session;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>Gathers the commands of a battle into numbered frames, and remembers them for those who missed some.</summary>
internal sealed class FrameLog
{
    /// <summary>With its number and its envelope a frame stays below what a client can receive.</summary>
    private const int MostFrameBytes = UdpLink.MostMessageBytes - 64;

    /// <summary>Shorter commands count as much, so that a full frame never has too many.</summary>
    private const int LeastCommandBytes = MostFrameBytes / PeerBounds.MostCommandsInFrame + 1;

    /// <summary>Of one sender. So much is what a flood delays the others by.</summary>
    private const int MostWaitingBytes = 2 * MostFrameBytes;

    private const int MostKeptBytes = 8 << 20;

    private readonly Queue<(FrameSyncPackage Command, FrameShare Share)> _waiting = new();
    private readonly Dictionary<uint, FrameSyncRspNet> _filled = [];

    /// <summary>0 before the first.</summary>
    public uint LastFrame { get; private set; }

    public FrameSyncRspNet this[uint id] => _filled.GetValueOrDefault(id) ?? new FrameSyncRspNet { Id = id };

    /// <summary>Takes a command for the next frame that has room. False when it is too large, or its sender has given too many.</summary>
    public bool Add(FrameSyncPackage command, FrameShare share)
    {
        int size = SizeInFrame(command);
        if (size > PeerBounds.MostCommandBytes || share.WaitingBytes + size > MostWaitingBytes || share.KeptBytes + size > MostKeptBytes)
            return false;
        _waiting.Enqueue((command, share));
        share.WaitingBytes += size;
        share.KeptBytes += size;
        return true;
    }

    public void CloseFrame()
    {
        LastFrame++;
        if (_waiting.Count == 0)
            return;
        var frame = _filled[LastFrame] = new FrameSyncRspNet { Id = LastFrame };
        for (int room = MostFrameBytes; _waiting.TryPeek(out var next) && SizeInFrame(next.Command) is var size && size <= room; room -= size)
        {
            frame.Package.Add(_waiting.Dequeue().Command);
            next.Share.WaitingBytes -= size;
        }
    }

    /// <summary>The frames with commands, from this one on.</summary>
    public IEnumerable<FrameSyncRspNet> From(uint first) => _filled.Values.Where(frame => frame.Id >= first).OrderBy(frame => frame.Id);

    private static int SizeInFrame(FrameSyncPackage command) => Math.Max(LeastCommandBytes, 1 + CodedOutputStream.ComputeMessageSize(command));
}

/// <summary>What one player, or the server itself, has put into the frames of a battle.</summary>
internal sealed class FrameShare
{
    public int WaitingBytes { get; set; }
    public int KeptBytes { get; set; }
}
