using System.Reflection;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.ScriptReference;

/// <summary>Converts C# types to Lua type names.</summary>
internal sealed class LuaTypeNames(IReadOnlyDictionary<string, Type> classes)
{
    private readonly Dictionary<Type, string> _namesByType = classes.ToDictionary(entry => entry.Value, entry => entry.Key);
    private readonly NullabilityInfoContext _nullability = new();

    /// <summary>The enumerations that appear in the reference but are not available in Lua. Scripts must use their numeric values.</summary>
    public SortedDictionary<string, Type> UnboundEnums { get; } = new(StringComparer.Ordinal);

    /// <summary>Returns the type that a parameter accepts. Enum parameters also accept integers, and list parameters accept tables.</summary>
    public string GetParameterType(ParameterInfo parameter) => MarkNullable(GetName(parameter.ParameterType, true), _nullability.Create(parameter).WriteState);

    public string GetReturnType(ParameterInfo result) => MarkNullable(GetName(result.ParameterType, false), _nullability.Create(result).ReadState);

    public string GetMemberType(PropertyInfo property) => MarkNullable(GetName(property.PropertyType, false), _nullability.Create(property).ReadState);

    public string GetMemberType(FieldInfo field) => MarkNullable(GetName(field.FieldType, false), _nullability.Create(field).ReadState);

    public string? FindBaseClass(Type type)
    {
        for (var ancestor = type.BaseType; ancestor != null; ancestor = ancestor.BaseType)
            if (_namesByType.TryGetValue(ancestor, out string? name))
                return name;
        return null;
    }

    /// <summary>Returns the generic Lua list type for a .NET list class, or null for other classes.</summary>
    public string? GetListTypeName(Type type) => type.IsGenericType && type.GenericTypeArguments is [var item] ? $"List<{GetName(item, false)}>" : null;

    private static string MarkNullable(string name, NullabilityState state) =>
        state != NullabilityState.Nullable || name is "any" || name.EndsWith('?') ? name : name.StartsWith("fun(") ? $"({name})?" : name + "?";

    private string GetName(Type type, bool isParameter)
    {
        if (type.IsByRef)
            return GetName(type.GetElementType()!, isParameter);
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return GetName(inner, isParameter) + "?";
        if (type.IsEnum)
            return isParameter ? $"{GetEnumNameAndTrackUnbound(type)}|integer" : GetEnumNameAndTrackUnbound(type);
        string? primitiveName = Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => "boolean",
            TypeCode.Single or TypeCode.Double => "number",
            TypeCode.Int64 or TypeCode.UInt64 => isParameter ? "int64|integer" : "int64",
            >= TypeCode.SByte and <= TypeCode.UInt32 => "integer",
            _ => type == typeof(string) || type == typeof(byte[]) ? "string" : null,
        };
        if (primitiveName != null)
            return primitiveName;
        if (_namesByType.TryGetValue(type, out string? name))
            return name;
        if (type == typeof(Type) && isParameter)
            return "T";
        if (type == typeof(LuaTable) || type == typeof(Type))
            return "table";
        if (type == typeof(LuaFunction))
            return "function";
        if (type.IsSubclassOf(typeof(Delegate)))
            return FormatFunction(type.GetMethod("Invoke")!);
        if (type.IsArray || type.IsByRefLike)
            return GetArrayTypeName(type.GetElementType() ?? type.GenericTypeArguments[0], isParameter);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Signal<>))
            return $"ValueSignal<{GetName(type.GenericTypeArguments[0], false)}>";
        if (type.IsGenericType && type.GenericTypeArguments is [var item] && type.IsAssignableFrom(typeof(List<>).MakeGenericType(item)))
            return isParameter ? GetArrayTypeName(item, true) : $"List<{GetName(item, false)}>";
        return FindBaseClass(type) ?? "any";
    }

    private string GetArrayTypeName(Type item, bool isParameter)
    {
        string name = GetName(item, isParameter);
        return name.Contains('|') || name.Contains('(') ? $"({name})[]" : $"{name}[]";
    }

    /// <summary>Returns the name of an enumeration. If the enumeration is not available in Lua, adds it to <see cref="UnboundEnums"/>.</summary>
    public string GetEnumNameAndTrackUnbound(Type type)
    {
        if (_namesByType.TryGetValue(type, out string? name))
            return name;
        UnboundEnums[type.Name] = type;
        return type.Name;
    }

    private string FormatFunction(MethodInfo invoke)
    {
        string parameters = string.Join(", ", invoke.GetParameters()
            .Select(parameter => $"{LuaDefinitionGenerator.GetParameterName(parameter)}: {GetName(parameter.ParameterType, false)}"));
        return $"fun({parameters})" + (invoke.ReturnType == typeof(void) ? "" : ": " + GetName(invoke.ReturnType, true));
    }
}
