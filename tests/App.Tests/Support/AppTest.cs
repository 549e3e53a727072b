namespace Frameward.App.Tests;

/// <summary>The whole program without a window, on the packed sample game and a home folder of its own.</summary>
public abstract class AppTest : IDisposable
{
    private static readonly Lazy<string> _packagePath = new(() =>
    {
        ContentPacker.BindClasses = GameLuaBindings.Bind;
        Assert.Empty(ContentPacker.PackIfChanged(ContentPackage.FindSourceFolder()!, ContentPackage.Path));
        return ContentPackage.Path;
    });

    protected AppTest()
    {
        Application.Start(HomeFolder, PackagePath);
        Preferences.Set("TitleLevel", "Causeway"); // whatever the title offers first
        Preferences.Set("TitleHero", "Blade");
        MainLoop.Timing = FrameTiming.FixedStep(60);
        Log.Received += line => (line.Kind >= LogKind.Error ? Errors : LogLines).Add(line.Text);
    }

    /// <summary>The packed sample game.</summary>
    internal static string PackagePath => _packagePath.Value;

    protected string HomeFolder { get; } = Directory.CreateTempSubdirectory("app").FullName;
    protected List<string> LogLines { get; } = [];
    protected List<string> Errors { get; } = [];

    public void Dispose()
    {
        ProcessState.Reset();
        Directory.Delete(HomeFolder, recursive: true);
    }

    protected static void StartGame(params string[] arguments) => Startup.Begin(CommandLineOptions.Parse(arguments));

    protected void RunUntil(Func<bool> condition, int maxFrames = 500)
    {
        for (int frame = 0; !condition(); frame++)
            Assert.True(frame < maxFrames && MainLoop.RunFrame(1.0 / 60), "It never came to that: " + string.Join('\n', Errors));
    }

    /// <summary>Plays lines of a key script to their end.</summary>
    protected void PlayInput(params string[] lines)
    {
        InputScript script = Input.Script = InputScript.Parse("test", string.Join('\n', [.. lines, "+2 tap F12"]));
        RunUntil(() => script.IsDone, maxFrames: 2000);
    }

    /// <summary>Puts one script in place of all, as an update would.</summary>
    protected static void ReplaceScriptBundle(string name, string text) => AssetPackWriter.Write($"{GameUtil.GetRuntimeResPath()}/{LuaLoader.BundleFileName}",
        "scripts", [(LuaLoader.GetBundledName(name), name, GameUtil.GetBytes(text))]);
}
