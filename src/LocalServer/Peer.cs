using System.Buffers;
using System.Net;
using System.Net.Sockets;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>The server's end of one KCP session. It has a seat from its first whole message on.</summary>
internal sealed class Peer
{
    private readonly Socket _socket;
    private readonly ArrayBufferWriter<byte> _envelope = new();

    public Peer(uint conv, long kcpUid, Socket socket, SocketAddress address, Func<uint> clock)
    {
        (Conv, KcpUid) = (conv, kcpUid);
        _socket = socket;
        Address = new SocketAddress(address.Family, address.Size);
        address.Buffer[..address.Size].CopyTo(Address.Buffer);
        Session = new KcpSession(conv, clock, SendDatagram);
    }

    public uint Conv { get; }

    /// <summary>Whose session its first datagram said that it is.</summary>
    public long KcpUid { get; }

    public SocketAddress Address { get; }
    public Seat? Seat { get; set; }

    /// <summary>Null once it is over. The rest is remembered so that its late datagrams begin no new session.</summary>
    public KcpSession? Session { get; private set; }

    public void Close() => Session = null;

    public void Send(CSMsgId id, IMessage message)
    {
        _envelope.ResetWrittenCount();
        Envelope.Write(_envelope, id, message);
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
            // It is lost like any other: the session sends it again, or finds the link dead.
        }
    }
}
