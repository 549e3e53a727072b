using Frameward.Game.Config.Database;
using Frameward.ContentPipeline;
using Frameward.Game.Shell.Resources;

namespace Frameward.App;

/// <summary>Brings the game up, with or without a window.</summary>
public static class Startup
{
    private const string FirstScene = "Boot";

    /// <summary>Opens the first scene, and after it the scripts or the scene that was asked for.</summary>
    public static void Begin(CommandLineOptions options)
    {
        SceneFile.RegisterComponent<PostProcessing>();
        SceneFile.RegisterComponent<PostProcessingVolume>();
        SceneFile.RegisterComponent<CameraStand>();
        SceneFile.RegisterComponent<Encore>();
        SceneFile.RegisterComponent<PoseSheet>();
        if (options.Seed is { } seed)
            RandomSource.Seed = seed;
        if (!LocalServerHost.TryStart(options))
        {
            Application.Quit(CommandLineOptions.UsageErrorExitCode);
            return;
        }
        AddReports(options);
        // Only a release has bundles, and the game opens none before the move has ended: it may delete them.
        GameUtil.ASSETBUNDLE_LOAD = options.SceneName != null && AssetBundleManager.IsReleasePackage;
        // Whoever makes content must hear of a missing row; a player need not.
        GameLog.IsDebugLogEnable = GameDebug.IsLogOnByDefault = ContentPackage.UsesSources(options.ContentPath);
        BattlePresentation.Install(new BattleTools());
        if (options.SceneName is { } sceneName)
            ShowScene(sceneName);
        else
            new SceneObject("Application").Add<GameMain>().Launch = new Launch(options);
        if (options.UnitCount > 0)
            new SceneObject("Crowd") { KeepOnSceneChange = true }.Add<Crowd>().Count = options.UnitCount;
        World.Load(FirstScene);
    }

    /// <summary>Comes before the first record is read. <see cref="RecordCodec"/> finds each layout by itself, so there is nothing to register.</summary>
    public static void Initialize() => Log.Info("Startup initialize");

    /// <summary>Whether the content holds the scenes to begin with. The log names the one that is missing or broken.</summary>
    public static bool HasStartScenes(CommandLineOptions options) =>
        SceneExists(FirstScene) && (options.SceneName is not { } sceneName || SceneExists(sceneName));

    /// <summary>Whether the content holds the battle that was asked for. A release cannot tell before it is updated.</summary>
    public static bool CanCreateBattle(CommandLineOptions options) =>
        options.BattleToken is not { } token || AssetBundleManager.IsReleasePackage || Launch.CanCreateBattle(token);

    /// <summary>A scene to look at needs no scripts.</summary>
    private static void ShowScene(string name)
    {
        FileManager.Init();
        new SceneObject("Application").Add<ApplicationHost>();
        World.SceneChanged += (_, scene) =>
        {
            if (scene == FirstScene)
                World.Load(name);
        };
    }

    private static bool SceneExists(string name) => Assets.LoadReference<Prefab>("Scene/" + name) != null;

    /// <summary>What a run reports: its frame times when it has a fixed length, and its last frame.</summary>
    private static void AddReports(CommandLineOptions options)
    {
        if (options.MaxFrames == 0 && options.ScreenshotFile == null)
            return;
        var reportObject = new SceneObject("Watcher") { KeepOnSceneChange = true };
        if (options.MaxFrames > 0)
            reportObject.Add<FrameTimes>();
        if (options.ScreenshotFile is { } file)
            reportObject.Add<LastFrame>().SaveOnQuit(file);
    }
}
