namespace Frameward.App;

/// <summary>Brings the game up, with or without a window.</summary>
public static partial class Startup
{
    private const string FirstScene = "Boot";

    /// <summary>Opens the first scene, and after it a battle or the scene that was asked for.</summary>
    public static void Begin(Switches switches)
    {
        SceneFile.Know<CameraLook>();
        SceneFile.Know<LookArea>();
        SceneFile.Know<CameraStand>();
        SceneFile.Know<Encore>();
        SceneFile.Know<PoseSheet>();
        if (switches.Seed is { } seed)
            Dice.Seed = seed;
        Watch(switches);
        // Everything comes from the package: bundles belong to the updates of an installed game.
        GameUtil.ASSETBUNDLE_LOAD = false;
        FileManager.Init();
        GameLog.IsDebugLogEnable = true; // whoever makes content must hear of a missing row
        new SceneObject("Application").Add<ApplicationHost>().Object.Add<MoveKeys>();
        BattlePresentation.Install();
        World.SceneChanged += (_, scene) =>
        {
            if (scene != FirstScene)
                return;
            if (switches.Scene is { } other)
                World.Load(other);
            else
                new SceneObject("Start") { KeepOnSceneChange = true }.Add<FirstBattle>();
        };
        if (switches.Units > 0)
            new SceneObject("Crowd") { KeepOnSceneChange = true }.Add<Crowd>().Count = switches.Units;
        World.Load(FirstScene);
    }

    /// <summary>Whether the content holds the scenes to begin with. The log names the one that is missing or broken.</summary>
    public static bool FindsScenes(Switches switches) => FindsScene(FirstScene) && (switches.Scene is not { } other || FindsScene(other));

    private static bool FindsScene(string name) => Assets.Built<Template>("Scene/" + name) != null;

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
