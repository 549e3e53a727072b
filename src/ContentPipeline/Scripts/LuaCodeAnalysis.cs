using System.Globalization;

namespace Frameward.ContentPipeline;

/// <summary>Finds the variables that a script reads, assigns and calls, without running it. The script must compile.</summary>
internal sealed class LuaCodeAnalysis
{
    /// <summary>A variable that a script reads or assigns, including any members accessed on it, as in "BattleManager.Instance:GiveUp()".</summary>
    /// <param name="Line">The line of the last member.</param>
    /// <param name="HasColonBeforeLastMember">Whether a colon precedes the last member.</param>
    /// <param name="Arguments">The arguments of the call, or null if the value is not called.</param>
    public sealed record VariableUsage(int Line, string[] Path, bool IsGlobal, bool HasColonBeforeLastMember, Argument[]? Arguments);

    /// <param name="Constant">The string or number that is always passed, or null if the value can vary.</param>
    /// <param name="MayExpandToMultipleValues">Whether the argument can expand to several values, as in "f(g())" or "f(...)".</param>
    public sealed record Argument(int Line, object? Constant, bool MayExpandToMultipleValues);

    /// <summary>A constant key in a table constructor. Keys from the same constructor have the same <paramref name="TableTokenIndex"/>.</summary>
    public sealed record TableKey(int Line, string Name, int TableTokenIndex);

    private readonly LuaTokenList _tokens;
    private readonly List<(string Name, int From, int To)> _localScopes = []; // the token range in which each local variable is visible
    private readonly Dictionary<string, object?> _constantsByLocalName = []; // the values of local variables that never change; null for all other variables

    public LuaCodeAnalysis(string script)
    {
        _tokens = new LuaTokenList(script);
        for (int i = 0; i < _tokens.Count; i++)
            i = ReadDeclarationOrAssignment(i);
        for (int i = 0; i < _tokens.Count; i++)
            AddUsageOrTableKey(i);
    }

    public List<VariableUsage> Usages { get; } = [];
    public List<TableKey> TableKeys { get; } = [];

    /// <summary>The global variables and members that the script assigns, such as "Main.Start".</summary>
    public HashSet<string> AssignedNames { get; } = [];

    public IEnumerable<string> StringLiterals => Enumerable.Range(0, _tokens.Count).Where(_tokens.IsString).Select(_tokens.GetText);

    public IEnumerable<int> GetLineNumbersOfToken(string token) =>
        Enumerable.Range(0, _tokens.Count).Where(i => _tokens[i] == token).Select(_tokens.GetLineNumber);

    /// <summary>Reads the declaration or assignment that starts at the given token, if there is one. Returns the index of the last consumed token.</summary>
    private int ReadDeclarationOrAssignment(int i)
    {
        if (_tokens[i] == "for" || _tokens[i] == "local" && _tokens[i + 1] != "function")
            return DeclareLocals(i + 1, _tokens.GetEnclosingOpenerIndex(i));
        if (_tokens[i] == "function")
        {
            int open = ReadMemberPath(i + 1, out string[] name);
            if (_tokens[i - 1] == "local")
                DeclareLocals(i + 1, _tokens.GetEnclosingOpenerIndex(i));
            else if (name.Length > 0)
                AddAssignment(name, i + 1);
            if (_tokens[open - 2] == ":")
                _localScopes.Add(("self", i, _tokens.GetClosingTokenIndex(i)));
            return DeclareLocals(open + 1, i);
        }
        if (IsVariable(i) && IsAssignment(ReadMemberPath(i, out string[] path)) && _tokens[_tokens.GetEnclosingOpenerIndex(i)] is not ("(" or "[" or "{"))
            AddAssignment(path, i);
        return i;
    }

    /// <summary>Registers the local variables of a declaration and their constant values. Returns the token index of the last name.</summary>
    private int DeclareLocals(int first, int block)
    {
        if (!_tokens.IsIdentifier(first))
            return first - 1;
        int last = first;
        while (_tokens[last + 1] == "," && _tokens.IsIdentifier(last + 2))
            last += 2;
        int value = _tokens[first - 1] == "local" && _tokens[last + 1] == "=" ? last + 2 : _tokens.Count;
        for (int i = first; i <= last; i += 2)
        {
            _localScopes.Add((_tokens[i], i, _tokens.GetClosingTokenIndex(block)));
            bool isSingleValue = _tokens[value + 1] is "" or "," or ";" or "end" or "local" or "function" or "return" || _tokens.IsIdentifier(value + 1);
            _constantsByLocalName[_tokens[i]] = isSingleValue && !_constantsByLocalName.ContainsKey(_tokens[i]) ? GetConstantValue(value) : null;
            value = _tokens[value + 1] == "," ? value + 2 : _tokens.Count;
        }
        return last;
    }

