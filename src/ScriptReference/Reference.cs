using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.ScriptReference;

/// <summary>Writes all that scripts can reach as a Lua file with annotations, in the form that language servers read.</summary>
public sealed partial class Reference
{
    private const string Head = """
        ---@meta
        -- What scripts can reach, for the completion and the checks of an editor. It is made of the code and its comments: do not edit it.
        -- dotnet run --project src/ScriptReference docs/scripting.lua

        ---A whole number of 64 bits. It computes and compares like a number; as a key it needs `tostring`, before `math.floor` `tonumber`.
        ---@class int64
        ---@operator add(int64|number): int64
        ---@operator sub(int64|number): int64
        ---@operator mul(int64|number): int64
        ---@operator div(int64|number): int64
        ---@operator mod(int64|number): int64
        ---@operator unm: int64

        ---@param value int64|number|string
        ---@return int64
        function int64(value) end

        ---A list of the game itself, which counts from 0.
        ---@class List<T>
        ---@field Count integer
        ---@field [integer] T
        ---@field Add fun(self, item: T)
        ---@field Clear fun(self)
        ---@field Contains fun(self, item: T): boolean
        ---@field Remove fun(self, item: T): boolean
        ---@field RemoveAt fun(self, index: integer)

        """;

    private const byte OpNothing = 0x00, OpReturn = 0x2A;

    private static readonly string[] _reserved = ["and", "end", "function", "in", "local", "nil", "not", "or", "repeat", "then", "until"];

    private static readonly Dictionary<string, string> _operators = new()
    {
        ["op_Addition"] = "add",
        ["op_Subtraction"] = "sub",
        ["op_Multiply"] = "mul",
        ["op_Division"] = "div",
        ["op_UnaryNegation"] = "unm",
    };

    /// <summary>Tables that only hold classes.</summary>
    private readonly HashSet<string> _rooms = [];

    private readonly StringBuilder _text = new(Head);
    private readonly LuaRuntime _lua;
    private readonly LuaTypes _types;

    private Reference(LuaRuntime lua) => (_lua, _types) = (lua, new LuaTypes(lua.Classes));

    /// <summary>The program must have been started, and have no application object.</summary>
    public static string Write()
    {
        var host = new SceneObject("Reference").Add<BridgeListener>();
        try
        {
            var reference = new Reference(host.Open());
            foreach (var (name, type) in reference._lua.Classes)
                reference.AddType(name, type);
            reference.AddBridge(host);
            reference.AddViewEvents();
            reference.AddOtherKinds();
            return reference._text.ToString();
        }
        finally
        {
            host.Object.DestroyNow();
        }
    }

    internal static string NameOf(ParameterInfo parameter) => _reserved.Contains(parameter.Name) ? parameter.Name + "_" : parameter.Name ?? "value";

    private void AddType(string name, Type type)
    {
        _text.Append('\n');
        if (name.Split('.') is [var room, _] && !_lua.Classes.ContainsKey(room) && _rooms.Add(room))
            _text.Append($"{room} = {{}}\n\n");
        AddComment(Comments.Summary(type));
        AddComment(Comments.Remarks(type));
        if (type.IsEnum)
            AddEnumeration(name, type);
        else
            AddClass(name, type);
    }

