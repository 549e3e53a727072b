using System.Diagnostics;
using System.Runtime.ExceptionServices;
using Frameward.App.Tests.Online;

namespace Frameward.App.Tests.DamagedContent;

/// <summary>The whole game plays a set-up by itself on content that may be damaged. It may refuse or end the battle, but must stay on its feet.</summary>
public sealed class DamagedContentRun : IDisposable
{
    private const int MaxLoadingFrames = 1500;

    /// <summary>So many of the last 128 frames with an error or an exception count as "every frame".</summary>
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

    /// <summary>The game has ended by itself.</summary>
    public bool HasQuit { get; private set; }

    /// <param name="token">A set-up, and perhaps a hero.</param>
    /// <param name="files">Stand before those of the package; without a package, before the sample's sources.</param>
    /// <param name="frames">From the battle's beginning; each holds one step.</param>
    public void PlayBattle(string token, IAssetSource files, int frames, string? package = null)
    {
        Application.Start(HomeFolder, package ?? ContentPackage.FindSourceFolder());
        Assets.AddSource(files, first: true);
        Log.Received += RecordError;
        var options = CommandLineOptions.Parse(["--headless", "--steady", "--auto", "--battle", token]);
        Startup.Begin(options);
        new SceneObject("BattleCleanup") { KeepOnSceneChange = true }.Add<ClientSetup.BattleCleanup>();
        HasQuit = !Startup.HasStartScenes(options) || !Startup.CanCreateBattle(options);
        // The start waits for other threads, however many frames that takes.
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
        Assert.True(UInt128.PopCount(_failedFrameBits) < MaxFailedFrames, $"Trouble in every frame: {_lastError}");
    }

    private void RecordError(LogLine line)
    {
        if (line.Kind < LogKind.Error)
            return;
        Errors.Add(line);
        (_failedFrameBits, _lastError) = (_failedFrameBits | 1, $"{line.Text}\n{line.StackTrace}");
    }

    /// <summary>Also an exception that is caught without a word.</summary>
    private void RecordError(object? sender, FirstChanceExceptionEventArgs args)
    {
        if (Environment.CurrentManagedThreadId == _threadId)
            (_failedFrameBits, _lastError) = (_failedFrameBits | 1, args.Exception.Message);
    }

    /// <summary>Nothing but the end of the process stops a frame that runs away.</summary>
    private void CheckLimits()
    {
        if (GC.GetTotalMemory(false) > MaxMemoryBytes)
            Environment.FailFast("Memory grows without bound");
        if (Stopwatch.GetElapsedTime(Volatile.Read(ref _frameStartTime)).TotalMilliseconds > MaxFrameMs && !Debugger.IsAttached)
            Environment.FailFast("A frame does not end");
    }
}
