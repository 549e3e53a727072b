using Frameward.Game.Net;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>Stores the frames of the current battle for feedback reports.</summary>
internal sealed class FrameHistory
{
    /// <summary>The part of a report that is reserved for the player's description and the battle data, in bytes.</summary>
    private const int ReservedBytes = 256 << 10;

    /// <summary>The maximum total size of all frames in bytes. The server does not accept larger reports.</summary>
    private const int MaxFrameBytes = BattleTcpNetwork.ReceiveBufferSize - ReservedBytes;

    /// <summary>Every command counts as at least this many bytes, so that the size limit also limits the number of stored commands.</summary>
    private const int MinBytesChargedPerCommand = 20;

    private readonly List<(uint Id, FrameSyncRspNet? Filled)> _frames = [];
    private long _totalBytes;

    /// <summary>Adds a frame. Frames with commands are stored by reference, so the caller must not reuse them.</summary>
    public void Add(FrameSyncRspNet frame)
    {
        const int tagBytes = 1;
        bool isEmpty = frame.Package.Count == 0;
        _totalBytes += tagBytes + Math.Max(CodedOutputStream.ComputeMessageSize(frame), MinBytesChargedPerCommand * frame.Package.Count);
        if (_totalBytes <= MaxFrameBytes)
            _frames.Add((frame.Id, isEmpty ? null : frame));
    }

    public List<FrameSyncRspNet> ToList() => _frames.ConvertAll(static frame => frame.Filled ?? new FrameSyncRspNet { Id = frame.Id });

    public void Clear()
    {
        _frames.Clear();
        _totalBytes = 0;
    }
}
