/*
 * Builds delegates from the text of tree calls, using expression trees over a shared agent
 * parameter. Action, Condition and Assignment each supply a cache key and a function for the body;
 * Compile runs that function only when the key is new. Call resolves the method on MainAgent, and
 * Argument and Constant convert its written arguments to the parameter types. TreeReader catches
 * the FormatException of a bad text and adds the line of the element.
 */
using System.Globalization;
using System.Linq.Expressions;

namespace Frameward.Game.Battle.Ai.Trees;

/// <summary>Compiles the calls of a tree with their arguments, so that a tick neither reflects nor allocates. A mistake is a FormatException.</summary>
internal static class TreeCalls
{
    /// <summary>
    /// Each body refers to this object and the lambda declares the same one. A second parameter of
    /// equal type would be unbound when the lambda is compiled.
    /// </summary>
    private static readonly ParameterExpression Agent = Expression.Parameter(typeof(MainAgent));
    /// <summary>
    /// The same node serves for reading, in tests and arguments, and as the target in Assignment.
    /// </summary>
    private static readonly Expression TempInt = Expression.Field(Agent, nameof(MainAgent.tempInt));

    // Compiling is slow, and trees repeat themselves.
    private static readonly Dictionary<string, Func<MainAgent, bool>> Compiled = [];

    /// <summary>
    /// The prefix "do" keeps actions apart from assignments in the shared cache, whose keys begin
    /// with "set".
    /// </summary>
    public static Func<MainAgent, bool> Action(string call) => Compile($"do {call}", () => Then(Call(call, "Action_")));

    /// <summary>
    /// The key holds the test and the value as well as the call, since the value is compiled in as
    /// a constant: "is 1 tempInt" and "is 2 tempInt" are separate delegates.
    /// </summary>
    public static Func<MainAgent, bool> Condition(string call, string test, string value) => Compile($"{test} {value} {call}", () =>
    {
        var left = call == nameof(MainAgent.tempInt) ? TempInt : Call(call, "Condition_");
        // Parsing happens before the test is chosen, so a bad value is reported ahead of an
        // unsuitable test.
        var right = Constant(value, left.Type);
        // Bool and enum answers allow only "is" and "not", because ordering operators are not
        // defined for them in expression trees.
        bool isOrdered = left.Type != typeof(bool) && !left.Type.IsEnum;
        return test switch
        {
            "is" => Expression.Equal(left, right),
            "not" => Expression.NotEqual(left, right),
            "below" when isOrdered => Expression.LessThan(left, right),
            "above" when isOrdered => Expression.GreaterThan(left, right),
            _ => throw new FormatException($"{call} cannot be tested by \"{test}\""),
        };
    });

    /// <summary>Sets tempInt to a number, or to the answer of a condition.</summary>
    public static Func<MainAgent, bool> Assignment(string source) => Compile($"set {source}", () =>
    {
        // "7" is stored as a constant, while text with a parenthesis calls a condition each time
        // the delegate runs.
        var value = source.Contains('(') ? Call(source, "Condition_") : Constant(source, typeof(int));
        return value.Type == typeof(int) ? Then(Expression.Assign(TempInt, value)) : throw new FormatException($"{source} gives no whole number");
    });

    /// <summary>The name of a call and its arguments, as they are written; null when the text is none.</summary>
    public static (string Name, string[] Arguments)? Split(string text) =>
        text.Split('(', 2, StringSplitOptions.TrimEntries) is [var name, [.. var inside, ')']]
            ? (name, string.IsNullOrWhiteSpace(inside) ? [] : inside.Split(',', StringSplitOptions.TrimEntries)) : null;

    private static Func<MainAgent, bool> Compile(string key, Func<Expression> body)
    {
        if (!Compiled.TryGetValue(key, out var call))
            Compiled[key] = call = Expression.Lambda<Func<MainAgent, bool>>(body(), Agent).Compile();
        return call;
    }

    /// <summary>
    /// The block yields its last expression, so the delegate returns true whatever the effect
    /// returns.
    /// </summary>
    private static Expression Then(Expression effect) => Expression.Block(effect, Expression.Constant(true));

    private static Expression Call(string text, string prefix)
    {
        if (Split(text) is not var (name, arguments))
            throw new FormatException($"{text} is no call such as {prefix}Name(1, true)");
        // The prefix check keeps trees from calling other public methods of MainAgent, and keeps
        // actions out of conditions. Case matters in both checks.
        if (!name.StartsWith(prefix, StringComparison.Ordinal) || typeof(MainAgent).GetMethod(name) is not { } method)
            throw new FormatException($"there is no {prefix[..^1].ToLowerInvariant()} {name}");
        var parameters = method.GetParameters();
        // Must precede the projection below, which indexes the arguments by parameter position.
        // Empty parentheses count as zero arguments.
        if (arguments.Length != parameters.Length)
            throw new FormatException($"{name} takes ({string.Join(", ", parameters.Select(parameter => parameter.Name))})");
        return Expression.Call(Agent, method, parameters.Select((parameter, i) => Argument(arguments[i], parameter.ParameterType)));
    }

    private static Expression Argument(string text, Type type) => text == nameof(MainAgent.tempInt) && type == typeof(int) ? TempInt : Constant(text, type);

    private static Expression Constant(string text, Type type)
    {
        try
        {
            // Enum.Parse accepts a member name in its exact case, or a number.
            return Expression.Constant(type.IsEnum ? Enum.Parse(type, text) : Convert.ChangeType(text, type, CultureInfo.InvariantCulture));
        }
        catch (Exception e) when (e is FormatException or ArgumentException or OverflowException)
        {
            throw new FormatException($"\"{text}\" is no {type.Name}");
        }
    }
}
