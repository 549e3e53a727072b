using System.Runtime.InteropServices;

namespace Frameward.Desktop.Host;

/// <summary>Shows the output of the published game on Windows, where the game has no console of its own.</summary>
internal static partial class WindowsConsole
{
    private const int ParentProcess = -1;
    private const uint ErrorIcon = 0x10, Foreground = 0x10000, Topmost = 0x40000;

    /// <summary>Connects the game to the terminal from which it was started.</summary>
    public static void AttachToParentProcess()
    {
        if (OperatingSystem.IsWindows())
            AttachConsole(ParentProcess); // fails if there is no terminal, or if the program already has a console
    }

    /// <summary>Shows an error in a message box if the game was started without a terminal, for example with a double click. Waits until it is closed.</summary>
    public static void ShowMessageBoxIfDetached(string text)
    {
        if (OperatingSystem.IsWindows() && Console.OpenStandardError() == Stream.Null)
            _ = MessageBox(0, text, "Frameward", ErrorIcon | Foreground | Topmost);
    }

    [LibraryImport("kernel32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AttachConsole(int processId);

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint ownerWindow, string text, string title, uint options);
}
