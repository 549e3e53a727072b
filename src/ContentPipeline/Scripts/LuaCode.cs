using System.Globalization;
using System.Text.RegularExpressions;

namespace Frameward.ContentPipeline;

/// <summary>Splits a script into tokens and finds the variables that it uses, assigns and calls. The script must compile. It is not run.</summary>
internal sealed partial class LuaCode
{
    /// <summary>A variable that is read, with the members that follow it, such as "BattleManager.Instance:GiveUp()".</summary>
    /// <param name="Line">The line of the last member.</param>
    /// <param name="HasColon">Whether the last member follows a colon.</param>
    /// <param name="Arguments">The arguments of the call, or null if the value is not called.</param>
    public sealed record Use(int Line, string[] Path, bool IsGlobal, bool HasColon, Argument[]? Arguments);

    /// <param name="Constant">The string or number that is always passed, or null if it can vary.</param>
    /// <param name="IsOpen">Whether it can stand for several values, as the last argument does in "f(g())" and "f(...)".</param>
    public sealed record Argument(int Line, object? Constant, bool IsOpen);

    /// <summary>A key in a table constructor. Keys of the same constructor have the same <paramref name="Table"/>.</summary>
    public sealed record Key(int Line, string Name, int Table);

    private static readonly HashSet<string> _keywords =
        [.. "and break do else elseif end false for function goto if in local nil not or repeat return then true until while".Split(' ')];

    private readonly List<(string Text, int Line)> _tokens = [];
    private readonly int[] _openers; // for each token, the first token of the innermost brackets or block around it, or -1
    private readonly int[] _ends; // for the first token of brackets or a block, the last one
    private readonly List<(string Name, int From, int To)> _locals = []; // where each local variable is visible
    private readonly Dictionary<string, object?> _constants = []; // the values of local variables that never change; null for all other local variables

    public LuaCode(string script)
    {
        int line = 1;
        foreach (Match match in Tokens().Matches(script))
        {
            if (!match.Value.StartsWith("--") && !char.IsWhiteSpace(match.Value[0]))
                _tokens.Add((match.Value, line));
            line += match.Value.Count(letter => letter == '\n');
        }
        (_openers, _ends) = (new int[_tokens.Count], new int[_tokens.Count]);
        MatchBlocks();
        for (int i = 0; i < _tokens.Count; i++)
            i = ReadDeclaration(i);
        for (int i = 0; i < _tokens.Count; i++)
            ReadUse(i);
    }

    public List<Use> Uses { get; } = [];
    public List<Key> Keys { get; } = [];

    /// <summary>The global variables and the members that the script sets, such as "Main.Start".</summary>
    public HashSet<string> Assigned { get; } = [];

    /// <summary>All names, numbers and strings in the script.</summary>
    public HashSet<string> Words => field ??= [.. _tokens.Select(token => Unquote(token.Text))];

    public IEnumerable<string> Strings => _tokens.Where(token => IsString(token.Text)).Select(token => Unquote(token.Text));

    public IEnumerable<int> LinesOf(string text) => _tokens.Where(token => token.Text == text).Select(token => token.Line);

    [GeneratedRegex("""--\[(=*)\[.*?\]\1\]|--[^\n]*|\[(=*)\[.*?\]\2\]|"(\\.|[^"\\])*"|'(\\.|[^'\\])*'|\s+|0[xX]\w+|(\d+\.?\d*|\.\d+)([eE][+-]?\d+)?|\w+|\.\.\.?|[=~<>]=|.""",
        RegexOptions.Singleline)]
    private static partial Regex Tokens();

    private void MatchBlocks()
    {
        var open = new Stack<int>([-1]);
        for (int i = 0; i < _tokens.Count; i++)
        {
            _openers[i] = open.Peek();
            if (At(i) is ")" or "]" or "}" or "end")
                _ends[open.Pop()] = i;
            else if (At(i) is "(" or "[" or "{" or "function" or "if" or "do")
                open.Push(i);
        }
    }

    /// <summary>Reads the declaration or assignment that begins at a token, if there is one. Returns the last token that was read.</summary>
    private int ReadDeclaration(int i)
    {
        if (At(i) == "for" || At(i) == "local" && At(i + 1) != "function")
            return Declare(i + 1, _openers[i]);
        if (At(i) == "function")
        {
            int open = ReadPath(i + 1, out string[] name);
            if (At(i - 1) == "local")
                Declare(i + 1, _openers[i]);
            else if (name.Length > 0)
                Assign(name, i + 1);
            if (At(open - 2) == ":")
                _locals.Add(("self", i, _ends[i]));
            return Declare(open + 1, i);
        }
        if (IsVariable(i) && At(ReadPath(i, out string[] path)) is "=" or "," && OpenerOf(i) is not ("(" or "[" or "{"))
            Assign(path, i);
        return i;
    }

