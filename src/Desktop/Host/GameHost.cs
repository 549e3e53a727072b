using Frameward.App;
using Frameward.ContentPipeline;

namespace Frameward.Desktop.Host;

/// <summary>Runs the game from its first frame to its exit code.</summary>
internal static class GameHost
{
    private const int Crashed = 70;

    public static int Run(Switches switches)
    {
        // Other threads have nobody above them who catches.
        AppDomain.CurrentDomain.UnhandledException += static (_, unhandled) => Environment.Exit(Crash((Exception)unhandled.ExceptionObject));
        try
        {
            return Play(switches);
        }
        catch (Exception e)
        {
            return Crash(e);
        }
    }

    private static int Play(Switches switches)
    {
        if (!WriteLog(switches.LogFile))
            return Switches.Unknown;
        if (switches.Keys != null && !LoadScript(switches.Keys))
            return InputScript.FailedExitCode;
        ContentPacker.BindClasses = LuaGame.Bind;
        if (!ContentPackage.Refresh(switches.Data))
            return Switches.NoContent;
        if (!Directory.Exists(Application.DataPath) && !File.Exists(Application.DataPath))
        {
            Console.Error.WriteLine($"There is no content at {Application.DataPath}. --data names another place.");
            return Switches.NoContent;
        }
        Startup.Begin(switches);
        if (Application.IsQuitting)
            return Switches.Unknown;
        if (!Startup.FindsScenes(switches))
        {
            Console.Error.WriteLine($"The content at {Application.DataPath} lacks a scene to begin with.");
            return Switches.NoContent;
        }
        if (!Startup.FindsBattle(switches))
            return Switches.NoContent;
        if (!switches.Headless)
            MainLoop.Attach(new GameWindow(switches.Width, switches.Height, !switches.Steady));
        if (!switches.Headless && !switches.Silent && SoundCard.Open() is { } card)
            MainLoop.Attach(card);
        Console.CancelKeyPress += static (_, pressed) =>
        {
            pressed.Cancel = true;
            MainLoop.Post(static () => Application.Quit());
        };
        return MainLoop.Run(switches.Steady ? FrameTiming.FixedStep(60, switches.Frames) : FrameTiming.RealTime(60, switches.Frames));
    }

    private static int Crash(Exception e)
    {
        // The game may have switched the log off.
        Log.Enabled = true;
        Log.Exception(e, "The game ends");
        return Crashed;
    }

    private static bool LoadScript(string file)
    {
        try
        {
            Input.Script = InputScript.Load(file);
            return true;
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException or ArgumentException)
        {
            Console.Error.WriteLine($"The input script cannot be played: {e.Message}");
            return false;
        }
    }

    private static bool WriteLog(string? file)
    {
        try
        {
            Log.WriteToFile(file);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Console.Error.WriteLine($"The log cannot be written to \"{file}\": {e.Message}");
            return false;
        }
    }
}
