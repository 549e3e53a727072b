using Frameward.Game.Config.Database;
using Frameward.ContentPipeline;
using Frameward.Game.Shell.Resources;

namespace Frameward.App;

/// <summary>Starts the game, with or without a window.</summary>
public static class Startup
{
    private const string FirstScene = "Boot";

    /// <summary>Loads the first scene, followed by the requested scene or the game's scripts.</summary>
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
        // Bundles exist only in a release. The game itself enables them later, after the updater has moved its files and deleted outdated bundles.
        GameUtil.ASSETBUNDLE_LOAD = options.SceneName != null && AssetBundleManager.IsReleasePackage;
        // Developers need warnings about missing table rows; players do not.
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

    /// <summary>
    /// Called before the first record is read. <see cref="RecordCodec"/> finds the record layouts by reflection, so nothing has to be registered.
    /// </summary>
    public static void Initialize() => Log.Info("Startup initialize");

    /// <summary>Returns whether the required scenes can be loaded. Otherwise logs the missing or damaged scene.</summary>
    public static bool HasStartScenes(CommandLineOptions options) =>
        SceneExists(FirstScene) && (options.SceneName is not { } sceneName || SceneExists(sceneName));

    /// <summary>Returns whether the content can create the requested battle. A release is not checked, because it may still be updated.</summary>
    public static bool CanCreateBattle(CommandLineOptions options) =>
        options.BattleToken is not { } token || AssetBundleManager.IsReleasePackage || Launch.CanCreateBattle(token);

    /// <summary>Shows a single scene without running scripts.</summary>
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

    /// <summary>Adds the components that report frame times and save the last frame.</summary>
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
