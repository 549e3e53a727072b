/*
 * Turns the call texts of behaviour trees into delegates that take the agent and return a bool,
 * which CallNode maps to success or failure. Each public compile method describes an expression
 * body and hands it to GetOrCompile, which builds and compiles it only if its key is not cached
 * yet. Names and arguments are checked against MainAgent by reflection at that moment, so a bad
 * call surfaces while BehaviorTreeReader reads the tree and not during a tick.
 */
using System.Globalization;
using System.Linq.Expressions;

namespace Frameward.Game.Battle.Ai.Trees;

/// <summary>
/// Compiles the method calls in behaviour trees to delegates, to avoid reflection when the trees run. Throws a FormatException if a call is invalid.
/// </summary>
internal static class BehaviorTreeCallCompiler
{
    /// <summary>
    /// The bodies and the lambda must share this instance, because expression trees match
    /// parameters by reference, not by name or type.
    /// </summary>
    private static readonly ParameterExpression AgentParameter = Expression.Parameter(typeof(MainAgent));
    private static readonly Expression TempIntField = Expression.Field(AgentParameter, nameof(MainAgent.tempInt));

    // Cached, because compiling is slow and trees often contain the same calls.
    private static readonly Dictionary<string, Func<MainAgent, bool>> CompiledCalls = [];

    /// <summary>
    /// The action's own result is discarded, so its CallNode reports success unless the action
    /// interrupted the tick.
    /// </summary>
    public static Func<MainAgent, bool> CompileAction(string call) => GetOrCompile($"do {call}", () => AppendReturnTrue(CreateCallExpression(call, "Action_")));

    public static Func<MainAgent, bool> CompileCondition(string call, string comparison, string value) => GetOrCompile($"{comparison} {value} {call}", () =>
    {
        // The left side decides how the value is parsed, so both operands have the same type. With
        // tempInt, "below" and "5", the delegate tests whether the agent's tempInt is less than
        // the int 5.
        var left = call == nameof(MainAgent.tempInt) ? TempIntField : CreateCallExpression(call, "Condition_");
        var right = CreateConstantExpression(value, left.Type);
        // Expression trees define no less-than or greater-than for bool and enum operands. The
        // guards turn such a test into a FormatException, which the reader can report with a line
        // number.
        bool isComparable = left.Type != typeof(bool) && !left.Type.IsEnum;
        return comparison switch
        {
            "is" => Expression.Equal(left, right),
            "not" => Expression.NotEqual(left, right),
            "below" when isComparable => Expression.LessThan(left, right),
            "above" when isComparable => Expression.GreaterThan(left, right),
            _ => throw new FormatException($"{call} cannot be compared with \"{comparison}\""),
        };
    });

    /// <summary>
    /// Compiles an assignment to the agent's tempInt variable. The source is either an integer literal or a call to a condition method that returns an integer.
    /// </summary>
    public static Func<MainAgent, bool> CompileTempIntAssignment(string source) => GetOrCompile($"set {source}", () =>
    {
        // An opening parenthesis alone marks a call. The type check that follows rejects
        // conditions that return, for example, a bool.
        var value = source.Contains('(') ? CreateCallExpression(source, "Condition_") : CreateConstantExpression(source, typeof(int));
        return value.Type == typeof(int) ? AppendReturnTrue(Expression.Assign(TempIntField, value))
            : throw new FormatException($"{source} is not an integer");
    });

    /// <summary>Splits a call into its name and arguments. Returns null if the text is not a call.</summary>
    public static (string Name, string[] Arguments)? SplitCall(string text) =>
        text.Split('(', 2, StringSplitOptions.TrimEntries) is [var name, [.. var argumentText, ')']]
            ? (name, string.IsNullOrWhiteSpace(argumentText) ? [] : argumentText.Split(',', StringSplitOptions.TrimEntries)) : null;

    private static Func<MainAgent, bool> GetOrCompile(string key, Func<Expression> createBody)
    {
        // If createBody throws, nothing is stored, so a repeated bad call is reported for each
        // element that contains it.
        if (!CompiledCalls.TryGetValue(key, out var call))
            CompiledCalls[key] = call = Expression.Lambda<Func<MainAgent, bool>>(createBody(), AgentParameter).Compile();
        return call;
    }

    private static Expression AppendReturnTrue(Expression effect) => Expression.Block(effect, Expression.Constant(true));

    private static Expression CreateCallExpression(string text, string prefix)
    {
        // "Condition_X(1, true)" splits into the name "Condition_X" and the arguments "1" and
        // "true".
        if (SplitCall(text) is not var (name, arguments))
            throw new FormatException($"{text} is not a valid call. Expected a call such as {prefix}Name(1, true)");
        if (!name.StartsWith(prefix, StringComparison.Ordinal) || typeof(MainAgent).GetMethod(name) is not { } method)
            throw new FormatException($"there is no {prefix[..^1].ToLowerInvariant()} {name}");
        var parameters = method.GetParameters();
        if (arguments.Length != parameters.Length)
            throw new FormatException($"{name} requires the arguments ({string.Join(", ", parameters.Select(parameter => parameter.Name))})");
        return Expression.Call(AgentParameter, method, parameters.Select((parameter, i) => CreateArgumentExpression(arguments[i], parameter.ParameterType)));
    }

    /// <summary>
    /// An int argument written as tempInt is read from the agent each time the delegate runs, not
    /// fixed when it is compiled.
    /// </summary>
    private static Expression CreateArgumentExpression(string text, Type type) =>
        text == nameof(MainAgent.tempInt) && type == typeof(int) ? TempIntField : CreateConstantExpression(text, type);

    private static Expression CreateConstantExpression(string text, Type type)
    {
        try
        {
            // The invariant culture makes "1.5" parse alike on every machine. As an int, "abc" has
            // the wrong format and "3000000000" overflows.
            return Expression.Constant(type.IsEnum ? Enum.Parse(type, text) : Convert.ChangeType(text, type, CultureInfo.InvariantCulture));
        }
        catch (Exception e) when (e is FormatException or ArgumentException or OverflowException)
        {
            throw new FormatException($"\"{text}\" is not a valid {type.Name}");
        }
    }
}
