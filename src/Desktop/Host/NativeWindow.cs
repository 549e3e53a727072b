using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>Opens the native window. Exits with an error message if there is no usable display.</summary>
internal static unsafe class NativeWindow
{
    /// <summary>The exit code if no window can be opened.</summary>
    public const int NoDisplayExitCode = 3;

    private static readonly string[] SoftwareRendererNames = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "Microsoft Basic Render"];

    private static bool _isOpening;
    private static string _errorDescription = "";

    /// <summary>Whether frames are rendered by the CPU.</summary>
    public static bool IsSoftwareRendered => SoftwareRendererNames.Any(Application.SystemInfo.GraphicsCardName.Contains);

    public static void Open(int width, int height, string title, bool usesVSync)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Info);
        Raylib.SetTraceLogCallback(&OnRaylibLog);
        // Antialiasing is too slow without a graphics card. AlwaysRunWindow keeps the game loop running while the window is minimised, so that network messages
        // are still handled.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (HasGraphicsCard() ? ConfigFlags.Msaa4xHint : 0));
        _isOpening = true;
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady())
            ExitWithWindowError(_errorDescription == "" ? "the system did not create a window" : _errorDescription);
        _isOpening = false;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // Use VSync only if the refresh rate is close to the game's frame rate.
        if (usesVSync && Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()) is >= 55 and <= 65)
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
    }

    private static bool HasGraphicsCard() => !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/nvidiactl")
        || File.Exists("/dev/dxg");

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnRaylibLog(int level, sbyte* format, sbyte* arguments)
    {
        string text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (_isOpening && text.Split("Renderer:") is [_, var renderer])
            Application.SystemInfo.GraphicsCardName = renderer.Trim();
        if (_isOpening && text.IndexOf("Description:", StringComparison.Ordinal) is var index and >= 0)
            _errorDescription = text[(index + 12)..].Trim();
        if (_isOpening && IsWindowError(text))
            ExitWithWindowError(_errorDescription == "" ? text : _errorDescription);
        if (level >= (int)TraceLogLevel.Error)
            Log.Error(text);
        else if (level >= (int)TraceLogLevel.Warning)
            Log.Warn(text);
    }

    /// <summary>Returns whether a log message means that the window cannot be opened.</summary>
    private static bool IsWindowError(string text) =>
        text.Contains("Failed to initialize GLFW") || text.Contains("Failed to initialize Window") || text.Contains("Failed to initialize Platform")
        || text.Contains("Error: 65542") || text.Contains("Error: 65543") || text.Contains("Error: 65545") || text.Contains("Error: 65550");

    private static void ExitWithWindowError(string reason)
    {
        string text = $"Cannot open a window: {reason.TrimEnd('.')}. The game requires a display with OpenGL 3.3. Use --headless to run without a window.";
        Console.Error.WriteLine(text);
        WindowsConsole.ShowMessageBoxIfDetached(text);
        Environment.Exit(NoDisplayExitCode);
    }
}
