using System.Buffers.Binary;
using System.Net.Sockets;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>The server's end of one TCP link. What it is for shows only in what is asked over it.</summary>
internal sealed class Connection : IDisposable
{
    private const int Header = sizeof(int);
    private const int MostFrameBytes = BattleTcpNetwork.BufferSize;

    private readonly Socket _socket;
    private readonly SendQueue _unsent = new();
    private byte[] _received = new byte[4096];
    private int _filled;

    public Connection(Socket socket)
    {
        _socket = socket;
        (socket.Blocking, socket.NoDelay) = (false, true);
    }

    public bool IsOpen { get; private set; } = true;

    /// <summary>When the last message came.</summary>
    public long HeardAt { get; set; }

    /// <summary>The seat whose battle link this is.</summary>
    public Seat? Seat { get; set; }

    /// <summary>The seat that was last asked for over this game link.</summary>
    public Seat? Booked { get; set; }

    /// <summary>It has been let into a battle to look on.</summary>
    public bool IsWatcher { get; set; }

    public void Send(CSMsgId id, IMessage message)
    {
        if (!IsOpen)
            return;
        byte[] frame = [0, 0, 0, 0, .. Envelope.ToBytes(id, message)];
        BinaryPrimitives.WriteInt32LittleEndian(frame, frame.Length - Header);
        if (_unsent.Send(_socket, frame) != SocketError.Success)
            Dispose();
    }

    /// <summary>Sends what waits and hands over each whole frame that has come, also those before a close.</summary>
    /// <exception cref="InvalidDataException">A frame has an impossible length.</exception>
    public void Poll(Action<Connection, ReadOnlySpan<byte>> handle)
    {
        if (!IsOpen)
            return;
        bool isBroken = _unsent.Flush(_socket) != SocketError.Success;
        // One that sends without end must not keep the others waiting.
        for (int read = 0; IsOpen && read < MostFrameBytes;)
        {
            int length = _socket.Receive(_received.AsSpan(_filled), SocketFlags.None, out var error);
            if (length <= 0)
            {
                isBroken |= error != SocketError.WouldBlock;
                break;
            }
            read += length;
            _filled += length;
            CutFrames(handle);
        }
        if (isBroken)
            Dispose();
    }

    public void Dispose()
    {
        IsOpen = false;
        _socket.Dispose();
    }

    private void CutFrames(Action<Connection, ReadOnlySpan<byte>> handle)
    {
        var rest = _received.AsSpan(0, _filled);
        while (IsOpen && rest.Length >= Header)
        {
            int length = BinaryPrimitives.ReadInt32LittleEndian(rest);
            if (length is < 0 or > MostFrameBytes)
                throw new InvalidDataException("a frame of an impossible length");
            if (length > rest.Length - Header)
                break;
            handle(this, rest.Slice(Header, length));
            rest = rest[(Header + length)..];
        }
        rest.CopyTo(_received);
        _filled = rest.Length;
        if (_filled == _received.Length)
            Array.Resize(ref _received, 2 * _filled);
    }
}
