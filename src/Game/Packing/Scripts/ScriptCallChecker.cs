using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Packing;

/// <summary>Holds what scripts ask of the game's classes and of each other to the signatures. What a value means follows from its parameter's name.</summary>
internal sealed class ScriptCallChecker
{
    public const string GetText = "Ui/Text.get", View = "view";

    private const string Handler = "view that hears of", Instance = ".Instance";
    private const BindingFlags Statics = BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy;

    private readonly Dictionary<string, Type> _classes = LuaClasses.ByOwnName.ToDictionary(type => type.Name);
    private readonly Dictionary<string, string> _kept = []; // where the script that is checked keeps such an object in itself
    private readonly HashSet<string> _listed = []; // kinds of members that the index has by now
    private readonly ContentIndex _content;
    private readonly Dictionary<string, string[]?> _parameters = []; // of the scripts' own functions, with colon or dot; null where two of a name differ
    private readonly HashSet<string> _fractions = []; // those of these parameters that need not be whole numbers, behind their function

    public ScriptCallChecker(ContentIndex content, Script[] scripts)
    {
        _content = content;
        content.Add(Handler, scripts.SelectMany(script => script.Code.Writes).Where(write => write.Owner == ".on").Select(write => write.Name));
        HashSet<LuaCode.Parameter> whole = [.. scripts.SelectMany(script => script.Code.Calls).SelectMany(WholeIn)];
        foreach (var write in scripts.SelectMany(script => script.Code.Writes))
        {
            if (write.Value.Constant is not LuaCode.Function made)
                continue;
            string key = KeyOf(write.Name, made.HasSelf);
            if (!_parameters.TryAdd(key, made.Parameters) && _parameters[key]?.SequenceEqual(made.Parameters) == false)
                _parameters[key] = null;
            _fractions.UnionWith(made.Parameters.Where(name => !whole.Contains(new(made, name))).Select(name => $"{key} {name}"));
        }
    }

    /// <summary>The parameters that a function of the scripts hands on to one of the game that takes whole numbers.</summary>
    private IEnumerable<LuaCode.Parameter> WholeIn(LuaCode.Call call)
    {
        if (call.HasSelf || !Array.Exists(call.Arguments, value => value.Given != null) || call.Function.Split('.') is not [var owner, var name] || !_classes.TryGetValue(owner, out var type))
            return [];
        ParameterInfo[][] overloads = [.. type.GetMember(name, Statics).OfType<MethodInfo>().Select(method => method.GetParameters())];
        return call.Arguments.Where((_, i) => Array.TrueForAll(overloads, parameters => parameters.ElementAtOrDefault(i) is { } one && IsWhole(one)))
            .Select(value => value.Given).OfType<LuaCode.Parameter>();
    }

    private static bool IsWhole(ParameterInfo parameter) => parameter.ParameterType == typeof(int) || parameter.ParameterType == typeof(long);

    private static string? WhyCut(LuaCode.Known value, string function, string parameter) => value.Number is { } number && number != Math.Truncate(number)
        ? $"{function} takes a whole number as {parameter}: {number} counts as {Math.Truncate(number)}" : null;

    private static string KeyOf(string function, bool hasSelf) => (hasSelf ? ":" : ".") + function;

    public IEnumerable<Finding> Check(Script script)
    {
        _kept.Clear();
        foreach (var write in script.Code.Writes)
            if (write.Owner == "self" && write.Value.Path.EndsWith(Instance))
                _kept.TryAdd($"self.{write.Name}", write.Value.Path);
        foreach (var read in script.Code.Members)
            if (MissMember(read) is { } missing)
                yield return new(read.Line, missing);
        foreach (var call in script.Code.Calls)
        {
            int end = call.Function.LastIndexOfAny(['.', ':']);
            if (end < 0)
                continue;
            string owner = call.Function[..end], name = call.Function[(end + 1)..];
            var faults = _classes.TryGetValue(owner, out var type) && !call.HasSelf ? CheckCall(call, [.. type.GetMember(name, Statics).OfType<MethodInfo>()])
                : InstanceOf(owner) is { } instance && call.HasSelf ? CheckCall(call, [.. instance.GetMember(name).OfType<MethodInfo>()])
                : _parameters.TryGetValue(KeyOf(name, call.HasSelf), out string[]? parameters)
                    ? call.Arguments.Zip(parameters ?? []).SelectMany(pair => CheckValue(pair.First, pair.Second, call, owner, script))
                : MissSelf(call, owner, name) is { } text ? [new Finding(call.Line, text)] : [];
            foreach (var fault in faults)
                yield return fault;
            // The last value is what another call gives.
            if (call.IsOpen && _parameters.GetValueOrDefault(KeyOf(name, call.HasSelf)) is { } wanted
                && wanted.ElementAtOrDefault(call.Arguments.Length) == "handler")
                yield return new(call.Line, "a function belongs here and not what it gives: leave out its brackets, and write a dot before its name");
        }
    }

