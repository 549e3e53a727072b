/*
 * Runs the verification server inside the test process and plays the replay server that it
 * connects to. The constructor writes settings and content into a temporary folder and creates the
 * server, which then advances as a test runs frames. ReplyToRegistration accepts the connection,
 * Verify sends a job over it, and ReceiveResult waits for the answer, with RunUntil driving the
 * server on the test's own thread. The console error writer is shared by the whole process, so
 * Dispose must run before another test relies on it.
 */
using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using Frameward.App.Tests.Online;
using Frameward.VerifyServer;
using Google.Protobuf;
using Netprotocol;
using Newtonsoft.Json.Linq;

namespace Frameward.App.Tests.Verification;

/// <summary>Runs the verification server with the packed sample game.</summary>
public sealed class TestVerificationServer : IDisposable
{
    public const long Uid = 77;
    public const int ReplayServerId = 5;

    private readonly string _folder = Directory.CreateTempSubdirectory("verifier").FullName;
    private readonly Socket _listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    private readonly TextWriter _originalErrorWriter = Console.Error;
    private readonly StringWriter _errorOutput = new();
    private readonly TestSession? _session;
    private MessageSocket? _connection;

    /// <param name="settings">Overrides for the default settings.</param>
    /// <param name="session">If set, this session's local server submits the battles for verification. If null, the test submits them itself.</param>
    public TestVerificationServer(object? settings = null, TestSession? session = null)
    {
        _session = session;
        // Port 0 lets the system pick a free port. It is read back below, unless a session is
        // given, whose server's port is then used instead.
        _listener.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        _listener.Listen();
        int port = IPEndPoint.Parse(session?.Server.Address ?? _listener.LocalEndPoint!.ToString()!).Port;
        var all = JObject.FromObject(new { serverKey = "sesame", replayServerIp = "127.0.0.1", replayServerPort = port, logEnable = true });
        // Values in the given settings replace defaults of the same name, and new names are added.
        all.Merge(JObject.FromObject(settings ?? new { }));
        Directory.CreateDirectory(_folder + "/config");
        File.WriteAllText(SettingsFile, all.ToString());
        File.Copy(AppTest.PackagePath, _folder + "/content.zip");
        Application.SetPaths(UserDataFolder, _folder + "/content.zip");
        Console.SetError(_errorOutput);
        // Subscribing before the server is created lets LogLines include what is logged during
        // creation.
        Log.Received += line => LogLines.Add(line.Text);
        Server = VerifyMain.Create();
    }

    public VerifyMain Server { get; }
    public string UserDataFolder => _folder + "/home";
    public string SettingsFile => _folder + "/config/appConfig.json";
    public List<string> LogLines { get; } = [];

    /// <summary>The text that the server has written to standard error.</summary>
    public string ErrorOutput => _errorOutput.ToString();

    public MessageSocket Connection => _connection!;

    /// <summary>Runs one frame of the server. Returns false if the server has shut down.</summary>
    public Func<double, bool> RunFrame { get; init; } = MainLoop.RunFrame;

    /// <summary>Waits for the server to connect and register, and replies with the given result code.</summary>
    public RegisterVerifyReqNet ReplyToRegistration(int retCode = 0)
    {
        if (_connection is not { IsOpen: true })
        {
            // Accept would block the thread that also runs the server, so frames run until a
            // connection is pending.
            RunUntil(() => _listener.Poll(0, SelectMode.SelectRead));
            _connection = new MessageSocket(_listener.Accept());
        }
        var request = RegisterVerifyReqNet.Parser.ParseFrom(ReceiveMessage(CSMsgId.CsRegisterVerify));
        Connection.Send(CSMsgId.ScRegisterVerify, new RegisterVerifyRspNet { RetCode = retCode, ReplayServerId = ReplayServerId, Id = Uid });
        return request;
    }

    public BattleVerifyRspNet Verify(BattleVerifyReqNet job) => Verify(job.ToByteString());

    /// <summary>
    /// Takes raw bytes so that a test can also send a job that does not parse. Each call first
    /// waits for a new registration, so the server must have registered again since the previous
    /// job.
    /// </summary>
    public BattleVerifyRspNet Verify(ByteString job)
    {
        ReplyToRegistration();
        Connection.Send(new PackageNet { Id = (int)CSMsgId.CsVerifyBattle, Body = job }.ToByteArray());
        return ReceiveResult();
    }

    public BattleVerifyRspNet ReceiveResult() => BattleVerifyRspNet.Parser.ParseFrom(ReceiveMessage(CSMsgId.ScVerifyBattle));

    /// <summary>Runs the server until it exits or 100 frames have passed. Returns the exit code.</summary>
    public static int RunUntilExit() => MainLoop.Run(FrameTiming.FixedStep(60, maxFrames: 100));

    public void RunUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string description = "")
    {
        // The condition is checked before each frame, so one that already holds costs no frame.
        // After 20,000 frames, about 333 seconds at 1/60 second each, the wait fails, as it does
        // when the server shuts down.
        for (int frame = 0; !condition(); frame++)
        {
            _session?.RunTick();
            if (frame == 20_000 || !RunFrame(1.0 / 60))
                Assert.Fail($"Timeout while waiting for: {description}\n{string.Join('\n', LogLines.TakeLast(10))}\n{ErrorOutput}");
        }
    }

    public void Dispose()
    {
        GlobalStateResetter.Reset();
        Console.SetError(_originalErrorWriter);
        _connection?.Dispose();
        _listener.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private ByteString ReceiveMessage(CSMsgId id)
    {
        byte[]? frame = null;
        // The condition stores the received message as a side effect, and null means that none has
        // arrived yet.
        RunUntil(() => (frame = Connection.Receive()) != null, id.ToString());
        var message = PackageNet.Parser.ParseFrom(frame);
        // A message of another kind fails the test instead of being skipped, so tests also notice
        // results that should not have been sent.
        Assert.Equal(id, (CSMsgId)message.Id);
        return message.Body;
    }
}
