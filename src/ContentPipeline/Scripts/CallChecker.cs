using System.Reflection;
using Frameward.Game.Config;

namespace Frameward.ContentPipeline;

/// <summary>Reports members that the game's classes do not have, and calls of their methods that always fail.</summary>
internal sealed class CallChecker(ContentIndex content, GameMembers game)
{
    public IEnumerable<(int Line, string Text)> Check(LuaCode.Use use)
    {
        if (!use.IsGlobal)
            return [];
        var (methods, missing) = game.Find(use.Path);
        if (missing > 0)
            return [(use.Line, $"{string.Join('.', use.Path[..missing])} has no member {use.Path[missing]}")];
        return methods.Length > 0 && use.Arguments != null ? CheckArguments(use, methods) : [];
    }

    private IEnumerable<(int Line, string Text)> CheckArguments(LuaCode.Use use, MethodInfo[] overloads)
    {
        string name = string.Join('.', use.Path);
        var arguments = use.Arguments!;
        if (!overloads[0].IsStatic && !use.HasColon)
        {
            if (arguments.Length == 0)
                yield return (use.Line, $"{name} is a method of an object: write a colon before {use.Path[^1]}");
            yield break;
        }
        if (overloads[0].IsStatic && use.HasColon)
        {
            // The class itself is passed as the first argument, and is neither a number nor a string.
            if (Array.TrueForAll(overloads, method => method.GetParameters() is [{ ParameterType: var first }, ..] && (first.IsPrimitive || first == typeof(string))))
                yield return (use.Line, $"{name} is a function of the class: write a dot before {use.Path[^1]}");
            yield break;
        }
        var parameters = Array.ConvertAll(overloads, method => Array.FindAll(method.GetParameters(), parameter => !parameter.IsOut)); // those are results in Lua
        if (arguments is not [.., { IsOpen: true }] && parameters.Min(all => Array.FindLastIndex(all, IsNeeded)) >= arguments.Length)
            yield return (use.Line, $"{name} also needs {parameters[0][arguments.Length].Name}");
        for (int i = 0; i < arguments.Length; i++)
            if (arguments[i].Constant is { } value && Array.ConvertAll(parameters, all => Check(value, all.ElementAtOrDefault(i))) is var errors && !errors.Contains(null))
                yield return (arguments[i].Line, errors[0]!);
    }

    /// <summary>Returns why a parameter never accepts a value, or null if it may.</summary>
    private string? Check(object value, ParameterInfo? parameter)
    {
        if (parameter == null || value is "" or 0d)
            return null;
        if (value is string text && parameter.ParameterType == typeof(int) && !double.TryParse(text, out _))
            return $"{parameter.Name} must be a number, not \"{text}\"";
        string?[] missing = [.. parameter.GetCustomAttributes<NamesAttribute>().Select(names => content.Check(names.Folder == "" ? $"{value}" : $"{names.Folder}/{value}", names))];
        return missing.Contains(null) ? null : missing.FirstOrDefault();
    }

    /// <summary>Whether a call without this argument always fails, as it does for numbers and values of enumerations.</summary>
    private static bool IsNeeded(ParameterInfo parameter) =>
        !parameter.IsOptional && (parameter.ParameterType.IsEnum || parameter.ParameterType.IsPrimitive && parameter.ParameterType != typeof(bool));
}
