namespace Frameward.Numbers;

/// <summary>Handlers for the log lines of this project. The application sets them at startup. Without handlers, the lines are discarded.</summary>
public static class NumbersLog
{
    public static Action<string>? Info;
    public static Action<string>? Error;
}
