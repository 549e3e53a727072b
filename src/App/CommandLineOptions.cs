using System.Globalization;
using Frameward.Game.Net;

namespace Frameward.App;

/// <summary>What the program was asked to do on its command line.</summary>
public sealed class CommandLineOptions
{
    /// <summary>The exit code for a command line that makes no sense, or names a file that cannot be written or a port that is taken.</summary>
    public const int UsageErrorExitCode = 2;

    /// <summary>The exit code when content is missing or broken without which nothing can be played.</summary>
    public const int NoContentExitCode = 4;

    public bool ShowsHelp { get; private set; }

    /// <summary>Frames after which it ends; 0 plays on.</summary>
    public int MaxFrames { get; private set; }

    /// <summary>Where the last frame is written as a picture.</summary>
    public string? ScreenshotFile { get; private set; }

    /// <summary>The input script that is played.</summary>
    public string? InputScriptFile { get; private set; }

    /// <summary>Every frame counts 1/60 s, so that every machine shows the same ones.</summary>
    public bool UsesFixedStep { get; private set; }

    public bool IsHeadless { get; private set; }
    public bool IsSilent { get; private set; }
    public int? Seed { get; private set; }
    public string? LogFile { get; private set; }
    public int Width { get; private set; } = 1280;
    public int Height { get; private set; } = 720;

    /// <summary>The folder for what the game stores; null for the usual one.</summary>
    public string? HomeFolder { get; private set; }

    /// <summary>The content package or folder; null for the program's own.</summary>
    public string? ContentPath { get; private set; }

    /// <summary>A scene to look at instead of playing a battle.</summary>
    public string? SceneName { get; private set; }

    /// <summary>The set-up to enter instead of showing the title, perhaps with ":" and a hero.</summary>
    public string? BattleToken { get; private set; }

    /// <summary>Nobody plays: the hero fights by itself, and the program ends with the battle.</summary>
    public bool IsAuto { get; private set; }

    /// <summary>The battle editor opens instead of the title, which then offers it too.</summary>
    public bool IsEditor { get; private set; }

    /// <summary>How many units the stage shows; for measuring.</summary>
    public int UnitCount { get; private set; }

    /// <summary>"host:port" of the server to play on instead of a local one.</summary>
    public string? ServerAddress { get; private set; }

    /// <summary>The port of the local server; 0 takes a free one.</summary>
    public int ServerPort { get; private set; }

    /// <summary>The program ends only when a verification server has judged what was won.</summary>
    public bool WaitsForVerification { get; private set; }

    /// <summary>The resource server, instead of the one that is built in.</summary>
    public string? UpdateUrl { get; private set; }

    public const string HelpText = """
        --battle NAME[:HERO]  skip the title and enter this set-up
        --auto             let the hero fight by itself; print the result and end
        --editor           open the battle editor
        --frames N         end after N frames and print how long they took
        --screenshot FILE  write the last frame as PNG
        --keys FILE        play an input script
        --steady           count 1/60 s for every frame, whatever it took
        --headless         run without a window
        --size WxH         size of the window
        --no-sound         leave the sound device alone
        --seed N           seed of everything that is random on the screen only
        --scene NAME       open a scene of the content instead of the game
        --units N          put so many units on the stage
        --server HOST:PORT play on that server and start none
        --port N           fixed port of the local server, for other windows on this machine
        --await-verdict    before the end, wait up to a minute for a verification server to judge a win
        --update URL       resource server of a released game, instead of the built-in one
        --home DIR         folder for what the game stores
        --data PATH        content package or folder
        --log FILE         write the log to a file as well
        """;

    /// <summary>Reads the arguments; throws with a sentence for the player when one is wrong.</summary>
    public static CommandLineOptions Parse(IReadOnlyList<string> arguments)
    {
        var options = new CommandLineOptions();
        for (int i = 0; i < arguments.Count; i++)
        {
            string name = arguments[i];
            string ReadValue() => ++i < arguments.Count && arguments[i] != "" ? arguments[i] : throw new FormatException($"{name} needs a value.");
            int ReadInteger(int min) => int.TryParse(ReadValue(), NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) && number >= min
                ? number : throw new FormatException($"{name} needs a whole number of at least {min}.");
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
                        ? address.ToString() : throw new FormatException("--server needs a host and a port, such as 127.0.0.1:7000.");
                    break;
                case "--port":
                    options.ServerPort = ReadInteger(1) is <= ushort.MaxValue and var port ? port : throw new FormatException("--port ends at 65535.");
                    break;
                case "--await-verdict":
                    options.WaitsForVerification = true;
                    break;
                case "--update":
                    options.UpdateUrl = Uri.TryCreate(ReadValue(), UriKind.Absolute, out Uri? server) && server.Scheme is "http" or "https"
                        ? server.AbsoluteUri : throw new FormatException("--update needs a web address, such as http://localhost:8000.");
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
                    throw new FormatException($"Unknown switch {name}.");
            }
        }
        if (options.IsHeadless && options.ScreenshotFile != null)
            throw new FormatException("--headless has no window that --screenshot could show.");
        if (options.ServerAddress != null && options.ServerPort != 0)
            throw new FormatException("--server starts no local server that --port could be meant for.");
        if (options.WaitsForVerification && options.ServerPort == 0)
            throw new FormatException("--await-verdict needs a --port at which a verification server can register.");
        if (options.SceneName != null && (options.BattleToken != null || options.IsAuto))
            throw new FormatException("--scene plays no battle that --battle or --auto could be meant for.");
        if (options.IsEditor && (options.SceneName != null || options.BattleToken != null || options.IsAuto))
            throw new FormatException("--editor has a battle of its own, and goes with none of --scene, --battle and --auto.");
        return options;
    }

    private static (int Width, int Height) ParseSize(string text)
    {
        string[] parts = text.Split('x');
        return parts.Length == 2 && int.TryParse(parts[0], out int width) && int.TryParse(parts[1], out int height) && width is >= 640 and <= 16384
            && height is >= 360 and <= 16384
            ? (width, height) : throw new FormatException($"--size needs a size such as 1280x720, at least 640x360, not {text}.");
    }
}
