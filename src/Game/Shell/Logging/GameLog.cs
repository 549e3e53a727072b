using System.Diagnostics.CodeAnalysis;

namespace Frameward.Game.Shell.Logging;

/// <summary>
/// The debug log of the game. While this log is disabled, even errors are dropped. Messages that must always be logged use the engine log directly.
/// </summary>
public static class GameLog
{
    public static bool IsDebugLogEnable;

    // Interpolated strings use the following overloads, which format the string only if the log is enabled.
    public static void Log(ref GameLogStringHandler message)
    {
        if (IsDebugLogEnable)
            Engine.Log.Info(message.ToStringAndClear());
    }

    public static void LogWarning(ref GameLogStringHandler message)
    {
        if (IsDebugLogEnable)
            Engine.Log.Warn(message.ToStringAndClear());
    }

    public static void LogError(ref GameLogStringHandler message)
    {
        if (IsDebugLogEnable)
            Engine.Log.Error(message.ToStringAndClear());
    }

    public static void Log(object? message)
    {
        if (IsDebugLogEnable)
            Engine.Log.Info(Text(message));
    }

    public static void LogFormat([StringSyntax(StringSyntaxAttribute.CompositeFormat)] string format, params ReadOnlySpan<object?> args)
    {
        if (IsDebugLogEnable)
            Engine.Log.Info(string.Format(format, args));
    }

    public static void LogWarning(object? message)
    {
        if (IsDebugLogEnable)
            Engine.Log.Warn(Text(message));
    }

    public static void LogWarningFormat([StringSyntax(StringSyntaxAttribute.CompositeFormat)] string format, params ReadOnlySpan<object?> args)
    {
        if (IsDebugLogEnable)
            Engine.Log.Warn(string.Format(format, args));
    }

    public static void LogError(object? message)
    {
        if (IsDebugLogEnable)
            Engine.Log.Error(Text(message));
    }

    public static void LogErrorFormat([StringSyntax(StringSyntaxAttribute.CompositeFormat)] string format, params ReadOnlySpan<object?> args)
    {
        if (IsDebugLogEnable)
            Engine.Log.Error(string.Format(format, args));
    }

    private static string Text(object? message) => message?.ToString() ?? "";
}
