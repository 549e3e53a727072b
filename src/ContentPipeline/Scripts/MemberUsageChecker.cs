using System.Reflection;
using Frameward.Game.Config;

namespace Frameward.ContentPipeline;

/// <summary>Reports access to members that the game's classes do not have, and method calls that always fail.</summary>
internal sealed class MemberUsageChecker(ContentIndex content, LuaMemberLookup gameMembers)
{
    public IEnumerable<(int Line, string Text)> CheckUsage(LuaCodeAnalysis.VariableUsage usage)
    {
        if (!usage.IsGlobal)
            return [];
        var (methods, missing) = gameMembers.ResolveMemberPath(usage.Path);
        if (missing > 0)
            return [(usage.Line, $"{string.Join('.', usage.Path[..missing])} has no member {usage.Path[missing]}")];
        return methods.Length > 0 && usage.Arguments != null ? CheckArguments(usage, methods) : [];
    }

    private IEnumerable<(int Line, string Text)> CheckArguments(LuaCodeAnalysis.VariableUsage usage, MethodInfo[] overloads)
    {
        string name = string.Join('.', usage.Path);
        var arguments = usage.Arguments!;
        if (!overloads[0].IsStatic && !usage.HasColonBeforeLastMember)
        {
            if (arguments.Length == 0)
                yield return (usage.Line, $"{name} is a method of an object: write a colon before {usage.Path[^1]}");
            yield break;
        }
        if (overloads[0].IsStatic && usage.HasColonBeforeLastMember)
        {
            // In a call such as "Class:Function()", Lua passes the class as the first argument. The call fails if the function expects a number or a string as
            // its first parameter.
            if (Array.TrueForAll(overloads, method => method.GetParameters() is [{ ParameterType: var first }, ..]
                && (first.IsPrimitive || first == typeof(string))))
                yield return (usage.Line, $"{name} is a function of the class: write a dot before {usage.Path[^1]}");
            yield break;
        }
        // Ignore out parameters, because Lua receives them as return values.
        var parameters = Array.ConvertAll(overloads, method => Array.FindAll(method.GetParameters(), parameter => !parameter.IsOut));
        if (arguments is not [.., { MayExpandToMultipleValues: true }]
            && parameters.Min(signature => Array.FindLastIndex(signature, IsRequired)) >= arguments.Length)
            yield return (usage.Line, $"{name} also needs {parameters[0][arguments.Length].Name}");
        for (int i = 0; i < arguments.Length; i++)
            if (arguments[i].Constant is { } value && Array.ConvertAll(parameters,
                signature => FindArgumentError(value, signature.ElementAtOrDefault(i))) is var errors && !errors.Contains(null))
                yield return (arguments[i].Line, errors[0]!);
    }

    /// <summary>Returns an error if the parameter cannot accept the value. Returns null if the value is valid or cannot be checked.</summary>
    private string? FindArgumentError(object value, ParameterInfo? parameter)
    {
        if (parameter == null || value is "" or 0d)
            return null;
        if (value is string text && parameter.ParameterType == typeof(int) && !double.TryParse(text, out _))
            return $"{parameter.Name} must be a number, not \"{text}\"";
        string?[] missing = [.. parameter.GetCustomAttributes<RefersToAttribute>()
            .Select(names => content.FindReferenceError(names.Folder == "" ? $"{value}" : $"{names.Folder}/{value}", names))];
        return missing.Contains(null) ? null : missing.FirstOrDefault();
    }

    /// <summary>Returns whether a call fails without this argument. Missing booleans become false, and missing objects become null.</summary>
    private static bool IsRequired(ParameterInfo parameter) =>
        !parameter.IsOptional && (parameter.ParameterType.IsEnum || parameter.ParameterType.IsPrimitive && parameter.ParameterType != typeof(bool));
}
