namespace Frameward.App.Tests;

/// <summary>Base class for tests that run the complete game headless with the sample content.</summary>
public abstract class AppTest : IDisposable
{
    private static readonly Lazy<string> _packagePath = new(() =>
    {
        ContentPacker.BindClientClasses = GameLuaBindings.Bind;
        Assert.Empty(ContentPacker.PackIfChanged(ContentPackage.FindContentSourceFolder()!, ContentPackage.Path));
        Assert.True(ContentPackage.EnsureUpToDate());
        return ContentPackage.Path;
    });

    protected AppTest()
    {
        Application.SetPaths(UserDataFolder, PackagePath);
        Preferences.Set("TitleLevel", "Causeway"); // tests must not depend on the default level
        Preferences.Set("TitleHero", "Blade");
        MainLoop.Timing = FrameTiming.FixedStep(60);
        Log.Received += line => (line.Severity >= LogSeverity.Error ? Errors : NonErrorLogLines).Add(line.Text);
    }

    /// <summary>The path of the packed sample content.</summary>
    internal static string PackagePath => _packagePath.Value;

    protected string UserDataFolder { get; } = Directory.CreateTempSubdirectory("app").FullName;
    protected List<string> NonErrorLogLines { get; } = [];
    protected List<string> Errors { get; } = [];

    public void Dispose()
    {
        GlobalStateResetter.Reset();
        Directory.Delete(UserDataFolder, recursive: true);
    }

    protected static void StartGame(params string[] arguments) => Startup.StartGame(CommandLineOptions.Parse(arguments));

    protected void RunUntil(Func<bool> condition, int maxFrames = 500)
    {
        for (int frame = 0; !condition(); frame++)
            Assert.True(frame < maxFrames && MainLoop.RunFrame(1.0 / 60), "The condition was not met in time: " + string.Join('\n', Errors));
    }

    /// <summary>Plays an input script until its end.</summary>
    protected void PlayInput(params string[] lines)
    {
        InputScript script = Input.Script = InputScript.Parse("test", string.Join('\n', [.. lines, "+2 tap F12"]));
        RunUntil(() => script.IsDone, maxFrames: 2000);
    }

    /// <summary>Replaces the script bundle with a bundle that contains a single script.</summary>
    protected static void ReplaceScriptsWith(string name, string text) => AssetPackWriter.Write($"{GameUtil.GetRuntimeResPath()}/{LuaLoader.BundleFileName}",
        "scripts", [(LuaLoader.GetScriptNameInBundle(name), name, GameUtil.GetBytes(text))]);
}