    /// <summary>Returns whether the variable before the given token is assigned a value, as in "a = 1" or "a, b = 1, 2".</summary>
    private bool IsAssignment(int next)
    {
        while (_tokens[next] == ",")
            for (next = ReadMemberPath(next + 1, out _); _tokens[next] is "[" or ".";)
                next = _tokens[next] == "[" ? _tokens.GetClosingTokenIndex(next) + 1 : next + 2;
        return _tokens[next] == "=";
    }

    private void AddAssignment(string[] path, int tokenIndex)
    {
        if (path.Length == 1 && IsLocal(tokenIndex))
            _constantsByLocalName[path[0]] = null;
        else
            AssignedNames.Add(string.Join('.', path[0] == "_G" ? path[1..] : path));
    }

    private void AddUsageOrTableKey(int i)
    {
        bool isInTable = _tokens[_tokens.GetEnclosingOpenerIndex(i)] == "{";
        if (isInTable && _tokens[i] == "=" && _tokens.IsIdentifier(i - 1))
            TableKeys.Add(new TableKey(_tokens.GetLineNumber(i), _tokens[i - 1], _tokens.GetEnclosingOpenerIndex(i)));
        else if (isInTable && _tokens[i] == "=" && _tokens[i - 3] == "[" && (_tokens.IsString(i - 2) || _tokens.IsNumber(i - 2)))
            TableKeys.Add(new TableKey(_tokens.GetLineNumber(i), _tokens.GetText(i - 2), _tokens.GetEnclosingOpenerIndex(i)));
        else if (IsVariable(i) && _tokens[i - 1] != "function" && !(isInTable && _tokens[i + 1] == "="))
        {
            int next = ReadMemberPath(i, out string[] path);
            Usages.Add(new VariableUsage(_tokens.GetLineNumber(next - 1), path, !IsLocal(i), _tokens[next - 2] == ":", ReadArguments(next)));
        }
    }

    /// <summary>Parses a variable and any members accessed on it. Returns the index of the next token.</summary>
    private int ReadMemberPath(int first, out string[] path)
    {
        int next = _tokens.IsIdentifier(first) ? first + 1 : first;
        while (next > first && _tokens[next] is "." or ":")
            next += 2;
        path = [.. Enumerable.Range(first, next - first).Where(_tokens.IsIdentifier).Select(i => _tokens[i])];
        return next;
    }

    private Argument[]? ReadArguments(int open)
    {
        if (_tokens.IsString(open) || _tokens[open] == "{")
            return [new Argument(_tokens.GetLineNumber(open), GetConstantValue(open), false)];
        if (_tokens[open] != "(")
            return null;
        var arguments = new List<Argument>();
        int first = open + 1, end = _tokens.GetClosingTokenIndex(open);
        for (int i = first; i <= end; i++)
            if (i > first && _tokens.GetEnclosingOpenerIndex(i) == open && (_tokens[i] == "," || i == end))
            {
                bool isCall = _tokens[i - 1] == ")" || i - first > 1 && (_tokens[i - 1] == "}" || _tokens.IsString(i - 1));
                arguments.Add(new Argument(_tokens.GetLineNumber(first), i - first == 1 ? GetConstantValue(first) : null, isCall || _tokens[i - 1] == "..."));
                first = i + 1;
            }
        return [.. arguments];
    }

    private object? GetConstantValue(int i)
    {
        if (_tokens.IsString(i) && !_tokens[i].Contains('\\'))
            return _tokens.GetText(i);
        if (_tokens.IsNumber(i))
            return double.TryParse(_tokens[i], NumberStyles.Float, CultureInfo.InvariantCulture, out double number) ? number : null;
        return IsLocal(i) ? _constantsByLocalName.GetValueOrDefault(_tokens[i]) : null;
    }

    /// <summary>Returns whether a token is a variable name rather than a member name.</summary>
    private bool IsVariable(int i) => _tokens.IsIdentifier(i) && _tokens[i - 1] is not ("." or ":");

    private bool IsLocal(int i) => _localScopes.Exists(local => local.Name == _tokens[i] && local.From <= i && i <= local.To);
}
