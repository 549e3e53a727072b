/*
 * Takes the command line options through startup, the main loop and exit, and turns the outcome
 * into an exit code. RunGame checks one precondition after another and returns at the first that
 * fails, so later steps can rely on the earlier ones. Exceptions that escape end in one shared
 * crash report, reached through the catch block on the main thread and through the event on
 * background threads.
 */
using Frameward.App;
using Frameward.ContentPipeline;

namespace Frameward.Desktop.Host;

/// <summary>Runs the game and returns its exit code.</summary>
internal static class GameHost
{
    private const int CrashExitCode = 70;

    public static int Run(CommandLineOptions options)
    {
        // Handle exceptions on background threads. The try block below only catches exceptions on the main thread.
        AppDomain.CurrentDomain.UnhandledException += (_, unhandled) =>
            Environment.Exit(ReportCrashAndGetExitCode((Exception)unhandled.ExceptionObject, options.IsHeadless));
        try
        {
            return RunGame(options);
        }
        catch (Exception e)
        {
            return ReportCrashAndGetExitCode(e, options.IsHeadless);
        }
    }

    private static int RunGame(CommandLineOptions options)
    {
        if (!TryOpenLogFile(options.LogFile))
            return CommandLineOptions.UsageErrorExitCode;
        if (options.InputScriptFile != null && !TryLoadInputScript(options.InputScriptFile))
            return InputScript.FailureExitCode;
        ContentPacker.BindClientClasses = GameLuaBindings.Bind;
        if (!ContentPackage.Prepare(options.ContentPath))
            return CommandLineOptions.ContentErrorExitCode;
        // Content may be a folder or a single file, so it counts as missing when the path is
        // neither.
        if (!Directory.Exists(Application.ContentPath) && !File.Exists(Application.ContentPath))
        {
            ReportError($"No content found at {Application.ContentPath}. Use --data to specify a content package or folder.", options.IsHeadless);
            return CommandLineOptions.ContentErrorExitCode;
        }
        Startup.StartGame(options);
        // A quit requested during StartGame ends here with the usage code, before a window is
        // opened.
        if (Application.IsQuitting)
            return CommandLineOptions.UsageErrorExitCode;
        if (!Startup.StartupScenesExist(options))
        {
            ReportError($"The content at {Application.ContentPath} has no valid start scene. See the log for details.", options.IsHeadless);
            return CommandLineOptions.ContentErrorExitCode;
        }
        if (!Startup.IsBattleOptionValid(options))
            return CommandLineOptions.ContentErrorExitCode;
        // A fixed step turns vertical sync off, so the display's refresh rate does not hold the
        // frames back.
        if (!options.IsHeadless)
            MainLoop.Attach(new GameWindow(options.Width, options.Height, !options.UseFixedStep));
        // Open stands last in the condition, so a headless or muted run does not touch the audio
        // device. If it returns null, the game goes on without sound.
        if (!options.IsHeadless && !options.IsSoundDisabled && AudioOutput.Open() is { } audioOutput)
            MainLoop.Attach(audioOutput);
        Console.CancelKeyPress += static (_, pressed) =>
        {
            // Cancel keeps the runtime from ending the process. The handler runs on another
            // thread, so the quit is posted to the main loop, which can then finish and return its
            // exit code.
            pressed.Cancel = true;
            MainLoop.Post(static () => Application.Quit());
        };
        int exitCode = MainLoop.Run(options.UseFixedStep ? FrameTiming.FixedStep(60, options.MaxFrames) : FrameTiming.RealTime(60, options.MaxFrames));
        // The loop itself can still end with the content error code after the checks above have
        // passed.
        if (exitCode == CommandLineOptions.ContentErrorExitCode && !options.IsHeadless)
            WindowsConsole.ShowMessageBoxIfDetached("The game cannot start, because its scripts are missing or damaged. Start it in a terminal to see the reason.");
        return exitCode;
    }

    private static int ReportCrashAndGetExitCode(Exception e, bool isHeadless)
    {
        // Enable logging again, because the game may have disabled it.
        Log.Enabled = true;
        Log.Exception(e, "The game ends because of an unhandled exception");
        if (!isHeadless)
            WindowsConsole.ShowMessageBoxIfDetached($"The game ends because of an error:\n\n{e}");
        return CrashExitCode;
    }

    private static void ReportError(string text, bool isHeadless)
    {
        Console.Error.WriteLine(text);
        if (!isHeadless)
            WindowsConsole.ShowMessageBoxIfDetached(text);
    }

    /// <summary>
    /// Returns false for file and format errors. Other exceptions are not caught here and end in
    /// Run as a crash.
    /// </summary>
    private static bool TryLoadInputScript(string file)
    {
        try
        {
            Input.Script = InputScript.Load(file);
            return true;
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException or ArgumentException)
        {
            Console.Error.WriteLine($"Cannot load the input script: {e.Message}");
            return false;
        }
    }

    private static bool TryOpenLogFile(string? file)
    {
        try
        {
            Log.SetOutputFile(file);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // This goes to the console because the log file is what could not be opened.
            Console.Error.WriteLine($"Cannot write the log to \"{file}\": {e.Message}");
            return false;
        }
    }
}
