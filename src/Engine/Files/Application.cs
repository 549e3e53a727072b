using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Reflection;

namespace Frameward.Engine;

[ScriptAccessible]
public enum Platform
{
    Windows,
    Linux,
    MacOs,
}

/// <summary>The type of the network connection.</summary>
[ScriptAccessible]
public enum NetworkType
{
    None,
    Cellular,
    Local,
}

/// <summary>Provides information about the program, its folders and the machine.</summary>
[ScriptAccessible]
public static class Application
{
    private static string? _userDataFolder, _testUserDataFolder, _contentPath;
    private static SystemInfo? _systemInfo;

    /// <summary>The version of the program, such as "1.2.0".</summary>
    public static string Version { get; } = (Assembly.GetEntryAssembly() ?? typeof(Application).Assembly).GetName().Version?.ToString(3) ?? "0.0.0";

    public static Platform Platform { get; } =
        OperatingSystem.IsWindows() ? Platform.Windows : OperatingSystem.IsMacOS() ? Platform.MacOs : Platform.Linux;

    /// <summary>
    /// The folder for files that the program writes, such as preferences, downloads and logs. It may not exist yet. The path uses "/" and has no trailing
    /// separator.
    /// </summary>
    public static string UserDataFolder => _userDataFolder ??= GetDefaultUserDataFolder();

    /// <summary>The path of the content package, which is a folder or an archive.</summary>
    public static string ContentPath => _contentPath ??= GetDefaultContentPath();

    /// <summary>The location of the asset folder inside the content package, in the path format used by <see cref="VirtualFileSystem"/>.</summary>
    public static string PackagedAssetRoot => $"jar:file://{ContentPath}!/assets";

    /// <summary>Whether the window is minimized.</summary>
    public static bool IsPaused { get; internal set; }

    /// <summary>Whether the window has keyboard focus.</summary>
    public static bool IsFocused { get; internal set; } = true;

    public static NetworkType NetworkType => NetworkInterface.GetIsNetworkAvailable() ? NetworkType.Local : NetworkType.None;

    public static SystemInfo SystemInfo => _systemInfo ??= new SystemInfo();

    /// <summary>Whether the program ends after this frame.</summary>
    public static bool IsQuitting { get; private set; }

    internal static int ExitCode { get; private set; }

    /// <summary>Sets <see cref="UserDataFolder"/> and <see cref="ContentPath"/>. Null selects the default path.</summary>
    public static void SetPaths(string? home, string? data = null)
    {
        _userDataFolder = home == null ? null : NormalizePath(home);
        _contentPath = data == null ? null : NormalizePath(data);
    }

    /// <summary>Ends the program after this frame. If called several times, the first nonzero exit code is used.</summary>
    public static void Quit(int code = 0)
    {
        IsQuitting = true;
        if (ExitCode == 0)
            ExitCode = code;
    }

    /// <summary>Opens a URL in the default browser. Only http and https URLs are allowed.</summary>
    public static void OpenUrl(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Scheme is not ("http" or "https"))
            Log.Error($"\"{address}\" cannot be opened, because it is not an http or https address.");
        else if (MainLoop.Window == null)
            Log.Info($"{uri} is not opened in headless mode.");
        else
            OpenInBrowser(uri);
    }

    /// <summary>Resets the state between tests. Each test gets a new temporary user data folder.</summary>
    internal static void Reset()
    {
        if (Directory.Exists(_testUserDataFolder))
            Directory.Delete(_testUserDataFolder, recursive: true);
        _userDataFolder = _testUserDataFolder = NormalizePath(Path.Combine(Path.GetTempPath(), "frameward-" + Path.GetRandomFileName()));
        _contentPath = null;
        _systemInfo = null;
        IsPaused = IsQuitting = false;
        IsFocused = true;
        ExitCode = 0;
    }

    private static void OpenInBrowser(Uri uri)
    {
        try
        {
            Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Warn($"{uri} cannot be opened in a browser: {e.Message}");
        }
    }

    private static string GetDefaultUserDataFolder()
    {
        // The folder is $XDG_DATA_HOME or ~/.local/share on Linux, and ~/Library/Application Support on macOS.
        string shared = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return NormalizePath(Path.Combine(shared, OperatingSystem.IsLinux() ? "frameward" : "Frameward"));
    }

    private static string GetDefaultContentPath()
    {
        string contentPath = NormalizePath(AppContext.BaseDirectory) + "/content";
        return File.Exists(contentPath + ".zip") ? contentPath + ".zip" : contentPath;
    }

    private static string NormalizePath(string path) => Path.GetFullPath(path).Replace('\\', '/').TrimEnd('/');
}
