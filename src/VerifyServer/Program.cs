using Frameward.ContentPipeline;

namespace Frameward.VerifyServer;

/// <summary>Starts the verification server and runs it until it is stopped or fails.</summary>
internal static class Program
{
    private const int UsageErrorExitCode = 2;

    private const string HelpText = """
        --home DIR   folder for the files of this server; each process needs its own folder
        --data PATH  content package; its parent folder must also contain config/appConfig.json
        """;

    private static readonly TimeSpan HangTimeout = TimeSpan.FromMinutes(2);

    private static int Main(string[] args)
    {
        string? home = null, data = null;
        for (var rest = args.AsSpan(); !rest.IsEmpty; rest = rest[2..])
        {
            switch (rest)
            {
                case ["--home", { Length: > 0 } folder, ..]:
                    home = folder;
                    break;
                case ["--data", { Length: > 0 } package, ..]:
                    data = package;
                    break;
                default:
                    bool isHelpRequested = rest[0] == "--help";
                    (isHelpRequested ? Console.Out : Console.Error).WriteLine(HelpText);
                    return isHelpRequested ? 0 : UsageErrorExitCode;
            }
        }
        // The subfolder separates the server's files from those of a game on the same machine.
        Application.SetPaths(home ?? Application.UserDataFolder + "/verify", data);
        if (!ContentPackage.Prepare(data))
            return VerifyMain.FailureExitCode;
        VerifyMain.Create();
        using var watchdog = StartWatchdog();
        return MainLoop.Run(VerifyMain.IdleTiming);
    }

    /// <summary>Terminates the process if a frame hangs. The time limit of a job cannot detect this, because it is only checked between frames.</summary>
    private static System.Threading.Timer StartWatchdog()
    {
        long lastFrameNumber = -1;
        return new(_ =>
        {
            if (Clock.FrameNumber == lastFrameNumber)
            {
                Console.Error.WriteLine($"The server has stopped responding during or after battle {VerifyMain.Instance?.BattleUid} and is shut down.");
                Environment.Exit(VerifyMain.FailureExitCode);
            }
            lastFrameNumber = Clock.FrameNumber;
        }, null, HangTimeout, HangTimeout);
    }
}
