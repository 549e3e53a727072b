using System.Diagnostics;
using System.Runtime.ExceptionServices;
using Frameward.App.Tests.Online;

namespace Frameward.App.Tests.Damage;

/// <summary>The whole game plays a set-up by itself on content that may be damaged. It may refuse or end the battle, but must stay on its feet.</summary>
public sealed class Ordeal : IDisposable
{
    private const int LongestLoading = 1500;

    /// <summary>So many of the last 128 frames with an error or an exception count as "every frame".</summary>
    private const int MostTroubledFrames = 64;

    private const int LongestFrameMs = 40_000;
    private const long MostBytes = 1L << 30;

    private readonly int _thread = Environment.CurrentManagedThreadId;
    private readonly System.Threading.Timer _watchdog;
    private long _frameBegan = Stopwatch.GetTimestamp();
    private UInt128 _troubles;
    private string _lastTrouble = "";

    public Ordeal()
    {
        _watchdog = new(_ => Watch(), null, 200, 200);
        AppDomain.CurrentDomain.FirstChanceException += Hear;
    }

    public string Home { get; } = Directory.CreateTempSubdirectory("ordeal").FullName;
    public List<LogLine> Errors { get; } = [];
    public uint Steps { get; private set; }

    public bool HasBegun { get; private set; }

    /// <summary>The game has ended by itself.</summary>
    public bool HasQuit { get; private set; }

    /// <param name="token">A set-up, and perhaps a hero.</param>
    /// <param name="files">Stand before those of the package; without a package, before the sample's sources.</param>
    /// <param name="frames">From the battle's beginning; each holds one step.</param>
    public void Play(string token, IAssetSource files, int frames, string? package = null)
    {
        Application.Start(Home, package ?? ContentPackage.FindSources());
        Assets.AddSource(files, first: true);
        Log.Received += Hear;
        var switches = Switches.Read(["--headless", "--steady", "--auto", "--battle", token]);
        Startup.Begin(switches);
        new SceneObject("Tidier") { KeepOnSceneChange = true }.Add<ClientStart.Tidier>();
        HasQuit = !Startup.FindsScenes(switches) || !Startup.FindsBattle(switches);
        // The start waits for other threads, however many frames that takes.
        while (!HasQuit && ApplicationHost.Instance?.GetLua() == null)
            HasQuit = !MainLoop.RunFrame(Arena.Step / 1000.0);
        for (int frame = 0; !HasQuit && !HasBegun && frame < LongestLoading; frame++)
            Frame();
        for (int frame = 0; !HasQuit && HasBegun && frame < frames; frame++)
            Frame();
        Application.Quit();
        MainLoop.RunFrame(0);
        Assert.DoesNotContain(Errors, line => line.Text.StartsWith("Tidier") && line.Kind == LogKind.Exception);
    }

    public void Dispose()
    {
        AppDomain.CurrentDomain.FirstChanceException -= Hear;
        _watchdog.Dispose();
        ProcessState.Reset();
        Directory.Delete(Home, recursive: true);
    }

    private void Frame()
    {
        Volatile.Write(ref _frameBegan, Stopwatch.GetTimestamp());
        _troubles <<= 1;
        Steps = Math.Max(Steps, FrameSyncMgr.Instance.GetCurRunFrame);
        HasQuit = !MainLoop.RunFrame(Arena.Step / 1000.0);
        HasBegun |= BattleMain.Instance.Battle?.IsBattleStart() == true;
        Assert.True(UInt128.PopCount(_troubles) < MostTroubledFrames, $"Trouble in every frame: {_lastTrouble}");
    }

    private void Hear(LogLine line)
    {
        if (line.Kind < LogKind.Error)
            return;
        Errors.Add(line);
        (_troubles, _lastTrouble) = (_troubles | 1, $"{line.Text}\n{line.StackTrace}");
    }

    /// <summary>Also an exception that is caught without a word.</summary>
    private void Hear(object? sender, FirstChanceExceptionEventArgs thrown)
    {
        if (Environment.CurrentManagedThreadId == _thread)
            (_troubles, _lastTrouble) = (_troubles | 1, thrown.Exception.Message);
    }

    /// <summary>Nothing but the end of the process stops a frame that runs away.</summary>
    private void Watch()
    {
        if (GC.GetTotalMemory(false) > MostBytes)
            Environment.FailFast("Memory grows without bound");
        if (Stopwatch.GetElapsedTime(Volatile.Read(ref _frameBegan)).TotalMilliseconds > LongestFrameMs && !Debugger.IsAttached)
            Environment.FailFast("A frame does not end");
    }
}
