using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Netprotocol;

/// <summary>
/// Starts a published verification server in a separate process and acts as its replay server. The server uses the database and writes no log.
/// </summary>
public sealed class VerifierProcess : IDisposable
{
    private const int TimeoutMs = 120_000;

    private readonly string _folder = Directory.CreateTempSubdirectory("verifier").FullName;
    private readonly Process _process;
    private readonly BinaryReader _connection;

    public VerifierProcess(string gameFolder, bool writesSyncLog = false)
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        int port = ((IPEndPoint)listener.LocalEndpoint).Port;
        Directory.CreateDirectory(_folder + "/config");
        File.WriteAllText(_folder + "/config/appConfig.json",
            $$"""{ "replayServerIp": "127.0.0.1", "replayServerPort": {{port}}, "syncLogEnable": {{(writesSyncLog ? "true" : "false")}} }""");
        File.Copy(gameFolder + "/content.zip", _folder + "/content.zip");

        var watch = Stopwatch.StartNew();
        string program = OperatingSystem.IsWindows() ? "/Frameward.VerifyServer.exe" : "/Frameward.VerifyServer";
        string[] arguments = ["--home", _folder + "/home", "--data", _folder + "/content.zip"];
        _process = Process.Start(new ProcessStartInfo(Path.GetFullPath(gameFolder + program), arguments) { RedirectStandardOutput = true })!;
        var socket = listener.AcceptSocketAsync().WaitAsync(TimeSpan.FromMilliseconds(TimeoutMs)).Result;
        (socket.NoDelay, socket.ReceiveTimeout) = (true, TimeoutMs);
        _connection = new BinaryReader(new NetworkStream(socket, ownsSocket: true));
        AcceptRegistration();
        StartTime = watch.Elapsed;
    }

    /// <summary>The time from the start of the process until the server registered.</summary>
    public TimeSpan StartTime { get; }

    public long MemoryBytes
    {
        get
        {
            _process.Refresh();
            return _process.WorkingSet64;
        }
    }

    public void PinToProcessor(int processor)
    {
        if (OperatingSystem.IsLinux())
            foreach (ProcessThread thread in _process.Threads)
                Process.GetProcessById(thread.Id).ProcessorAffinity = (nint)1 << processor;
    }

    /// <summary>Sends a job and returns the time until its result arrives. Waits until the server is ready for the next job.</summary>
    public TimeSpan Verify(BattleVerifyReqNet job)
    {
        var watch = Stopwatch.StartNew();
        Send(CSMsgId.CsVerifyBattle, job);
        var response = BattleVerifyRspNet.Parser.ParseFrom(Receive(CSMsgId.ScVerifyBattle));
        var time = watch.Elapsed;
        AcceptRegistration();
        return response.RetCode == 0 ? time : throw new InvalidOperationException(VerifyBattleEntrance.FormatResults(response));
    }

    /// <summary>Returns the lines of the last job's sync log without the header, and deletes the log.</summary>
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
        _connection.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void AcceptRegistration()
    {
        Receive(CSMsgId.CsRegisterVerify);
        Send(CSMsgId.ScRegisterVerify, new RegisterVerifyRspNet { Id = 1 });
    }

    private void Send(CSMsgId id, IMessage message)
    {
        byte[] envelope = EnvelopeCodec.ToBytes(id, message);
        _connection.BaseStream.Write([.. BitConverter.GetBytes(envelope.Length), .. envelope]);
    }

    /// <summary>Waits for a message with the given id. Skips other messages, because an idle server repeats its requests.</summary>
    private ByteString Receive(CSMsgId id)
    {
        while (true)
            if (PackageNet.Parser.ParseFrom(_connection.ReadBytes(_connection.ReadInt32())) is var message && message.Id == (int)id)
                return message.Body;
    }
}
