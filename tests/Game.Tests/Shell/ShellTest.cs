/*
 * Gives each test a fresh main loop, its own folders and a script host, and undoes this in
 * Dispose. The log handler is attached before the host is created, so that lines from its creation
 * are captured too. Tests advance time themselves with RunFrames, where 60 frames make one second.
 */
namespace Frameward.Game.Tests.Shell;

/// <summary>Base class for tests that need a running game application. Uses temporary folders and captures the log output.</summary>
public abstract class ShellTest : IDisposable
{
    private readonly string _tempFolder = Directory.CreateTempSubdirectory("shell").FullName;

    protected ShellTest()
    {
        MainLoop.Reset();
        Application.SetPaths(_tempFolder + "/home", _tempFolder + "/content");
        Log.Received += line => LogLines.Add(line.Text);
        GameLog.IsDebugLogEnable = true;
        Host = new SceneObject("Application").Add<TestScriptHost>();
    }

    protected TestScriptHost Host { get; }

    protected List<string> LogLines { get; } = [];

    public virtual void Dispose()
    {
        AssetBundleManager.Instance.Dispose();
        ResourcesManager.Instance.SetResServerUrl(null);
        GameLog.IsDebugLogEnable = false;
        MainLoop.Reset();
        Directory.Delete(_tempFolder, recursive: true);
    }

    protected static void RunFrames(int count)
    {
        for (int i = 0; i < count; i++)
            MainLoop.RunFrame(1.0 / 60);
    }
}
