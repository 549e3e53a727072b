using System.Net;
using System.Net.Sockets;
using Frameward.LocalServer;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>The network between one client and the server, which a test can make bad. It puts its own addresses into the server's answers.</summary>
public sealed class Wire : IDisposable
{
    private readonly Server _server;
    private readonly Random _dice;
    private readonly EndPoint _door;
    private readonly Socket _udpToServer = Udp(0);
    private readonly int _udpPort;

    /// <summary>The first is the game link.</summary>
    private readonly List<(FrameSocket Client, FrameSocket Server)> _links = [];

    private readonly List<(FrameSocket Client, FrameSocket Server)> _forsaken = [];
    private readonly System.Collections.Generic.PriorityQueue<(bool ToServer, byte[] Bytes), (long Due, long Number)> _datagrams = new();
    private readonly byte[] _buffer = new byte[2000];
    private Socket? _listener = Listener(new IPEndPoint(IPAddress.Loopback, 0));
    private Socket? _udpToClient = Udp(0);
    private EndPoint _client = new IPEndPoint(IPAddress.Loopback, 9);
    private long _carried;

    public Wire(Server server, int seed)
    {
        (_server, _dice) = (server, new Random(seed));
        _door = _listener.LocalEndPoint!;
        _udpPort = ((IPEndPoint)_udpToClient.LocalEndPoint!).Port;
        _udpToServer.Connect(IPEndPoint.Parse(server.UdpAddress));
    }

    public string Address => _door.ToString()!;

    /// <summary>The share of datagrams that are lost, each way.</summary>
    public double Loss { get; set; }

    /// <summary>Each datagram takes up to so long, so that they overtake each other.</summary>
    public int JitterMs { get; set; }

    /// <summary>New TCP links get no further than this wire.</summary>
    public bool HoldsNewLinks { get; set; }

    /// <summary>The TCP port is closed; links that stand are not.</summary>
    public bool RefusesLinks
    {
        get => _listener == null;
        set
        {
            _listener?.Dispose();
            _listener = value ? null : Listener(_door);
        }
    }

    /// <summary>The UDP port is closed, which fails a client's session with its next datagram.</summary>
    public bool RefusesDatagrams
    {
        get => _udpToClient == null;
        set
        {
            _udpToClient?.Dispose();
            _udpToClient = value ? null : Udp(_udpPort);
        }
    }

    /// <summary>May change a message of the server on its way; null loses it.</summary>
    public Func<PackageNet, PackageNet?> Tamper { get; set; } = message => message;

    /// <summary>The next message of each of these kinds takes all TCP links with it.</summary>
    public HashSet<CSMsgId> Breaks { get; } = [];

    /// <summary>So does the message of this number, counted both ways from 1.</summary>
    public int BreaksAt { get; set; }

    /// <summary>How many messages have gone over TCP, both ways.</summary>
    public int Messages { get; private set; }

    /// <summary>Such a message still arrives itself.</summary>
    public bool BreaksAfterwards { get; set; }

    /// <summary>The ids of what the client has sent by TCP.</summary>
    public List<CSMsgId> Requests { get; } = [];

    /// <summary>The last datagram for the client.</summary>
    public byte[] LastDatagram { get; private set; } = [];

    public void CutGameLink() => Cut(_links.Take(1));

    public void CutBattleLink() => Cut(_links.Skip(1));

    /// <summary>The client has another address: what stands carries nothing any more, but does not close.</summary>
    public void ForsakeLinks()
    {
        _forsaken.AddRange(_links);
        _links.Clear();
    }

    public void SendFrameToClient(byte[] frame) => _links[^1].Client.Send(frame);

    public void SendDatagramToClient(byte[] datagram) => _udpToClient?.SendTo(datagram, _client);

    public void Carry(long nowMs)
    {
        while (!HoldsNewLinks && _listener?.Poll(0, SelectMode.SelectRead) == true)
            _links.Add((new FrameSocket(_listener.Accept()), FrameSocket.To(_server.Address)));
        foreach (var (client, server) in _links)
            CarryFrames(client, server);
        CarryDatagrams(nowMs);
    }

    public void Dispose()
    {
        foreach (IDisposable? end in _links.Concat(_forsaken).SelectMany(link => (IDisposable?[])[link.Client, link.Server]).Concat([_listener, _udpToServer, _udpToClient]))
            end?.Dispose();
    }

    private static void Cut(IEnumerable<(FrameSocket Client, FrameSocket Server)> links)
    {
        foreach (var (client, server) in links)
        {
            client.Dispose();
            server.Dispose();
        }
    }

    private static Socket Listener(EndPoint door)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(door);
        socket.Listen();
        return socket;
    }

    private static Socket Udp(int port)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, port));
        return socket;
    }

    private void CarryFrames(FrameSocket client, FrameSocket server)
    {
        while (client.Receive() is { } request)
        {
            var id = (CSMsgId)PackageNet.Parser.ParseFrom(request).Id;
            Requests.Add(id);
            Carry(id, () => server.Send(request));
        }
        while (server.Receive() is { } answer)
            if (Tamper(Readdress(PackageNet.Parser.ParseFrom(answer))) is { } message)
                Carry((CSMsgId)message.Id, () => client.Send(message.ToByteArray()));
        if (client.IsOpen && server.IsOpen)
            return;
        client.Dispose();
        server.Dispose();
    }

    private void Carry(CSMsgId id, Action send)
    {
        bool breaks = Breaks.Remove(id) | ++Messages == BreaksAt;
        if (!breaks || BreaksAfterwards)
            send();
        if (breaks)
            Cut(_links);
    }

    private PackageNet Readdress(PackageNet message)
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

    private void CarryDatagrams(long nowMs)
    {
        while (_udpToClient?.Poll(0, SelectMode.SelectRead) == true)
            Take(true, _udpToClient.ReceiveFrom(_buffer, ref _client), nowMs);
        while (_udpToServer.Poll(0, SelectMode.SelectRead))
            Take(false, _udpToServer.Receive(_buffer), nowMs);
        while (_datagrams.TryPeek(out _, out var turn) && turn.Due <= nowMs)
        {
            var (toServer, bytes) = _datagrams.Dequeue();
            if (toServer)
                _udpToServer.Send(bytes);
            else
                SendDatagramToClient(LastDatagram = bytes);
        }
    }

    private void Take(bool toServer, int length, long nowMs)
    {
        if (_dice.NextDouble() >= Loss)
            _datagrams.Enqueue((toServer, _buffer[..length]), (nowMs + _dice.Next(JitterMs + 1), _carried++));
    }
}
