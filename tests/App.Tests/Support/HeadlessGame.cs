namespace Frameward.App.Tests.Online;

/// <summary>Starts the game in headless mode for a test.</summary>
internal static class HeadlessGame
{
    private const string ReconnectScript = "function CsharpBridge.BattleTcpReconnectTimeout() BattleManager.Instance:ReconnectBattleTcp() end";

    public static List<string> Errors { get; } = [];

    /// <summary>The outcome of the battle started by <see cref="StartFullGame"/>. Null until the game has exited.</summary>
    public static string? BattleOutcome { get; private set; }

    public static void StartOnlineGame(string home, string server)
    {
        StartOfflineGame(home);
        var address = NetAddress.Parse(server)!.Value;
        NetLinkManager.Instance.Create(GameTcpNetwork.ConnectionName, NetBuffer.DafultSize).ConnectToServer(address.ip, address.port);
        ((TestScriptHost)ApplicationHost.Instance!).GetLua()!.DoString(ReconnectScript);
    }

    public static void StartOfflineGame(string home)
    {
        Application.SetPaths(home, null);
        StartCollectingErrors();
        new SceneObject("Application").Add<TestScriptHost>();
        Arena.LoadTestContent(null);
        ((TestScriptHost)ApplicationHost.Instance!).CreateLua();
        SceneFile.RegisterComponent<PostProcessing>();
        SceneFile.RegisterComponent<PostProcessingVolume>();
        FrameSyncMgr.IsCheckSync = true;
    }

    /// <summary>Starts the complete game, including scripts and presentation. The hero fights automatically, and the game exits after the battle.</summary>
    public static void StartFullGame(string home, string package, string server, string battle)
    {
        Application.SetPaths(home, package);
        StartCollectingErrors();
        BattleOutcome = null;
        MainLoop.Timing = FrameTiming.FixedStep(60);
        Preferences.Set("WriteSyncLog", 1);
        Startup.StartGame(CommandLineOptions.Parse(["--headless", "--auto", "--battle", battle, "--server", server]));
        new SceneObject("BattleCleanup") { KeepOnSceneChange = true }.Add<BattleCleanup>();
    }

    private static void StartCollectingErrors()
    {
        Errors.Clear();
        Log.Received += line =>
        {
            if (line.Severity is LogSeverity.Error or LogSeverity.Exception)
                Errors.Add(line.Text);
        };
    }

    /// <summary>Tears down the battle when the game exits. This must happen before the tables are unloaded.</summary>
    internal sealed class BattleCleanup : Component
    {
        protected override void OnQuit()
        {
            BattleOutcome = GameMain.Instance!.LaunchOptions.BattleOutcome;
            BattleManager.Instance.ClearBattle();
        }
    }
}
