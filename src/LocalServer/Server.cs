using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Frameward.Game.Net;

namespace Frameward.LocalServer;

/// <summary>A minimal game server and battle server for local play, not for production.</summary>
/// <remarks>The server has no thread of its own and does all its work in <see cref="Poll"/>.</remarks>
public sealed partial class Server : IDisposable
{
    private const int MaxConnections = 64;
    private const int MaxPeers = 256;
    private const int MaxDatagramsPerPoll = 4096;

    private readonly Socket _tcpListener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { Blocking = false };
    private readonly Socket _udp = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { Blocking = false };
    private readonly List<Connection> _connections = [];
    private readonly List<Peer> _peers = [];
    private readonly HashSet<string> _loggedWarnings = [];
    private readonly byte[] _receiveBuffer = new byte[ushort.MaxValue];
    private readonly SocketAddress _senderAddress = new(AddressFamily.InterNetwork);
    private readonly Action<Connection, ReadOnlySpan<byte>> _handleTcpMessage;
    private readonly Func<string, string?> _readFile;
    private readonly uint? _seed;
    private long _nowMs;

    /// <param name="readFile">Takes the path of a content file without its extension, and returns the file's text, or null if the file does not exist.</param>
    /// <param name="port">The port for TCP and UDP. 0 selects free ports.</param>
    /// <param name="seed">The random seed for all battles. If null, each battle gets a random seed.</param>
    /// <exception cref="SocketException">The port is in use.</exception>
    public Server(Func<string, string?> readFile, int port = 0, uint? seed = null)
    {
        (_readFile, _seed, _handleTcpMessage) = (readFile, seed, HandleTcpMessage);
        try
        {
            _tcpListener.Bind(new IPEndPoint(IPAddress.Loopback, port));
            _tcpListener.Listen();
            _udp.Bind(new IPEndPoint(IPAddress.Loopback, port));
        }
        catch (SocketException)
        {
            Dispose();
            throw;
        }
        Address = _tcpListener.LocalEndPoint!.ToString()!;
        UdpAddress = _udp.LocalEndPoint!.ToString()!;
    }

    /// <summary>The TCP address as "host:port".</summary>
    public string Address { get; }

    public string UdpAddress { get; }

    /// <summary>Processes all network events and updates the battles. Never throws, even if a client sends invalid data.</summary>
    /// <param name="nowMs">The current time of a monotonic clock, in ms.</param>
    public void Poll(long nowMs)
    {
        _nowMs = nowMs;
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
        _tcpListener.Dispose();
        _udp.Dispose();
        _connections.ForEach(connection => connection.Dispose());
        _connections.Clear();
    }

    private void AcceptConnections()
    {
        for (int i = 0; i < MaxConnections && _tcpListener.Poll(0, SelectMode.SelectRead); i++)
        {
            try
            {
                var socket = _tcpListener.Accept();
                if (_connections.Count < MaxConnections)
                {
                    _connections.Add(new Connection(socket));
                    continue;
                }
                socket.Dispose();
                LogDroppedTraffic("a connection, because there are too many");
            }
            catch (SocketException)
            {
                // The client has already closed the connection.
            }
        }
    }

    private void PollConnections()
    {
        foreach (var connection in _connections)
        {
            try
            {
                connection.Poll(_handleTcpMessage);
            }
            catch (Exception e)
            {
                LogClosedConnection(e);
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
                length = _udp.ReceiveFrom(_receiveBuffer, SocketFlags.None, _senderAddress);
            }
            catch (SocketException)
            {
                continue; // on some systems, this reports that an earlier datagram could not be delivered
            }
            if (FindOrCreatePeer(_receiveBuffer.AsSpan(0, length)) is not { } peer)
            {
                LogDroppedTraffic("a datagram that belongs to no session");
            }
            else if (peer.Session is { } session)
            {
                peer.LastReceivedAtMs = _nowMs;
                session.Input(_receiveBuffer.AsSpan(0, length));
                HandleReceivedMessages(peer);
            }
        }
    }

    /// <summary>Returns the KCP session for a datagram, or null if there is none.</summary>
    /// <remarks>
    /// A new session is only created if the datagram contains a player's uid. If the maximum number of sessions has been reached, the new session replaces the
    /// oldest session that is closed or unused.
    /// </remarks>
    private Peer? FindOrCreatePeer(ReadOnlySpan<byte> datagram)
    {
        if (!KcpHeader.TryRead(datagram, out var header))
            return null;
        foreach (var known in _peers)
            if (known.ConversationId == header.ConversationId)
                return known.Address.Equals(_senderAddress) ? known : null;
        if (header is not { Command: KcpCommand.Data, SequenceNumber: 0, Length: >= sizeof(long) })
            return null;
        long kcpUid = BinaryPrimitives.ReadInt64LittleEndian(datagram[KcpHeader.Size..]);
        if (FindSeatByKcpUid(kcpUid) == null)
            return null;
        // Close an earlier session of this player if it is still waiting for its first message.
        _peers.Find(peer => peer.KcpUid == kcpUid && peer is { Seat: null, Session: not null })?.Close();
        if (_peers.Count == MaxPeers && !_peers.Remove(_peers.Find(static peer => peer.Session == null || peer.Seat == null)!))
            return null;
        _peers.Add(new Peer(header.ConversationId, kcpUid, _udp, _senderAddress, () => (uint)_nowMs));
        return _peers[^1];
    }

    private void HandleReceivedMessages(Peer peer)
    {
        try
        {
            while (peer.Session?.TryReceive(_receiveBuffer, out int length) == true)
            {
                if (length < sizeof(long) || !EnvelopeCodec.TryRead(_receiveBuffer.AsSpan(sizeof(long)..length), out int id, out var body))
                    throw new InvalidDataException("a message without an envelope");
                HandleKcpMessage(peer, BinaryPrimitives.ReadInt64LittleEndian(_receiveBuffer), (CSMsgId)id, body);
            }
        }
        catch (Exception e)
        {
            LogClosedConnection(e);
            peer.Close();
            peer.Seat?.ReplacePeer(null);
            // Also close the TCP connection, so that the client reconnects immediately instead of after a timeout.
            peer.Seat?.Connection?.Dispose();
        }
    }

    private void LogClosedConnection(Exception reason)
    {
        if (reason is InvalidDataException or InvalidProtocolBufferException)
            LogWarningOnce("closed a connection because of " + (reason is InvalidDataException ? reason.Message : "a message that cannot be parsed"));
        else if (_loggedWarnings.Add(reason.GetType().Name))
            Log.Exception(reason, "Server");
    }

    private void LogDroppedTraffic(string what) => LogWarningOnce("dropped " + what);

    /// <summary>Logs each distinct message only once. Messages must not contain client data, because clients could flood the log by varying the data.</summary>
    private void LogWarningOnce(string text)
    {
        if (_loggedWarnings.Add(text))
            Log.Warn("Server: " + text);
    }
}
