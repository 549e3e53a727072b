using System.Net;
using System.Net.Sockets;
using Frameward.LocalServer;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>A proxy that can simulate network problems between a client and the server.</summary>
public sealed class NetworkProxy : IDisposable
{
    private readonly Server _server;
    private readonly Random _random;
    private readonly EndPoint _tcpEndPoint;
    private readonly Socket _udpToServer = CreateUdpSocket(0);
    private readonly int _udpPort;

    /// <summary>The game connection is first, followed by the battle connection.</summary>
    private readonly List<(MessageSocket Client, MessageSocket Server)> _connections = [];

    private readonly List<(MessageSocket Client, MessageSocket Server)> _stalledConnections = [];
    private readonly System.Collections.Generic.PriorityQueue<(bool ToServer, byte[] Bytes), (long Due, long Number)> _datagrams = new();
    private readonly byte[] _buffer = new byte[2000];
    private Socket? _listener = CreateListener(new IPEndPoint(IPAddress.Loopback, 0));
    private Socket? _udpToClient = CreateUdpSocket(0);
    private EndPoint _clientEndPoint = new IPEndPoint(IPAddress.Loopback, 9);
    private long _datagramCount;

    public NetworkProxy(Server server, int seed)
    {
        (_server, _random) = (server, new Random(seed));
        _tcpEndPoint = _listener.LocalEndPoint!;
        _udpPort = ((IPEndPoint)_udpToClient.LocalEndPoint!).Port;
        _udpToServer.Connect(IPEndPoint.Parse(server.UdpAddress));
    }

    public string Address => _tcpEndPoint.ToString()!;

    /// <summary>The fraction of datagrams that are lost, from 0 to 1.</summary>
    public double LossRate { get; set; }

    /// <summary>The minimum delay of a datagram in ms, in each direction.</summary>
    public int DelayMs { get; set; }

    /// <summary>The maximum random delay of a datagram in ms, in addition to <see cref="DelayMs"/>. Datagrams can arrive out of order.</summary>
    public int JitterMs { get; set; }

    /// <summary>Whether new TCP connections are stalled. They proceed when this property is set to false.</summary>
    public bool StallNewConnections { get; set; }

    /// <summary>Whether new TCP connections are refused. Existing connections stay open.</summary>
    public bool RefuseConnections
    {
        get => _listener == null;
        set
        {
            _listener?.Dispose();
            _listener = value ? null : CreateListener(_tcpEndPoint);
        }
    }

    /// <summary>Whether the UDP port is closed. The client detects this when it sends its next datagram.</summary>
    public bool RefuseDatagrams
    {
        get => _udpToClient == null;
        set
        {
            _udpToClient?.Dispose();
            _udpToClient = value ? null : CreateUdpSocket(_udpPort);
        }
    }

    /// <summary>Modifies messages from the server. A message is dropped if the function returns null.</summary>
    public Func<PackageNet, PackageNet?> ServerMessageFilter { get; set; } = message => message;

    /// <summary>The ids of messages that cause all TCP connections to be closed. Each id is removed after it has triggered a disconnection.</summary>
    public HashSet<CSMsgId> DisconnectTriggerIds { get; } = [];

    /// <summary>Closes all TCP connections when <see cref="MessageCount"/> reaches this value.</summary>
    public int DisconnectAtMessageNumber { get; set; }

    /// <summary>The total number of TCP messages forwarded, counting both directions.</summary>
    public int MessageCount { get; private set; }

    /// <summary>Whether a message that triggers a disconnect is still delivered.</summary>
    public bool DeliverMessageBeforeDisconnect { get; set; }

    /// <summary>The ids of all messages that the client has sent over TCP.</summary>
    public List<CSMsgId> ClientMessageIds { get; } = [];

    /// <summary>The last datagram that was sent to the client.</summary>
    public byte[] LastDatagramToClient { get; private set; } = [];

    public void CloseGameConnection() => CloseConnections(_connections.Take(1));

    public void CloseBattleConnection() => CloseConnections(_connections.Skip(1));

    /// <summary>Simulates a change of the client's IP address. Existing connections stay open but no longer transfer data.</summary>
    public void StallConnections()
    {
        _stalledConnections.AddRange(_connections);
        _connections.Clear();
    }

