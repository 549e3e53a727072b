using System.Globalization;

namespace Frameward.ContentPipeline;

/// <summary>Finds the variables that a script uses, sets and calls. The script must compile. It is not run.</summary>
internal sealed class LuaCode
{
    /// <summary>A variable that is read, with the members that follow it, such as "BattleManager.Instance:GiveUp()".</summary>
    /// <param name="Line">The line of the last member.</param>
    /// <param name="HasColon">Whether the last member follows a colon.</param>
    /// <param name="Arguments">The arguments of the call, or null if the value is not called.</param>
    public sealed record Use(int Line, string[] Path, bool IsGlobal, bool HasColon, Argument[]? Arguments);

    /// <param name="Constant">The string or number that is always passed, or null if it can vary.</param>
    /// <param name="IsOpen">Whether it can stand for several values, as the last argument does in "f(g())" and "f(...)".</param>
    public sealed record Argument(int Line, object? Constant, bool IsOpen);

    /// <summary>A constant key in a table constructor. Keys of the same constructor have the same <paramref name="Table"/>.</summary>
    public sealed record Key(int Line, string Name, int Table);

    private readonly LuaTokens _tokens;
    private readonly List<(string Name, int From, int To)> _locals = []; // the tokens between which each local variable is visible
    private readonly Dictionary<string, object?> _constants = []; // the values of local variables that never change; null for all other local variables

    public LuaCode(string script)
    {
        _tokens = new LuaTokens(script);
        for (int i = 0; i < _tokens.Count; i++)
            i = ReadDeclaration(i);
        for (int i = 0; i < _tokens.Count; i++)
            ReadUse(i);
    }

    public List<Use> Uses { get; } = [];
    public List<Key> Keys { get; } = [];

    /// <summary>The global variables and the members that the script sets, such as "Main.Start".</summary>
    public HashSet<string> Assigned { get; } = [];

    public IEnumerable<string> Strings => Enumerable.Range(0, _tokens.Count).Where(_tokens.IsString).Select(_tokens.TextOf);

    public IEnumerable<int> LinesOf(string token) => Enumerable.Range(0, _tokens.Count).Where(i => _tokens[i] == token).Select(_tokens.LineOf);

    /// <summary>Reads the declaration or assignment that begins at a token, if there is one. Returns the last token that was read.</summary>
    private int ReadDeclaration(int i)
    {
        if (_tokens[i] == "for" || _tokens[i] == "local" && _tokens[i + 1] != "function")
            return Declare(i + 1, _tokens.OpenerOf(i));
        if (_tokens[i] == "function")
        {
            int open = ReadPath(i + 1, out string[] name);
            if (_tokens[i - 1] == "local")
                Declare(i + 1, _tokens.OpenerOf(i));
            else if (name.Length > 0)
                Assign(name, i + 1);
            if (_tokens[open - 2] == ":")
                _locals.Add(("self", i, _tokens.EndOf(i)));
            return Declare(open + 1, i);
        }
        if (IsVariable(i) && IsAssigned(ReadPath(i, out string[] path)) && _tokens[_tokens.OpenerOf(i)] is not ("(" or "[" or "{"))
            Assign(path, i);
        return i;
    }

    /// <summary>Declares a list of local variables that are visible to the end of a block. Those that are declared once, as a string or number, may be constants.</summary>
    private int Declare(int first, int block)
    {
        if (!_tokens.IsName(first))
            return first - 1;
        int last = first;
        while (_tokens[last + 1] == "," && _tokens.IsName(last + 2))
            last += 2;
        int value = _tokens[first - 1] == "local" && _tokens[last + 1] == "=" ? last + 2 : _tokens.Count;
        for (int i = first; i <= last; i += 2)
        {
            _locals.Add((_tokens[i], i, _tokens.EndOf(block)));
            bool isWhole = _tokens[value + 1] is "" or "," or ";" or "end" or "local" or "function" or "return" || _tokens.IsName(value + 1);
            _constants[_tokens[i]] = isWhole && !_constants.ContainsKey(_tokens[i]) ? ConstantAt(value) : null;
            value = _tokens[value + 1] == "," ? value + 2 : _tokens.Count;
        }
        return last;
    }

    /// <summary>Whether the rest of a list of variables, from the token after one of them, ends with "=".</summary>
    private bool IsAssigned(int next)
    {
        while (_tokens[next] == ",")
            for (next = ReadPath(next + 1, out _); _tokens[next] is "[" or ".";)
                next = _tokens[next] == "[" ? _tokens.EndOf(next) + 1 : next + 2;
        return _tokens[next] == "=";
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
        bool isInTable = _tokens[_tokens.OpenerOf(i)] == "{";
        if (isInTable && _tokens[i] == "=" && _tokens.IsName(i - 1))
            Keys.Add(new Key(_tokens.LineOf(i), _tokens[i - 1], _tokens.OpenerOf(i)));
        else if (isInTable && _tokens[i] == "=" && _tokens[i - 3] == "[" && (_tokens.IsString(i - 2) || _tokens.IsNumber(i - 2)))
            Keys.Add(new Key(_tokens.LineOf(i), _tokens.TextOf(i - 2), _tokens.OpenerOf(i)));
        else if (IsVariable(i) && _tokens[i - 1] != "function" && !(isInTable && _tokens[i + 1] == "="))
        {
            int next = ReadPath(i, out string[] path);
            Uses.Add(new Use(_tokens.LineOf(next - 1), path, !IsLocal(i), _tokens[next - 2] == ":", ArgumentsAt(next)));
        }
    }

    /// <summary>Reads a variable and the members that follow it. Returns the next token.</summary>
    private int ReadPath(int first, out string[] path)
    {
        int next = _tokens.IsName(first) ? first + 1 : first;
        while (next > first && _tokens[next] is "." or ":")
            next += 2;
        path = [.. Enumerable.Range(first, next - first).Where(_tokens.IsName).Select(i => _tokens[i])];
        return next;
    }

    private Argument[]? ArgumentsAt(int open)
    {
        if (_tokens.IsString(open) || _tokens[open] == "{")
            return [new Argument(_tokens.LineOf(open), ConstantAt(open), false)];
        if (_tokens[open] != "(")
            return null;
        var arguments = new List<Argument>();
        int first = open + 1, end = _tokens.EndOf(open);
        for (int i = first; i <= end; i++)
            if (i > first && _tokens.OpenerOf(i) == open && (_tokens[i] == "," || i == end))
            {
                bool isCall = _tokens[i - 1] == ")" || i - first > 1 && (_tokens[i - 1] == "}" || _tokens.IsString(i - 1));
                arguments.Add(new Argument(_tokens.LineOf(first), i - first == 1 ? ConstantAt(first) : null, isCall || _tokens[i - 1] == "..."));
                first = i + 1;
            }
        return [.. arguments];
    }

    private object? ConstantAt(int i)
    {
        if (_tokens.IsString(i) && !_tokens[i].Contains('\\'))
            return _tokens.TextOf(i);
        if (_tokens.IsNumber(i))
            return double.TryParse(_tokens[i], NumberStyles.Float, CultureInfo.InvariantCulture, out double number) ? number : null;
        return IsLocal(i) ? _constants.GetValueOrDefault(_tokens[i]) : null;
    }

    /// <summary>Whether a token is the name of a variable and not of a member.</summary>
    private bool IsVariable(int i) => _tokens.IsName(i) && _tokens[i - 1] is not ("." or ":");

    private bool IsLocal(int i) => _locals.Exists(local => local.Name == _tokens[i] && local.From <= i && i <= local.To);
}
