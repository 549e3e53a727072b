using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>Stands in for a game server and a battle server on the loopback: the least that lets a client play. It is not meant for production.</summary>
/// <remarks>It has no thread: everything happens in <see cref="Poll"/>. This file holds the sockets, the other one what is said over them.</remarks>
public sealed partial class Server : IDisposable
{
    private const int MaxConnections = 64;
    private const int MaxPeers = 256;
    private const int MaxDatagramsPerPoll = 4096;

    private readonly Socket _tcp = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { Blocking = false };
    private readonly Socket _udp = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { Blocking = false };
    private readonly List<Connection> _connections = [];
    private readonly List<Peer> _peers = [];
    private readonly HashSet<string> _loggedWarnings = [];
    private readonly byte[] _receiveBuffer = new byte[ushort.MaxValue];
    private readonly SocketAddress _sender = new(AddressFamily.InterNetwork);
    private readonly Action<Connection, ReadOnlySpan<byte>> _handleFrame;
    private readonly Func<string, string?> _readFile;
    private readonly uint? _seed;
    private long _now;

    /// <param name="readFile">The text of a file of the content, by its path without ending; null when there is none.</param>
    /// <param name="port">For TCP and UDP; 0 takes free ones.</param>
    /// <param name="seed">Of every battle; null for another one each time.</param>
    /// <exception cref="SocketException">The port is taken.</exception>
    public Server(Func<string, string?> readFile, int port = 0, uint? seed = null)
    {
        (_readFile, _seed, _handleFrame) = (readFile, seed, HandleFrame);
        try
        {
            _tcp.Bind(new IPEndPoint(IPAddress.Loopback, port));
            _tcp.Listen();
            _udp.Bind(new IPEndPoint(IPAddress.Loopback, port));
        }
        catch (SocketException)
        {
            Dispose();
            throw;
        }
        Address = _tcp.LocalEndPoint!.ToString()!;
        UdpAddress = _udp.LocalEndPoint!.ToString()!;
    }

    /// <summary>"host:port" of game links and battle links.</summary>
    public string Address { get; }

    public string UdpAddress { get; }

    /// <summary>Does all that is due. No peer can make it throw.</summary>
    /// <param name="nowMs">Real time, from any beginning.</param>
    public void Poll(long nowMs)
    {
        _now = nowMs;
        try
        {
            AcceptConnections();
            PollConnections();
            ReadDatagrams();
            UpdateBattles();
            UpdateSpectators();
            foreach (var peer in _peers)
                peer.Session?.Update();
        }
        catch (Exception e)
        {
            if (_loggedWarnings.Add(e.GetType().Name))
                Log.Exception(e, "Server");
        }
    }

    public void Dispose()
    {
        _tcp.Dispose();
        _udp.Dispose();
        _connections.ForEach(connection => connection.Dispose());
        _connections.Clear();
    }

    private void AcceptConnections()
    {
        for (int i = 0; i < MaxConnections && _tcp.Poll(0, SelectMode.SelectRead); i++)
        {
            try
            {
                var socket = _tcp.Accept();
                if (_connections.Count < MaxConnections)
                {
                    _connections.Add(new Connection(socket));
                    continue;
                }
                socket.Dispose();
                WarnDropped("a link beyond the most that are served");
            }
            catch (SocketException)
            {
                // The caller has hung up already.
            }
        }
    }

    private void PollConnections()
    {
        foreach (var connection in _connections)
        {
            try
            {
                connection.Poll(_handleFrame);
            }
            catch (Exception e)
            {
                WarnClosed(e);
                connection.Dispose();
            }
        }
        _connections.RemoveAll(static connection => !connection.IsOpen);
    }

    private void ReadDatagrams()
    {
        for (int i = 0; i < MaxDatagramsPerPoll && _udp.Poll(0, SelectMode.SelectRead); i++)
        {
            int length;
            try
            {
                length = _udp.ReceiveFrom(_receiveBuffer, SocketFlags.None, _sender);
            }
            catch (SocketException)
            {
                continue; // some systems tell here that an earlier datagram found nobody
            }
            if (FindPeer(_receiveBuffer.AsSpan(0, length)) is not { } peer)
            {
                WarnDropped("a foreign datagram");
            }
            else if (peer.Session is { } session)
            {
                session.Input(_receiveBuffer.AsSpan(0, length));
                ReadMessages(peer);
            }
        }
    }

    /// <summary>The first piece of an unknown conversation begins a session if it names a player, so strangers cost no memory.</summary>
    /// <remarks>When there are too many, the oldest that serves no seat goes.</remarks>
    private Peer? FindPeer(ReadOnlySpan<byte> datagram)
    {
        if (!KcpHeader.TryRead(datagram, out var header))
            return null;
        foreach (var known in _peers)
            if (known.Conv == header.Conv)
                return known.Address.Equals(_sender) ? known : null;
        if (header is not { Command: KcpCommand.Data, SequenceNumber: 0, Length: >= sizeof(long) })
            return null;
        long kcpUid = BinaryPrimitives.ReadInt64LittleEndian(datagram[KcpHeader.Size..]);
        if (FindSeatByKcpUid(kcpUid) == null)
            return null;
        // A player has one session that begins, and one that has begun.
        _peers.Find(peer => peer.KcpUid == kcpUid && peer is { Seat: null, Session: not null })?.Close();
        if (_peers.Count == MaxPeers && !_peers.Remove(_peers.Find(static peer => peer.Session == null || peer.Seat == null)!))
            return null;
        _peers.Add(new Peer(header.Conv, kcpUid, _udp, _sender, () => (uint)_now));
        return _peers[^1];
    }

    private void ReadMessages(Peer peer)
    {
        try
        {
            while (peer.Session?.TryReceive(_receiveBuffer, out int length) == true)
            {
                if (length < sizeof(long) || !Envelope.TryRead(_receiveBuffer.AsSpan(sizeof(long)..length), out int id, out var body))
                    throw new InvalidDataException("a message without an envelope");
                HandleKcpMessage(peer, BinaryPrimitives.ReadInt64LittleEndian(_receiveBuffer), (CSMsgId)id, body);
            }
        }
        catch (Exception e)
        {
            // Only by its battle link can a client be told that its session is over.
            WarnClosed(e);
            peer.Close();
            peer.Seat?.ChangePeer(null);
            peer.Seat?.Connection?.Dispose();
        }
    }

    private void WarnClosed(Exception reason)
    {
        if (reason is InvalidDataException or InvalidProtocolBufferException)
            WarnOnce("closed a link for " + (reason is InvalidDataException ? reason.Message : "a damaged message"));
        else if (_loggedWarnings.Add(reason.GetType().Name))
            Log.Exception(reason, "Server");
    }

    private void WarnDropped(string what) => WarnOnce("dropped " + what);

    /// <summary>Each text once: a peer must not be able to fill the log. So no text holds what a peer can choose freely.</summary>
    private void WarnOnce(string text)
    {
        if (_loggedWarnings.Add(text))
            Log.Warn("Server: " + text);
    }
}
