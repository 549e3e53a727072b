using Frameward.Game.Net;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>The frames of a battle as they came, for a report. One without commands costs no object, since most are.</summary>
internal sealed class FrameHistory
{
    /// <summary>No link takes a longer report.</summary>
    private const int MaxReportBytes = BattleTcpNetwork.BufferSize;

    /// <summary>Of a command in memory, beyond which its bytes count.</summary>
    private const int MinCommandBytes = 20;

    private readonly List<(uint Id, FrameSyncRspNet? Filled)> _frames = [];
    private long _totalBytes;

    /// <summary>A frame with commands is kept itself; an empty one may be used again.</summary>
    public void Add(FrameSyncRspNet frame)
    {
        bool isEmpty = frame.Package.Count == 0;
        if (!isEmpty)
            _totalBytes += Math.Max(frame.CalculateSize(), MinCommandBytes * frame.Package.Count);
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
