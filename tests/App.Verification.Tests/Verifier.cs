using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using Frameward.App.Tests.Online;
using Frameward.VerifyServer;
using Google.Protobuf;
using Netprotocol;
using Newtonsoft.Json.Linq;

namespace Frameward.App.Tests.Verification;

/// <summary>The verification server on the packed sample game, and a port at which the test is its replay server.</summary>
public sealed class Verifier : IDisposable
{
    public const long Uid = 77;
    public const int ReplayServerId = 5;

    private readonly string _folder = Directory.CreateTempSubdirectory("verifier").FullName;
    private readonly Socket _listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    private readonly TextWriter _console = Console.Error;
    private readonly StringWriter _complaints = new();
    private readonly Party? _party;
    private FrameSocket? _link;

    /// <param name="settings">Stand before the usual ones.</param>
    /// <param name="party">Whose server is the replay server, instead of the test.</param>
    public Verifier(object? settings = null, Party? party = null)
    {
        _party = party;
        _listener.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        _listener.Listen();
        int port = IPEndPoint.Parse(party?.Server.Address ?? _listener.LocalEndPoint!.ToString()!).Port;
        var all = JObject.FromObject(new { serverKey = "sesame", replayServerIp = "127.0.0.1", replayServerPort = port, logEnable = true });
        all.Merge(JObject.FromObject(settings ?? new { }));
        Directory.CreateDirectory(_folder + "/config");
        File.WriteAllText(SettingsFile, all.ToString());
        File.Copy(AppTest.Package, _folder + "/content.zip");
        Application.Start(Home, _folder + "/content.zip");
        Console.SetError(_complaints);
        Log.Received += line => Lines.Add(line.Text);
        Main = VerifyMain.Begin();
    }

    public VerifyMain Main { get; }
    public string Home => _folder + "/home";
    public string SettingsFile => _folder + "/config/appConfig.json";
    public List<string> Lines { get; } = [];

    /// <summary>What it has written on standard error.</summary>
    public string Complaints => _complaints.ToString();

    public FrameSocket Link => _link!;

    /// <summary>Runs one frame of the server; false when it ends.</summary>
    public Func<double, bool> Frame { get; init; } = MainLoop.RunFrame;

    /// <summary>Waits until it asks for a job, over a new link if there is none, and lets it in.</summary>
    public RegisterVerifyReqNet Admit(int retCode = 0)
    {
        if (_link is not { IsOpen: true })
        {
            Until(() => _listener.Poll(0, SelectMode.SelectRead));
            _link = new FrameSocket(_listener.Accept());
        }
        var request = RegisterVerifyReqNet.Parser.ParseFrom(Await(CSMsgId.CsRegisterVerify));
        Link.Send(CSMsgId.ScRegisterVerify, new RegisterVerifyRspNet { RetCode = retCode, ReplayServerId = ReplayServerId, Id = Uid });
        return request;
    }

    public BattleVerifyRspNet Verify(BattleVerifyReqNet job) => Verify(job.ToByteString());

    public BattleVerifyRspNet Verify(ByteString job)
    {
        Admit();
        Link.Send(new PackageNet { Id = (int)CSMsgId.CsVerifyBattle, Body = job }.ToByteArray());
        return Answer();
    }

    public BattleVerifyRspNet Answer() => BattleVerifyRspNet.Parser.ParseFrom(Await(CSMsgId.ScVerifyBattle));

    /// <summary>Runs frames until it has ended, and answers its exit code.</summary>
    public static int RunToEnd() => MainLoop.Run(FrameTiming.FixedStep(60, frames: 100));

    public void Until(Func<bool> holds, [CallerArgumentExpression(nameof(holds))] string what = "")
    {
        for (int frame = 0; !holds(); frame++)
        {
            _party?.Turn();
            if (frame == 20_000 || !Frame(1.0 / 60))
                Assert.Fail($"Never: {what}\n{string.Join('\n', Lines.TakeLast(10))}\n{Complaints}");
        }
    }

    public void Dispose()
    {
        ProcessState.Reset();
        Console.SetError(_console);
        _link?.Dispose();
        _listener.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private ByteString Await(CSMsgId id)
    {
        byte[]? frame = null;
        Until(() => (frame = Link.Receive()) != null, id.ToString());
        var message = PackageNet.Parser.ParseFrom(frame);
        Assert.Equal(id, (CSMsgId)message.Id);
        return message.Body;
    }
}
