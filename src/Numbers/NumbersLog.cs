namespace Frameward.Numbers;

/// <summary>Where this project's few log lines go. The application sets both at start-up; unset, they go nowhere.</summary>
public static class NumbersLog
{
    public static Action<string>? Info;
    public static Action<string>? Error;
}
