using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Netprotocol;

/// <summary>A published verification server in a process of its own, on the database and with its log off. The caller is its replay server.</summary>
public sealed class VerifierProcess : IDisposable
{
    private const int PatienceMs = 120_000;

    private readonly string _folder = Directory.CreateTempSubdirectory("verifier").FullName;
    private readonly Process _process;
    private readonly BinaryReader _link;

    public VerifierProcess(string published, bool writesSyncLog = false)
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        int port = ((IPEndPoint)listener.LocalEndpoint).Port;
        Directory.CreateDirectory(_folder + "/config");
        File.WriteAllText(_folder + "/config/appConfig.json",
            $$"""{ "replayServerIp": "127.0.0.1", "replayServerPort": {{port}}, "syncLogEnable": {{(writesSyncLog ? "true" : "false")}} }""");
        File.Copy(published + "/content.zip", _folder + "/content.zip");

        var watch = Stopwatch.StartNew();
        string[] switches = ["--home", _folder + "/home", "--data", _folder + "/content.zip"];
        _process = Process.Start(new ProcessStartInfo(Path.GetFullPath(published + "/Frameward.VerifyServer"), switches) { RedirectStandardOutput = true })!;
        var socket = listener.AcceptSocketAsync().WaitAsync(TimeSpan.FromMilliseconds(PatienceMs)).Result;
        (socket.NoDelay, socket.ReceiveTimeout) = (true, PatienceMs);
        _link = new BinaryReader(new NetworkStream(socket, ownsSocket: true));
        Admit();
        StartTime = watch.Elapsed;
    }

    /// <summary>From the start of the process to its registration.</summary>
    public TimeSpan StartTime { get; }

    public long Memory
    {
        get
        {
            _process.Refresh();
            return _process.WorkingSet64;
        }
    }

    public void KeepOn(int processor)
    {
        if (OperatingSystem.IsLinux())
            foreach (ProcessThread thread in _process.Threads)
                Process.GetProcessById(thread.Id).ProcessorAffinity = (nint)1 << processor;
    }

    /// <summary>Answers the time from the job to its verdict, and returns when the server asks for the next.</summary>
    public TimeSpan Verify(BattleVerifyReqNet job)
    {
        var watch = Stopwatch.StartNew();
        Send(CSMsgId.CsVerifyBattle, job);
        var answer = BattleVerifyRspNet.Parser.ParseFrom(Receive(CSMsgId.ScVerifyBattle));
        var time = watch.Elapsed;
        Admit();
        return answer.RetCode == 0 ? time : throw new InvalidOperationException(VerifyBattleEntrance.Describe(answer));
    }

    /// <summary>The steps of the last job, whose log is deleted.</summary>
    public string[] TakeSyncLog()
    {
        string file = Directory.GetFiles(_folder + "/home/gameres/syncLog").Single();
        string[] steps = File.ReadAllLines(file)[1..];
        File.Delete(file);
        return steps;
    }

    public void Dispose()
    {
        _process.Kill();
        _process.WaitForExit();
        _process.Dispose();
        _link.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void Admit()
    {
        Receive(CSMsgId.CsRegisterVerify);
        Send(CSMsgId.ScRegisterVerify, new RegisterVerifyRspNet { Id = 1 });
    }

    private void Send(CSMsgId id, IMessage message)
    {
        byte[] envelope = Envelope.ToBytes(id, message);
        _link.BaseStream.Write([.. BitConverter.GetBytes(envelope.Length), .. envelope]);
    }

    /// <summary>Passes over other messages: an idle server asks again and again.</summary>
    private ByteString Receive(CSMsgId id)
    {
        while (true)
            if (PackageNet.Parser.ParseFrom(_link.ReadBytes(_link.ReadInt32())) is var message && message.Id == (int)id)
                return message.Body;
    }
}
