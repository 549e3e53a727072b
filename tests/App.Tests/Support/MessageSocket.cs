using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Sends and receives message frames over TCP.</summary>
public sealed class MessageSocket : IDisposable
{
    private readonly Socket _socket;
    private readonly SendQueue _sendQueue = new();
    private readonly List<byte> _received = [];
    private readonly byte[] _receiveBuffer = new byte[64 << 10];

    public MessageSocket(Socket socket) => (_socket, socket.Blocking, socket.NoDelay) = (socket, false, true);

    public bool IsOpen { get; private set; } = true;

    public static MessageSocket Connect(string address)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        // Free the port as soon as the socket is closed. Otherwise, the fuzz tests would run out of ports.
        socket.LingerState = new LingerOption(true, 0);
        socket.Connect(IPEndPoint.Parse(address));
        return new MessageSocket(socket);
    }

    public void Send(CSMsgId id, IMessage message) => Send(EnvelopeCodec.ToBytes(id, message));

    public void Send(byte[] body) => SendRaw([.. BitConverter.GetBytes(body.Length), .. body]);

    public void SendRaw(byte[] bytes)
    {
        if (IsOpen)
            _sendQueue.Send(_socket, bytes);
    }

    /// <summary>Returns the next message frame, or null if it has not fully arrived yet.</summary>
    public byte[]? Receive()
    {
        while (IsOpen)
        {
            _sendQueue.Flush(_socket);
            int read = _socket.Receive(_receiveBuffer, SocketFlags.None, out var error);
            if (error == SocketError.WouldBlock)
                break;
            _received.AddRange(_receiveBuffer.AsSpan(0, read));
            if (read == 0)
                Dispose();
        }
        if (_received.Count < 4 || BitConverter.ToInt32([.. _received[..4]]) is var length && _received.Count < 4 + length)
            return null;
        byte[] frame = [.. _received.Slice(4, length)];
        _received.RemoveRange(0, 4 + length);
        return frame;
    }

    public void Dispose()
    {
        IsOpen = false;
        _socket.Dispose();
    }
}
