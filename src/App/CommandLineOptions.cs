using System.Globalization;
using Frameward.Game.Net;

namespace Frameward.App;

/// <summary>The parsed command-line options.</summary>
public sealed class CommandLineOptions
{
    /// <summary>Exit code for invalid options, for a file that cannot be written, and for a port that is in use.</summary>
    public const int UsageErrorExitCode = 2;

    /// <summary>Exit code for missing or damaged content that is required to start.</summary>
    public const int NoContentExitCode = 4;

    public bool ShowsHelp { get; private set; }

    /// <summary>Number of frames after which the program ends. 0 means no limit.</summary>
    public int MaxFrames { get; private set; }

    /// <summary>File to which the last frame is written as PNG.</summary>
    public string? ScreenshotFile { get; private set; }

    /// <summary>Input script to play.</summary>
    public string? InputScriptFile { get; private set; }

    /// <summary>Advances time by 1/60 s per frame, so that a run is the same on every machine.</summary>
    public bool UsesFixedStep { get; private set; }

    public bool IsHeadless { get; private set; }
    public bool IsSilent { get; private set; }
    public int? Seed { get; private set; }
    public string? LogFile { get; private set; }
    public int Width { get; private set; } = 1280;
    public int Height { get; private set; } = 720;

    /// <summary>Folder for saved data. Null selects the default folder.</summary>
    public string? HomeFolder { get; private set; }

    /// <summary>Content package or folder. Null selects the program's own package.</summary>
    public string? ContentPath { get; private set; }

    /// <summary>Scene to show instead of starting the game.</summary>
    public string? SceneName { get; private set; }

    /// <summary>Battle setup to enter without showing the title, optionally followed by ":" and a hero.</summary>
    public string? BattleToken { get; private set; }

    /// <summary>Lets the hero fight by itself, and ends the program after the battle.</summary>
    public bool IsAuto { get; private set; }

    /// <summary>Opens the battle editor at startup and offers it on the title screen.</summary>
    public bool IsEditor { get; private set; }

    /// <summary>Number of monsters to spawn for performance measurements.</summary>
    public int UnitCount { get; private set; }

    /// <summary>"host:port" of a remote server that replaces the local one.</summary>
    public string? ServerAddress { get; private set; }

    /// <summary>Port of the local server. 0 selects a free port.</summary>
    public int ServerPort { get; private set; }

    /// <summary>Keeps the program running until a verification server has checked the victory.</summary>
    public bool WaitsForVerification { get; private set; }

    /// <summary>Resource server that replaces the built-in address.</summary>
    public string? UpdateUrl { get; private set; }

    public const string HelpText = """
        --battle NAME[:HERO]  skip the title and start this battle setup
        --auto             let the hero fight by itself, print the result and exit
        --editor           open the battle editor
        --frames N         exit after N frames and print the frame times
        --screenshot FILE  save the last frame as PNG
        --keys FILE        play an input script
        --steady           advance time by exactly 1/60 s per frame
        --headless         run without a window
        --size WxH         window size
        --no-sound         disable sound
        --seed N           seed for random numbers that affect only the display
        --scene NAME       show a single scene instead of starting the game
        --units N          spawn N monsters to measure performance
        --server HOST:PORT use this server instead of a local one
        --port N           fixed port of the local server, so that other clients can connect
        --await-verdict    before exiting, wait up to a minute for a verification server to check a win
        --update URL       resource server for a released game, replaces the built-in address
        --home DIR         folder for saved data
        --data PATH        content package or folder
        --log FILE         also write the log to a file
        """;

    /// <summary>Parses the command line. Throws a <see cref="FormatException"/> with a message for the user if an option is invalid.</summary>
    public static CommandLineOptions Parse(IReadOnlyList<string> arguments)
    {
        var options = new CommandLineOptions();
        for (int i = 0; i < arguments.Count; i++)
        {
            string name = arguments[i];
            string ReadValue() => ++i < arguments.Count && arguments[i] != "" ? arguments[i] : throw new FormatException($"{name} requires a value.");
            int ReadInteger(int min) => int.TryParse(ReadValue(), NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) && number >= min
                ? number : throw new FormatException($"{name} requires an integer of at least {min}.");
            switch (name)
            {
                case "--help":
                    options.ShowsHelp = true;
                    break;
                case "--frames":
                    options.MaxFrames = ReadInteger(1);
                    break;
                case "--screenshot":
                    options.ScreenshotFile = ReadValue();
                    break;
                case "--keys":
                    options.InputScriptFile = ReadValue();
                    break;
                case "--steady":
                    options.UsesFixedStep = true;
                    break;
                case "--headless":
                    options.IsHeadless = true;
                    break;
                case "--no-sound":
                    options.IsSilent = true;
                    break;
                case "--seed":
                    options.Seed = ReadInteger(int.MinValue);
                    break;
                case "--scene":
                    options.SceneName = ReadValue();
                    break;
                case "--battle":
                    options.BattleToken = ReadValue();
                    break;
                case "--auto":
                    options.IsAuto = true;
                    break;
                case "--editor":
                    options.IsEditor = true;
                    break;
                case "--units":
                    options.UnitCount = Math.Min(ReadInteger(0), 1000);
                    break;
                case "--server":
                    options.ServerAddress = NetAddress.Parse(ReadValue()) is { } address && address.Valid()
                        ? address.ToString() : throw new FormatException("--server requires a host and a port, for example 127.0.0.1:7000.");
                    break;
                case "--port":
                    options.ServerPort = ReadInteger(1) is <= ushort.MaxValue and var port ? port : throw new FormatException("--port must not exceed 65535.");
                    break;
                case "--await-verdict":
                    options.WaitsForVerification = true;
                    break;
                case "--update":
                    options.UpdateUrl = Uri.TryCreate(ReadValue(), UriKind.Absolute, out Uri? server) && server.Scheme is "http" or "https"
                        ? server.AbsoluteUri : throw new FormatException("--update requires a web address, for example http://localhost:8000.");
                    break;
                case "--log":
                    options.LogFile = ReadValue();
                    break;
                case "--size":
                    (options.Width, options.Height) = ParseSize(ReadValue());
                    break;
                case "--home":
                    options.HomeFolder = ReadValue();
                    break;
                case "--data":
                    options.ContentPath = ReadValue();
                    break;
                default:
                    throw new FormatException($"Unknown option {name}.");
            }
        }
        if (options.IsHeadless && options.ScreenshotFile != null)
            throw new FormatException("--screenshot requires a window and cannot be combined with --headless.");
        if (options.ServerAddress != null && options.ServerPort != 0)
            throw new FormatException("--port applies to the local server and cannot be combined with --server.");
        if (options.WaitsForVerification && options.ServerPort == 0)
            throw new FormatException("--await-verdict requires --port, so that a verification server can connect.");
        if (options.SceneName != null && (options.BattleToken != null || options.IsAuto))
            throw new FormatException("--scene cannot be combined with --battle or --auto.");
        if (options.IsEditor && (options.SceneName != null || options.BattleToken != null || options.IsAuto))
            throw new FormatException("--editor cannot be combined with --scene, --battle or --auto.");
        return options;
    }

    private static (int Width, int Height) ParseSize(string text)
    {
        string[] parts = text.Split('x');
        return parts.Length == 2 && int.TryParse(parts[0], out int width) && int.TryParse(parts[1], out int height) && width is >= 640 and <= 16384
            && height is >= 360 and <= 16384
            ? (width, height) : throw new FormatException($"--size requires a size of at least 640x360, for example 1280x720, not {text}.");
    }
}
