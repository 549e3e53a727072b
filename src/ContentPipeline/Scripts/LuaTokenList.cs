using System.Text.RegularExpressions;

namespace Frameward.ContentPipeline;

/// <summary>Splits a script into tokens, skipping comments. Out-of-range indices return an empty token.</summary>
internal sealed partial class LuaTokenList
{
    private static readonly HashSet<string> _keywords =
        [.. "and break do else elseif end false for function goto if in local nil not or repeat return then true until while".Split(' ')];

    private readonly List<(string Text, int Line)> _tokens = [];
    private readonly int[] _enclosingOpenerIndices, _closingTokenIndices;

    public LuaTokenList(string script)
    {
        int line = 1;
        foreach (Match match in TokenPattern().Matches(script))
        {
            if (!match.Value.StartsWith("--") && !char.IsWhiteSpace(match.Value[0]))
                _tokens.Add((match.Value, line));
            line += match.Value.Count(letter => letter == '\n');
        }
        (_enclosingOpenerIndices, _closingTokenIndices) = (new int[Count], new int[Count]);
        var open = new Stack<int>([-1]);
        for (int i = 0; i < Count; i++)
        {
            _enclosingOpenerIndices[i] = open.Peek();
            if (this[i] is ")" or "]" or "}" or "end")
                _closingTokenIndices[open.Pop()] = i;
            else if (this[i] is "(" or "[" or "{" or "function" or "if" or "do")
                open.Push(i);
        }
    }

    public int Count => _tokens.Count;

    public string this[int i] => i >= 0 && i < Count ? _tokens[i].Text : "";

    public int GetLineNumber(int i) => _tokens[i].Line;

    /// <summary>Returns the index of the token that opens the innermost brackets or block around the given token, or -1 if there are none.</summary>
    public int GetEnclosingOpenerIndex(int i) => _enclosingOpenerIndices[i];

    /// <summary>
    /// Returns the index of the token that closes the given bracket or block. If the index of the opening token is -1 (outside all blocks), returns the number
    /// of tokens.
    /// </summary>
    public int GetClosingTokenIndex(int opener) => opener < 0 ? Count : _closingTokenIndices[opener];

    public bool IsIdentifier(int i) => this[i] is [var first, ..] && (char.IsAsciiLetter(first) || first == '_') && !_keywords.Contains(this[i]);

    public bool IsNumber(int i) => this[i] is [>= '0' and <= '9', ..] or ['.', >= '0' and <= '9', ..];

    public bool IsString(int i) => this[i] is ['"' or '\'', ..] or ['[', _, ..];

    /// <summary>Returns the content of a string literal without resolving escape sequences. Other tokens are returned unchanged.</summary>
    public string GetText(int i) => !IsString(i) ? this[i] : this[i][0] != '[' ? this[i][1..^1]
        : this[i][(this[i].IndexOf('[', 1) + 1)..this[i].LastIndexOf(']', this[i].Length - 2)];

    [GeneratedRegex("""--\[(=*)\[.*?\]\1\]|--[^\n]*|\[(=*)\[.*?\]\2\]|"(\\.|[^"\\])*"|'(\\.|[^'\\])*'|\s+|0[xX]\w+|(\d+\.?\d*|\.\d+)([eE][+-]?\d+)?|\w+|\.\.\.?|[=~<>]=|.""",
        RegexOptions.Singleline)]
    private static partial Regex TokenPattern();
}
