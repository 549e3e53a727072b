using System.Runtime.InteropServices;

namespace Frameward.Desktop.Host;

/// <summary>Connects the published game to the terminal from which it was started, because Windows does not do this for programs without a console.</summary>
internal static partial class WindowsConsole
{
    private const int ParentProcess = -1;

    public static void AttachToParentProcess()
    {
        if (OperatingSystem.IsWindows())
            AttachConsole(ParentProcess); // fails if there is no terminal, or if the program already has a console
    }

    [LibraryImport("kernel32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AttachConsole(int processId);
}
