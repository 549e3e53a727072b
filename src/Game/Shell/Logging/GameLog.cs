using System.Diagnostics.CodeAnalysis;

namespace Frameward.Game.Shell.Logging;

/// <summary>The game's debug log: writes to the engine log while its switch is on.</summary>
public static class GameLog
{
    public static bool IsDebugLogEnable;

    public static void Log(object? message) => Write("", message);

    public static void LogFormat([StringSyntax(StringSyntaxAttribute.CompositeFormat)] string format, params object?[] args) => Write("", string.Format(format, args));

    public static void LogWarning(object? message) => Write("warning: ", message);

    public static void LogWarningFormat([StringSyntax(StringSyntaxAttribute.CompositeFormat)] string format, params object?[] args) => Write("warning: ", string.Format(format, args));

    public static void LogError(object? message) => Write("error: ", message);

    public static void LogErrorFormat([StringSyntax(StringSyntaxAttribute.CompositeFormat)] string format, params object?[] args) => Write("error: ", string.Format(format, args));

    private static void Write(string level, object? message)
    {
        if (IsDebugLogEnable) Console.WriteLine(level + message);
    }
}
