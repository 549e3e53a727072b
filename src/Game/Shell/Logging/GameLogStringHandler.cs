/*
 * Wraps the runtime's string handler: when the constructor reports false, the calling code skips
 * the appends and never evaluates the interpolated values; otherwise the pieces collect in one
 * buffer until ToStringAndClear.
 */
using System.Runtime.CompilerServices;

namespace Frameward.Game.Shell.Logging;

/// <summary>Formats the interpolated string of a log message, but only while the game log is enabled.</summary>
[InterpolatedStringHandler]
public ref struct GameLogStringHandler
{
    private DefaultInterpolatedStringHandler _text;

    public GameLogStringHandler(int literalLength, int formattedCount, out bool isEnabled)
    {
        // Read once per message, so switching the log midway cannot leave a half-built text.
        isEnabled = GameLog.IsDebugLogEnable;
        if (isEnabled)
            _text = new DefaultInterpolatedStringHandler(literalLength, formattedCount);
    }

    public void AppendLiteral(string value) => _text.AppendLiteral(value);

    public void AppendFormatted<T>(T value) => _text.AppendFormatted(value);

    public void AppendFormatted<T>(T value, string? format) => _text.AppendFormatted(value, format);

    public void AppendFormatted<T>(T value, int alignment, string? format = null) => _text.AppendFormatted(value, alignment, format);

    /// <summary>
    /// Also gives the pooled buffer back, so call it once, after the last append.
    /// </summary>
    internal string ToStringAndClear() => _text.ToStringAndClear();
}
