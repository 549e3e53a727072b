using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.ScriptReference;

/// <summary>Generates a Lua file that declares everything scripts can use. Editors use it for code completion and type checking.</summary>
public sealed partial class LuaDefinitionGenerator
{
    private const string FileHeader = """
        ---@meta
        -- Declares everything that scripts can use, so that editors can complete and check code. Generated from the code and its comments: do not edit.
        -- To update this file, run:
        -- dotnet run --project src/ScriptReference docs/scripting.lua

        ---A 64-bit integer that supports arithmetic and comparisons like a number, but division discards the remainder.
        ---Use `tostring` for table keys, and `tonumber` before `math.floor`.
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

        ---A list that the game provides. Indices start at 0.
        ---@class List<T>
        ---@field Count integer
        ---@field [integer] T
        ---@field Add fun(self, item: T)
        ---@field Clear fun(self)
        ---@field Contains fun(self, item: T): boolean
        ---@field Remove fun(self, item: T): boolean
        ---@field RemoveAt fun(self, index: integer)

        ---A signal that passes a value to its listeners.
        ---@class ValueSignal<T>
        ---@field Count integer
        ---@field Add fun(self, listener: fun(value: T))
        ---@field Remove fun(self, listener: fun(value: T))
        ---@field Clear fun(self)
        ---@field Emit fun(self, value: T)

        """;

    private const byte NopOpcode = 0x00, ReturnOpcode = 0x2A;

    private static readonly string[] _reservedWords = ["and", "end", "function", "in", "local", "nil", "not", "or", "repeat", "then", "until"];

    private static readonly Dictionary<string, string> _operatorsByMethod = new()
    {
        ["op_Addition"] = "add",
        ["op_Subtraction"] = "sub",
        ["op_Multiply"] = "mul",
        ["op_Division"] = "div",
        ["op_UnaryNegation"] = "unm",
    };

    /// <summary>The global tables that have already been declared as namespaces for classes.</summary>
    private readonly HashSet<string> _namespaces = [];

    private readonly StringBuilder _text = new(FileHeader);
    private readonly LuaRuntime _lua;
    private readonly LuaTypeNames _typeNames;

    private LuaDefinitionGenerator(LuaRuntime lua) => (_lua, _typeNames) = (lua, new LuaTypeNames(lua.Classes));

    /// <summary>Generates the contents of docs/scripting.lua. Must not be called while an ApplicationHost exists.</summary>
    public static string Generate()
    {
        var host = new SceneObject("Reference").Add<BridgeCallRecorder>();
        try
        {
            var reference = new LuaDefinitionGenerator(host.CreateLua());
            foreach (var (name, type) in reference._lua.Classes)
                reference.AddType(name, type);
            reference.AddBridgeFunctions(host);
            reference.AddViewEvents();
            reference.AddUnboundEnums();
            return reference._text.ToString();
        }
        finally
        {
            host.SceneObject.DestroyNow();
        }
    }

    internal static string GetParameterName(ParameterInfo parameter) =>
        _reservedWords.Contains(parameter.Name) ? parameter.Name + "_" : parameter.Name ?? "value";

    private void AddType(string name, Type type)
    {
        _text.Append('\n');
        if (name.Split('.') is [var namespaceName, _] && !_lua.Classes.ContainsKey(namespaceName) && _namespaces.Add(namespaceName))
            _text.Append($"{namespaceName} = {{}}\n\n");
        AddComment(XmlComments.GetSummary(type));
        AddComment(XmlComments.GetRemarks(type));
        if (type.IsEnum)
            AddEnum(name, type);
        else
            AddClass(name, type);
    }

