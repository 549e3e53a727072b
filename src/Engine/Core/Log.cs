using System.Runtime.InteropServices;

namespace Frameward.Engine;

/// <summary>The severity of a log message. Do not rename the values, because error reports contain their names.</summary>
public enum LogSeverity
{
    Information,
    Warning,
    Error,
    Exception,
}

/// <summary>A log entry. Only exceptions have a stack trace.</summary>
public readonly record struct LogLine(string Text, string StackTrace, LogSeverity Severity);

/// <summary>Writes messages to the console and an optional file.</summary>
/// <remarks>Thread-safe. If the same warning or error repeats in many frames, it is only logged in the first few of them.</remarks>
public static class Log
{
    private const int MaxTrackedMessages = 1000;

    private static readonly Lock _lock = new();
    private static readonly Dictionary<string, FailureCounter> _countersByMessage = [];
    private static StreamWriter? _file;
    private static bool _isNotifying;

    /// <summary>Whether the log is enabled.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>Whether subscribers still receive errors and exceptions while the log is disabled.</summary>
    public static bool ReportErrorsWhenDisabled { get; set; }

    /// <summary>Raised on the main thread for each line.</summary>
    /// <remarks>
    /// Lines from other threads are delivered at the start of the next frame. Messages that a subscriber logs are written to the log, but do not raise the
    /// event again.
    /// </remarks>
    public static event Action<LogLine>? Received;

    public static void Info(string text) => Write(text, "", LogSeverity.Information);

    public static void Warn(string text) => Write(text, "", LogSeverity.Warning);

    public static void Error(string text) => Write(text, "", LogSeverity.Error);

    /// <summary>Logs an exception with its stack trace. <paramref name="context"/> describes the operation that failed.</summary>
    public static void Exception(Exception e, string? context = null)
    {
        string text = $"{e.GetType().Name}: {e.Message}";
        Write(context == null ? text : $"{context}: {text}", e.InnerException == null ? e.StackTrace ?? "" : e.ToString(), LogSeverity.Exception);
    }

    /// <summary>Starts writing the log to a file, or stops if the path is null. Throws if the file cannot be created.</summary>
    public static void SetOutputFile(string? path)
    {
        lock (_lock)
        {
            CloseFile();
            if (path == null)
                return;
            if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
                Directory.CreateDirectory(folder);
            _file = new StreamWriter(path, append: false) { AutoFlush = true };
        }
    }

    /// <summary>Lets messages appear again that are hidden because they were repeated too often.</summary>
    public static void ClearRepetitionCounts()
    {
        lock (_lock)
            _countersByMessage.Clear();
    }

    private static void CloseFile()
    {
        try
        {
            _file?.Dispose();
        }
        catch (IOException)
        {
            // Ignore this exception, because Print reports the underlying write error.
        }
        _file = null;
    }

    private static void Write(string text, string stackTrace, LogSeverity kind)
    {
        if (!Enabled && !(ReportErrorsWhenDisabled && kind >= LogSeverity.Error))
            return;
        int frames = kind == LogSeverity.Information ? 0 : RecordMessageAndGetFrameCount(text);
        if (frames > FailureCounter.MaxFailedFrames)
            return;
        var line = new LogLine(frames == FailureCounter.MaxFailedFrames ? text + " (repeated messages are hidden until this stops)" : text, stackTrace, kind);
        if (Enabled)
            Print(line);
        if (Received == null)
            return;
        if (MainLoop.IsMainThread)
            NotifySubscribers(line);
        else
            MainLoop.Post(() => NotifySubscribers(line));
    }

    /// <summary>Counts the message and returns the number of frames in which it has been logged so far (see <see cref="FailureCounter"/>).</summary>
    private static int RecordMessageAndGetFrameCount(string text)
    {
        lock (_lock)
        {
            if (_countersByMessage.Count == MaxTrackedMessages)
                _countersByMessage.Clear();
            return CollectionsMarshal.GetValueRefOrAddDefault(_countersByMessage, text, out _).Add();
        }
    }

    private static void Print(in LogLine line)
    {
        string text = line.Severity switch
        {
            LogSeverity.Information => line.Text,
            LogSeverity.Warning => "Warning: " + line.Text,
            LogSeverity.Error => "Error: " + line.Text,
            _ => line.Text + Environment.NewLine + line.StackTrace,
        };
        lock (_lock)
        {
            WriteToConsole(text, isError: line.Severity >= LogSeverity.Error);
            try
            {
                _file?.WriteLine(text);
            }
            catch (IOException e)
            {
                // Writing failed, for example because the disk is full. From now on, only log to the console.
                CloseFile();
                WriteToConsole($"The log file was closed, because writing failed: {e.Message}", isError: true);
            }
        }
    }

    /// <summary>Writes a line to the console. Ignores file errors, because the output may be redirected to a file on a full disk.</summary>
    public static void WriteToConsole(string text, bool isError = false)
    {
        try
        {
            (isError ? Console.Error : Console.Out).WriteLine(text);
        }
        catch (IOException)
        {
            // There is no other place for this message.
        }
    }

    private static void NotifySubscribers(LogLine line)
    {
        if (_isNotifying)
            return;
        _isNotifying = true;
        try
        {
            Received?.Invoke(line);
        }
        catch (Exception e)
        {
            Print(new LogLine("A log subscriber failed: " + e.Message, e.StackTrace ?? "", LogSeverity.Exception));
        }
        finally
        {
            _isNotifying = false;
        }
    }

    internal static void Reset()
    {
        Enabled = true;
        ReportErrorsWhenDisabled = false;
        Received = null;
        ClearRepetitionCounts();
        SetOutputFile(null);
    }
}
