using System.Reflection;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>What the functions take that scripts can call: those of the game's classes and those of the scripts themselves.</summary>
internal sealed class ScriptSignatures
{
    /// <summary>Stands for all further parameters.</summary>
    public const string More = "...";

    public const BindingFlags Statics = BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy;

    private const string Instance = ".Instance";

    private readonly Dictionary<string, Type> _classes = LuaClasses.ByOwnName.ToDictionary(type => type.Name);
    private readonly Dictionary<string, MethodInfo[]> _methods = [];
    private readonly Dictionary<string, string> _kept = []; // where the script that is checked keeps such an object in itself
    private readonly Dictionary<string, string[]?> _parameters = []; // with colon or dot; null where two of a name differ
    private readonly Dictionary<string, Type?> _taken = []; // what the game takes these parameters for, behind their function; null where it takes none or they differ
    private readonly HashSet<string> _ofObjects = []; // members of objects that may be functions with a dot
    private readonly HashSet<string> _given = []; // members that may be any function
    private readonly HashSet<string> _mute = []; // functions that give nothing
    private readonly Dictionary<string, Script> _modules = [];

    public ScriptSignatures(Script[] scripts)
    {
        var taken = new Dictionary<LuaCode.Parameter, Type>();
        foreach (var call in scripts.SelectMany(script => script.Code.Calls))
            if (!call.HasSelf && Array.Exists(call.Arguments, value => value.Given != null))
                for (int i = 0; i < call.Arguments.Length; i++)
                    if (call.Arguments[i].Given is { } given && TypeAt(MethodsOf(call), i) is { } type && !taken.TryAdd(given, type) && type == typeof(int))
                        taken[given] = type;
        foreach (var script in scripts)
        {
            _modules.TryAdd(script.Module, script);
            bool isOfObjects = script.Code.Writes.Exists(write => write.Value.Constant is LuaCode.Function { HasSelf: true });
            foreach (var write in script.Code.Writes)
                if (write.Value.Constant is LuaCode.Function made)
                {
                    Add(KeyOf(write.Name, made.HasSelf), made, taken);
                    if (!script.Code.Givers.Contains(made))
                        _mute.Add(write.Name);
                    if (!made.HasSelf && (isOfObjects || write.IsInFunction))
                        _ofObjects.Add(write.Name);
                }
                else
                {
                    _given.Add(write.Name);
                }
        }
    }

    private void Add(string key, LuaCode.Function made, Dictionary<LuaCode.Parameter, Type> taken)
    {
        string[] parameters = ParametersOf(made);
        if (!_parameters.TryAdd(key, parameters) && _parameters[key]?.SequenceEqual(parameters) == false)
            _parameters[key] = null;
        foreach (string name in made.Parameters)
            if (taken.GetValueOrDefault(new(made, name)) is var type && !_taken.TryAdd($"{key} {name}", type) && _taken[$"{key} {name}"] != type)
                _taken[$"{key} {name}"] = null;
    }

    /// <summary>What the script keeps in itself counts until the next one.</summary>
    public void Enter(Script script)
    {
        _kept.Clear();
        foreach (var write in script.Code.Writes)
            if (write.Owner == "self" && write.Value.Path.EndsWith(Instance))
                _kept.TryAdd($"self.{write.Name}", write.Value.Path);
    }

    public Type? ClassOf(string path) => _classes.GetValueOrDefault(path);

    /// <summary>The enumeration of which a path names a value.</summary>
    public Type? EnumOf(string path) => path.IndexOf('.') is > 0 and var dot && ClassOf(path[..dot]) is { IsEnum: true } type ? type : null;

    /// <summary>What a script calls an object that it keeps in itself.</summary>
    public string FullNameOf(string path) => _kept.GetValueOrDefault(path, path);

    /// <summary>The class of what stands behind "BattleManager.Instance" and the like.</summary>
    public Type? InstanceOf(string path)
    {
        path = FullNameOf(path);
        return path.EndsWith(Instance) && ClassOf(path[..^Instance.Length]) is { } owner ? owner.GetProperty(Instance[1..], Statics)?.PropertyType : null;
    }

    /// <summary>The functions of the game that a call may lead to.</summary>
    public MethodInfo[] MethodsOf(LuaCode.Call call)
    {
        var (owner, name) = Split(call);
        if ((call.HasSelf ? InstanceOf(owner) : ClassOf(owner)) is not { } type)
            return [];
        string key = type.Name + KeyOf(name, call.HasSelf);
        if (!_methods.TryGetValue(key, out var methods))
            _methods.Add(key, methods = [.. type.GetMember(name, call.HasSelf ? BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static : Statics).OfType<MethodInfo>()]);
        return methods;
    }

