namespace Frameward.Game.Net;

// Sending, retransmission and the handling of acknowledgements.
public sealed partial class KcpSession
{
    private const int MinResendTimeoutMs = 30, InitialResendTimeoutMs = 200, MaxResendTimeoutMs = 60_000;
    private const int InitialProbeIntervalMs = 7000, MaxProbeIntervalMs = 120_000;
    private const int FastResendAckThreshold = 2, MaxSendsForFastResend = 5, MaxSendsPerSegment = 20;

    private readonly byte[] _datagram = new byte[MaxDatagramBytes];
    private int _datagramLength;

    private long _roundTripMs, _roundTripVariationMs;
    private uint _resendTimeoutMs = InitialResendTimeoutMs;
    private uint _probeIntervalMs, _nextProbeAtMs;

    private void Flush()
    {
        uint now = clock();
        foreach (var (number, time) in _pendingAcknowledgements)
            Write(KcpCommand.Acknowledgement, time, number);
        _pendingAcknowledgements.Clear();
        if (UpdateProbeTimerAndCheckIfDue(now))
            Write(KcpCommand.WindowProbe);
        if (_isWindowUpdatePending)
            Write(KcpCommand.WindowReply);
        _isWindowUpdatePending = false;

        while (GetSignedDifference(_nextSequenceNumber, _oldestUnacknowledgedNumber) < Math.Min(WindowSize, _peerWindowSize)
            && _sendQueue.TryDequeue(out var segment))
            _sendWindow[_nextSequenceNumber++ % WindowSize] = new SentSegment { Segment = segment };
        for (uint number = _oldestUnacknowledgedNumber; number != _nextSequenceNumber; number++)
            WriteSegmentIfDue(number, now);
        SendDatagram();
    }

    // Returns whether to send a window probe. Without probes, a lost window update could block sending forever.
    private bool UpdateProbeTimerAndCheckIfDue(uint now)
    {
        if (_peerWindowSize > 0)
        {
            _probeIntervalMs = 0;
            return false;
        }
        bool isProbing = _probeIntervalMs > 0;
        if (isProbing && GetSignedDifference(now, _nextProbeAtMs) < 0)
            return false;
        _probeIntervalMs = isProbing ? Math.Min(_probeIntervalMs + _probeIntervalMs / 2, MaxProbeIntervalMs) : InitialProbeIntervalMs;
        _nextProbeAtMs = now + _probeIntervalMs;
        return isProbing;
    }

    private void WriteSegmentIfDue(uint number, uint now)
    {
        ref var entry = ref _sendWindow[number % WindowSize];
        if (!entry.Segment.HasData)
            return;
        if (entry.SendCount == 0)
            entry.ResendTimeoutMs = _resendTimeoutMs;
        else if (GetSignedDifference(now, entry.SentAtMs + entry.ResendTimeoutMs) >= 0)
            entry.ResendTimeoutMs += entry.ResendTimeoutMs / 2;
        else if (entry.FastAckCount >= FastResendAckThreshold && entry.SendCount <= MaxSendsForFastResend)
            entry.FastAckCount = 0;
        else
            return;
        entry.SentAtMs = now;
        IsDead |= ++entry.SendCount >= MaxSendsPerSegment;
        Write(KcpCommand.Data, now, number, entry.Segment);
    }

    private void Write(KcpCommand command, uint time = 0, uint number = 0, in Segment segment = default)
    {
        if (_datagramLength + KcpHeader.Size + segment.Length > MaxDatagramBytes)
            SendDatagram();
        var target = _datagram.AsSpan(_datagramLength);
        new KcpHeader(conv, command, segment.Fragment, (ushort)(WindowSize - _readySegments.Count), time, number, _nextExpectedSequenceNumber,
            segment.Length).Write(target);
        segment.Bytes.CopyTo(target[KcpHeader.Size..]);
        _datagramLength += KcpHeader.Size + segment.Length;
    }

    private void SendDatagram()
    {
        int length = _datagramLength;
        _datagramLength = 0;
        if (length > 0)
            output(_datagram.AsSpan(0, length));
    }

    private void HandleAcknowledgement(in KcpHeader header)
    {
        if (GetSignedDifference(clock(), header.Timestamp) is >= 0 and var roundTripMs)
            UpdateResendTimeout(roundTripMs);
        if (GetSignedDifference(header.SequenceNumber, _oldestUnacknowledgedNumber) >= 0 && GetSignedDifference(header.SequenceNumber, _nextSequenceNumber) < 0)
            ReleaseSegment(header.SequenceNumber);
    }

    private void UpdateResendTimeout(long roundTripMs)
    {
        if (_roundTripMs == 0)
        {
            (_roundTripMs, _roundTripVariationMs) = (roundTripMs, roundTripMs / 2);
        }
        else
        {
            _roundTripVariationMs = (3 * _roundTripVariationMs + Math.Abs(roundTripMs - _roundTripMs)) / 4;
            _roundTripMs = Math.Max(1, (7 * _roundTripMs + roundTripMs) / 8);
        }
        _resendTimeoutMs = (uint)Math.Clamp(_roundTripMs + Math.Max(FlushIntervalMs, 4 * _roundTripVariationMs), MinResendTimeoutMs, MaxResendTimeoutMs);
    }

    // Increments the counter of each unacknowledged segment that was sent before the acknowledged one. Segments with a high count are probably lost and are
    // resent before their timeout.
    private void IncrementFastAckCounts(in KcpHeader acknowledged)
    {
        if (GetSignedDifference(acknowledged.SequenceNumber, _nextSequenceNumber) >= 0)
            return;
        for (uint number = _oldestUnacknowledgedNumber; number != _nextSequenceNumber && GetSignedDifference(number, acknowledged.SequenceNumber) < 0; number++)
        {
            ref var entry = ref _sendWindow[number % WindowSize];
            if (GetSignedDifference(entry.SentAtMs, acknowledged.Timestamp) <= 0)
                entry.FastAckCount++;
        }
    }

    private void ReleaseAcknowledgedSegments(uint expected)
    {
        while (_oldestUnacknowledgedNumber != _nextSequenceNumber && GetSignedDifference(_oldestUnacknowledgedNumber, expected) < 0)
            ReleaseSegment(_oldestUnacknowledgedNumber);
    }

    private void ReleaseSegment(uint number)
    {
        _sendWindow[number % WindowSize].Segment.Release();
        _sendWindow[number % WindowSize] = default;
        while (_oldestUnacknowledgedNumber != _nextSequenceNumber && !_sendWindow[_oldestUnacknowledgedNumber % WindowSize].Segment.HasData)
            _oldestUnacknowledgedNumber++;
    }

    /// <summary>A segment that has been sent but not yet acknowledged.</summary>
    private struct SentSegment
    {
        public Segment Segment;
        public uint SentAtMs, ResendTimeoutMs;
        public int SendCount, FastAckCount;
    }
}
