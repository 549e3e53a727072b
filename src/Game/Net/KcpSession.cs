using System.Buffers;

namespace Frameward.Game.Net;

/// <summary>Sends and receives messages reliably and in order, using the KCP protocol.</summary>
/// <remarks>Has no congestion control, to keep the latency low.</remarks>
public sealed partial class KcpSession(uint conv, Func<uint> clock, Action<ReadOnlySpan<byte>> output)
{
    public const int MaxDatagramBytes = 1400;

    private const int MaxSegmentBytes = MaxDatagramBytes - KcpHeader.Size;
    private const int WindowSize = 128;
    private const int MaxSegmentsPerMessage = WindowSize - 1;
    private const int MaxQueuedSegments = 32 * WindowSize;

    /// <summary>The maximum size of a received segment. Greater than <see cref="MaxSegmentBytes"/>, because the peer may use a larger MTU.</summary>
    private const int MaxReceivedSegmentBytes = 2048;

    private const int FlushIntervalMs = 20;

    // Segments wait in the queue until the window has room. Sent segments are kept until they are acknowledged.
    private readonly Queue<Segment> _sendQueue = new();
    private readonly SentSegment[] _sendWindow = new SentSegment[WindowSize];
    private uint _oldestUnacknowledgedNumber, _nextSequenceNumber;
    private int _peerWindowSize = WindowSize;

    // The receive buffer. Holds out-of-order segments until all earlier ones have arrived.
    private readonly Segment[] _receivedSegments = new Segment[WindowSize];
    private readonly Queue<Segment> _readySegments = new();
    private readonly List<(uint Number, uint Time)> _pendingAcknowledgements = [];
    private uint _nextExpectedSequenceNumber;
    private bool _isWindowUpdatePending;

    private uint _nextFlushAtMs = clock();

    /// <summary>True if the peer has stopped responding or has sent a message that is too long. The owner must close the session.</summary>
    public bool IsDead { get; private set; }

    /// <summary>The number of segments, whether queued or already sent, that the peer has not acknowledged yet.</summary>
    public int PendingSegmentCount => _sendQueue.Count + GetSignedDifference(_nextSequenceNumber, _oldestUnacknowledgedNumber);

    /// <summary>Queues a message and sends it if possible. Returns false if the message is too long or the queue is full.</summary>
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

    /// <summary>Reads the next message if all of its segments have arrived.</summary>
    public bool TryReceive(Span<byte> buffer, out int length)
    {
        length = 0;
        if (CountNextMessageSegments(buffer.Length) is not { } segmentCount)
        {
            IsDead = true;
            return false;
        }
        if (segmentCount == 0)
            return false;
        _isWindowUpdatePending |= _readySegments.Count == WindowSize;
        while (segmentCount-- > 0)
        {
            var segment = _readySegments.Dequeue();
            segment.Bytes.CopyTo(buffer[length..]);
            length += segment.Length;
            segment.Release();
        }
        QueueReadySegments();
        return true;
    }

    /// <summary>Processes a datagram from the peer. Stops at the first invalid segment.</summary>
    public void Input(ReadOnlySpan<byte> datagram)
    {
        KcpHeader? newestAcknowledgement = null;
        while (KcpHeader.TryRead(datagram, out var header) && header.ConversationId == conv)
        {
            _peerWindowSize = header.Window;
            ReleaseAcknowledgedSegments(header.NextExpectedNumber);
            switch (header.Command)
            {
                case KcpCommand.Data:
                    HandleData(header, datagram.Slice(KcpHeader.Size, header.Length));
                    break;
                case KcpCommand.Acknowledgement:
                    HandleAcknowledgement(header);
                    if (newestAcknowledgement is not { } last
                        || GetSignedDifference(header.SequenceNumber, last.SequenceNumber) > 0 && GetSignedDifference(header.Timestamp, last.Timestamp) > 0)
                        newestAcknowledgement = header;
                    break;
                case KcpCommand.WindowProbe:
                    _isWindowUpdatePending = true;
                    break;
            }
            datagram = datagram[(KcpHeader.Size + header.Length)..];
        }
        if (newestAcknowledgement is { } newest)
            IncrementFastAckCounts(newest);
        if (_pendingAcknowledgements.Count > 0)
            Flush();
    }

    /// <summary>Sends pending segments and acknowledgements. Must be called every frame.</summary>
    public void Update()
    {
        uint now = clock();
        if (GetSignedDifference(now, _nextFlushAtMs) < 0)
            return;
        _nextFlushAtMs += FlushIntervalMs;
        if (GetSignedDifference(now, _nextFlushAtMs) >= 0)
            _nextFlushAtMs = now + FlushIntervalMs;
        Flush();
    }

    /// <summary>Returns the signed difference between two timestamps or sequence numbers. Both wrap around, so they cannot be compared directly.</summary>
    private static int GetSignedDifference(uint a, uint b) => (int)(a - b);

    private void HandleData(in KcpHeader header, ReadOnlySpan<byte> data)
    {
        int distance = GetSignedDifference(header.SequenceNumber, _nextExpectedSequenceNumber);
        if (distance >= WindowSize || data.Length > MaxReceivedSegmentBytes)
            return;
        _pendingAcknowledgements.Add((header.SequenceNumber, header.Timestamp));
        ref var slot = ref _receivedSegments[header.SequenceNumber % WindowSize];
        if (distance < 0 || slot.HasData)
            return;
        slot = Segment.Copy(data, header.Fragment);
        QueueReadySegments();
    }

    private void QueueReadySegments()
    {
        while (_readySegments.Count < WindowSize && _receivedSegments[_nextExpectedSequenceNumber % WindowSize].HasData)
        {
            _readySegments.Enqueue(_receivedSegments[_nextExpectedSequenceNumber % WindowSize]);
            _receivedSegments[_nextExpectedSequenceNumber++ % WindowSize] = default;
        }
    }

    /// <summary>Returns the number of segments in the next message, 0 if the message is incomplete, or null if it is too long.</summary>
    private int? CountNextMessageSegments(int maxBytes)
    {
        int segmentCount = 0, bytes = 0;
        foreach (var segment in _readySegments)
        {
            segmentCount++;
            bytes += segment.Length;
            if (bytes > maxBytes || segmentCount + segment.Fragment > MaxSegmentsPerMessage)
                return null;
            if (segment.Fragment == 0)
                return segmentCount;
        }
        return 0;
    }

    /// <summary>A part of a message, stored in a pooled array.</summary>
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
