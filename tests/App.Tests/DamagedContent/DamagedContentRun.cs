using System.Diagnostics;
using System.Runtime.ExceptionServices;
using Frameward.App.Tests.Online;

namespace Frameward.App.Tests.DamagedContent;

/// <summary>Plays a battle automatically with content that may be damaged. The game may reject or end the battle, but must not crash or hang.</summary>
public sealed class DamagedContentRun : IDisposable
{
    private const int MaxLoadingFrames = 1500;

    /// <summary>Number of the last 128 frames that may contain an error or an exception.</summary>
    private const int MaxFailedFrames = 64;

    private const int MaxFrameMs = 40_000;
    private const long MaxMemoryBytes = 1L << 30;

    private readonly int _threadId = Environment.CurrentManagedThreadId;
    private readonly System.Threading.Timer _watchdog;
    private long _frameStartTime = Stopwatch.GetTimestamp();
    private UInt128 _failedFrameBits;
    private string _lastError = "";

    public DamagedContentRun()
    {
        _watchdog = new(_ => CheckLimits(), null, 200, 200);
        AppDomain.CurrentDomain.FirstChanceException += RecordError;
    }

    public string HomeFolder { get; } = Directory.CreateTempSubdirectory("ordeal").FullName;
    public List<LogLine> Errors { get; } = [];
    public uint StepCount { get; private set; }

    public bool HasBattleStarted { get; private set; }

    /// <summary>Whether the game has ended by itself.</summary>
    public bool HasQuit { get; private set; }

    /// <param name="token">A setup, optionally followed by ":" and a hero.</param>
    /// <param name="files">Files that replace those of the package or of the sample's sources.</param>
    /// <param name="frames">Number of frames after the start of the battle. Each frame runs one step.</param>
    public void PlayBattle(string token, IAssetSource files, int frames, string? package = null)
    {
        Application.Start(HomeFolder, package ?? ContentPackage.FindSourceFolder());
        Assets.AddSource(files, first: true);
        Log.Received += RecordError;
        var options = CommandLineOptions.Parse(["--headless", "--steady", "--auto", "--battle", token]);
        Startup.Begin(options);
        new SceneObject("BattleCleanup") { KeepOnSceneChange = true }.Add<ClientSetup.BattleCleanup>();
        HasQuit = !Startup.HasStartScenes(options) || !Startup.CanCreateBattle(options);
        // Starting the game waits for other threads, so the number of frames is not limited.
        while (!HasQuit && ApplicationHost.Instance?.GetLua() == null)
            HasQuit = !MainLoop.RunFrame(Arena.Step / 1000.0);
        for (int frame = 0; !HasQuit && !HasBattleStarted && frame < MaxLoadingFrames; frame++)
            RunFrame();
        for (int frame = 0; !HasQuit && HasBattleStarted && frame < frames; frame++)
            RunFrame();
        Application.Quit();
        MainLoop.RunFrame(0);
        Assert.DoesNotContain(Errors, line => line.Text.StartsWith("BattleCleanup") && line.Kind == LogKind.Exception);
    }

    public void Dispose()
    {
        AppDomain.CurrentDomain.FirstChanceException -= RecordError;
        _watchdog.Dispose();
        ProcessState.Reset();
        Directory.Delete(HomeFolder, recursive: true);
    }

    private void RunFrame()
    {
        Volatile.Write(ref _frameStartTime, Stopwatch.GetTimestamp());
        _failedFrameBits <<= 1;
        StepCount = Math.Max(StepCount, FrameSyncMgr.Instance.GetCurRunFrame);
        HasQuit = !MainLoop.RunFrame(Arena.Step / 1000.0);
        HasBattleStarted |= BattleMain.Instance.Battle?.IsBattleStart() == true;
        Assert.True(UInt128.PopCount(_failedFrameBits) < MaxFailedFrames, $"Too many frames with errors: {_lastError}");
    }

    private void RecordError(LogLine line)
    {
        if (line.Kind < LogKind.Error)
            return;
        Errors.Add(line);
        (_failedFrameBits, _lastError) = (_failedFrameBits | 1, $"{line.Text}\n{line.StackTrace}");
    }

    /// <summary>Also records exceptions that the game catches without logging.</summary>
    private void RecordError(object? sender, FirstChanceExceptionEventArgs args)
    {
        if (Environment.CurrentManagedThreadId == _threadId)
            (_failedFrameBits, _lastError) = (_failedFrameBits | 1, args.Exception.Message);
    }

    /// <summary>Ends the process if a frame does not finish or uses too much memory, because nothing else can stop it.</summary>
    private void CheckLimits()
    {
        if (GC.GetTotalMemory(false) > MaxMemoryBytes)
            Environment.FailFast("Memory grows without bound");
        if (Stopwatch.GetElapsedTime(Volatile.Read(ref _frameStartTime)).TotalMilliseconds > MaxFrameMs && !Debugger.IsAttached)
            Environment.FailFast("A frame did not finish in time");
    }
}
