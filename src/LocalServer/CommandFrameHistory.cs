using Frameward.Game.Battle.Session;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>Collects the commands of a battle in numbered frames. Keeps all frames, so that clients can request missed ones.</summary>
internal sealed class CommandFrameHistory
{
    /// <summary>The maximum total size of the commands in a frame. 64 bytes are reserved for the frame number and the envelope.</summary>
    private const int MaxFrameBytes = UdpLink.MaxMessageBytes - 64;

    /// <summary>Each command counts as at least this many bytes towards the size limit of a frame. This also limits the number of commands per frame.</summary>
    private const int MinBytesChargedPerCommand = MaxFrameBytes / BattleLimits.MaxCommandsPerFrame + 1;

    /// <summary>The maximum total size of a sender's queued commands. Prevents one sender from delaying the others for long.</summary>
    private const int MaxPendingBytesPerSender = 2 * MaxFrameBytes;

    private const int MaxStoredBytesPerSender = 8 << 20;

    private readonly Queue<(FrameSyncPackage Command, CommandByteCounts Share)> _pendingCommands = new();
    private readonly Dictionary<uint, FrameSyncRspNet> _framesById = [];
    private bool _isPaused, _isPauseRequested;

    /// <summary>The number of the last frame, or 0 before the first.</summary>
    public uint LastFrame { get; private set; }

    public FrameSyncRspNet this[uint id] => _framesById.GetValueOrDefault(id) ?? new FrameSyncRspNet { Id = id };

    /// <summary>
    /// Queues a command for the next frame that has room for it. Returns false if the command is too large or its sender has exceeded a limit.
    /// </summary>
    public bool Add(FrameSyncPackage command, CommandByteCounts usage)
    {
        int size = GetChargedBytes(command);
        if (size > BattleLimits.MaxCommandBytes || usage.PendingBytes + size > MaxPendingBytesPerSender || usage.StoredBytes + size > MaxStoredBytesPerSender)
            return false;
        _pendingCommands.Enqueue((command, usage));
        usage.PendingBytes += size;
        usage.StoredBytes += size;
        if (command.Id == FRAMESYNC_CMD_ID.BattlePause)
            _isPauseRequested = IsPauseStart(command);
        return true;
    }

    /// <summary>
    /// Completes the next frame. Does nothing between the frame that pauses the battle and the one that resumes it, because clients would run all these frames
    /// at once after the pause.
    /// </summary>
    public void CompleteFrame()
    {
        if (_isPaused && _isPauseRequested)
            return;
        LastFrame++;
        if (_pendingCommands.Count == 0)
            return;
        var frame = _framesById[LastFrame] = new FrameSyncRspNet { Id = LastFrame };
        for (int freeBytes = MaxFrameBytes; _pendingCommands.TryPeek(out var next) && GetChargedBytes(next.Command) is var size
            && size <= freeBytes; freeBytes -= size)
        {
            frame.Package.Add(_pendingCommands.Dequeue().Command);
            next.Share.PendingBytes -= size;
            if (next.Command.Id == FRAMESYNC_CMD_ID.BattlePause)
                _isPaused = IsPauseStart(next.Command);
        }
    }

    /// <summary>Returns all frames that contain commands, starting at frame number <paramref name="first"/>.</summary>
    public IEnumerable<FrameSyncRspNet> GetFramesFrom(uint first) => _framesById.Values.Where(frame => frame.Id >= first).OrderBy(frame => frame.Id);

    private static bool IsPauseStart(FrameSyncPackage command) => FrameSyncBattlePauseNet.Parser.ParseFrom(command.Body).IsPause == 1;

    /// <summary>Returns the number of bytes charged against the size limits for this command (at least MinBytesChargedPerCommand).</summary>
    private static int GetChargedBytes(FrameSyncPackage command) => Math.Max(MinBytesChargedPerCommand, 1 + CodedOutputStream.ComputeMessageSize(command));
}

/// <summary>Tracks how many bytes of commands one sender (a player or the server) has sent during a battle.</summary>
internal sealed class CommandByteCounts
{
    public int PendingBytes { get; set; }
    public int StoredBytes { get; set; }
}