    /// <summary>Declares a list of local variables. A variable that is declared once, with a string or number, is a constant until it is assigned.</summary>
    private int Declare(int first, int block)
    {
        int last = first;
        while (At(last + 1) == "," && IsName(last + 2))
            last += 2;
        if (!IsName(first))
            return first - 1;
        int value = At(first - 1) == "local" && At(last + 1) == "=" ? last + 2 : _tokens.Count;
        for (int i = first; i <= last; i += 2, value += 2)
        {
            _locals.Add((At(i), i, block < 0 ? _tokens.Count : _ends[block]));
            bool isWhole = At(value + 1) is "," or "" || IsName(value + 1) || _keywords.Contains(At(value + 1)) && At(value + 1) is not ("and" or "or");
            _constants[At(i)] = isWhole && !_constants.ContainsKey(At(i)) ? ConstantAt(value) : null;
            if (At(value + 1) != ",")
                value = _tokens.Count;
        }
        return last;
    }

    private void Assign(string[] path, int at)
    {
        if (path.Length == 1 && IsLocal(at))
            _constants[path[0]] = null;
        else
            Assigned.Add(string.Join('.', path[0] == "_G" ? path[1..] : path));
    }

    private void ReadUse(int i)
    {
        if (At(i) == "=" && OpenerOf(i) == "{")
            Keys.Add(new Key(_tokens[i].Line, Unquote(At(i - 1) == "]" ? At(i - 2) : At(i - 1)), _openers[i]));
        else if (IsVariable(i) && At(i - 1) != "function" && !(At(i + 1) == "=" && OpenerOf(i) == "{"))
        {
            int next = ReadPath(i, out string[] path);
            Uses.Add(new Use(_tokens[next - 1].Line, path, !IsLocal(i), At(next - 2) == ":", ArgumentsAt(next)));
        }
    }

    /// <summary>Reads a variable and the members that follow it. Returns the next token.</summary>
    private int ReadPath(int first, out string[] path)
    {
        int next = first + 1;
        while (At(next) == "." || At(next) == ":" && At(next - 2) != ":")
            next += 2;
        path = IsName(first) ? [.. Enumerable.Range(0, (next - first + 1) / 2).Select(i => At(first + 2 * i))] : [];
        return path.Length == 0 ? first : next;
    }

    private Argument[]? ArgumentsAt(int open)
    {
        if (At(open) != "(")
            return IsString(At(open)) || At(open) == "{" ? [new Argument(_tokens[open].Line, ConstantAt(open), false)] : null;
        var arguments = new List<Argument>();
        for (int i = open + 1, first = i; i <= _ends[open]; i++)
            if (i > first && _openers[i] == open && (At(i) == "," || i == _ends[open]))
            {
                bool isOpen = At(i - 1) is ")" or "..." || i - first > 1 && (At(i - 1) == "}" || IsString(At(i - 1)));
                arguments.Add(new Argument(_tokens[first].Line, i - first == 1 ? ConstantAt(first) : null, isOpen));
                first = i + 1;
            }
        return [.. arguments];
    }

    private object? ConstantAt(int i) => IsString(At(i)) ? At(i).Contains('\\') ? null : Unquote(At(i))
        : double.TryParse(At(i), NumberStyles.Float, CultureInfo.InvariantCulture, out double number) ? number
        : IsLocal(i) ? _constants.GetValueOrDefault(At(i)) : null;

    private string At(int i) => i >= 0 && i < _tokens.Count ? _tokens[i].Text : "";

    private string OpenerOf(int i) => At(_openers[i]);

    private bool IsName(int i) => At(i) is [var first, ..] && (char.IsAsciiLetter(first) || first == '_') && !_keywords.Contains(At(i));

    /// <summary>Whether a token is the name of a variable and not of a member.</summary>
    private bool IsVariable(int i) => IsName(i) && At(i - 1) is not ("." or ":");

    private bool IsLocal(int i) => _locals.Exists(local => local.Name == At(i) && local.From <= i && i <= local.To);

    private static bool IsString(string token) => token is ['"' or '\'', ..] or ['[', _, ..];

    private static string Unquote(string token) => IsString(token) ? token[0] == '[' ? token[(token.IndexOf('[', 1) + 1)..token.LastIndexOf(']', token.Length - 2)] : token[1..^1] : token;
}
