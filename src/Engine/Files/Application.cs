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
public enum NetworkType
{
    None,
    Cellular,
    Local,
}

/// <summary>The program, its folders and the machine that it runs on.</summary>
[Scripted]
public static class Application
{
    private static string? _homeFolder, _testHomeFolder, _dataPath;
    private static SystemInfo? _systemInfo;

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
    public static bool IsPaused { get; internal set; }

    /// <summary>The window has the keyboard.</summary>
    public static bool IsFocused { get; internal set; } = true;

    public static NetworkType NetworkType => NetworkInterface.GetIsNetworkAvailable() ? NetworkType.Local : NetworkType.None;

    public static SystemInfo SystemInfo => _systemInfo ??= new SystemInfo();

    /// <summary>The program ends after this frame.</summary>
    public static bool IsQuitting { get; private set; }

    internal static int ExitCode { get; private set; }

    /// <summary>Sets <see cref="HomeFolder"/> and <see cref="DataPath"/>; null leaves one at its usual place.</summary>
    public static void Start(string? home, string? data = null)
    {
        _homeFolder = home == null ? null : NormalizePath(home);
        _dataPath = data == null ? null : NormalizePath(data);
    }

    /// <summary>Ends the program after this frame. Of several codes the first failure counts.</summary>
    public static void Quit(int code = 0)
    {
        IsQuitting = true;
        if (ExitCode == 0)
            ExitCode = code;
    }

    /// <summary>Shows a web page in the browser of the system. Only http and https addresses are opened.</summary>
    public static void OpenUrl(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Scheme is not ("http" or "https"))
            Log.Error($"\"{address}\" is no web address.");
        else if (MainLoop.Window == null)
            Log.Info($"Nobody is there to see {uri}.");
        else
            ShowInBrowser(uri);
    }

    /// <summary>What runs after this is a test: it stores in a folder of its own, which the next call removes, and never in the player's.</summary>
    internal static void Reset()
    {
        if (Directory.Exists(_testHomeFolder))
            Directory.Delete(_testHomeFolder, recursive: true);
        _homeFolder = _testHomeFolder = NormalizePath(Path.Combine(Path.GetTempPath(), "frameward-" + Path.GetRandomFileName()));
        _dataPath = null;
        _systemInfo = null;
        IsPaused = IsQuitting = false;
        IsFocused = true;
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
        return NormalizePath(Path.Combine(shared, OperatingSystem.IsLinux() ? "frameward" : "Frameward"));
    }

    private static string DefaultData()
    {
        string beside = NormalizePath(AppContext.BaseDirectory) + "/content";
        return File.Exists(beside + ".zip") ? beside + ".zip" : beside;
    }

    private static string NormalizePath(string path) => Path.GetFullPath(path).Replace('\\', '/').TrimEnd('/');
}