    private void AddEnumeration(string name, Type type)
    {
        _text.Append($"---@enum {name}\n{name} = {{\n");
        foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Static))
        {
            AddComment(MeaningOf(field), "  ");
            _text.Append($"  {field.Name} = {Convert.ToInt64(field.GetRawConstantValue())},\n");
        }
        _text.Append("}\n");
    }

    private void AddClass(string name, Type type)
    {
        _text.Append($"---@class {name}{((_types.BaseOf(type) ?? _types.ListBehind(type)) is { } parent ? $": {parent}" : "")}\n");
        var members = _lua.GetMembers(type).OrderBy(member => member.Name, StringComparer.Ordinal).ToArray();
        // The classes of the base library have no comments, and more members than all others together.
        bool isOurs = type.Assembly.GetName().Name!.StartsWith(nameof(Frameward), StringComparison.Ordinal);
        if (isOurs)
        {
            foreach (var constructor in members.OfType<ConstructorInfo>().OrderBy(one => one.GetParameters().Length))
                _text.Append($"---@overload {Signature(constructor, name)}\n");
            foreach (var member in members.DistinctBy(member => member.Name))
                if (member is FieldInfo or PropertyInfo)
                    AddField(member);
            foreach (var method in members.OfType<MethodInfo>())
                AddOperator(method);
        }
        else if (members.Any(member => member is ConstructorInfo))
        {
            _text.Append($"---@overload fun(...): {name}\n");
        }
        _text.Append($"{name} = {{}}\n");
        foreach (var methods in members.OfType<MethodInfo>().Where(IsForScripts).GroupBy(method => method.Name))
        {
            if (isOurs)
                AddFunction(name, Ordered(methods));
            else
                _text.Append($"function {name}{(methods.First().IsStatic ? '.' : ':')}{methods.Key}(...) end\n");
        }
    }

    /// <summary>In the same order whatever that of the files was. An override comes before what it hides.</summary>
    private MethodInfo[] Ordered(IEnumerable<MethodInfo> overloads) =>
        [.. overloads.DistinctBy(One).OrderBy(method => method.GetParameters().Length).ThenBy(One, StringComparer.Ordinal)];

    private string One(MethodInfo method) => Signature(method, "");

    /// <summary>Not what every object has, and of the compiler's own only how an event is joined and left.</summary>
    private static bool IsForScripts(MethodInfo method) => !method.ContainsGenericParameters && !method.Name.Contains('<')
        && method.Name is not (nameof(Equals) or nameof(GetHashCode) or nameof(ToString) or "Deconstruct")
        && (!method.IsSpecialName || method.Name.StartsWith("add_", StringComparison.Ordinal) || method.Name.StartsWith("remove_", StringComparison.Ordinal));

    private void AddField(MemberInfo member)
    {
        bool isIndex = member is PropertyInfo property && property.GetIndexParameters() is [_, ..];
        string type = member is FieldInfo field ? _types.Of(field) : _types.Of((PropertyInfo)member);
        _text.Append($"---@field {(isIndex ? "[any]" : member.Name)} {type} {Comments.Summary(member)}".TrimEnd()).Append('\n');
    }

    private void AddOperator(MethodInfo method)
    {
        if (_operators.GetValueOrDefault(method.Name) is { } name && method.GetParameters() is [var self, .. var rest] && self.ParameterType == method.DeclaringType)
            _text.Append($"---@operator {name}{(rest is [var other] ? $"({_types.Taken(other)})" : "")}: {_types.Given(method.ReturnParameter)}\n");
    }

    private void AddFunction(string owner, MethodInfo[] overloads)
    {
        MethodInfo first = overloads[0];
        _text.Append('\n');
        AddComment(MeaningOf(first));
        foreach (var other in overloads[1..])
            if (MeaningOf(other) is [_, ..] comment && comment != MeaningOf(first))
                AddComment($"With ({string.Join(", ", Inputs(other).Select(NameOf))}): {comment}");
        foreach (var other in overloads[1..])
            _text.Append($"---@overload {Signature(other, owner)}\n");
        if (IsByClass(first))
            _text.Append("---@generic T\n");
        foreach (var input in Inputs(first))
            _text.Append($"---@param {Entry(input, " ")} {Comments.Of(first, input)}".TrimEnd()).Append('\n');
        foreach (string result in Results(first))
            _text.Append($"---@return {result}\n");
        _text.Append($"function {owner}{(first.IsStatic ? '.' : ':')}{first.Name}({string.Join(", ", Inputs(first).Select(Written))}) end\n");
    }

    /// <summary>What a function does. One that is empty says so itself.</summary>
    private static string MeaningOf(MethodInfo method) =>
        Comments.Summary(method) is [_, ..] summary ? summary : IsEmpty(method) ? "Has no effect." : "";

    /// <summary>A debug build begins with an instruction for the debugger.</summary>
    private static bool IsEmpty(MethodInfo method) => method is { IsVirtual: false } && method.ReturnType == typeof(void)
        && method.GetMethodBody()?.GetILAsByteArray() is [OpReturn] or [OpNothing, OpReturn];

    private string Signature(MethodBase method, string owner)
    {
        var inputs = Inputs(method).Select(input => Entry(input, ": "));
        string[] results = method is MethodInfo plain ? [.. Results(plain)] : [owner];
        return $"fun({string.Join(", ", method is MethodInfo { IsStatic: false } ? inputs.Prepend($"self: {owner}") : inputs)})"
            + (results is [] ? "" : ": " + string.Join(", ", results));
    }

    private static IEnumerable<ParameterInfo> Inputs(MethodBase method) => method.GetParameters().Where(input => !(input.IsOut && input.ParameterType.IsByRef));

    private IEnumerable<string> Results(MethodInfo method) => method.GetParameters()
        .Where(input => input.ParameterType.IsByRef && !input.IsIn).Select(_types.Given)
        .Prepend(method.ReturnType == typeof(void) ? "" : _types.Given(method.ReturnParameter)).Where(result => result != "")
        .Select(result => IsByClass(method) ? result.Replace(nameof(Component), "T") : result);

    /// <summary>The class that a script hands in is that of the answer: an editor then knows the members of "object:Add(Label)".</summary>
    private static bool IsByClass(MethodBase method) => method.GetParameters().Any(input => input.ParameterType == typeof(Type));

    private static bool IsRest(ParameterInfo input) => input.IsDefined(typeof(ParamArrayAttribute), false)
        || input.IsDefined(typeof(System.Runtime.CompilerServices.ParamCollectionAttribute), false);

    private static string Written(ParameterInfo input) => IsRest(input) ? "..." : NameOf(input);

    private string Entry(ParameterInfo input, string between) =>
        IsRest(input) ? $"...{between}any" : $"{NameOf(input)}{(input.IsOptional ? "?" : "")}{between}{(input.IsOptional ? _types.Taken(input).TrimEnd('?') : _types.Taken(input))}";

    private void AddBridge(BridgeListener bridge)
    {
        _text.Append('\n');
        AddComment("What the program calls in the scripts: the table that they register as `CsharpBridge`. Who leaves a function out is not told.");
        _text.Append("---@class CsharpBridge\n");
        foreach (var (name, method, isText) in bridge.Listen())
        {
            var inputs = method.GetParameters().Select((input, i) =>
                IsRest(input) ? "...: any" : $"{NameOf(input)}: {(isText[i] ? "string" : _types.Given(input))}");
            string result = method.ReturnType == typeof(void) ? "" : ": " + _types.Taken(method.ReturnParameter);
            _text.Append($"---@field {name}? fun({string.Join(", ", inputs)}){result} {Comments.Summary(method)}".TrimEnd()).Append('\n');
        }
    }

    /// <summary>What a value is, and of an event what comes with it.</summary>
    private static string MeaningOf(FieldInfo field)
    {
        string values = field.GetCustomAttribute<TellsAttribute>()?.ToString() ?? (field.DeclaringType == typeof(BATTLE_UNIT_EVENT) ? "is never raised" : "");
        return $"{Comments.Meaning(field)} {Comments.Sentence(values)}".Trim();
    }

    private void AddViewEvents()
    {
        _text.Append('\n');
        AddComment(Comments.Summary(typeof(ViewEvents)));
        _text.Append("---@alias ViewEvent\n");
        foreach (var field in typeof(ViewEvents).GetFields())
            _text.Append($"---| \"{field.GetRawConstantValue()}\" # {MeaningOf(field)}\n");
    }

    private void AddOtherKinds()
    {
        // Those that only comments name
        var words = Word().Matches(_text.ToString()).Select(word => word.Value).ToHashSet();
        foreach (var type in typeof(ViewEvents).Assembly.GetExportedTypes())
            if (type.IsEnum && words.Contains(type.Name))
                _types.Kind(type);
        _text.Append("\n-- These kinds have no table: scripts write their numbers.\n");
        foreach (var (name, type) in _types.OtherKinds)
        {
            _text.Append($"\n---@alias {name}\n");
            foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Static))
                _text.Append($"---| {Convert.ToInt64(field.GetRawConstantValue())} # {field.Name}\n");
        }
    }

    /// <summary>With a second capital: a plain word is a name only by chance.</summary>
    [GeneratedRegex(@"\b[A-Z]\w*[A-Z]\w*\b")]
    private static partial Regex Word();

    private void AddComment(string line, string indent = "")
    {
        if (line != "")
            _text.Append($"{indent}---{line}\n");
    }
}
