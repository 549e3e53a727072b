using Frameward.Game.Config.Database;
using Frameward.ContentPipeline;
using Frameward.Game.Shell.Resources;

namespace Frameward.App;

/// <summary>Starts the game with the given command-line options.</summary>
public static class Startup
{
    private const string FirstScene = "Boot";

    /// <summary>Registers components, starts the local server and loads the first scene.</summary>
    public static void StartGame(CommandLineOptions options)
    {
        SceneFile.RegisterComponent<PostProcessing>();
        SceneFile.RegisterComponent<PostProcessingVolume>();
        SceneFile.RegisterComponent<FixedCamera>();
        SceneFile.RegisterComponent<RepeatingEffect>();
        SceneFile.RegisterComponent<PoseSheet>();
        if (options.VisualRandomSeed is { } seed)
            NonDeterministicRandom.Seed = seed;
        if (!LocalServerHost.TrySetUpServer(options))
        {
            Application.Quit(CommandLineOptions.UsageErrorExitCode);
            return;
        }
        AddDiagnosticComponents(options);
        // Enable asset bundles here if only a single scene is shown, because GameMain does not run in that case.
        GameUtil.ASSETBUNDLE_LOAD = options.SceneName != null && AssetBundleManager.IsRunningFromReleasePackage;
        // Enable debug logging if the content source files are available, to report missing table rows.
        GameLog.IsDebugLogEnable = GameDebug.IsLogEnabledByDefault = ContentPackage.AreContentSourcesAvailable(options.ContentPath);
        BattlePresentation.Install(new BattleDebugViews());
        if (options.SceneName is { } sceneName)
            ShowSceneAfterBoot(sceneName);
        else
            new SceneObject("Application").Add<GameMain>().LaunchOptions = new LaunchOptions(options);
        if (options.BenchmarkMonsterCount > 0)
            new SceneObject("Crowd") { KeepOnSceneChange = true }.Add<CrowdSpawner>().Count = options.BenchmarkMonsterCount;
        World.Load(FirstScene);
    }

    /// <summary>Called at startup. Only logs a message, because <see cref="RecordCodec"/> does not require record types to be registered.</summary>
    public static void Initialize() => Log.Info("Startup initialize");

    /// <summary>Returns whether all scenes that are needed at startup can be loaded. If not, logs an error.</summary>
    public static bool StartupScenesExist(CommandLineOptions options) =>
        SceneExists(FirstScene) && (options.SceneName is not { } sceneName || SceneExists(sceneName));

    /// <summary>
    /// Returns whether the battle specified on the command line is valid. In release packages, always returns true, because an update may still add the battle.
    /// </summary>
    public static bool IsBattleOptionValid(CommandLineOptions options) =>
        options.BattleToStart is not { } token || AssetBundleManager.IsRunningFromReleasePackage || LaunchOptions.ValidateBattleSetup(token);

    /// <summary>Shows a scene without running any scripts.</summary>
    private static void ShowSceneAfterBoot(string name)
    {
        FileManager.Init();
        new SceneObject("Application").Add<ApplicationHost>();
        World.SceneChanged += (_, scene) =>
        {
            if (scene == FirstScene && name != FirstScene)
                World.Load(name);
        };
    }

    private static bool SceneExists(string name) => Assets.LoadReferencedAsset<Prefab>("Scene/" + name) != null;

    /// <summary>Adds the components that report frame times and save a screenshot of the last frame.</summary>
    private static void AddDiagnosticComponents(CommandLineOptions options)
    {
        if (options.MaxFrames == 0 && options.ScreenshotFile == null)
            return;
        var reportObject = new SceneObject("Watcher") { KeepOnSceneChange = true };
        if (options.MaxFrames > 0)
            reportObject.Add<FrameTimeReporter>();
        if (options.ScreenshotFile is { } file)
            reportObject.Add<FinalFrameCapture>().SaveOnQuit(file);
    }
}
