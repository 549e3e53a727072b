using System.Buffers.Binary;
using System.Net.Sockets;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>A client's TCP connection. The same class is used for players, spectators and verification servers.</summary>
internal sealed class Connection : IDisposable
{
    private const int HeaderSize = sizeof(int);
    private const int MaxMessageBytes = BattleTcpNetwork.ReceiveBufferSize;

    private readonly Socket _socket;
    private readonly SendQueue _sendQueue = new();
    private byte[] _receiveBuffer = new byte[4096];
    private int _receivedLength;

    public Connection(Socket socket)
    {
        _socket = socket;
        (socket.Blocking, socket.NoDelay) = (false, true);
    }

    public bool IsOpen { get; private set; } = true;

    /// <summary>The time at which the last message was received.</summary>
    public long LastReceivedAtMs { get; set; }

    /// <summary>The player's seat, or null if this is not a connection to a battle.</summary>
    public Seat? Seat { get; set; }

    /// <summary>The last seat that was reserved over this connection.</summary>
    public Seat? ReservedSeat { get; set; }

    /// <summary>True if the client has joined a battle as a spectator.</summary>
    public bool IsSpectator { get; set; }

    public void Send(CSMsgId id, IMessage message)
    {
        if (!IsOpen)
            return;
        byte[] frame = [0, 0, 0, 0, .. EnvelopeCodec.ToBytes(id, message)];
        BinaryPrimitives.WriteInt32LittleEndian(frame, frame.Length - HeaderSize);
        if (_sendQueue.Send(_socket, frame) != SocketError.Success)
            Dispose();
    }

    /// <summary>Sends queued data and passes received frames to the handler. Frames that arrived before a disconnect are still handled.</summary>
    /// <exception cref="InvalidDataException">The length of a frame is invalid.</exception>
    public void Poll(Action<Connection, ReadOnlySpan<byte>> handle)
    {
        if (!IsOpen)
            return;
        bool isBroken = _sendQueue.Flush(_socket) != SocketError.Success;
        // Limit the number of bytes per call, so that one client cannot delay the others.
        for (int read = 0; IsOpen && read < MaxMessageBytes;)
        {
            int length = _socket.Receive(_receiveBuffer.AsSpan(_receivedLength), SocketFlags.None, out var error);
            if (length <= 0)
            {
                isBroken |= error != SocketError.WouldBlock;
                break;
            }
            read += length;
            _receivedLength += length;
            HandleReceivedMessages(handle);
        }
        if (isBroken)
            Dispose();
    }

    public void Dispose()
    {
        IsOpen = false;
        _socket.Dispose();
    }

    private void HandleReceivedMessages(Action<Connection, ReadOnlySpan<byte>> handle)
    {
        var remaining = _receiveBuffer.AsSpan(0, _receivedLength);
        while (IsOpen && remaining.Length >= HeaderSize)
        {
            int length = BinaryPrimitives.ReadInt32LittleEndian(remaining);
            if (length is < 0 or > MaxMessageBytes)
                throw new InvalidDataException("a frame with an invalid length");
            if (length > remaining.Length - HeaderSize)
                break;
            handle(this, remaining.Slice(HeaderSize, length));
            remaining = remaining[(HeaderSize + length)..];
        }
        remaining.CopyTo(_receiveBuffer);
        _receivedLength = remaining.Length;
        if (_receivedLength == _receiveBuffer.Length)
            Array.Resize(ref _receiveBuffer, 2 * _receivedLength);
    }
}
