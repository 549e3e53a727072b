namespace Frameward.App;

/// <summary>Brings the game up, with or without a window.</summary>
public static partial class Startup
{
    const string FirstScene = "Boot";

    /// <summary>Opens the first scene, and after it the one to play in.</summary>
    public static void Begin(Switches switches)
    {
        SceneFile.Know<CameraLook>();
        SceneFile.Know<LookArea>();
        SceneFile.Know<StageFigure>();
        SceneFile.Know<Stroller>();
        SceneFile.Know<Heeler>();
        SceneFile.Know<StrollCamera>();
        SceneFile.Know<OnScreen>();
        SceneFile.Know<Encore>();
        if (switches.Seed is { } seed) Dice.Seed = seed;
        Watch(switches);
        World.SceneChanged += (_, scene) =>
        {
            if (scene == FirstScene) World.Load(switches.Scene);
            else if (switches.Units > 0) Crowd.Place(switches.Units);
        };
        World.Load(FirstScene);
    }

    /// <summary>What a run of a fixed length reports: its frame times and its last frame.</summary>
    static void Watch(Switches switches)
    {
        if (switches.Frames == 0) return;
        var watcher = new SceneObject("Watcher") { KeepOnSceneChange = true };
        watcher.Add<FrameTimes>();
        if (switches.Screenshot is { } file) watcher.Add<LastFrame>().Keep(file, switches.Frames);
    }
}
