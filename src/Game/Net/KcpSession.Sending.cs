namespace Frameward.Game.Net;

// What goes out when, and what the acknowledgements tell about it.
public sealed partial class KcpSession
{
    private const int ShortestTimeout = 30, FirstTimeout = 200, LongestTimeout = 60_000;
    private const int FirstQuestionWait = 7000, LongestQuestionWait = 120_000;
    private const int SkipsForResend = 2, MostSendingsForResend = 5, SendingsOfDeadLink = 20;

    private readonly byte[] _datagram = new byte[MostDatagramBytes];
    private int _datagramLength;

    private long _roundTrip, _variation;
    private uint _timeout = FirstTimeout;
    private uint _questionWait, _questionDue;

    private void Flush()
    {
        uint now = clock();
        foreach (var (number, time) in _owed)
            Write(KcpCommand.Acknowledgement, time, number);
        _owed.Clear();
        if (IsQuestionDue(now))
            Write(KcpCommand.WindowQuestion);
        if (_owesWindow)
            Write(KcpCommand.WindowAnswer);
        _owesWindow = false;

        while (Ahead(_nextNumber, _oldest) < Math.Min(Window, _peerWindow) && _queued.TryDequeue(out var piece))
            _inFlight[_nextNumber++ % Window] = new Flight { Piece = piece };
        for (uint number = _oldest; number != _nextNumber; number++)
            WriteIfDue(number, now);
        EndDatagram();
    }

    // While the peer's window is closed it is asked now and then: its word that there is room again may get lost.
    private bool IsQuestionDue(uint now)
    {
        if (_peerWindow > 0)
        {
            _questionWait = 0;
            return false;
        }
        bool isWaiting = _questionWait > 0;
        if (isWaiting && Ahead(now, _questionDue) < 0)
            return false;
        _questionWait = isWaiting ? Math.Min(_questionWait + _questionWait / 2, LongestQuestionWait) : FirstQuestionWait;
        _questionDue = now + _questionWait;
        return isWaiting;
    }

    private void WriteIfDue(uint number, uint now)
    {
        ref var flight = ref _inFlight[number % Window];
        if (!flight.Piece.Exists)
            return;
        if (flight.Sendings == 0)
            flight.Timeout = _timeout;
        else if (Ahead(now, flight.SentAt + flight.Timeout) >= 0)
            flight.Timeout += flight.Timeout / 2;
        else if (flight.Skips >= SkipsForResend && flight.Sendings <= MostSendingsForResend)
            flight.Skips = 0;
        else
            return;
        flight.SentAt = now;
        IsDead |= ++flight.Sendings >= SendingsOfDeadLink;
        Write(KcpCommand.Data, now, number, flight.Piece);
    }

    private void Write(KcpCommand command, uint time = 0, uint number = 0, in Piece piece = default)
    {
        if (_datagramLength + KcpHeader.Size + piece.Length > MostDatagramBytes)
            EndDatagram();
        var room = _datagram.AsSpan(_datagramLength);
        new KcpHeader(conv, command, piece.Fragment, (ushort)(Window - _ready.Count), time, number, _expected, piece.Length).Write(room);
        piece.Bytes.CopyTo(room[KcpHeader.Size..]);
        _datagramLength += KcpHeader.Size + piece.Length;
    }

    private void EndDatagram()
    {
        int length = _datagramLength;
        _datagramLength = 0;
        if (length > 0)
            output(_datagram.AsSpan(0, length));
    }

    private void TakeAcknowledgement(in KcpHeader header)
    {
        if (Ahead(clock(), header.Time) is >= 0 and var roundTrip)
            FitTimeout(roundTrip);
        if (Ahead(header.Number, _oldest) >= 0 && Ahead(header.Number, _nextNumber) < 0)
            Free(header.Number);
    }

    private void FitTimeout(long roundTrip)
    {
        if (_roundTrip == 0)
        {
            (_roundTrip, _variation) = (roundTrip, roundTrip / 2);
        }
        else
        {
            _variation = (3 * _variation + Math.Abs(roundTrip - _roundTrip)) / 4;
            _roundTrip = Math.Max(1, (7 * _roundTrip + roundTrip) / 8);
        }
        _timeout = (uint)Math.Clamp(_roundTrip + Math.Max(Interval, 4 * _variation), ShortestTimeout, LongestTimeout);
    }

    // A piece that a later one has overtaken is probably lost.
    private void CountSkips(in KcpHeader acknowledged)
    {
        if (Ahead(acknowledged.Number, _nextNumber) >= 0)
            return;
        for (uint number = _oldest; number != _nextNumber && Ahead(number, acknowledged.Number) < 0; number++)
        {
            ref var flight = ref _inFlight[number % Window];
            if (Ahead(flight.SentAt, acknowledged.Time) <= 0)
                flight.Skips++;
        }
    }

    private void FreeBelow(uint expected)
    {
        while (_oldest != _nextNumber && Ahead(_oldest, expected) < 0)
            Free(_oldest);
    }

    private void Free(uint number)
    {
        _inFlight[number % Window].Piece.Free();
        _inFlight[number % Window] = default;
        while (_oldest != _nextNumber && !_inFlight[_oldest % Window].Piece.Exists)
            _oldest++;
    }

    /// <summary>A piece that was sent and is not acknowledged.</summary>
    private struct Flight
    {
        public Piece Piece;
        public uint SentAt, Timeout;
        public int Sendings, Skips;
    }
}
