using System.Globalization;
using Frameward.Game.Net;

namespace Frameward.App;

/// <summary>What the program was asked to do on its command line.</summary>
public sealed class Switches
{
    /// <summary>The exit code for a command line that makes no sense, or names a file that cannot be written or a port that is taken.</summary>
    public const int Unknown = 2;

    /// <summary>The exit code when content is missing or broken without which nothing can be played.</summary>
    public const int NoContent = 4;

    public bool WantsHelp { get; private set; }

    /// <summary>Frames after which it ends; 0 plays on.</summary>
    public int Frames { get; private set; }

    /// <summary>Where the last frame is written as a picture.</summary>
    public string? Screenshot { get; private set; }

    /// <summary>The input script that is played.</summary>
    public string? Keys { get; private set; }

    /// <summary>Every frame counts 1/60 s, so that every machine shows the same ones.</summary>
    public bool Steady { get; private set; }

    public bool Headless { get; private set; }
    public bool Silent { get; private set; }
    public int? Seed { get; private set; }
    public string? LogFile { get; private set; }
    public int Width { get; private set; } = 1280;
    public int Height { get; private set; } = 720;

    /// <summary>The folder for what the game stores; null for the usual one.</summary>
    public string? Home { get; private set; }

    /// <summary>The content package or folder; null for the program's own.</summary>
    public string? Data { get; private set; }

    /// <summary>A scene to look at instead of playing a battle.</summary>
    public string? Scene { get; private set; }

    /// <summary>The set-up to enter instead of showing the title, perhaps with ":" and a hero.</summary>
    public string? Battle { get; private set; }

    /// <summary>Nobody plays: the hero fights by itself, and the program ends with the battle.</summary>
    public bool Auto { get; private set; }

    /// <summary>The battle editor opens instead of the title, which then offers it too.</summary>
    public bool Editor { get; private set; }

    /// <summary>How many units the stage shows; for measuring.</summary>
    public int Units { get; private set; }

    /// <summary>"host:port" of the server to play on instead of a local one.</summary>
    public string? Server { get; private set; }

    /// <summary>The port of the local server; 0 takes a free one.</summary>
    public int Port { get; private set; }

    /// <summary>The program ends only when a verification server has judged what was won.</summary>
    public bool AwaitsVerdict { get; private set; }

    /// <summary>The resource server, instead of the one that is built in.</summary>
    public string? Update { get; private set; }

    public const string Help = """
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
    public static Switches Read(IReadOnlyList<string> arguments)
    {
        var switches = new Switches();
        for (int i = 0; i < arguments.Count; i++)
        {
            string name = arguments[i];
            string Value() => ++i < arguments.Count && arguments[i] != "" ? arguments[i] : throw new FormatException($"{name} needs a value.");
            int Number(int least) => int.TryParse(Value(), NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) && number >= least
                ? number : throw new FormatException($"{name} needs a whole number of at least {least}.");
            switch (name)
            {
                case "--help":
                    switches.WantsHelp = true;
                    break;
                case "--frames":
                    switches.Frames = Number(1);
                    break;
                case "--screenshot":
                    switches.Screenshot = Value();
                    break;
                case "--keys":
                    switches.Keys = Value();
                    break;
                case "--steady":
                    switches.Steady = true;
                    break;
                case "--headless":
                    switches.Headless = true;
                    break;
                case "--no-sound":
                    switches.Silent = true;
                    break;
                case "--seed":
                    switches.Seed = Number(int.MinValue);
                    break;
                case "--scene":
                    switches.Scene = Value();
                    break;
                case "--battle":
                    switches.Battle = Value();
                    break;
                case "--auto":
                    switches.Auto = true;
                    break;
                case "--editor":
                    switches.Editor = true;
                    break;
                case "--units":
                    switches.Units = Math.Min(Number(0), 1000);
                    break;
                case "--server":
                    switches.Server = NetAddress.Split(Value()) is { } address && address.Valid()
                        ? address.ToString() : throw new FormatException("--server needs a host and a port, such as 127.0.0.1:7000.");
                    break;
                case "--port":
                    switches.Port = Number(1) is <= ushort.MaxValue and var port ? port : throw new FormatException("--port ends at 65535.");
                    break;
                case "--await-verdict":
                    switches.AwaitsVerdict = true;
                    break;
                case "--update":
                    switches.Update = Uri.TryCreate(Value(), UriKind.Absolute, out Uri? server) && server.Scheme is "http" or "https"
                        ? server.AbsoluteUri : throw new FormatException("--update needs a web address, such as http://localhost:8000.");
                    break;
                case "--log":
                    switches.LogFile = Value();
                    break;
                case "--size":
                    (switches.Width, switches.Height) = Size(Value());
                    break;
                case "--home":
                    switches.Home = Value();
                    break;
                case "--data":
                    switches.Data = Value();
                    break;
                default:
                    throw new FormatException($"Unknown switch {name}.");
            }
        }
        if (switches.Headless && switches.Screenshot != null)
            throw new FormatException("--headless has no window that --screenshot could show.");
        if (switches.Server != null && switches.Port != 0)
            throw new FormatException("--server starts no local server that --port could be meant for.");
        if (switches.AwaitsVerdict && switches.Port == 0)
            throw new FormatException("--await-verdict needs a --port at which a verification server can register.");
        if (switches.Scene != null && (switches.Battle != null || switches.Auto))
            throw new FormatException("--scene plays no battle that --battle or --auto could be meant for.");
        if (switches.Editor && (switches.Scene != null || switches.Battle != null || switches.Auto))
            throw new FormatException("--editor has a battle of its own, and goes with none of --scene, --battle and --auto.");
        return switches;
    }

    private static (int Width, int Height) Size(string text)
    {
        string[] sides = text.Split('x');
        return sides.Length == 2 && int.TryParse(sides[0], out int width) && int.TryParse(sides[1], out int height) && width is >= 640 and <= 16384
            && height is >= 360 and <= 16384
            ? (width, height) : throw new FormatException($"--size needs a size such as 1280x720, at least 640x360, not {text}.");
    }
}
