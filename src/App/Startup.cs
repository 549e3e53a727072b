namespace Frameward.App;

/// <summary>Brings the game up, with or without a window.</summary>
public static partial class Startup
{
    /// <summary>Opens the first scene.</summary>
    public static void Begin(Switches switches)
    {
        SceneFile.Know<StageFigure>();
        SceneFile.Know<Stroller>();
        SceneFile.Know<Heeler>();
        SceneFile.Know<StrollCamera>();
        if (switches.Seed is { } seed) Dice.Seed = seed;
        Watch(switches);
        World.Load("Stroll");
        if (switches.Units > 0) World.SceneChanged += (_, _) => Crowd.Place(switches.Units);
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
