using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Reflection;

namespace Frameward.Engine;

[Scripted]
public enum Platform
{
    Windows,
    Linux,
    MacOs,
}

/// <summary>How the machine reaches the network.</summary>
[Scripted]
public enum Reach
{
    None,
    Carrier,
    Local,
}

/// <summary>The program, its folders and the machine that it runs on.</summary>
[Scripted]
public static class Application
{
    private static string? _homeFolder, _ownHome, _dataPath;
    private static SystemFacts? _facts;

    /// <summary>The version of the program, such as "1.2.0".</summary>
    public static string Version { get; } = (Assembly.GetEntryAssembly() ?? typeof(Application).Assembly).GetName().Version?.ToString(3) ?? "0.0.0";

    public static Platform Platform { get; } =
        OperatingSystem.IsWindows() ? Platform.Windows : OperatingSystem.IsMacOS() ? Platform.MacOs : Platform.Linux;

    /// <summary>The folder for what the program stores, with "/" as separator and none at the end. It may not exist yet.</summary>
    public static string HomeFolder => _homeFolder ??= DefaultHome();

    /// <summary>The content package: a folder, or an archive.</summary>
    public static string DataPath => _dataPath ??= DefaultData();

    /// <summary>The location of the packaged files.</summary>
    public static string PackagedRoot => $"jar:file://{DataPath}!/assets";

    /// <summary>The window is out of sight.</summary>
    public static bool Paused { get; internal set; }

    /// <summary>The window has the keyboard.</summary>
    public static bool Focused { get; internal set; } = true;

    public static Reach Reach => NetworkInterface.GetIsNetworkAvailable() ? Reach.Local : Reach.None;

    public static SystemFacts Facts => _facts ??= new SystemFacts();

    /// <summary>The program ends after this frame.</summary>
    public static bool Quitting { get; private set; }

    internal static int ExitCode { get; private set; }

    /// <summary>Sets <see cref="HomeFolder"/> and <see cref="DataPath"/>; null leaves one at its usual place.</summary>
    public static void Start(string? home, string? data = null)
    {
        _homeFolder = home == null ? null : Clean(home);
        _dataPath = data == null ? null : Clean(data);
    }

    /// <summary>Ends the program after this frame. Of several codes the first failure counts.</summary>
    public static void Quit(int code = 0)
    {
        Quitting = true;
        if (ExitCode == 0)
            ExitCode = code;
    }

    /// <summary>Shows a web page in the browser of the system. Only http and https addresses are opened.</summary>
    public static void OpenUrl(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Scheme is not ("http" or "https"))
            Log.Error($"\"{address}\" is no web address.");
        else if (Loop.Viewer == null)
            Log.Info($"Nobody is there to see {uri}.");
        else
            ShowInBrowser(uri);
    }

    /// <summary>What runs after this is a test: it stores in a folder of its own, which the next call removes, and never in the player's.</summary>
    internal static void Reset()
    {
        if (Directory.Exists(_ownHome))
            Directory.Delete(_ownHome, recursive: true);
        _homeFolder = _ownHome = Clean(Path.Combine(Path.GetTempPath(), "frameward-" + Path.GetRandomFileName()));
        _dataPath = null;
        _facts = null;
        Paused = Quitting = false;
        Focused = true;
        ExitCode = 0;
    }

    private static void ShowInBrowser(Uri uri)
    {
        try
        {
            Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Warn($"No browser shows {uri}: {e.Message}");
        }
    }

    private static string DefaultHome()
    {
        // On Linux this is $XDG_DATA_HOME or ~/.local/share, on macOS ~/Library/Application Support.
        string shared = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return Clean(Path.Combine(shared, OperatingSystem.IsLinux() ? "frameward" : "Frameward"));
    }

    private static string DefaultData()
    {
        string beside = Clean(AppContext.BaseDirectory) + "/content";
        return File.Exists(beside + ".zip") ? beside + ".zip" : beside;
    }

    private static string Clean(string path) => Path.GetFullPath(path).Replace('\\', '/').TrimEnd('/');
}