    /// <summary>The parameters of the scripts' functions to which a call may lead: null for none, and an empty list where two of a name differ.</summary>
    public string[]? ParametersOf(LuaCode.Call call) => _parameters.TryGetValue(KeyOf(Split(call).Name, call.HasSelf), out string[]? parameters) ? parameters ?? [] : null;

    /// <summary>Whether a call gives no function: those of the game never do.</summary>
    public bool GivesNoFunction(LuaCode.Call call) => MethodsOf(call).Length > 0 || _mute.Contains(Split(call).Name);

    /// <summary>What a call's place is taken for by the game, directly or by a function of the scripts that hands it on. Whole numbers of all lengths are the same.</summary>
    public Type? TypeAt(LuaCode.Call call, int index)
    {
        if (MethodsOf(call) is { Length: > 0 } methods)
            return TypeAt(methods, index);
        return ParametersOf(call)?.ElementAtOrDefault(index) is { } name ? _taken.GetValueOrDefault($"{KeyOf(Split(call).Name, call.HasSelf)} {name}") : null;
    }

    /// <summary>Whether a call has a dot in place of the colon, or the reverse; null when it is right, or may be.</summary>
    public string? WhyOtherSign(LuaCode.Call call)
    {
        var (owner, name) = Split(call);
        string colon = $"a colon belongs here: {owner}:{name}";
        if (!call.HasSelf && InstanceOf(owner) is { } type)
            return type.GetMember(name) is [MethodInfo { IsStatic: false }, ..] && FullNameOf(call.Arguments.FirstOrDefault()?.Path ?? "") != FullNameOf(owner) ? colon : null;
        bool isModule = IsModule(owner);
        if (!isModule && _given.Contains(name) || call.Arguments is [{ Path: "self" }, ..])
            return null;
        if (!call.HasSelf && owner.StartsWith("self.", StringComparison.Ordinal)) // an object of any kind: only what all of them have as a method is certain
            return _parameters.ContainsKey(KeyOf(name, true)) && !_parameters.ContainsKey(KeyOf(name, false)) && call.Arguments.FirstOrDefault()?.Path != owner ? colon : null;
        if (owner != "self" && !isModule)
            return null;
        string[]? parameters;
        LuaCode.Function[] own = isModule && _modules.TryGetValue(owner, out var module)
            ? [.. module.Code.Writes.Where(write => write.Name == name).Select(write => write.Value.Constant).OfType<LuaCode.Function>()] : [];
        if (own.Length > 0)
            parameters = Array.Exists(own, one => one.HasSelf == call.HasSelf) ? null : ParametersOf(own[0]);
        else if (call.HasSelf || isModule ? ParametersOf(call) != null : _ofObjects.Contains(name))
            return null;
        else if (_parameters.TryGetValue(KeyOf(name, !call.HasSelf), out parameters))
            parameters ??= [];
        if (parameters == null)
            return null;
        if (!call.HasSelf) // a module's function may be given any object
            return !isModule || call is { IsOpen: false, Arguments: [] or [{ Constant: string or double }, ..] } ? colon : null;
        // With one too many it takes the module for its first argument; others may want just that.
        return parameters is ["key" or "name" or "ms" or "seconds", ..] || isModule && parameters is [.., not More] && !call.IsOpen && call.Arguments.Length == parameters.Length
            ? $"a dot belongs before {name}" : null;
    }

    /// <summary>Whether a path names a script that is required, and nothing in it.</summary>
    public static bool IsModule(string path) => path.Contains('/') && !path.AsSpan().ContainsAny('.', ':');

    public static bool IsWhole(ParameterInfo parameter) => parameter.ParameterType == typeof(int) || parameter.ParameterType == typeof(long);

    public static (string Owner, string Name) Split(LuaCode.Call call) =>
        call.Function.LastIndexOfAny(['.', ':']) is >= 0 and var end ? (call.Function[..end], call.Function[(end + 1)..]) : ("", call.Function);

    private static string[] ParametersOf(LuaCode.Function made) => made.TakesMore ? [.. made.Parameters, More] : made.Parameters;

    private static string KeyOf(string function, bool hasSelf) => (hasSelf ? ":" : ".") + function;

    private static Type? TypeAt(MethodInfo[] overloads, int index)
    {
        Type? type = null;
        foreach (var method in overloads)
        {
            if (method.GetParameters().ElementAtOrDefault(index) is not { } parameter)
                return null;
            var one = IsWhole(parameter) ? typeof(int) : parameter.ParameterType;
            if (type != null && type != one)
                return null;
            type = one;
        }
        return type;
    }
}