    public void SendMessageToClient(byte[] frame) => _connections[^1].Client.Send(frame);

    public void SendDatagramToClient(byte[] datagram) => _udpToClient?.SendTo(datagram, _clientEndPoint);

    public void Relay(long nowMs)
    {
        while (!StallNewConnections && _listener?.Poll(0, SelectMode.SelectRead) == true)
            _connections.Add((new MessageSocket(_listener.Accept()), MessageSocket.Connect(_server.Address)));
        foreach (var (client, server) in _connections)
            RelayMessages(client, server);
        RelayDatagrams(nowMs);
    }

    public void Dispose()
    {
        foreach (IDisposable? disposable in _connections.Concat(_stalledConnections)
            .SelectMany(connection => (IDisposable?[])[connection.Client, connection.Server]).Concat([_listener, _udpToServer, _udpToClient]))
            disposable?.Dispose();
    }

    private static void CloseConnections(IEnumerable<(MessageSocket Client, MessageSocket Server)> connections)
    {
        foreach (var (client, server) in connections)
        {
            client.Dispose();
            server.Dispose();
        }
    }

    private static Socket CreateListener(EndPoint endPoint)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(endPoint);
        socket.Listen();
        return socket;
    }

    private static Socket CreateUdpSocket(int port)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, port));
        return socket;
    }

    private void RelayMessages(MessageSocket client, MessageSocket server)
    {
        while (client.Receive() is { } request)
        {
            var id = (CSMsgId)PackageNet.Parser.ParseFrom(request).Id;
            ClientMessageIds.Add(id);
            Relay(id, () => server.Send(request));
        }
        while (server.Receive() is { } response)
            if (ServerMessageFilter(ReplaceAddresses(PackageNet.Parser.ParseFrom(response))) is { } message)
                Relay((CSMsgId)message.Id, () => client.Send(message.ToByteArray()));
        if (client.IsOpen && server.IsOpen)
            return;
        client.Dispose();
        server.Dispose();
    }

    private void Relay(CSMsgId id, Action send)
    {
        bool disconnects = DisconnectTriggerIds.Remove(id) | ++MessageCount == DisconnectAtMessageNumber;
        if (!disconnects || DeliverMessageBeforeDisconnect)
            send();
        if (disconnects)
            CloseConnections(_connections);
    }

    private PackageNet ReplaceAddresses(PackageNet message)
    {
        if (message.Id == (int)CSMsgId.ScEnterBattle && EnterBattleRspNet.Parser.ParseFrom(message.Body) is { Token: not 0 } battle)
        {
            battle.BattleServer.Addr = Address;
            message.Body = battle.ToByteString();
        }
        else if (message.Id == (int)CSMsgId.ScObEnter && !message.Body.IsEmpty)
        {
            message.Body = new OBEnterRspNet { TcpAddr = Address }.ToByteString();
        }
        else if (message.Id == (int)CSMsgId.ScEnterLevel)
        {
            var level = EnterLevelRspNet.Parser.ParseFrom(message.Body);
            level.UdpAddr = $"{IPAddress.Loopback}:{_udpPort}";
            message.Body = level.ToByteString();
        }
        return message;
    }

    private void RelayDatagrams(long nowMs)
    {
        while (_udpToClient?.Poll(0, SelectMode.SelectRead) == true)
            QueueDatagram(true, _udpToClient.ReceiveFrom(_buffer, ref _clientEndPoint), nowMs);
        while (_udpToServer.Poll(0, SelectMode.SelectRead))
            QueueDatagram(false, _udpToServer.Receive(_buffer), nowMs);
        while (_datagrams.TryPeek(out _, out var deliveryTime) && deliveryTime.Due <= nowMs)
        {
            var (toServer, bytes) = _datagrams.Dequeue();
            if (toServer)
                _udpToServer.Send(bytes);
            else
                SendDatagramToClient(LastDatagramToClient = bytes);
        }
    }

    private void QueueDatagram(bool toServer, int length, long nowMs)
    {
        if (_random.NextDouble() >= LossRate)
            _datagrams.Enqueue((toServer, _buffer[..length]), (nowMs + DelayMs + _random.Next(JitterMs + 1), _datagramCount++));
    }
}
