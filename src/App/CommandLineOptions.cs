using System.Globalization;
using Frameward.Game.Net;

namespace Frameward.App;

/// <summary>The parsed command-line options.</summary>
public sealed class CommandLineOptions
{
    /// <summary>The exit code for invalid options, unwritable files and a port that is already in use.</summary>
    public const int UsageErrorExitCode = 2;

    /// <summary>The exit code for missing or corrupted startup content.</summary>
    public const int ContentErrorExitCode = 4;

    /// <summary>The address ("host:port") of the server of a released game. If null, the game starts a local server.</summary>
    public const string? DefaultServerAddress = null;

    public bool ShowHelp { get; private set; }

    /// <summary>The number of frames after which the program exits. 0 means no limit.</summary>
    public int MaxFrames { get; private set; }

    /// <summary>The PNG file to which the last frame is saved.</summary>
    public string? ScreenshotFile { get; private set; }

    /// <summary>The input script to play.</summary>
    public string? InputScriptFile { get; private set; }

    /// <summary>Whether each frame advances the game by exactly 1/60 s. This makes runs reproducible.</summary>
    public bool UseFixedStep { get; private set; }

    public bool IsHeadless { get; private set; }
    public bool IsSoundDisabled { get; private set; }
    public int? VisualRandomSeed { get; private set; }
    public string? LogFile { get; private set; }
    public int Width { get; private set; } = 1280;
    public int Height { get; private set; } = 720;

    /// <summary>The folder for saved data. If null, the default folder is used.</summary>
    public string? UserDataFolder { get; private set; }

    /// <summary>The content package or folder. If null, the package next to the executable is used.</summary>
    public string? ContentPath { get; private set; }

    /// <summary>The scene to show instead of starting the game.</summary>
    public string? SceneName { get; private set; }

    /// <summary>The battle to start immediately, without showing the title screen. The format is "setup" or "setup:hero".</summary>
    public string? BattleToStart { get; private set; }

    /// <summary>Whether the hero fights automatically. If so, the program exits after the battle.</summary>
    public bool AutoFight { get; private set; }

    /// <summary>Whether the battle editor opens at startup and is available from the title screen.</summary>
    public bool OpenEditor { get; private set; }

    /// <summary>The number of monsters to spawn for performance measurements.</summary>
    public int BenchmarkMonsterCount { get; private set; }

    /// <summary>The address ("host:port") of a remote server. If null, a local server is started.</summary>
    public string? RemoteServerAddress { get; private set; }

    /// <summary>The port of the local server. If 0, a free port is used.</summary>
    public int LocalServerPort { get; private set; }

    /// <summary>Whether to wait for a verification server to check the player's victory before exiting.</summary>
    public bool WaitForVerification { get; private set; }

    /// <summary>The URL of the resource server. If null, the address from the configuration is used.</summary>
    public string? ResourceServerUrl { get; private set; }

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
        --port N           use a local server with this port, so that other clients can connect
        --await-verdict    before exiting, wait up to a minute for a verification server to check a win
        --update URL       resource server for a released game, replaces the built-in address
        --home DIR         folder for saved data
        --data PATH        content package or folder
        --log FILE         also write the log to a file
        """;

    /// <summary>Parses the command line. If an option is invalid, throws a <see cref="FormatException"/> with a message for the user.</summary>
    /// <param name="defaultServer">The server to use if neither --server nor --port selects one.</param>
    public static CommandLineOptions Parse(IReadOnlyList<string> arguments, string? defaultServer = DefaultServerAddress)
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
                    options.ShowHelp = true;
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
                    options.UseFixedStep = true;
                    break;
                case "--headless":
                    options.IsHeadless = true;
                    break;
                case "--no-sound":
                    options.IsSoundDisabled = true;
                    break;
                case "--seed":
                    options.VisualRandomSeed = ReadInteger(int.MinValue);
                    break;
                case "--scene":
                    options.SceneName = ReadValue();
                    break;
                case "--battle":
                    options.BattleToStart = ReadValue();
                    break;
                case "--auto":
                    options.AutoFight = true;
                    break;
                case "--editor":
                    options.OpenEditor = true;
                    break;
                case "--units":
                    options.BenchmarkMonsterCount = Math.Min(ReadInteger(0), 1000);
                    break;
                case "--server":
                    options.RemoteServerAddress = NetAddress.Parse(ReadValue()) is { } address && address.Valid()
                        ? address.ToString() : throw new FormatException("--server requires a host and a port, for example 127.0.0.1:7000.");
                    break;
                case "--port":
                    options.LocalServerPort = ReadInteger(1) is <= ushort.MaxValue and var port ? port
                        : throw new FormatException("--port must not exceed 65535.");
                    break;
                case "--await-verdict":
                    options.WaitForVerification = true;
                    break;
                case "--update":
                    options.ResourceServerUrl = Uri.TryCreate(ReadValue(), UriKind.Absolute, out Uri? server) && server.Scheme is "http" or "https"
                        ? server.AbsoluteUri : throw new FormatException("--update requires a web address, for example http://localhost:8000.");
                    break;
                case "--log":
                    options.LogFile = ReadValue();
                    break;
                case "--size":
                    (options.Width, options.Height) = ParseSize(ReadValue());
                    break;
                case "--home":
                    options.UserDataFolder = ReadValue();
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
        if (options.RemoteServerAddress != null && options.LocalServerPort != 0)
            throw new FormatException("--port applies to the local server and cannot be combined with --server.");
        if (options.WaitForVerification && options.LocalServerPort == 0)
            throw new FormatException("--await-verdict requires --port, so that a verification server can connect.");
        if (options.SceneName != null && (options.BattleToStart != null || options.AutoFight))
            throw new FormatException("--scene cannot be combined with --battle or --auto.");
        if (options.OpenEditor && (options.SceneName != null || options.BattleToStart != null || options.AutoFight))
            throw new FormatException("--editor cannot be combined with --scene, --battle or --auto.");
        if (options.LocalServerPort == 0)
            options.RemoteServerAddress ??= defaultServer;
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
