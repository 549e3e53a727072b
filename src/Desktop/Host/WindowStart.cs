using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>
/// Opens the native window. Without a usable display the library would end the process with a segmentation fault
/// right after its warning, so the warning itself is where we say what is missing and leave.
/// </summary>
internal static unsafe class WindowStart
{
    /// <summary>The exit code of a program that finds no display.</summary>
    public const int NoDisplay = 3;

    private static readonly string[] SoftwareNames = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "Microsoft Basic Render"];

    private static bool _opening;
    private static string _reason = "";

    /// <summary>The processor draws, because the display has no graphics card.</summary>
    public static bool IsSoftware => SoftwareNames.Any(Application.SystemInfo.Graphics.Contains);

    public static void Open(int width, int height, string title, bool waitForScreen)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Info);
        Raylib.SetTraceLogCallback(&Hear);
        // Smooth edges have to be asked for before anybody knows who draws. For a processor they cost more than all the rest.
        // Unless it always runs, a minimised window stops the whole program: no pause is reported, no link served, no Ctrl+C heard.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (HasCard() ? ConfigFlags.Msaa4xHint : 0));
        _opening = true;
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady())
            Refuse(_reason == "" ? "the system gives no window" : _reason);
        _opening = false;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // A screen as fast as the game may set its pace too, which keeps pictures whole.
        if (waitForScreen && Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()) is >= 55 and <= 65)
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
    }

    private static bool HasCard() => !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/nvidiactl") || File.Exists("/dev/dxg");

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* format, sbyte* arguments)
    {
        string text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (_opening && text.Split("Renderer:") is [_, var renderer])
            Application.SystemInfo.Graphics = renderer.Trim();
        if (_opening && text.IndexOf("Description:", StringComparison.Ordinal) is var at and >= 0)
            _reason = text[(at + 12)..].Trim();
        if (_opening && IsFatal(text))
            Refuse(_reason == "" ? text : _reason);
        if (level >= (int)TraceLogLevel.Error)
            Log.Error(text);
        else if (level >= (int)TraceLogLevel.Warning)
            Log.Warn(text);
    }

    /// <summary>No platform, no OpenGL or none of the version, or a context that cannot be made.</summary>
    private static bool IsFatal(string text) =>
        text.Contains("Failed to initialize GLFW") || text.Contains("Failed to initialize Window") || text.Contains("Failed to initialize Platform")
        || text.Contains("Error: 65542") || text.Contains("Error: 65543") || text.Contains("Error: 65545") || text.Contains("Error: 65550");

    private static void Refuse(string reason)
    {
        Console.Error.WriteLine($"No window could be opened: {reason.TrimEnd('.')}. The game needs a display with OpenGL 3.3; --headless runs without one.");
        Environment.Exit(NoDisplay);
    }
}
