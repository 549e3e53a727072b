namespace Frameward.App.Tests;

/// <summary>The whole program without a window, on the packed sample game and a home folder of its own.</summary>
public abstract class AppTest : IDisposable
{
    private static readonly Lazy<string> _package = new(() =>
    {
        ContentPacker.BindClasses = LuaGame.Bind;
        Assert.Empty(ContentPacker.PackIfChanged(ContentPackage.FindSources()!, ContentPackage.Path));
        return ContentPackage.Path;
    });

    protected AppTest()
    {
        Application.Start(Home, Package);
        Preferences.Set("TitleLevel", "Causeway"); // whatever the title offers first
        Preferences.Set("TitleHero", "Blade");
        MainLoop.Timing = FrameTiming.FixedStep(60);
        Log.Received += line => (line.Kind >= LogKind.Error ? Errors : Lines).Add(line.Text);
    }

    /// <summary>The packed sample game.</summary>
    internal static string Package => _package.Value;

    protected string Home { get; } = Directory.CreateTempSubdirectory("app").FullName;
    protected List<string> Lines { get; } = [];
    protected List<string> Errors { get; } = [];

    public void Dispose()
    {
        ProcessState.Reset();
        Directory.Delete(Home, recursive: true);
    }

    protected static void Begin(params string[] arguments) => Startup.Begin(Switches.Read(arguments));

    protected void FramesUntil(Func<bool> holds, int most = 500)
    {
        for (int frame = 0; !holds(); frame++)
            Assert.True(frame < most && MainLoop.RunFrame(1.0 / 60), "It never came to that: " + string.Join('\n', Errors));
    }

    /// <summary>Plays lines of a key script to their end.</summary>
    protected void Play(params string[] lines)
    {
        InputScript script = Input.Script = InputScript.Parse("test", string.Join('\n', [.. lines, "+2 tap F12"]));
        FramesUntil(() => script.IsDone, most: 2000);
    }

    /// <summary>Puts one script in place of all, as an update would.</summary>
    protected static void UpdateScripts(string name, string text) => AssetPackWriter.Write($"{GameUtil.GetRuntimeResPath()}/{LuaLoader.BundleFile}",
        "scripts", [(LuaLoader.StoredName(name), name, GameUtil.GetBytes(text))]);
}
