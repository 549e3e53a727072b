/*
 * Flags places where a script treats the result of a game function as the wrong kind of value.
 * Check walks the calls and then the uses of a piece of code and yields findings lazily, while
 * Misfit judges one value against one parameter position and leaves reporting to its caller. Both
 * rest on TypeOf, which gives null when the return type is unknown or ambiguous, and null leads to
 * no finding from a type test.
 */
using System.Reflection;

namespace Frameward.ContentPipeline;

/// <summary>Compares what functions of the game give with what scripts make of it: above all lists, such as places, which are no numbers.</summary>
internal sealed class ResultChecker(ScriptSignatures signatures)
{
    public IEnumerable<Finding> Check(LuaCode code)
    {
        foreach (var call in code.Calls)
        {
            if (call.Wanted == LuaCode.Call.Loop && TypeOf(call) is { IsArray: true })
                yield return new(call.Line, $"{ScriptSignatures.Split(call).Name} gives a list: a loop goes through ipairs({call.Function}(...))");
            // Takes the overload that gives the most values, so a call is reported only if no
            // overload can fill the wanted count. An array counts as one value, which is why it
            // gets the advice to unpack.
            if (call.Wanted > 1 && signatures.MethodsOf(call) is { Length: > 0 } methods && methods.Max(ResultsOf) is var most && most < call.Wanted)
                yield return new(call.Line, methods[0].ReturnType.IsArray ? Unpack(call, $"and not {call.Wanted} values") : $"{methods[0].Name} gives {most} of these {call.Wanted} values");
            // With an empty argument list, Rest is examined instead of the first argument.
            if (call.Function is "unpack" or "table.unpack" or "ipairs" or "pairs" && call.Arguments.FirstOrDefault(call.Rest) is { Result: { } given } && IsNumber(TypeOf(given)))
                yield return new(call.Line, $"{ScriptSignatures.Split(given).Name} gives no list: {call.Function} does not belong here");
        }
        // Results of which two or more values are wanted are left out, as the loop above compares
        // their count.
        foreach (var use in code.Uses)
            if (use.Value.Result is { Wanted: < 2 } given && WhatIsWrong(use.Key, given) is { } text)
                yield return new(use.Key == null ? given.Line : use.Line, text);
    }

    /// <summary>Why a value does not fit a parameter, of which all overloads are given; null when it may.</summary>
    public string? Misfit(LuaCode.Known value, ParameterInfo[] parameters)
    {
        // A literal number counts as an int, even 0; a value that is neither a call result nor a
        // number is not judged.
        var type = value.Result is { } call ? TypeOf(call) : value.Number != null ? typeof(int) : null;
        if (type == null)
            return null;
        string name = parameters[0].Name!;
        if (Array.TrueForAll(parameters, one => IsNumber(one.ParameterType)))
            return type.IsArray ? Unpack(value.Result!, $"and not the {name} that belongs here")
                : IsObject(type) ? $"a number belongs here as {name}, and {ScriptSignatures.Split(value.Result!).Name} gives a {type.Name}" : null;
        if (!IsNumber(type))
            return null;
        // One overload that takes another kind of type is enough to silence the complaint.
        return Array.TrueForAll(parameters, one => one.ParameterType == typeof(int[])) ? $"a list belongs here as {name}: write {{ }} around its numbers"
            : Array.TrueForAll(parameters, one => IsObject(one.ParameterType)) ? $"a number cannot be the {name}" : null;
    }

    private string? WhatIsWrong(object? key, LuaCode.Call given)
    {
        var type = TypeOf(given);
        // Key 1 is valid on a list and falls through to null, whereas 0 is reported because
        // entries start at 1.
        if (type is { IsArray: true })
            return key switch
            {
                null => Unpack(given, "and no number"),
                string name => $"{ScriptSignatures.Split(given).Name} gives a list: [1] is its first entry, and {name} is nothing",
                0d => $"{ScriptSignatures.Split(given).Name} gives a list that counts from 1",
                _ => null,
            };
        return key != null && IsNumber(type) ? $"{ScriptSignatures.Split(given).Name} gives a number, and no list" : null;
    }

    /// <summary>
    /// Overloads must agree on the return type, since the one that runs is not determined here.
    /// </summary>
    private Type? TypeOf(LuaCode.Call call) =>
        signatures.MethodsOf(call) is [var first, ..] all && Array.TrueForAll(all, one => one.ReturnType == first.ReturnType) ? first.ReturnType : null;

    private static bool IsNumber(Type? type) => type == typeof(int) || type == typeof(long) || type == typeof(float) || type is { IsEnum: true };

    /// <summary>
    /// Excludes object because such a parameter can also hold a number.
    /// </summary>
    private static bool IsObject(Type type) => type.IsClass && !type.IsArray && type != typeof(string) && type != typeof(object);

    /// <summary>
    /// A bool method with one out parameter gives 2 values, a void one gives 1; "in" parameters do
    /// not count.
    /// </summary>
    private static int ResultsOf(MethodInfo method) =>
        (method.ReturnType == typeof(void) ? 0 : 1) + method.GetParameters().Count(parameter => parameter.ParameterType.IsByRef && !parameter.IsIn);

    private static string Unpack(LuaCode.Call call, string wanted) => $"{ScriptSignatures.Split(call).Name} gives a list, {wanted}: unpack({call.Function}(...)) gives all that is in it, and [1] the first";
}
