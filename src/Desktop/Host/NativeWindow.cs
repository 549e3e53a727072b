using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>
/// Opens the native window. Without a usable display the library would end the process with a segmentation fault
/// right after its warning, so the warning itself is where we say what is missing and leave.
/// </summary>
internal static unsafe class NativeWindow
{
    /// <summary>The exit code of a program that finds no display.</summary>
    public const int NoDisplayExitCode = 3;

    private static readonly string[] SoftwareRendererNames = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "Microsoft Basic Render"];

    private static bool _isOpening;
    private static string _errorDescription = "";

    /// <summary>The processor draws, because the display has no graphics card.</summary>
    public static bool IsSoftwareRendered => SoftwareRendererNames.Any(Application.SystemInfo.Graphics.Contains);

    public static void Open(int width, int height, string title, bool usesVSync)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Info);
        Raylib.SetTraceLogCallback(&OnLibraryLog);
        // Smooth edges have to be asked for before anybody knows who draws. For a processor they cost more than all the rest.
        // Unless it always runs, a minimised window stops the whole program: no pause is reported, no link served, no Ctrl+C heard.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (HasGraphicsCard() ? ConfigFlags.Msaa4xHint : 0));
        _isOpening = true;
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady())
            ExitWithoutWindow(_errorDescription == "" ? "the system gives no window" : _errorDescription);
        _isOpening = false;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // A screen as fast as the game may set its pace too, which keeps pictures whole.
        if (usesVSync && Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()) is >= 55 and <= 65)
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
    }

    private static bool HasGraphicsCard() => !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/nvidiactl")
        || File.Exists("/dev/dxg");

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnLibraryLog(int level, sbyte* format, sbyte* arguments)
    {
        string text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (_isOpening && text.Split("Renderer:") is [_, var renderer])
            Application.SystemInfo.Graphics = renderer.Trim();
        if (_isOpening && text.IndexOf("Description:", StringComparison.Ordinal) is var index and >= 0)
            _errorDescription = text[(index + 12)..].Trim();
        if (_isOpening && IsWindowError(text))
            ExitWithoutWindow(_errorDescription == "" ? text : _errorDescription);
        if (level >= (int)TraceLogLevel.Error)
            Log.Error(text);
        else if (level >= (int)TraceLogLevel.Warning)
            Log.Warn(text);
    }

    /// <summary>No platform, no OpenGL or none of the version, or a context that cannot be made.</summary>
    private static bool IsWindowError(string text) =>
        text.Contains("Failed to initialize GLFW") || text.Contains("Failed to initialize Window") || text.Contains("Failed to initialize Platform")
        || text.Contains("Error: 65542") || text.Contains("Error: 65543") || text.Contains("Error: 65545") || text.Contains("Error: 65550");

    private static void ExitWithoutWindow(string reason)
    {
        Console.Error.WriteLine($"No window could be opened: {reason.TrimEnd('.')}. The game needs a display with OpenGL 3.3; --headless runs without one.");
        Environment.Exit(NoDisplayExitCode);
    }
}
