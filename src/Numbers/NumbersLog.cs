namespace Frameward.Numbers;

/// <summary>The log handlers of the Numbers library, which the application sets at startup. Without handlers, messages are discarded.</summary>
public static class NumbersLog
{
    public static Action<string>? Info;
    public static Action<string>? Error;
}