    /// <summary>What is wrong with a member of a class, or with one of the object that its Instance is; null when nothing is.</summary>
    private string? MissMember(LuaCode.Read read)
    {
        if (_classes.TryGetValue(read.Owner, out var type))
            return Miss(read.Name, $"{type.Name} {(type.IsEnum ? "value" : "member")}", () => type.GetMembers(Statics))
                ?? (read.HasSelf ? $"a dot belongs here: {read.Owner}.{read.Name}" : null);
        return InstanceOf(read.Owner) is { } instance
            ? Miss(read.Name, $"{_kept.GetValueOrDefault(read.Owner, read.Owner)} member", () => instance.GetMembers()) : null;
    }

    /// <summary>The class of what stands behind "BattleManager.Instance" and the like.</summary>
    private Type? InstanceOf(string path)
    {
        path = _kept.GetValueOrDefault(path, path);
        return path.EndsWith(Instance) && _classes.TryGetValue(path[..^Instance.Length], out var owner)
            ? owner.GetProperty(Instance[1..], Statics)?.PropertyType : null;
    }

    private string? Miss(string name, string kind, Func<MemberInfo[]> members)
    {
        if (_listed.Add(kind))
            _content.Add(kind, members().Select(member => member.Name));
        return _content.Miss(name, kind);
    }

    /// <summary>Without the colon a function lacks its first argument. With one too many it takes the module for a text; others may want just that.</summary>
    private string? MissSelf(LuaCode.Call call, string owner, string name)
    {
        if (!_parameters.TryGetValue(KeyOf(name, !call.HasSelf), out string[]? parameters) || owner != "self" && !IsModule(owner) || call.Arguments is [{ Path: "self" }, ..])
            return null;
        return !call.HasSelf ? $"a colon belongs here: {owner}:{name}"
            : parameters is ["key" or "name" or "ms" or "seconds", ..] ? $"a dot belongs before {name}" : null;
    }

    /// <summary>Whether a path names a script that is required, and nothing in it.</summary>
    public static bool IsModule(string path) => path.Contains('/') && !path.AsSpan().ContainsAny('.', ':');

    private IEnumerable<Finding> CheckCall(LuaCode.Call call, MethodInfo[] overloads)
    {
        if (overloads.Length == 0)
            yield break; // it is named as missing
        if (!call.IsOpen && overloads.Min(method => Array.FindLastIndex(method.GetParameters(), IsNeeded) + 1) is var least && call.Arguments.Length < least)
            yield return new(call.Line, $"{overloads[0].Name} needs {overloads[0].GetParameters()[call.Arguments.Length].Name} as well");
        if (Array.FindAll(overloads, method => method.GetParameters().Length >= call.Arguments.Length) is { Length: > 0 } fitting)
            overloads = fitting;
        foreach (var (i, value) in call.Arguments.Index())
        {
            if (overloads[0].GetParameters().ElementAtOrDefault(i) is not { } parameter
                || overloads.Any(other => other.GetParameters().ElementAtOrDefault(i)?.Name != parameter.Name))
                yield break;
            if (IsWhole(parameter) && WhyCut(value, overloads[0].Name, parameter.Name!) is { } cut)
                yield return new(value.Line, cut);
            else if (value.Text is { } word && parameter.ParameterType == typeof(int) && !double.TryParse(word, out _))
                yield return new(value.Line, $"{overloads[0].Name} takes a number as {parameter.Name}, not \"{word}\"");
            else if (value.Number > 0 && parameter.ParameterType == typeof(int)
                && parameter.Name is "unitId" or "ownerId" or "actorId" or "casterId" or "targetId" or "entityId")
                yield return new(value.Line, $"{overloads[0].Name} takes a unit as {parameter.Name}, such as self.owner, not {value.Number}");
            else if (WhatIsWrong(value, parameter) is { } text)
                yield return new(value.Line, text);
        }

        static bool IsNeeded(ParameterInfo parameter) => parameter is { IsOptional: false, ParameterType: { IsValueType: true, IsByRefLike: false } type }
            && type != typeof(bool) && Nullable.GetUnderlyingType(type) == null;
    }

