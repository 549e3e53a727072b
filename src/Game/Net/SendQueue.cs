using System.Net.Sockets;

namespace Frameward.Game.Net;

/// <summary>Stores the bytes that a non-blocking socket has not accepted yet.</summary>
public sealed class SendQueue
{
    /// <summary>The maximum size of the queue. Sending fails if the queue fills up because the peer reads too slowly.</summary>
    private const int MaxBytes = 16 << 20;

    private byte[] _buffer = [];
    private int _start, _end;

    public bool IsEmpty => _start == _end;

    /// <summary>Queues the bytes, then sends as much of the queue as the socket accepts.</summary>
    public SocketError Send(Socket socket, ReadOnlySpan<byte> bytes)
    {
        int pendingLength = _end - _start;
        if (bytes.Length > MaxBytes - pendingLength)
            return SocketError.NoBufferSpaceAvailable;
        if (bytes.Length > _buffer.Length - _end)
        {
            byte[] buffer = pendingLength + bytes.Length <= _buffer.Length ? _buffer : new byte[2 * (pendingLength + bytes.Length)];
            _buffer.AsSpan(_start, pendingLength).CopyTo(buffer);
            (_buffer, _start, _end) = (buffer, 0, pendingLength);
        }
        bytes.CopyTo(_buffer.AsSpan(_end));
        _end += bytes.Length;
        return Flush(socket);
    }

    /// <summary>Sends as many queued bytes as the socket accepts.</summary>
    public SocketError Flush(Socket socket)
    {
        while (!IsEmpty)
        {
            int sent = socket.Send(_buffer.AsSpan(_start, _end - _start), SocketFlags.None, out var error);
            if (error != SocketError.Success)
                return error == SocketError.WouldBlock ? SocketError.Success : error;
            _start += sent;
        }
        Clear();
        return SocketError.Success;
    }

    public void Clear() => _start = _end = 0;
}
