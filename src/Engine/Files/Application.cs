namespace Frameward.Engine;

/// <summary>The program and the machine that it runs on.</summary>
[Scripted]
public static class Application
{
    /// <summary>The window is out of sight.</summary>
    public static bool Paused { get; internal set; }

    /// <summary>The window has the keyboard.</summary>
    public static bool Focused { get; internal set; } = true;

    internal static bool Quitting { get; private set; }

    internal static int ExitCode { get; private set; }

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit(int code = 0)
    {
        if (Quitting)
            return;
        Quitting = true;
        ExitCode = code;
    }

    internal static void Reset()
    {
        Paused = Quitting = false;
        Focused = true;
        ExitCode = 0;
    }
}
