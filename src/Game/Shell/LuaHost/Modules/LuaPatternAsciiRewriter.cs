using System.Text;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>
/// Replaces character classes such as "%s" and "%w" in Lua patterns with ASCII ranges. Otherwise, these classes could match single bytes of UTF-8 characters.
/// </summary>
internal sealed class LuaPatternAsciiRewriter
{
    private readonly Dictionary<string, string> _rewrittenPatterns = [];

    public string ReplaceClassesWithAsciiRanges(string pattern)
    {
        if (!pattern.Contains('%'))
            return pattern;
        if (_rewrittenPatterns.TryGetValue(pattern, out string? result))
            return result;
        if (_rewrittenPatterns.Count > 1000)
            _rewrittenPatterns.Clear();
        return _rewrittenPatterns[pattern] = ReplaceCharacterClasses(pattern);
    }

    private static string ReplaceCharacterClasses(string pattern)
    {
        var result = new StringBuilder();
        int setStart = -1;
        for (int i = 0; i < pattern.Length; i++)
        {
            char c = pattern[i];
            if (c == '%' && i + 1 < pattern.Length)
            {
                int length = Math.Min(pattern[i + 1] == 'b' && setStart < 0 ? 4 : 2, pattern.Length - i);
                if (GetCharacterClassRanges(pattern[i + 1]) is { } ranges)
                    result.Append(setStart < 0 ? $"[{ranges}]" : ranges);
                else
                    result.Append(pattern, i, length);
                i += length - 1;
                continue;
            }
            if (c == '[' && setStart < 0)
                setStart = pattern.AsSpan(i).StartsWith("[^") ? i + 2 : i + 1;
            else if (c == ']' && i != setStart)
                setStart = -1;
            result.Append(c);
        }
        return result.ToString();
    }

    private static string? GetCharacterClassRanges(char name) => name switch
    {
        'a' => "A-Za-z",
        'A' => "\0-@[-`{-\u00ff",
        'c' => "\u007f\0-\u001f",
        'C' => " -~\u0080-\u00ff",
        'l' => "a-z",
        'L' => "\0-`{-\u00ff",
        's' => " \t-\r",
        'S' => "\0-\b\u000e-\u001f!-\u00ff",
        'u' => "A-Z",
        'U' => "\0-@[-\u00ff",
        'w' => "0-9A-Za-z",
        'W' => "\0-/:-@[-`{-\u00ff",
        _ => null,
    };
}