    private void AddEnum(string name, Type type)
    {
        _text.Append($"---@enum {name}\n{name} = {{\n");
        foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Static))
        {
            AddComment(GetDescription(field), "  ");
            _text.Append($"  {field.Name} = {Convert.ToInt64(field.GetRawConstantValue())},\n");
        }
        _text.Append("}\n");
    }

    private void AddClass(string name, Type type)
    {
        _text.Append($"---@class {name}{((_typeNames.FindBaseClass(type) ?? _typeNames.GetListTypeName(type)) is { } parent ? $": {parent}" : "")}\n");
        var members = _lua.GetMembers(type).OrderBy(member => member.Name, StringComparer.Ordinal).ToArray();
        // The signatures of .NET library classes are omitted, because these classes have many members and no comments.
        bool isGameType = type.Assembly.GetName().Name!.StartsWith(nameof(Frameward), StringComparison.Ordinal);
        if (isGameType)
        {
            foreach (var constructor in members.OfType<ConstructorInfo>().OrderBy(one => one.GetParameters().Length))
                _text.Append($"---@overload {FormatSignature(constructor, name)}\n");
            foreach (var member in members.DistinctBy(member => member.Name))
                if (member is FieldInfo or PropertyInfo)
                    AddField(member);
            foreach (var method in members.OfType<MethodInfo>())
                AddAnnotationIfOperator(method);
        }
        else if (members.Any(member => member is ConstructorInfo))
        {
            _text.Append($"---@overload fun(...): {name}\n");
        }
        _text.Append($"{name} = {{}}\n");
        foreach (var methods in members.OfType<MethodInfo>().Where(ShouldIncludeMethod).GroupBy(method => method.Name))
        {
            if (isGameType)
                AddFunction(name, SortAndDeduplicateOverloads(methods));
            else
                _text.Append($"function {name}{(methods.First().IsStatic ? '.' : ':')}{methods.Key}(...) end\n");
        }
    }

    /// <summary>Removes duplicates and sorts overloads, so that the output does not depend on the order of the source files.</summary>
    private MethodInfo[] SortAndDeduplicateOverloads(IEnumerable<MethodInfo> overloads) =>
        [.. overloads.DistinctBy(FormatSignatureWithoutOwner).OrderBy(method => method.GetParameters().Length)
            .ThenBy(FormatSignatureWithoutOwner, StringComparer.Ordinal)];

    private string FormatSignatureWithoutOwner(MethodInfo method) => FormatSignature(method, "");

    /// <summary>
    /// Returns whether a method is listed in the script reference. Operators, property accessors, generic and compiler-generated methods, and common methods
    /// such as ToString are left out.
    /// </summary>
    private bool ShouldIncludeMethod(MethodInfo method) => !IsDescribedInBaseClass(method) && !method.ContainsGenericParameters && !method.Name.Contains('<')
        && method.Name is not (nameof(Equals) or nameof(GetHashCode) or nameof(ToString) or "Deconstruct")
        && (!method.IsSpecialName || method.Name.StartsWith("add_", StringComparison.Ordinal) || method.Name.StartsWith("remove_", StringComparison.Ordinal));

    /// <summary>
    /// Returns whether a method overrides a method of another listed class and has no comment of its own. Its declaration would only hide the comment and the
    /// overloads of the base class.
    /// </summary>
    private bool IsDescribedInBaseClass(MethodInfo method) => method.GetBaseDefinition().DeclaringType is { } origin && origin != method.DeclaringType
        && _lua.Classes.Values.Contains(origin) && XmlComments.GetSummary(method) == "";

    private void AddField(MemberInfo member)
    {
        bool isIndex = member is PropertyInfo property && property.GetIndexParameters() is [_, ..];
        string type = member is FieldInfo field ? _typeNames.GetMemberType(field) : _typeNames.GetMemberType((PropertyInfo)member);
        _text.Append($"---@field {(isIndex ? "[any]" : member.Name)} {type} {XmlComments.GetSummary(member)}".TrimEnd()).Append('\n');
    }

    private void AddAnnotationIfOperator(MethodInfo method)
    {
        if (_operatorsByMethod.GetValueOrDefault(method.Name) is { } name && method.GetParameters() is [var self, .. var rest]
            && self.ParameterType == method.DeclaringType)
            _text.Append($"---@operator {name}{(rest is [var other] ? $"({_typeNames.GetParameterType(other)})" : "")}: {_typeNames.GetReturnType(method.ReturnParameter)}\n");
    }

    private void AddFunction(string owner, MethodInfo[] overloads)
    {
        MethodInfo first = overloads[0];
        _text.Append('\n');
        AddComment(GetDescription(first));
        foreach (var other in overloads[1..])
            if (GetDescription(other) is [_, ..] comment && comment != GetDescription(first))
                AddComment($"With ({string.Join(", ", GetInputParameters(other).Select(GetParameterName))}): {comment}");
        foreach (var other in overloads[1..])
            _text.Append($"---@overload {FormatSignature(other, owner)}\n");
        if (TakesSystemType(first))
            _text.Append("---@generic T\n");
        foreach (var input in GetInputParameters(first))
            _text.Append($"---@param {FormatParameter(input, " ")} {XmlComments.GetParameterComment(first, input)}".TrimEnd()).Append('\n');
        foreach (string result in GetReturnTypes(first))
            _text.Append($"---@return {result}\n");
        _text.Append($"function {owner}{(first.IsStatic ? '.' : ':')}{first.Name}({string.Join(", ", GetInputParameters(first).Select(FormatArgument))}) end\n");
    }

    /// <summary>Returns the description of a method. Undocumented methods with an empty body are described as having no effect.</summary>
    private static string GetDescription(MethodInfo method) =>
        XmlComments.GetSummary(method) is [_, ..] summary ? summary : HasEmptyBody(method) ? "Has no effect." : "";

    /// <summary>Returns whether a method does nothing. In debug builds, the body of an empty method also contains a nop instruction.</summary>
    private static bool HasEmptyBody(MethodInfo method) => method is { IsVirtual: false } && method.ReturnType == typeof(void)
        && method.GetMethodBody()?.GetILAsByteArray() is [ReturnOpcode] or [NopOpcode, ReturnOpcode];

    private string FormatSignature(MethodBase method, string owner)
    {
        var inputs = GetInputParameters(method).Select(input => FormatParameter(input, ": "));
        string[] results = method is MethodInfo plain ? [.. GetReturnTypes(plain)] : [owner];
        return $"fun({string.Join(", ", method is MethodInfo { IsStatic: false } ? inputs.Prepend($"self: {owner}") : inputs)})"
            + (results is [] ? "" : ": " + string.Join(", ", results));
    }

    private static IEnumerable<ParameterInfo> GetInputParameters(MethodBase method) =>
        method.GetParameters().Where(input => !(input.IsOut && input.ParameterType.IsByRef));

    private IEnumerable<string> GetReturnTypes(MethodInfo method) => method.GetParameters()
        .Where(input => input.ParameterType.IsByRef && !input.IsIn).Select(_typeNames.GetReturnType)
        .Prepend(method.ReturnType == typeof(void) ? "" : _typeNames.GetReturnType(method.ReturnParameter)).Where(result => result != "")
        .Select(result => TakesSystemType(method) ? result.Replace(nameof(Component), "T") : result);

    /// <summary>
    /// Returns whether the method has a parameter of type <see cref="Type"/>. Such methods are declared as generic, so that editors can infer the return type.
    /// </summary>
    private static bool TakesSystemType(MethodBase method) => method.GetParameters().Any(input => input.ParameterType == typeof(Type));

    private static bool IsVariadic(ParameterInfo input) => input.IsDefined(typeof(ParamArrayAttribute), false)
        || input.IsDefined(typeof(System.Runtime.CompilerServices.ParamCollectionAttribute), false);

    private static string FormatArgument(ParameterInfo input) => IsVariadic(input) ? "..." : GetParameterName(input);

    private string FormatParameter(ParameterInfo input, string separator) =>
        IsVariadic(input) ? $"...{separator}any"
            : $"{GetParameterName(input)}{(input.IsOptional ? "?" : "")}{separator}{(input.IsOptional ? _typeNames.GetParameterType(input).TrimEnd('?') : _typeNames.GetParameterType(input))}";

    private void AddBridgeFunctions(BridgeCallRecorder bridge)
    {
        _text.Append('\n');
        AddComment("The functions that the program calls in scripts. Scripts register a table with these functions as `CsharpBridge`. Missing functions are not called.");
        _text.Append("---@class CsharpBridge\n");
        foreach (var (name, method, isString) in bridge.RecordCalls())
        {
            var inputs = method.GetParameters().Select((input, i) =>
                IsVariadic(input) ? "...: any" : $"{GetParameterName(input)}: {(isString[i] ? "string" : _typeNames.GetReturnType(input))}");
            string result = method.ReturnType == typeof(void) ? "" : ": " + _typeNames.GetParameterType(method.ReturnParameter);
            _text.Append($"---@field {name}? fun({string.Join(", ", inputs)}){result} {XmlComments.GetSummary(method)}".TrimEnd()).Append('\n');
        }
    }

    /// <summary>Returns the description of an enumeration value, including the arguments if it is an event.</summary>
    private static string GetDescription(FieldInfo field)
    {
        string values = field.GetCustomAttribute<EventArgumentsAttribute>()?.ToString()
            ?? (field.DeclaringType == typeof(BATTLE_UNIT_EVENT) ? "never raised" : "");
        return $"{XmlComments.GetDescription(field)} {XmlComments.FormatAsSentence(values)}".Trim();
    }

    private void AddViewEvents()
    {
        _text.Append('\n');
        AddComment(XmlComments.GetSummary(typeof(ViewEvents)));
        _text.Append("---@alias ViewEvent\n");
        foreach (var field in typeof(ViewEvents).GetFields())
            _text.Append($"---| \"{field.GetRawConstantValue()}\" # {GetDescription(field)}\n");
    }

    private void AddUnboundEnums()
    {
        // Include enums that are only mentioned in comments.
        var words = TypeNamePattern().Matches(_text.ToString()).Select(word => word.Value).ToHashSet();
        foreach (var type in typeof(ViewEvents).Assembly.GetExportedTypes())
            if (type.IsEnum && words.Contains(type.Name))
                _typeNames.GetEnumNameAndTrackUnbound(type);
        _text.Append("\n-- Scripts have no tables for these enumerations and must use the numbers.\n");
        foreach (var (name, type) in _typeNames.UnboundEnums)
        {
            _text.Append($"\n---@alias {name}\n");
            foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Static))
                _text.Append($"---| {Convert.ToInt64(field.GetRawConstantValue())} # {field.Name}\n");
        }
    }

    /// <summary>Matches possible type names: capitalized words that contain a second capital letter.</summary>
    [GeneratedRegex(@"\b[A-Z]\w*[A-Z]\w*\b")]
    private static partial Regex TypeNamePattern();

    private void AddComment(string line, string indent = "")
    {
        if (line != "")
            _text.Append($"{indent}---{line}\n");
    }
}
