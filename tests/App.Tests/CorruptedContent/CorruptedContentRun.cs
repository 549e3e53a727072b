using System.Diagnostics;
using System.Runtime.ExceptionServices;
using Frameward.App.Tests.Online;

namespace Frameward.App.Tests.CorruptedContent;

/// <summary>Plays a battle with corrupted content. The battle may be rejected or end early, but the game must not crash or hang.</summary>
public sealed class CorruptedContentRun : IDisposable
{
    private const int MaxLoadingFrames = 1500;

    /// <summary>The maximum number of frames with errors among the last 128 frames.</summary>
    private const int MaxFailedFrames = 64;

    private const int MaxFrameMs = 40_000;
    private const long MaxMemoryBytes = 1L << 30;

    private readonly int _threadId = Environment.CurrentManagedThreadId;
    private readonly System.Threading.Timer _watchdog;
    private long _frameStartTime = Stopwatch.GetTimestamp();
    private UInt128 _failedFrameHistory;
    private string _lastError = "";

    public CorruptedContentRun()
    {
        _watchdog = new(_ => EnforceLimits(), null, 200, 200);
        AppDomain.CurrentDomain.FirstChanceException += RecordError;
    }

    public string UserDataFolder { get; } = Directory.CreateTempSubdirectory("ordeal").FullName;
    public List<LogLine> Errors { get; } = [];
    public uint StepCount { get; private set; }

    public bool HasBattleStarted { get; private set; }

    /// <summary>Whether the game has exited.</summary>
    public bool HasQuit { get; private set; }

    /// <param name="token">The battle setup, optionally followed by ":" and a hero.</param>
    /// <param name="files">Files that replace those of the content package or source folder.</param>
    /// <param name="frames">The number of frames to play after the battle has started. Each frame runs one logic step.</param>
    public void PlayBattle(string token, IAssetSource files, int frames, string? package = null)
    {
        Application.SetPaths(UserDataFolder, package ?? ContentPackage.FindContentSourceFolder());
        Assets.AddSource(files, first: true);
        Log.Received += RecordError;
        var options = CommandLineOptions.Parse(["--headless", "--steady", "--auto", "--battle", token]);
        Startup.StartGame(options);
        new SceneObject("BattleCleanup") { KeepOnSceneChange = true }.Add<HeadlessGame.BattleCleanup>();
        HasQuit = !Startup.StartupScenesExist(options) || !Startup.IsBattleOptionValid(options);
        // Do not limit the number of frames during startup, because the game waits for other threads.
        while (!HasQuit && ApplicationHost.Instance?.GetLua() == null)
            HasQuit = !MainLoop.RunFrame(Arena.StepMs / 1000.0);
        for (int frame = 0; !HasQuit && !HasBattleStarted && frame < MaxLoadingFrames; frame++)
            RunFrame();
        for (int frame = 0; !HasQuit && HasBattleStarted && frame < frames; frame++)
            RunFrame();
        Application.Quit();
        MainLoop.RunFrame(0);
        Assert.DoesNotContain(Errors, line => line.Text.StartsWith("BattleCleanup") && line.Severity == LogSeverity.Exception);
    }

    public void Dispose()
    {
        AppDomain.CurrentDomain.FirstChanceException -= RecordError;
        _watchdog.Dispose();
        GlobalStateResetter.Reset();
        Directory.Delete(UserDataFolder, recursive: true);
    }

    private void RunFrame()
    {
        Volatile.Write(ref _frameStartTime, Stopwatch.GetTimestamp());
        _failedFrameHistory <<= 1;
        StepCount = Math.Max(StepCount, FrameSyncMgr.Instance.GetCurRunFrame);
        HasQuit = !MainLoop.RunFrame(Arena.StepMs / 1000.0);
        HasBattleStarted |= BattleMain.Instance.Battle?.IsBattleStart() == true;
        Assert.True(UInt128.PopCount(_failedFrameHistory) < MaxFailedFrames, $"Too many frames with errors: {_lastError}");
    }

    private void RecordError(LogLine line)
    {
        if (line.Severity < LogSeverity.Error)
            return;
        Errors.Add(line);
        (_failedFrameHistory, _lastError) = (_failedFrameHistory | 1, $"{line.Text}\n{line.StackTrace}");
    }

    /// <summary>
    /// Records all exceptions, including those that the game handles. Exceptions in frame events of scripts do not count, because the game continues to raise
    /// these events after repeated errors.
    /// </summary>
    private void RecordError(object? sender, FirstChanceExceptionEventArgs args)
    {
        if (Environment.CurrentManagedThreadId == _threadId && ApplicationHost.Instance?.GetLua()?.IsRaisingFrameEvent != true)
            (_failedFrameHistory, _lastError) = (_failedFrameHistory | 1, args.Exception.Message);
    }

    /// <summary>Terminates the process if a frame takes too long or uses too much memory. There is no other way to stop an infinite loop.</summary>
    private void EnforceLimits()
    {
        if (GC.GetTotalMemory(false) > MaxMemoryBytes)
            Environment.FailFast("Memory grows without bound");
        if (Stopwatch.GetElapsedTime(Volatile.Read(ref _frameStartTime)).TotalMilliseconds > MaxFrameMs && !Debugger.IsAttached)
            Environment.FailFast("A frame did not finish in time");
    }
}
