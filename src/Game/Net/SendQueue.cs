using System.Net.Sockets;

namespace Frameward.Game.Net;

/// <summary>The bytes that a socket which never blocks has not taken yet.</summary>
public sealed class SendQueue
{
    /// <summary>A peer that leaves so much unread is gone.</summary>
    private const int MostBytes = 16 << 20;

    private byte[] _bytes = [];
    private int _start, _end;

    public bool IsEmpty => _start == _end;

    /// <summary>Sends behind what waits, and keeps what the socket does not take.</summary>
    public SocketError Send(Socket socket, ReadOnlySpan<byte> bytes)
    {
        int waiting = _end - _start;
        if (bytes.Length > MostBytes - waiting)
            return SocketError.NoBufferSpaceAvailable;
        if (bytes.Length > _bytes.Length - _end)
        {
            byte[] room = waiting + bytes.Length <= _bytes.Length ? _bytes : new byte[2 * (waiting + bytes.Length)];
            _bytes.AsSpan(_start, waiting).CopyTo(room);
            (_bytes, _start, _end) = (room, 0, waiting);
        }
        bytes.CopyTo(_bytes.AsSpan(_end));
        _end += bytes.Length;
        return Flush(socket);
    }

    /// <summary>Sends as much as the socket takes now.</summary>
    public SocketError Flush(Socket socket)
    {
        while (!IsEmpty)
        {
            int sent = socket.Send(_bytes.AsSpan(_start, _end - _start), SocketFlags.None, out var error);
            if (error != SocketError.Success)
                return error == SocketError.WouldBlock ? SocketError.Success : error;
            _start += sent;
        }
        Clear();
        return SocketError.Success;
    }

    public void Clear() => _start = _end = 0;
}