    private string? WhatIsWrong(LuaCode.Known value, ParameterInfo parameter)
    {
        if (value.Number is { } number && number > 0 && parameter.ParameterType == typeof(int))
            switch (parameter.Name)
            {
                case "duration" or "delayTime" or "lifeTime" or "lifetime" when number < Units.ShortestMs:
                    return Units.Ms(number);
                case "distance" or "radius" when number < 100:
                    return $"ten-thousandths belong here: {number} is hardly anything, 20000 is 2 m";
            }
        var kinds = parameter.GetCustomAttributes<NamesAttribute>().ToList();
        if (kinds.Count == 0 && parameter.Name switch { "buffId" => typeof(BuffConfig), "skillId" => typeof(SkillConfig), _ => null } is { } row)
            kinds = [new NamesAttribute(row)];
        return value.Constant is null or "" or <= 0d || kinds.Count == 0 ? null
            : kinds.Select(kind => _content.Miss(kind.Folder == "" ? $"{value.Constant}" : $"{kind.Folder}/{value.Constant}", kind.Kind))
                .Aggregate((one, other) => one == null || other == null ? null : one);
    }

    /// <summary>The same for a function of the scripts.</summary>
    private IEnumerable<Finding> CheckValue(LuaCode.Known value, string parameter, LuaCode.Call call, string owner, Script script)
    {
        string name = call.Function[(owner.Length + 1)..];
        string? text = parameter switch
        {
            "ms" or "seconds" when value.Text is { } word => $"a number belongs here, not \"{word}\"",
            "ms" when value.Number is > 0 and < Units.ShortestMs and var ms => Units.Ms(ms),
            "seconds" when value.Number is > Units.MostSeconds and var seconds => $"seconds belong here: {seconds} are {seconds / 60:0} minutes",
            "key" when owner + ".get" == GetText && value.Text is { Length: > 0 } key && key.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '_')
                => _content.Miss(key, ContentIndex.Text),
            "name" when owner == "Ui/Views" && value.Text is { } view => _content.Miss(view, View),
            "event" when script.IsForBattles && value.Text is { } word && Enum.IsDefined(typeof(BATTLE_UNIT_EVENT), word)
                => $"a {nameof(BATTLE_UNIT_EVENT)} belongs here, not \"{word}\"",
            "event" when owner == "Ui/Views" && value.Text is { } news => _content.Miss(news, Handler),
            "path" when !script.IsForBattles && value.Text is { } path => MissObject(path, owner, script),
            _ when !_fractions.Contains($"{KeyOf(name, call.HasSelf)} {parameter}") => WhyCut(value, name, parameter),
            _ => null,
        };
        return text == null ? [] : [new(value.Line, text)];
    }

    /// <summary>A view finds its objects in its own layout; what else a script holds can lie in any.</summary>
    private string? MissObject(string path, string owner, Script script)
    {
        string? layout = owner == "self" ? script.Code.Writes.Find(write => write.Name == "layout")?.Value.Text : null;
        string[] steps = path.Split('/');
        string kind = LayoutIndex.KindOf(layout);
        if (steps is [var single])
            return _content.Miss(single, kind);
        return steps.Zip(steps.Skip(1)).Select(pair => _content.Miss($"{pair.First}/{pair.Second}", kind)).FirstOrDefault(text => text != null);
    }
}
