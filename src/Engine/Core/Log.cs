using System.Runtime.InteropServices;

namespace Frameward.Engine;

/// <summary>What kind of line a log line is. The names appear in reports.</summary>
public enum LogKind
{
    Information,
    Warning,
    Error,
    Exception,
}

/// <summary>One line of the log. <see cref="StackTrace"/> is filled for exceptions.</summary>
public readonly record struct LogLine(string Text, string StackTrace, LogKind Kind);

/// <summary>The log of the engine layer: to the console, to a file when asked, and to whoever listens. Any thread may write.</summary>
/// <remarks>A warning or an error that comes frame after frame is left out after its first few times, for as long as it keeps coming.</remarks>
public static class Log
{
    private const int MaxCountedTexts = 1000;

    private static readonly Lock _writing = new();
    private static readonly Dictionary<string, FailureCounter> _repeatedMessages = [];
    private static StreamWriter? _file;
    private static bool _delivering;

    /// <summary>Switches the whole log.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>While the log is off, subscribers still get its errors and exceptions.</summary>
    public static bool ReportsErrorsWhenDisabled { get; set; }

    /// <summary>Each line, on the main thread: at once, or at the start of the next frame for lines of other threads.</summary>
    /// <remarks>What a subscriber logs is written, but not delivered again.</remarks>
    public static event Action<LogLine>? Received;

    public static void Info(string text) => Write(text, "", LogKind.Information);

    public static void Warn(string text) => Write(text, "", LogKind.Warning);

    public static void Error(string text) => Write(text, "", LogKind.Error);

    /// <summary>Logs an exception with its trace. <paramref name="where"/> says what was going on.</summary>
    public static void Exception(Exception e, string? where = null)
    {
        string text = $"{e.GetType().Name}: {e.Message}";
        Write(where == null ? text : $"{where}: {text}", e.InnerException == null ? e.StackTrace ?? "" : e.ToString(), LogKind.Exception);
    }

    /// <summary>Writes the log to a file as well, from now on; null ends that. Throws when the file cannot be made.</summary>
    public static void WriteToFile(string? path)
    {
        lock (_writing)
        {
            CloseFile();
            if (path == null)
                return;
            if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
                Directory.CreateDirectory(folder);
            _file = new StreamWriter(path, append: false) { AutoFlush = true };
        }
    }

    private static void CloseFile()
    {
        try
        {
            _file?.Dispose();
        }
        catch (IOException)
        {
            // What could not be written was reported when it was.
        }
        _file = null;
    }

    private static void Write(string text, string stack, LogKind kind)
    {
        if (!Enabled && !(ReportsErrorsWhenDisabled && kind >= LogKind.Error))
            return;
        int frames = kind == LogKind.Information ? 0 : CountFrames(text);
        if (frames > FailureCounter.MaxFailedFrames)
            return;
        var line = new LogLine(frames == FailureCounter.MaxFailedFrames ? text + " (while this goes on, it is not told again)" : text, stack, kind);
        if (Enabled)
            Print(line);
        if (Received == null)
            return;
        if (MainLoop.IsMainThread)
            Deliver(line);
        else
            MainLoop.Post(() => Deliver(line));
    }

    private static int CountFrames(string text)
    {
        lock (_writing)
        {
            if (_repeatedMessages.Count == MaxCountedTexts)
                _repeatedMessages.Clear();
            return CollectionsMarshal.GetValueRefOrAddDefault(_repeatedMessages, text, out _).Add();
        }
    }

    private static void Print(in LogLine line)
    {
        string text = line.Kind switch
        {
            LogKind.Information => line.Text,
            LogKind.Warning => "Warning: " + line.Text,
            LogKind.Error => "Error: " + line.Text,
            _ => line.Text + Environment.NewLine + line.StackTrace,
        };
        lock (_writing)
        {
            (line.Kind >= LogKind.Error ? Console.Error : Console.Out).WriteLine(text);
            try
            {
                _file?.WriteLine(text);
            }
            catch (IOException e)
            {
                // The disk is full, perhaps. The game goes on, and so does the log on the console.
                CloseFile();
                Console.Error.WriteLine($"The log file ends here: {e.Message}");
            }
        }
    }

    private static void Deliver(LogLine line)
    {
        if (_delivering)
            return;
        _delivering = true;
        try
        {
            Received?.Invoke(line);
        }
        catch (Exception e)
        {
            Print(new LogLine("A subscriber of the log failed: " + e.Message, e.StackTrace ?? "", LogKind.Exception));
        }
        finally
        {
            _delivering = false;
        }
    }

    internal static void Reset()
    {
        Enabled = true;
        ReportsErrorsWhenDisabled = false;
        Received = null;
        lock (_writing)
            _repeatedMessages.Clear();
        WriteToFile(null);
    }
}
