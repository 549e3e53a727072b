using Frameward.Game.Net;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>Stores the frames of the current battle for feedback reports.</summary>
internal sealed class FrameHistory
{
    /// <summary>The maximum size of a report in bytes. The server does not accept larger messages.</summary>
    private const int MaxReportBytes = BattleTcpNetwork.ReceiveBufferSize;

    /// <summary>Every command counts as at least this many bytes, so that the size limit also limits the number of stored commands.</summary>
    private const int MinBytesChargedPerCommand = 20;

    private readonly List<(uint Id, FrameSyncRspNet? Filled)> _frames = [];
    private long _totalBytes;

    /// <summary>Adds a frame. Frames with commands are stored by reference, so the caller must not reuse them.</summary>
    public void Add(FrameSyncRspNet frame)
    {
        bool isEmpty = frame.Package.Count == 0;
        if (!isEmpty)
            _totalBytes += Math.Max(frame.CalculateSize(), MinBytesChargedPerCommand * frame.Package.Count);
        if (_totalBytes <= MaxReportBytes)
            _frames.Add((frame.Id, isEmpty ? null : frame));
    }

    public List<FrameSyncRspNet> ToList() => _frames.ConvertAll(static frame => frame.Filled ?? new FrameSyncRspNet { Id = frame.Id });

    public void Clear()
    {
        _frames.Clear();
        _totalBytes = 0;
    }
}
