using Frameward.Game.Config.Database;
using Frameward.ContentPipeline;
using Frameward.Game.Shell.Resources;

namespace Frameward.App;

/// <summary>Brings the game up, with or without a window.</summary>
public static class Startup
{
    private const string FirstScene = "Boot";

    /// <summary>Opens the first scene, and after it the scripts or the scene that was asked for.</summary>
    public static void Begin(Switches switches)
    {
        SceneFile.RegisterComponent<PostProcessing>();
        SceneFile.RegisterComponent<PostProcessingVolume>();
        SceneFile.RegisterComponent<CameraStand>();
        SceneFile.RegisterComponent<Encore>();
        SceneFile.RegisterComponent<PoseSheet>();
        if (switches.Seed is { } seed)
            RandomSource.Seed = seed;
        if (!ServerHost.Begin(switches))
        {
            Application.Quit(Switches.Unknown);
            return;
        }
        Watch(switches);
        // Only a release has bundles, and the game opens none before the move has ended: it may delete them.
        GameUtil.ASSETBUNDLE_LOAD = switches.Scene != null && AssetBundleManager.IsReleased;
        // Whoever makes content must hear of a missing row; a player need not.
        GameLog.IsDebugLogEnable = GameDebug.IsLogOnByDefault = ContentPackage.IsInTheMaking(switches.Data);
        BattlePresentation.Install(new BattleTools());
        if (switches.Scene is { } other)
            ShowScene(other);
        else
            new SceneObject("Application").Add<GameMain>().Launch = new Launch(switches);
        if (switches.Units > 0)
            new SceneObject("Crowd") { KeepOnSceneChange = true }.Add<Crowd>().Count = switches.Units;
        World.Load(FirstScene);
    }

    /// <summary>Comes before the first record is read. <see cref="RecordCodec"/> finds each layout by itself, so there is nothing to register.</summary>
    public static void Initialize() => Log.Info("Startup initialize");

    /// <summary>Whether the content holds the scenes to begin with. The log names the one that is missing or broken.</summary>
    public static bool FindsScenes(Switches switches) => FindsScene(FirstScene) && (switches.Scene is not { } other || FindsScene(other));

    /// <summary>Whether the content holds the battle that was asked for. A release cannot tell before it is updated.</summary>
    public static bool FindsBattle(Switches switches) => switches.Battle is not { } token || AssetBundleManager.IsReleased || Launch.Finds(token);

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

    private static bool FindsScene(string name) => Assets.LoadReference<Prefab>("Scene/" + name) != null;

    /// <summary>What a run reports: its frame times when it has a fixed length, and its last frame.</summary>
    private static void Watch(Switches switches)
    {
        if (switches.Frames == 0 && switches.Screenshot == null)
            return;
        var watcher = new SceneObject("Watcher") { KeepOnSceneChange = true };
        if (switches.Frames > 0)
            watcher.Add<FrameTimes>();
        if (switches.Screenshot is { } file)
            watcher.Add<LastFrame>().Keep(file);
    }
}
