using System.Buffers;

namespace Frameward.Game.Net;

/// <summary>One side of a KCP conversation: whole messages, in order and once each, over datagrams that may get lost, doubled or overtaken.</summary>
/// <remarks>
/// It knows no socket and no clock of its own, and allocates nothing once warm. The settings are those of a fight, which would rather
/// send twice than wait: acknowledgements and messages leave at once, and there is no congestion window.
/// </remarks>
public sealed partial class KcpSession(uint conv, Func<uint> clock, Action<ReadOnlySpan<byte>> output)
{
    public const int MaxDatagramBytes = 1400;

    private const int MaxSegmentBytes = MaxDatagramBytes - KcpHeader.Size;
    private const int WindowSize = 128;
    private const int MaxSegmentsPerMessage = WindowSize - 1;
    private const int MaxQueuedSegments = 32 * WindowSize;

    /// <summary>The peer may cut its messages otherwise, but no network carries larger datagrams in one piece.</summary>
    private const int MaxReceivedSegmentBytes = 2048;

    private const int FlushIntervalMs = 20;

    // Sending: pieces queue until the window lets them have a number, then they stay in flight until they are acknowledged.
    private readonly Queue<Segment> _sendQueue = new();
    private readonly SentSegment[] _sentSegments = new SentSegment[WindowSize];
    private uint _oldestUnacknowledged, _nextSequenceNumber;
    private int _peerWindowSize = WindowSize;

    // Receiving: pieces wait in the place of their number until all before them have come.
    private readonly Segment[] _receivedSegments = new Segment[WindowSize];
    private readonly Queue<Segment> _readySegments = new();
    private readonly List<(uint Number, uint Time)> _pendingAcknowledgements = [];
    private uint _nextExpected;
    private bool _mustReportWindow;

    private uint _nextFlushAt = clock();

    /// <summary>The peer does not answer, or has sent a message that nobody can take. The owner closes the session.</summary>
    public bool IsDead { get; private set; }

    /// <summary>The pieces that the peer does not have yet, as far as is known here.</summary>
    public int UnacknowledgedCount => _sendQueue.Count + GetDifference(_nextSequenceNumber, _oldestUnacknowledged);

    /// <summary>False when the message is too long, or too much waits already.</summary>
    public bool Send(ReadOnlySpan<byte> message)
    {
        int segmentCount = Math.Max(1, (message.Length + MaxSegmentBytes - 1) / MaxSegmentBytes);
        if (segmentCount > MaxSegmentsPerMessage || _sendQueue.Count + segmentCount > MaxQueuedSegments)
            return false;
        while (segmentCount-- > 0)
        {
            int length = Math.Min(message.Length, MaxSegmentBytes);
            _sendQueue.Enqueue(Segment.Copy(message[..length], (byte)segmentCount));
            message = message[length..];
        }
        Flush();
        return true;
    }

    /// <summary>Takes the next message if all of it is there.</summary>
    public bool TryReceive(Span<byte> buffer, out int length)
    {
        length = 0;
        int segmentCount = CountMessageSegments(buffer.Length);
        if (segmentCount == 0)
            return false;
        _mustReportWindow |= _readySegments.Count == WindowSize;
        while (segmentCount-- > 0)
        {
            var segment = _readySegments.Dequeue();
            segment.Bytes.CopyTo(buffer[length..]);
            length += segment.Length;
            segment.Release();
        }
        MoveReadySegments();
        return true;
    }

    /// <summary>Takes a datagram of the peer, up to its first segment that makes no sense.</summary>
    public void Input(ReadOnlySpan<byte> datagram)
    {
        KcpHeader? newestAcknowledgement = null;
        while (KcpHeader.TryRead(datagram, out var header) && header.Conv == conv)
        {
            _peerWindowSize = header.Window;
            ReleaseSegmentsBelow(header.NextExpected);
            switch (header.Command)
            {
                case KcpCommand.Data:
                    HandleData(header, datagram.Slice(KcpHeader.Size, header.Length));
                    break;
                case KcpCommand.Acknowledgement:
                    HandleAcknowledgement(header);
                    if (newestAcknowledgement is not { } last
                        || GetDifference(header.SequenceNumber, last.SequenceNumber) > 0 && GetDifference(header.Timestamp, last.Timestamp) > 0)
                        newestAcknowledgement = header;
                    break;
                case KcpCommand.WindowProbe:
                    _mustReportWindow = true;
                    break;
            }
            datagram = datagram[(KcpHeader.Size + header.Length)..];
        }
        if (newestAcknowledgement is { } newest)
            CountSkippedSegments(newest);
        if (_pendingAcknowledgements.Count > 0)
            Flush();
    }

    /// <summary>Lets the timers run; to be called every frame.</summary>
    public void Update()
    {
        uint now = clock();
        if (GetDifference(now, _nextFlushAt) < 0)
            return;
        _nextFlushAt += FlushIntervalMs;
        if (GetDifference(now, _nextFlushAt) >= 0)
            _nextFlushAt = now + FlushIntervalMs;
        Flush();
    }

    /// <summary>Times and numbers wrap, so only their differences count.</summary>
    private static int GetDifference(uint a, uint b) => (int)(a - b);

    private void HandleData(in KcpHeader header, ReadOnlySpan<byte> data)
    {
        int distance = GetDifference(header.SequenceNumber, _nextExpected);
        if (distance >= WindowSize || data.Length > MaxReceivedSegmentBytes)
            return;
        _pendingAcknowledgements.Add((header.SequenceNumber, header.Timestamp));
        ref var slot = ref _receivedSegments[header.SequenceNumber % WindowSize];
        if (distance < 0 || slot.HasData)
            return;
        slot = Segment.Copy(data, header.Fragment);
        MoveReadySegments();
    }

    private void MoveReadySegments()
    {
        while (_readySegments.Count < WindowSize && _receivedSegments[_nextExpected % WindowSize].HasData)
        {
            _readySegments.Enqueue(_receivedSegments[_nextExpected % WindowSize]);
            _receivedSegments[_nextExpected++ % WindowSize] = default;
        }
    }

    /// <summary>0 while the next message is not whole.</summary>
    private int CountMessageSegments(int maxBytes)
    {
        int segmentCount = 0, bytes = 0;
        foreach (var segment in _readySegments)
        {
            segmentCount++;
            bytes += segment.Length;
            if (bytes > maxBytes || segmentCount + segment.Fragment > MaxSegmentsPerMessage)
            {
                IsDead = true;
                return 0;
            }
            if (segment.Fragment == 0)
                return segmentCount;
        }
        return 0;
    }

    /// <summary>A part of a message, in a borrowed array.</summary>
    private readonly record struct Segment(byte[]? Array, int Length, byte Fragment)
    {
        public bool HasData => Array != null;
        public ReadOnlySpan<byte> Bytes => Array.AsSpan(0, Length);

        public static Segment Copy(ReadOnlySpan<byte> bytes, byte fragment)
        {
            byte[] array = ArrayPool<byte>.Shared.Rent(bytes.Length);
            bytes.CopyTo(array);
            return new Segment(array, bytes.Length, fragment);
        }

        public void Release()
        {
            if (Array != null)
                ArrayPool<byte>.Shared.Return(Array);
        }
    }
}
