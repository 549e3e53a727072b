using System.Buffers;
using System.Net;
using System.Net.Sockets;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>A KCP session with a client. The player's seat is set when the first complete message arrives.</summary>
internal sealed class Peer
{
    private readonly Socket _socket;
    private readonly ArrayBufferWriter<byte> _envelope = new();

    public Peer(uint conv, long kcpUid, Socket socket, SocketAddress address, Func<uint> clock)
    {
        (ConversationId, KcpUid) = (conv, kcpUid);
        _socket = socket;
        Address = new SocketAddress(address.Family, address.Size);
        address.Buffer[..address.Size].CopyTo(Address.Buffer);
        Session = new KcpSession(conv, clock, SendDatagram);
    }

    public uint ConversationId { get; }

    /// <summary>The uid from the first datagram, which identifies the player.</summary>
    public long KcpUid { get; }

    public SocketAddress Address { get; }
    public Seat? Seat { get; set; }

    /// <summary>The time at which the last datagram was received, including acknowledgements.</summary>
    public long LastReceivedAtMs { get; set; }

    /// <summary>The KCP session, or null once it has been closed. The server keeps the closed peer so that late datagrams do not open a new session.</summary>
    public KcpSession? Session { get; private set; }

    public void Close() => Session = null;

    public void Send(CSMsgId id, IMessage message)
    {
        _envelope.ResetWrittenCount();
        EnvelopeCodec.Write(_envelope, id, message);
        Session?.Send(_envelope.WrittenSpan);
    }

    private void SendDatagram(ReadOnlySpan<byte> datagram)
    {
        try
        {
            _socket.SendTo(datagram, SocketFlags.None, Address);
        }
        catch (SocketException)
        {
            // Ignore the error, because the KCP session resends lost datagrams.
        }
    }
}
