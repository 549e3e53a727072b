using System.Reflection;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.ScriptReference;

/// <summary>What a type of the code is for a script.</summary>
internal sealed class LuaTypes(IReadOnlyDictionary<string, Type> classes)
{
    private readonly Dictionary<Type, string> _names = classes.ToDictionary(entry => entry.Value, entry => entry.Key);
    private readonly NullabilityInfoContext _nullability = new();

    /// <summary>The enumerations that have been named and are no tables of their own.</summary>
    public SortedDictionary<string, Type> OtherKinds { get; } = new(StringComparer.Ordinal);

    /// <summary>What a function takes: numbers for a kind, and a table for a list.</summary>
    public string Taken(ParameterInfo parameter) => OrNil(Name(parameter.ParameterType, true), _nullability.Create(parameter).WriteState);

    public string Given(ParameterInfo result) => OrNil(Name(result.ParameterType, false), _nullability.Create(result).ReadState);

    public string Of(PropertyInfo property) => OrNil(Name(property.PropertyType, false), _nullability.Create(property).ReadState);

    public string Of(FieldInfo field) => OrNil(Name(field.FieldType, false), _nullability.Create(field).ReadState);

    public string? BaseOf(Type type)
    {
        for (var ancestor = type.BaseType; ancestor != null; ancestor = ancestor.BaseType)
            if (_names.TryGetValue(ancestor, out string? name))
                return name;
        return null;
    }

    /// <summary>The list that a class of the base library is.</summary>
    public string? ListBehind(Type type) => type.IsGenericType && type.GenericTypeArguments is [var item] ? $"List<{Name(item, false)}>" : null;

    private static string OrNil(string name, NullabilityState state) =>
        state != NullabilityState.Nullable || name is "any" || name.EndsWith('?') ? name : name.StartsWith("fun(") ? $"({name})?" : name + "?";

    private string Name(Type type, bool isTaken)
    {
        if (type.IsByRef)
            return Name(type.GetElementType()!, isTaken);
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return Name(inner, isTaken) + "?";
        if (type.IsEnum)
            return isTaken ? $"{Kind(type)}|integer" : Kind(type);
        string? plain = Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => "boolean",
            TypeCode.Single or TypeCode.Double => "number",
            TypeCode.Int64 or TypeCode.UInt64 => isTaken ? "int64|integer" : "int64",
            >= TypeCode.SByte and <= TypeCode.UInt32 => "integer",
            _ => type == typeof(string) || type == typeof(byte[]) ? "string" : null,
        };
        if (plain != null)
            return plain;
        if (_names.TryGetValue(type, out string? name))
            return name;
        if (type == typeof(Type) && isTaken)
            return "T";
        if (type == typeof(LuaTable) || type == typeof(Type))
            return "table";
        if (type == typeof(LuaFunction))
            return "function";
        if (type.IsSubclassOf(typeof(Delegate)))
            return Function(type.GetMethod("Invoke")!);
        if (type.IsArray || type.IsByRefLike)
            return ListOf(type.GetElementType() ?? type.GenericTypeArguments[0], isTaken);
        if (type.IsGenericType && type.GenericTypeArguments is [var item] && type.IsAssignableFrom(typeof(List<>).MakeGenericType(item)))
            return isTaken ? ListOf(item, true) : $"List<{Name(item, false)}>";
        return BaseOf(type) ?? "any";
    }

    private string ListOf(Type item, bool isTaken)
    {
        string name = Name(item, isTaken);
        return name.Contains('|') || name.Contains('(') ? $"({name})[]" : $"{name}[]";
    }

    /// <summary>What an enumeration is called. Scripts have its values as numbers, which the end of the reference lists.</summary>
    public string Kind(Type type)
    {
        if (_names.TryGetValue(type, out string? name))
            return name;
        OtherKinds[type.Name] = type;
        return type.Name;
    }

    private string Function(MethodInfo invoke)
    {
        string inputs = string.Join(", ", invoke.GetParameters().Select(input => $"{Reference.NameOf(input)}: {Name(input.ParameterType, false)}"));
        return $"fun({inputs})" + (invoke.ReturnType == typeof(void) ? "" : ": " + Name(invoke.ReturnType, true));
    }
}
