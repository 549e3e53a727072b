/*
 * Runs the client's network code against sockets on the loopback address and checks events, bytes
 * and allocations. xUnit creates a new instance for each test case, so each has its own listener
 * and event list. Connect opens the link and returns the server's end, and the link's callbacks
 * record status names and message bodies, as hex text, in _receivedEvents. Tests wait with
 * RunUntil, which runs frames of the main loop until a condition holds. The codec tests need no
 * connection and compare bytes with those of the Protobuf serializer.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Tests.Net;

/// <summary>Tests the client's connections. Plain sockets act as the server.</summary>
public sealed class ClientConnectionTests : IDisposable
{
    /// <summary>
    /// A received message must fit in together with its 4-byte length header, so the largest body
    /// is 60 bytes.
    /// </summary>
    private const int BufferSize = 64;

    private readonly Socket _listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    private readonly List<string> _receivedEvents = [];
    private readonly NetLink _link = NetLinkManager.Instance.Create("Game", BufferSize);

    public ClientConnectionTests()
    {
        // Port 0 lets the operating system pick a free port, which the Port property then reads
        // back.
        _listener.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        _listener.Listen();
        _link.NetworkStatusEvent = status => _receivedEvents.Add(status.ToString());
        _link.NetworkReceiveToCS = body => _receivedEvents.Add(Convert.ToHexString(body));
    }

    private int Port => ((IPEndPoint)_listener.LocalEndPoint!).Port;

    public void Dispose() => _listener.Dispose();

    [Fact]
    public void SplitMessagesAreReassembled()
    {
        using var server = Connect();
        string largest = new('A', 2 * (BufferSize - 4));
        // Each message starts with the length of its body as a little-endian integer; 3C is 60,
        // the largest body allowed. Pieces of 3 bytes cut through headers and bodies alike.
        foreach (byte[] chunk in Convert.FromHexString("0100000001" + "020000000203" + "3C000000" + largest).Chunk(3))
        {
            server.Send(chunk);
            MainLoop.RunFrame(0.01);
        }
        // The last header announces 9 bytes that do not follow. The two complete messages before
        // it must still be delivered, and the unfinished one dropped.
        server.Send(Convert.FromHexString("0100000004" + "0100000005" + "09000000"));
        server.Close();
        RunUntil(() => _receivedEvents.Contains("Disconnect"));
        Assert.Equal(["01", "0203", largest, "04", "05", "Disconnect"], _receivedEvents);

        // Connecting again over the same link checks that the unfinished message does not spoil
        // the new stream.
        using var secondServer = Connect();
        secondServer.Send(Convert.FromHexString("0100000006"));
        RunUntil(() => _receivedEvents is ["06"]);
    }

    [Fact]
    public void ConnectionResetIsReportedAsDisconnect()
    {
        using var server = Connect();
        GameLog.IsDebugLogEnable = true;
        Log.Received += OnLogLine;
        // Closing with a linger time of 0 sends a reset instead of the normal end of the stream,
        // so the client's receive fails.
        server.LingerState = new LingerOption(true, 0);
        server.Close();
        RunUntil(() => _receivedEvents.Contains("Disconnect"));
        Log.Received -= OnLogLine;
        Assert.Equal(["[Game] - Receive message error, Connect disconnect...", "Disconnect"], _receivedEvents);

        void OnLogLine(LogLine line)
        {
            if (line.Severity == LogSeverity.Error)
                _receivedEvents.Add(line.Text);
        }
    }

    /// <summary>
    /// As a signed integer the first length is -1, and the second is 61, one more than fits. The
    /// valid message sent along with it is still delivered first.
    /// </summary>
    [Theory]
    [InlineData("FFFFFFFF")]
    [InlineData("3D000000")]
    public void InvalidMessageLengthClosesConnection(string header)
    {
        using var server = Connect();
        server.Send(Convert.FromHexString("0100000001" + header));
        RunUntil(() => _receivedEvents is ["01", "Disconnect"]);
    }

    [Fact]
    public void MessageHandlerCanThrowOrDisposeConnection()
    {
        var otherLink = NetLinkManager.Instance.Create("Later", BufferSize);
        otherLink.NetworkStatusEvent = status => _receivedEvents.Add("later");
        using var server = Connect();
        // The exception for the first message must not stop the second. The second disposes the
        // link while messages are being handled, so the third is not delivered and no disconnect
        // is recorded.
        _link.NetworkReceiveEvent = body =>
        {
            if (body is [1])
                throw new InvalidOperationException("a script fails");
            NetLinkManager.Instance.Dispose("Game");
            otherLink.ConnectToServer("", 0);
        };
        server.Send(Convert.FromHexString("0100000001" + "0100000002" + "0100000003"));
        RunUntil(() => NetLinkManager.Instance.GetLink("Game") == null);
        Assert.Equal(["01", "02", "later"], _receivedEvents);
    }

    [Fact]
    public void LargeMessagesArriveIntact()
    {
        using var server = Connect();
        byte[] body = new Random(1).GetItems<byte>([1, 2, 3, 4], 3 << 20), received = new byte[3 * (4 + body.Length)];
        for (int i = 0; i < 3; i++)
            _link.Send(body);
        int filled = 0;
        // The condition itself reads from the socket and adds to filled. It reads only when data
        // is waiting, because a blocking Receive would stop the loop that runs the client's
        // frames.
        RunUntil(() => (filled += server.Available > 0 ? server.Receive(received.AsSpan(filled)) : 0) == received.Length);
        Assert.All(received.Chunk(4 + body.Length), frame => Assert.True(frame.AsSpan(4).SequenceEqual(body)));
    }

    [Fact]
    public void FailedNetworkProbeReportsErrorCode()
    {
        var results = new List<int>();
        foreach (string address in (string[])[$"127.0.0.1:{Port}", "127.0.0.1:port", "no such host:1"])
            GameUtil.DetectBattleNetwork(address, results.Add);
        RunUntil(() => results.Count == 3);
        // A server that accepts the connection but does not answer gives -400, a port that is not
        // a number -1, and an unknown host -2.
        Assert.Equal([-400, -1, -2], results);
        // The listening socket completed the connection on its own, so the probe can be examined
        // afterwards: it sent something and then closed.
        using var probe = _listener.Accept();
        probe.ReceiveTimeout = 10_000;
        Assert.NotEqual(0, probe.Receive(new byte[100]));
        Assert.Equal(0, probe.Receive(new byte[100]));
    }

    [Fact]
    public void EnvelopeCodecMatchesProtobufSerializer()
    {
        foreach (var message in (IMessage[])[new EndLoadingReqNet(), new StringNet { Value = new string('x', 300) }])
        {
            var package = new PackageNet { Id = (int)CSMsgId.CsEndLoading, Body = message.ToByteString() };
            Assert.Equal(package.ToByteArray(), EnvelopeCodec.ToBytes(CSMsgId.CsEndLoading, message));

            (package.Sign, package.SessionId) = ("signed", -1);
            // TryRead must step over the two added fields, and must notice when the last byte is
            // missing.
            byte[] bytes = package.ToByteArray();
            Assert.True(EnvelopeCodec.TryRead(bytes, out int id, out var body));
            Assert.Equal((package.Id, package.Body), (id, ByteString.CopyFrom(body)));
            Assert.False(EnvelopeCodec.TryRead(bytes.AsSpan(..^1), out _, out _));
        }
    }

    [Theory]
    [InlineData(0u)]
    [InlineData(uint.MaxValue)]
    public void CommandEncodingMatchesProtobufSerializer(uint sendTime)
    {
        // A Protobuf length above 127 takes two bytes. The texts of 100 to 139 characters sit in
        // nested messages, so the outer lengths pass that limit before the inner ones do.
        FrameSyncCmd[] commands =
        [
            new MoveStopFrame(), new MoveFrame(), new MoveFrame { Degree = -90_000 }, new FreeSkillFrame { JoyDir = new JoyVec(-1, 1) },
            .. Enumerable.Range(100, 40).Select(length => new CustomMsgFrame { Args = new string('x', length) }), // some lengths need a longer size field
        ];
        foreach (var command in commands)
        {
            var written = new System.Buffers.ArrayBufferWriter<byte>();
            EnvelopeCodec.WriteCommand(written, command.GetCmdId(), command.GetInputData(), sendTime);
            Assert.Equal(EnvelopeCodec.ToBytes(CSMsgId.CsFrameSync, new FrameSyncReqNet { Package = command.ToPackage(0, sendTime) }), written.WrittenSpan);
        }
    }

    [Fact]
    public void UdpFrameSyncAllocatesOnlyForParsing()
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        FrameSyncCmd[] frequentCommands = [new MoveFrame { Degree = 90_000 }, new MoveStopFrame(), new FreeSkillFrame(), new CheckSumFrame { CheckSum = "0f" }];
        var frame = new FrameSyncRspNet { Id = 1, Package = { frequentCommands[0].ToPackage(0, 1) } };
        byte[] frameMessage = EnvelopeCodec.ToBytes(CSMsgId.ScFrameSync, frame), body = frame.ToByteArray(), bytes = new byte[2000];
        int frames = 0, commands = 0;
        BattleNetMsgDisptcher.Instance.RegisterMessage((int)CSMsgId.ScFrameSync, new ReflectionFunction(typeof(FrameSyncRspNet), _ => frames++));
        var udp = BattleUdpNetwork.Instance;
        udp.Init();
        udp.Connect("127.0.0.1", ((IPEndPoint)socket.LocalEndPoint!).Port, null);
        udp.Send(CSMsgId.CsStartFrameSync, new StartFrameSyncReqNet());
        EndPoint client = new IPEndPoint(IPAddress.Any, 0);
        // Peeking leaves the first datagram in the socket, so the loop below can still pass it to
        // the server session. Its first four bytes are the KCP conversation number, which both
        // ends must share.
        socket.ReceiveFrom(bytes, SocketFlags.Peek, ref client);
        socket.Connect(client);
        var server = new KcpSession(BitConverter.ToUInt32(bytes), () => (uint)Clock.RealTimeMs, datagram => socket.Send(datagram));

        long allocatedBytes = MeasureBytesAllocatedIn100Runs(() =>
        {
            NetLogicBattle.Instance.C2S_ReqFrameSync(frequentCommands[frames % frequentCommands.Length]);
            while (socket.Available > 0)
                server.Input(bytes.AsSpan(0, socket.Receive(bytes)));
            while (server.TryReceive(bytes, out _))
                commands++;
            server.Send(frameMessage);
            MainLoop.RunFrame(1.0 / 60);
        });

        BattleNetMsgDisptcher.Instance.Dispose();
        // The extra message is CsStartFrameSync, which the client sent before the loop.
        Assert.Equal(frames + 1, commands);
        // Receiving a frame must not allocate more memory than parsing it. Do not check for an exact value, because garbage collections affect the measurement.
        Assert.InRange(allocatedBytes, 1, MeasureBytesAllocatedIn100Runs(() => FrameSyncRspNet.Parser.ParseFrom(body.AsSpan())));
    }

    /// <summary>Runs the action 100 times to warm up, then returns the number of bytes that another 100 runs allocate.</summary>
    private static long MeasureBytesAllocatedIn100Runs(Action work)
    {
        // This pass is not measured, so memory allocated only once, such as for caches, does not
        // count.
        Repeat();
        return AllocationCounter.CountAllocatedBytes(Repeat);

        void Repeat()
        {
            for (int i = 0; i < 100; i++)
                work();
        }
    }

    private static void RunUntil(Func<bool> condition)
    {
        // The condition is checked before each frame, so no frame runs if it already holds. The
        // limit of 30 seconds is real time, not the sum of the frame times.
        for (var waited = Stopwatch.StartNew(); !condition(); MainLoop.RunFrame(0.01))
            Assert.True(waited.Elapsed.TotalSeconds < 30, "The condition was not met in time.");
    }

    private Socket Connect()
    {
        _receivedEvents.Clear();
        _link.ConnectToServer("127.0.0.1", Port);
        // Both events arrive before Accept is called, because the listening socket queues the
        // connection. The list is cleared afterwards so that tests see only later events.
        RunUntil(() => _receivedEvents is ["BeginConnect", "Connected"]);
        _receivedEvents.Clear();
        var server = _listener.Accept();
        // Small pieces are sent at once instead of being merged while earlier data is
        // unacknowledged.
        server.NoDelay = true;
        return server;
    }
}
