using System.Buffers;

namespace Frameward.Game.Net;

/// <summary>One side of a KCP conversation: whole messages, in order and once each, over datagrams that may get lost, doubled or overtaken.</summary>
/// <remarks>
/// It knows no socket and no clock of its own, and allocates nothing once warm. The settings are those of a fight, which would rather
/// send twice than wait: acknowledgements and messages leave at once, and there is no congestion window.
/// </remarks>
public sealed partial class KcpSession(uint conv, Func<uint> clock, Action<ReadOnlySpan<byte>> output)
{
    public const int MostDatagramBytes = 1400;

    private const int PieceBytes = MostDatagramBytes - KcpHeader.Size;
    private const int Window = 128;
    private const int MostPieces = Window - 1;
    private const int MostQueued = 32 * Window;

    /// <summary>The peer may cut its messages otherwise, but no network carries larger datagrams in one piece.</summary>
    private const int MostBytesOfPeersPiece = 2048;

    private const int Interval = 20;

    // Sending: pieces queue until the window lets them have a number, then they stay in flight until they are acknowledged.
    private readonly Queue<Piece> _queued = new();
    private readonly Flight[] _inFlight = new Flight[Window];
    private uint _oldest, _nextNumber;
    private int _peerWindow = Window;

    // Receiving: pieces wait in the place of their number until all before them have come.
    private readonly Piece[] _arrived = new Piece[Window];
    private readonly Queue<Piece> _ready = new();
    private readonly List<(uint Number, uint Time)> _owed = [];
    private uint _expected;
    private bool _owesWindow;

    private uint _flushDue = clock();

    /// <summary>The peer does not answer, or has sent a message that nobody can take. The owner closes the session.</summary>
    public bool IsDead { get; private set; }

    /// <summary>The pieces that the peer does not have yet, as far as is known here.</summary>
    public int Unacknowledged => _queued.Count + Ahead(_nextNumber, _oldest);

    /// <summary>False when the message is too long, or too much waits already.</summary>
    public bool Send(ReadOnlySpan<byte> message)
    {
        int pieces = Math.Max(1, (message.Length + PieceBytes - 1) / PieceBytes);
        if (pieces > MostPieces || _queued.Count + pieces > MostQueued)
            return false;
        while (pieces-- > 0)
        {
            int length = Math.Min(message.Length, PieceBytes);
            _queued.Enqueue(Piece.Copy(message[..length], (byte)pieces));
            message = message[length..];
        }
        Flush();
        return true;
    }

    /// <summary>Takes the next message if all of it is there.</summary>
    public bool TryReceive(Span<byte> buffer, out int length)
    {
        length = 0;
        int pieces = CountPiecesOfMessage(buffer.Length);
        if (pieces == 0)
            return false;
        _owesWindow |= _ready.Count == Window;
        while (pieces-- > 0)
        {
            var piece = _ready.Dequeue();
            piece.Bytes.CopyTo(buffer[length..]);
            length += piece.Length;
            piece.Free();
        }
        MakeReady();
        return true;
    }

    /// <summary>Takes a datagram of the peer, up to its first segment that makes no sense.</summary>
    public void Input(ReadOnlySpan<byte> datagram)
    {
        KcpHeader? leading = null;
        while (KcpHeader.TryRead(datagram, out var header) && header.Conv == conv)
        {
            _peerWindow = header.Window;
            FreeBelow(header.Expected);
            switch (header.Command)
            {
                case KcpCommand.Data:
                    TakeData(header, datagram.Slice(KcpHeader.Size, header.Length));
                    break;
                case KcpCommand.Acknowledgement:
                    TakeAcknowledgement(header);
                    if (leading is not { } last || Ahead(header.Number, last.Number) > 0 && Ahead(header.Time, last.Time) > 0)
                        leading = header;
                    break;
                case KcpCommand.WindowQuestion:
                    _owesWindow = true;
                    break;
            }
            datagram = datagram[(KcpHeader.Size + header.Length)..];
        }
        if (leading is { } newest)
            CountSkips(newest);
        if (_owed.Count > 0)
            Flush();
    }

    /// <summary>Lets the timers run; to be called every frame.</summary>
    public void Update()
    {
        uint now = clock();
        if (Ahead(now, _flushDue) < 0)
            return;
        _flushDue += Interval;
        if (Ahead(now, _flushDue) >= 0)
            _flushDue = now + Interval;
        Flush();
    }

    /// <summary>Times and numbers wrap, so only their differences count.</summary>
    private static int Ahead(uint a, uint b) => (int)(a - b);

    private void TakeData(in KcpHeader header, ReadOnlySpan<byte> data)
    {
        int ahead = Ahead(header.Number, _expected);
        if (ahead >= Window || data.Length > MostBytesOfPeersPiece)
            return;
        _owed.Add((header.Number, header.Time));
        ref var place = ref _arrived[header.Number % Window];
        if (ahead < 0 || place.Exists)
            return;
        place = Piece.Copy(data, header.Fragment);
        MakeReady();
    }

    private void MakeReady()
    {
        while (_ready.Count < Window && _arrived[_expected % Window].Exists)
        {
            _ready.Enqueue(_arrived[_expected % Window]);
            _arrived[_expected++ % Window] = default;
        }
    }

    /// <summary>0 while the next message is not whole.</summary>
    private int CountPiecesOfMessage(int mostBytes)
    {
        int pieces = 0, bytes = 0;
        foreach (var piece in _ready)
        {
            pieces++;
            bytes += piece.Length;
            if (bytes > mostBytes || pieces + piece.Fragment > MostPieces)
            {
                IsDead = true;
                return 0;
            }
            if (piece.Fragment == 0)
                return pieces;
        }
        return 0;
    }

    /// <summary>A part of a message, in a borrowed array.</summary>
    private readonly record struct Piece(byte[]? Array, int Length, byte Fragment)
    {
        public bool Exists => Array != null;
        public ReadOnlySpan<byte> Bytes => Array.AsSpan(0, Length);

        public static Piece Copy(ReadOnlySpan<byte> bytes, byte fragment)
        {
            byte[] array = ArrayPool<byte>.Shared.Rent(bytes.Length);
            bytes.CopyTo(array);
            return new Piece(array, bytes.Length, fragment);
        }

        public void Free()
        {
            if (Array != null)
                ArrayPool<byte>.Shared.Return(Array);
        }
    }
}
