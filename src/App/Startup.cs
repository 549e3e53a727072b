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
        if (switches.Frames > 0 && switches.Screenshot is { } file) new SceneObject("Screenshot") { KeepOnSceneChange = true }.Add<LastFrame>().Keep(file, switches.Frames);
        World.Load("Stroll");
    }
}
