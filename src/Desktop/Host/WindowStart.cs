using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>
/// Opens the native window. Without a usable display the library would end the process with a segmentation fault
/// right after its warning, so the warning itself is where we say what is missing and leave.
/// </summary>
static unsafe class WindowStart
{
    /// <summary>The exit code of a program that finds no display.</summary>
    public const int NoDisplay = 3;

    static readonly string[] SoftwareNames = ["llvmpipe", "softpipe", "swrast", "SwiftShader", "GDI Generic", "Microsoft Basic Render"];

    static bool s_opening;
    static string s_reason = "";

    /// <summary>The processor draws, because there is no graphics card or no driver for it.</summary>
    public static bool IsSoftware { get; private set; }

    /// <summary>Opens a window. Smooth edges cost more than everything else on a software renderer, so it goes without them.</summary>
    public static void Open(int width, int height, string title, bool waitForScreen)
    {
        var flags = ConfigFlags.ResizableWindow;
        Raylib.SetTraceLogCallback(&Hear);
        s_opening = true;
        // Only an open window tells who draws, and smooth edges can only be asked for before that.
        Raylib.SetTraceLogLevel(TraceLogLevel.Info);
        Make(width, height, title, flags | ConfigFlags.HiddenWindow);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (IsSoftware)
        {
            Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        }
        else
        {
            // A screen as fast as the game may set its pace too, which keeps pictures whole.
            if (waitForScreen && Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()) is >= 55 and <= 65) flags |= ConfigFlags.VSyncHint;
            Raylib.CloseWindow();
            Make(width, height, title, flags | ConfigFlags.Msaa4xHint);
        }
        s_opening = false;
    }

    static void Make(int width, int height, string title, ConfigFlags flags)
    {
        Raylib.SetConfigFlags(flags);
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady()) Refuse(s_reason == "" ? "the system gives no window" : s_reason);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Hear(int level, sbyte* format, sbyte* arguments)
    {
        string text = Logging.GetLogMessage((nint)format, (nint)arguments);
        if (s_opening && text.Contains("Renderer:")) IsSoftware = SoftwareNames.Any(text.Contains);
        if (s_opening && text.IndexOf("Description:", StringComparison.Ordinal) is var at and >= 0) s_reason = text[(at + 12)..].Trim();
        if (s_opening && IsFatal(text)) Refuse(s_reason == "" ? text : s_reason);
        if (level >= (int)TraceLogLevel.Error) Log.Error(text);
        else if (level >= (int)TraceLogLevel.Warning) Log.Warn(text);
    }

    /// <summary>No platform, no OpenGL or none of the version, or a context that cannot be made.</summary>
    static bool IsFatal(string text) =>
        text.Contains("Failed to initialize GLFW") || text.Contains("Failed to initialize Window") || text.Contains("Failed to initialize Platform")
        || text.Contains("Error: 65542") || text.Contains("Error: 65543") || text.Contains("Error: 65545") || text.Contains("Error: 65550");

    static void Refuse(string reason)
    {
        Console.Error.WriteLine($"No window could be opened: {reason.TrimEnd('.')}. The game needs a display with OpenGL 3.3; --headless runs without one.");
        Environment.Exit(NoDisplay);
    }
}
